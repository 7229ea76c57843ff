import { type AudioMode, setAudioModeAsync } from 'expo-audio';
import { isCallAudioOn } from '../calls/callAudio';

/** What the system is told before a sound plays. */
export const AUDIO_MODE: AudioMode = {
	allowsRecording: false,
	playsInSilentMode: true,
	shouldPlayInBackground: true,
	shouldRouteThroughEarpiece: false,
	interruptionMode: 'doNotMix'
};

export const RECORDING_MODE: AudioMode = { ...AUDIO_MODE, allowsRecording: true, allowsBackgroundRecording: true };

/** During a call the device stays as the call has it. */
export async function setAudioMode(mode: AudioMode): Promise<void> {
	if (!isCallAudioOn()) await setAudioModeAsync(mode);
}
