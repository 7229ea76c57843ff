package chat.sorvel.calls

import android.Manifest
import android.content.Context
import android.content.Intent
import android.content.pm.PackageManager
import android.util.Log
import androidx.core.content.ContextCompat
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Keeps the microphone open during a call while the app is out of sight. Nothing rings while the app is closed. */
class VoipModule : Module() {
  /** Calls overlap for a moment when one takes the place of another. */
  private var currentCall: String? = null

  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  override fun definition() = ModuleDefinition {
    Name("VoipModule")

    Function<String?>("getInitialEvents") {
      null
    }

    Function<Unit>("clearInitialEvents") {
    }

    AsyncFunction("startVoipCallService") { callId: String ->
      // The system ends an app that begins such a service without the microphone's permission.
      val permission = ContextCompat.checkSelfPermission(context, Manifest.permission.RECORD_AUDIO)
      if (permission == PackageManager.PERMISSION_GRANTED) {
        currentCall = callId
        try {
          // Not `startForegroundService`: the system ends an app whose service then fails to come to the front.
          context.startService(Intent(context, CallService::class.java))
        } catch (error: IllegalStateException) {
          // Answered on a headset while the app is out of sight. The call goes on for as long as the system lets it.
          Log.w("VoipModule", error)
        }
      }
    }

    Function("stopVoipCallService") { callId: String ->
      if (currentCall == callId) {
        currentCall = null
        context.stopService(Intent(context, CallService::class.java))
      }
    }

    OnDestroy {
      appContext.reactContext?.let { it.stopService(Intent(it, CallService::class.java)) }
    }
  }
}
