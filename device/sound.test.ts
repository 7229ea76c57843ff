/*
 * Tries recording, playback, call audio and tones together on the device's doubles, because they
 * share the audio mode and the players. The tests look at what the system would notice: how often
 * the mode is set, and which players exist and play.
 */
import '@/platform/abortSignals';
import { AudioModule } from 'expo-audio';
import { startCallAudio, stopCallAudio } from '@/platform/calls/callAudio';
import { openSound } from '@/platform/sound/playback';
import { startRecording } from '@/platform/sound/recording';
import type { SoundStatus } from '@/platform/sound/soundTypes';
import { startTone } from '@/platform/sound/tones';
import { device } from './phone';

jest.mock('react-native-incall-manager', () => ({ start() {}, stop() {} }));

test('a voice message survives a second press, and has a length, without which nobody can go to a place in it', async () => {
	const recorder = await startRecording({ onDuration: () => {}, signal: new AbortController().signal });
	// Pressed twice.
	const [{ uri }, again] = await Promise.all([recorder.stop(), recorder.stop()]);
	// The second press gets the same file as the first instead of an error or a new recording.
	expect(again.uri).toBe(uri);
	const sound = await openSound(uri, () => {});
	expect(sound.status().durationMillis).toBe(1000);
	sound.unload();
});

test('a voice message that is played during a call leaves the voice of the call at the ear', async () => {
	const setMode = jest.spyOn(AudioModule, 'setAudioModeAsync');
	const recorder = await startRecording({ onDuration: () => {}, signal: new AbortController().signal });
	const sound = await openSound((await recorder.stop()).uri, () => {});
	// Recording and opening may have set the mode already. Only what `play` does from here on
	// counts.
	setMode.mockClear();
	startCallAudio();
	await sound.play();
	expect(setMode).not.toHaveBeenCalled();
	stopCallAudio();
	await sound.play();
	// Once the call is over, playing sets the mode again, so it was the call that held it back.
	expect(setMode).toHaveBeenCalledTimes(1);
	sound.unload();
});

test('a room with more sounds than the system has players plays each of them, and nothing sounds on after its end', async () => {
	const { players } = device;
	const heard: SoundStatus[] = [];
	const sounds = [];
	for (let index = 0; index < 50; index += 1) {
		sounds.push(await openSound('https://chat.example/song.mp3', status => heard.push(status)));
	}
	for (const sound of sounds) {
		await sound.play();
		// All 50 sounds are open, yet there is just one player, and it plays the sound at hand.
		expect([...players].map(({ playing }) => playing)).toEqual([true]);
		sound.pause();
	}
	const [sound] = sounds;
	// The first sound has long lost the player to the others. It has to remember the 500 by itself
	// until it plays again.
	sound?.seek(500);
	await sound?.play();
	expect(sound?.status()).toMatchObject({ isPlaying: true, positionMillis: 500 });
	for (const player of players) player.tell({ playing: false, didJustFinish: true });
	// At its end a sound goes back to 0, from where the next press plays it.
	expect(heard.at(-1)).toEqual({ isPlaying: false, positionMillis: 0, durationMillis: 1000, didJustFinish: true });

	const stop = startTone(1, { isLooping: true });
	expect(players.size).toBe(1);
	stop();
	// Stopping a second time must do no harm, and no player may be left over.
	stop();
	expect(players.size).toBe(0);
});
