package chat.sorvel.calls

import android.app.PendingIntent
import android.content.Intent
import android.content.pm.ServiceInfo
import android.os.Build
import android.util.Log
import androidx.core.app.NotificationChannelCompat
import androidx.core.app.NotificationCompat
import androidx.core.app.NotificationManagerCompat
import androidx.core.app.ServiceCompat
import com.facebook.react.HeadlessJsTaskService
import com.facebook.react.bridge.Arguments
import com.facebook.react.jstasks.HeadlessJsTaskConfig

/**
 * Android lets an app that is out of sight hear the user only while a notification says so. Its timers stop there too,
 * unless it is at work: then the workspace hears no more of the call, and ends it.
 */
class CallService : HeadlessJsTaskService() {
  override fun getTaskConfig(intent: Intent?): HeadlessJsTaskConfig =
    HeadlessJsTaskConfig("VoiceCall", Arguments.createMap(), 0, true)

  /** The module ends the service. The work for the last call may end when that of the next has begun. */
  override fun onHeadlessJsTaskFinish(taskId: Int) = Unit

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    val name = applicationInfo.loadLabel(packageManager)
    val channel = NotificationChannelCompat.Builder(CHANNEL, NotificationManagerCompat.IMPORTANCE_LOW).setName(name).build()
    NotificationManagerCompat.from(this).createNotificationChannel(channel)
    val notification = NotificationCompat.Builder(this, CHANNEL)
      .setSmallIcon(android.R.drawable.stat_sys_phone_call)
      .setContentTitle(name)
      .setCategory(NotificationCompat.CATEGORY_CALL)
      .setOngoing(true)
      .setContentIntent(openApp())
      .build()
    val type = if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.R) ServiceInfo.FOREGROUND_SERVICE_TYPE_MICROPHONE else 0
    try {
      ServiceCompat.startForeground(this, NOTIFICATION, notification, type)
    } catch (error: Exception) {
      // The app has left the screen in this very moment. The call goes on for as long as the system lets it.
      Log.w("CallService", error)
      stopSelf()
    }
    super.onStartCommand(intent, flags, startId)
    return START_NOT_STICKY
  }

  private fun openApp(): PendingIntent? {
    val intent = packageManager.getLaunchIntentForPackage(packageName) ?: return null
    return PendingIntent.getActivity(this, 0, intent, PendingIntent.FLAG_IMMUTABLE)
  }

  private companion object {
    const val CHANNEL = "voice-calls"
    const val NOTIFICATION = 7001
  }
}
