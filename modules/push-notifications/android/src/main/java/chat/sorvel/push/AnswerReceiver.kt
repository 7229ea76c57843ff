package chat.sorvel.push

import android.content.Context
import android.content.Intent
import expo.modules.notifications.notifications.model.NotificationRequest
import expo.modules.notifications.notifications.model.TextInputNotificationResponse
import expo.modules.notifications.notifications.model.triggers.FirebaseNotificationTrigger
import expo.modules.notifications.service.NotificationsService
import org.json.JSONObject

/** Takes the answers for which the app needn't open. All else is left to the notification library. */
class AnswerReceiver : NotificationsService() {
  override fun onReceiveNotificationResponse(context: Context, intent: Intent) {
    val response = NotificationsService.getNotificationResponseFromBroadcastIntent(intent)
    val request = response.notification.notificationRequest
    val ejson = readEjson(request)
    when (response.actionIdentifier) {
      "REPLY_ACTION" -> {
        val text = (response as? TextInputNotificationResponse)?.userText
        val action = JSONObject().put("identifier", response.actionIdentifier).put("userText", text)
        val reply = JSONObject()
          .put("notId", request.identifier)
          .put("title", request.content.title)
          .put("ejson", ejson)
          .put("action", action)
        Answers.keepReply(context, reply.toString())
      }
      "DECLINE_ACTION" -> Answers.calls.add(JSONObject(ejson).put("event", "decline").toString())
      else -> return super.onReceiveNotificationResponse(context, intent)
    }
    context.startService(Intent(context, AnswerService::class.java))
    NotificationsService.dismiss(context, arrayOf(request.identifier))
  }

  /** A push brings it in its data, a notification of the app's own in its body. */
  private fun readEjson(request: NotificationRequest): String {
    val push = (request.trigger as? FirebaseNotificationTrigger)?.remoteMessage
    return push?.data?.get("ejson") ?: request.content.body?.optString("ejson").orEmpty()
  }
}
