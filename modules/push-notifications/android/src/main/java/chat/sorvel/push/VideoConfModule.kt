package chat.sorvel.push

import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Hands over each declined conference call once, the oldest first. */
class VideoConfModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("VideoConfModule")

    AsyncFunction<String?>("getPendingAction") {
      Answers.calls.poll()
    }
  }
}
