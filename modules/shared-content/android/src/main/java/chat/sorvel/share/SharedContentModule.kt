package chat.sorvel.share

import android.content.Context
import android.content.Intent
import android.net.Uri
import android.provider.OpenableColumns
import android.webkit.MimeTypeMap
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** What another app hands over through the system's share sheet. The activity that it has opened keeps it. */
class SharedContentModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  override fun definition() = ModuleDefinition {
    Name("SharedContent")

    Events("onShared")

    OnNewIntent { intent ->
      if (isShared(intent)) {
        // By itself the activity goes on with the one that has started it.
        appContext.currentActivity?.intent = intent
        sendEvent("onShared")
      }
    }

    AsyncFunction<Map<String, Any?>?>("take") { take() }
  }

  /** It is handed over once, also when the app starts anew inside the activity. */
  private fun take(): Map<String, Any?>? {
    val activity = appContext.currentActivity ?: return null
    val intent = activity.intent ?: return null
    if (!isShared(intent)) return null
    activity.intent = Intent(activity, activity.javaClass)
    return mapOf(
      // Apps also share formatted text.
      "text" to intent.getCharSequenceExtra(Intent.EXTRA_TEXT)?.toString(),
      "files" to filesOf(intent).map { mapOf("uri" to readableAddress(it), "name" to nameOf(it)) }
    )
  }

  /** Whoever comes back through the list of recent apps shares nothing, though the system starts the app as it did then. */
  private fun isShared(intent: Intent): Boolean {
    val isRepeated = (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    return !isRepeated && (intent.action == Intent.ACTION_SEND || intent.action == Intent.ACTION_SEND_MULTIPLE)
  }

  @Suppress("DEPRECATION")
  private fun filesOf(intent: Intent): List<Uri> =
    if (intent.action == Intent.ACTION_SEND) {
      listOfNotNull(intent.getParcelableExtra<Uri>(Intent.EXTRA_STREAM))
    } else {
      intent.getParcelableArrayListExtra<Uri>(Intent.EXTRA_STREAM).orEmpty().filterNotNull()
    }

  /** Nothing for an address by which another app would have this one send files of its own, such as its database. */
  private fun readableAddress(uri: Uri): String? {
    // The id of a user of the device may stand before the provider's name.
    val provider = uri.authority?.substringAfterLast('@') ?: return null
    val owner = context.packageManager.resolveContentProvider(provider, 0)?.packageName
    return if (uri.scheme == "content" && owner != context.packageName) uri.toString() else null
  }

  /** With an ending by which workspaces and people know the file's type. */
  private fun nameOf(uri: Uri): String {
    val resolver = context.contentResolver
    val known = runCatching {
      resolver.query(uri, arrayOf(OpenableColumns.DISPLAY_NAME), null, null, null)?.use { rows ->
        val column = rows.getColumnIndex(OpenableColumns.DISPLAY_NAME)
        if (column >= 0 && rows.moveToFirst()) rows.getString(column) else null
      }
    }.getOrNull()
    val name = known ?: uri.lastPathSegment ?: "file"
    val endings = MimeTypeMap.getSingleton()
    // What stands behind a dot may be no ending: "Invoice No. 5".
    if (endings.hasExtension(name.substringAfterLast('.', "").lowercase())) return name
    // Of some files the other app doesn't know the type either.
    val type = runCatching { resolver.getType(uri) }.getOrNull().takeUnless { it == "application/octet-stream" }
    val ending = type?.let { endings.getExtensionFromMimeType(it) }
    return if (ending == null) name else "$name.$ending"
  }
}
