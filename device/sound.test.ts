import '@/platform/abortSignals';
import { AudioModule } from 'expo-audio';
import { startCallAudio, stopCallAudio } from '@/platform/calls/callAudio';
import { openSound } from '@/platform/sound/playback';
import { startRecording } from '@/platform/sound/recording';

jest.mock('react-native-incall-manager', () => ({ start() {}, stop() {} }));

test('a voice message survives a second press, and has a length, without which nobody can go to a place in it', async () => {
	const recorder = await startRecording({ onDuration: () => {}, signal: new AbortController().signal });
	// Pressed twice.
	const [{ uri }, again] = await Promise.all([recorder.stop(), recorder.stop()]);
	expect(again.uri).toBe(uri);
	const sound = await openSound(uri, () => {});
	expect(sound.status().durationMillis).toBe(1000);
	sound.unload();
});

test('a voice message that is played during a call leaves the voice of the call at the ear', async () => {
	const setMode = jest.spyOn(AudioModule, 'setAudioModeAsync');
	const recorder = await startRecording({ onDuration: () => {}, signal: new AbortController().signal });
	const sound = await openSound((await recorder.stop()).uri, () => {});
	setMode.mockClear();
	startCallAudio();
	await sound.play();
	expect(setMode).not.toHaveBeenCalled();
	stopCallAudio();
	await sound.play();
	expect(setMode).toHaveBeenCalledTimes(1);
	sound.unload();
});
