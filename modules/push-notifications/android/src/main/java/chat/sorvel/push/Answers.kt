package chat.sorvel.push

import android.content.Context
import org.json.JSONArray
import java.util.concurrent.ConcurrentLinkedQueue

/** What the user has answered, until the app asks. */
internal object Answers {
  /** Nobody waits for these any more once the system has ended the app. */
  val calls = ConcurrentLinkedQueue<String>()

  private const val REPLIES = "replies"

  /** Replies outlive the process. They lie in the app's own folder, as all messages do. */
  @Synchronized
  fun keepReply(context: Context, reply: String) = storeReplies(context, storedReplies(context).put(reply))

  /** The oldest one. It is gone from the disk before anybody has it, so that none is sent twice. */
  @Synchronized
  fun takeReply(context: Context): String? {
    val replies = storedReplies(context)
    val oldest = replies.remove(0) as? String ?: return null
    storeReplies(context, replies)
    return oldest
  }

  private fun storedReplies(context: Context) = JSONArray(preferences(context).getString(REPLIES, null) ?: "[]")

  private fun storeReplies(context: Context, replies: JSONArray) {
    preferences(context).edit().putString(REPLIES, replies.toString()).commit()
  }

  private fun preferences(context: Context) =
    context.getSharedPreferences("chat.sorvel.push", Context.MODE_PRIVATE)
}
