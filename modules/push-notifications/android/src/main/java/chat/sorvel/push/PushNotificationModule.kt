package chat.sorvel.push

import android.content.Context
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import expo.modules.notifications.badge.BadgeHelper

/** Hands over each reply once, the oldest first, and takes what notifications need to know of the app. */
class PushNotificationModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("PushNotificationModule")

    AsyncFunction<String?>("getPendingNotification") {
      Answers.takeReply(context)
    }

    AsyncFunction("silenceWorkspaces") { addresses: List<String> ->
      LeftWorkspaces.keep(context, addresses)
    }

    AsyncFunction("keepPushQuiet") { messageId: String ->
      ToldMessages.add(messageId)
    }

    AsyncFunction("setLauncherBadge") { count: Int ->
      BadgeHelper.setBadgeCount(context, count)
    }
  }

  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()
}
