package chat.sorvel.input

import android.content.res.Configuration
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Tells whether the user has a keyboard with letters at hand. Android keeps that to native code. */
class ExternalInputModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("ExternalInput")

    Function("isExternalKeyboardConnected") {
      val configuration = appContext.reactContext?.resources?.configuration
      // One that is folded away is still attached, but nobody types on it.
      configuration?.keyboard == Configuration.KEYBOARD_QWERTY &&
        configuration.hardKeyboardHidden != Configuration.HARDKEYBOARDHIDDEN_YES
    }
  }
}
