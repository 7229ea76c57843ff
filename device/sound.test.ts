import '@/platform/abortSignals';
import { openSound } from '@/platform/sound/playback';
import { startRecording } from '@/platform/sound/recording';

test('a voice message survives a second press, and has a length, without which nobody can go to a place in it', async () => {
	const recorder = await startRecording({ onDuration: () => {}, signal: new AbortController().signal });
	// Pressed twice.
	const [{ uri }, again] = await Promise.all([recorder.stop(), recorder.stop()]);
	expect(again.uri).toBe(uri);
	const sound = await openSound(uri, () => {});
	expect(sound.status().durationMillis).toBe(1000);
	sound.unload();
});
