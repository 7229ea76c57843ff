package chat.sorvel.input

import android.content.res.Configuration
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Tells whether the user has a keyboard with letters at hand, which Android keeps to native code, and serves it in lists. */
class ExternalInputModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("ExternalInput")

    Function("isExternalKeyboardConnected") {
      val configuration = appContext.reactContext?.resources?.configuration
      // One that is folded away is still attached, but nobody types on it.
      configuration?.keyboard == Configuration.KEYBOARD_QWERTY &&
        configuration.hardKeyboardHidden != Configuration.HARDKEYBOARDHIDDEN_YES
    }

    View(InvertedFocusView::class) {
      Prop("exitFocusId") { view, id: String -> view.exitFocusId = id }
    }
  }
}
