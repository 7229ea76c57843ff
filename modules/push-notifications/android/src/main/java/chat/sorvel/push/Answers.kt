package chat.sorvel.push

import java.util.concurrent.ConcurrentLinkedQueue

/** What the user has answered, until the app asks. Only in memory, since what people write is private. */
internal object Answers {
  val replies = ConcurrentLinkedQueue<String>()
  val calls = ConcurrentLinkedQueue<String>()
}
