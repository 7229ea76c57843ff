package chat.sorvel.links

import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** The activity keeps the link that has opened it, and hands it out again when the app starts anew inside it. */
class LaunchLinkModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("LaunchLink")

    Function("forget") { forgetLink() }
  }

  private fun forgetLink() {
    appContext.currentActivity?.intent?.data = null
  }
}
