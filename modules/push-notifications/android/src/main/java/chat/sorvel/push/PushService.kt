package chat.sorvel.push

import android.content.Intent
import expo.modules.notifications.service.ExpoFirebaseMessagingService
import org.json.JSONException
import org.json.JSONObject

/** Adds to a workspace's push what the notification library needs to draw it with buttons. */
class PushService : ExpoFirebaseMessagingService() {
  override fun handleIntent(intent: Intent) {
    val place = readPlace(intent.getStringExtra("ejson"))
    if (place != null && LeftWorkspaces.has(this, place.optString("host"))) return
    val messageId = place?.optString("messageId").orEmpty()
    if (messageId.isNotEmpty()) {
      // The app could read the message if it is encrypted.
      if (ToldMessages.has(messageId)) return
      intent.putExtra("tag", messageId)
    }
    if (place?.optString("notificationType") == "videoconf") {
      intent.putExtra("categoryId", "VIDEOCONF")
    } else if (place?.has("rid") == true) {
      intent.putExtra("categoryId", "MESSAGE")
    }
    super.handleIntent(intent)
  }

  private fun readPlace(ejson: String?): JSONObject? =
    try {
      ejson?.let { JSONObject(it) }
    } catch (error: JSONException) {
      null
    }
}
