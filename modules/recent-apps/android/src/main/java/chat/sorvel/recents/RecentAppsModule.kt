package chat.sorvel.recents

import android.os.Build
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** The system's list of recent apps, which shows a picture of each as it was left. */
class RecentAppsModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("RecentApps")

    // Before Android 13 only a window without any screenshots has none there, and users want to take theirs.
    Function("showPicture") { isShown: Boolean ->
      val activity = appContext.currentActivity
      if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.TIRAMISU) {
        activity?.runOnUiThread { activity.setRecentsScreenshotEnabled(isShown) }
      }
    }
  }
}
