/*
 * Offers a voice call, a video call, both or neither, by what the two call hooks report for the
 * room. The rows share one disabled state, and the name of the conference service is asked for
 * only when the video row is there to show it.
 */
import { useNewMediaCall } from '@/containers/calls/useNewMediaCall';
import { useVideoConf } from '@/containers/calls/useVideoConf';
import * as List from '@/containers/List';
import { useAnswer } from '@/lib/react/useAnswer';
import { videoConferenceGetCapabilities } from '@/server/calls/videoConference';
import { Sdk } from '@/server/service';
import { ActionRow } from './rows';

interface CallSectionProps {
	rid: string;
	disabled: boolean;
	/** The user's notes to themselves. */
	itsMe: boolean;
}

/** The calls that the user may begin in the room. */
export function CallSection({ rid, disabled, itsMe }: CallSectionProps) {
	const { callEnabled, disabledTooltip, showInitCallActionSheet } = useVideoConf(rid);
	const { openNewMediaCall, hasMediaCallPermission, isInActiveCall } = useNewMediaCall(rid);
	const provider = useProvider(callEnabled);
	const hasVoice = hasMediaCallPermission && !itsMe;
	// A call in progress disables both rows, not just the voice call.
	const isDisabled = disabledTooltip || disabled || isInActiveCall;
	// Stands after the hooks, since React needs them called in the same order on each render.
	if (!hasVoice && !callEnabled) return null;
	return (
		<List.Section>
			<List.Separator />
			{hasVoice && (
				<ActionRow
					title='Voice_call'
					icon='phone'
					disabled={isDisabled}
					onPress={openNewMediaCall}
					testID='room-actions-voice-call'
				/>
			)}
			{callEnabled && (
				<ActionRow
					title='Video_call'
					subtitle={provider && `(${provider})`}
					icon='video'
					disabled={isDisabled}
					onPress={showInitCallActionSheet}
					testID='room-actions-call'
				/>
			)}
		</List.Section>
	);
}

/** The service that the workspace holds its conferences with, when it tells. */
function useProvider(isNeeded: boolean): string | undefined {
	// While video calls are off the callback gives false and requests nothing. The dependency on
	// isNeeded is there so that the question is put once they are on.
	return useAnswer(() => isNeeded && videoConferenceGetCapabilities(Sdk), [isNeeded])?.providerName;
}
