import type { AudioMode } from 'expo-audio';

/** What the system is told before a sound plays. */
export const AUDIO_MODE: AudioMode = {
	allowsRecording: false,
	playsInSilentMode: true,
	shouldPlayInBackground: true,
	shouldRouteThroughEarpiece: false,
	interruptionMode: 'doNotMix'
};

export const RECORDING_MODE: AudioMode = { ...AUDIO_MODE, allowsRecording: true, allowsBackgroundRecording: true };
