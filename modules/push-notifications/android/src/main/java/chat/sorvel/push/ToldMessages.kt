package chat.sorvel.push

/** The messages of which the running app itself has told lately. */
internal object ToldMessages {
  private const val LIMIT = 200
  private val ids = ArrayDeque<String>()

  @Synchronized
  fun add(id: String) {
    ids.addLast(id)
    if (ids.size > LIMIT) ids.removeFirst()
  }

  @Synchronized
  fun has(id: String): Boolean = id in ids
}
