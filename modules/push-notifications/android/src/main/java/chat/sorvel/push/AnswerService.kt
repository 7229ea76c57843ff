package chat.sorvel.push

import android.content.Intent
import com.facebook.react.HeadlessJsTaskService
import com.facebook.react.bridge.Arguments
import com.facebook.react.jstasks.HeadlessJsTaskConfig

/** Has the app carry the answers out, without a window when it has none. */
class AnswerService : HeadlessJsTaskService() {
  override fun getTaskConfig(intent: Intent?): HeadlessJsTaskConfig =
    HeadlessJsTaskConfig("NotificationAnswers", Arguments.createMap(), TIME_LIMIT, true)

  private companion object {
    const val TIME_LIMIT = 60_000L
  }
}
