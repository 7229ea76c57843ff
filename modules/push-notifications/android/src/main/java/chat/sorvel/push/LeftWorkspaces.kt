package chat.sorvel.push

import android.content.Context

/**
 * Where somebody has signed out and the workspace hasn't heard of it yet: it goes on sending their messages to whoever has
 * this device by now.
 */
internal object LeftWorkspaces {
  private const val ADDRESSES = "leftWorkspaces"

  fun keep(context: Context, addresses: List<String>) {
    preferences(context).edit().putStringSet(ADDRESSES, addresses.map(::plain).toSet()).commit()
  }

  fun has(context: Context, address: String): Boolean =
    preferences(context).getStringSet(ADDRESSES, null)?.contains(plain(address)) == true

  /** A push may write it in another way than the user has. */
  private fun plain(address: String) = address.substringAfter("://").trimEnd('/').lowercase()

  private fun preferences(context: Context) =
    context.getSharedPreferences("chat.sorvel.push", Context.MODE_PRIVATE)
}
