import { createAudioPlayer } from 'expo-audio';
import type { Tone, ToneOptions } from './toneTypes';

export type { Tone } from './toneTypes';

/** Plays a sound that the app brings along, until its end or until the returned function is called. */
export function startTone(file: number, { isLooping = false, onEnd }: ToneOptions = {}): () => void {
	const player = createAudioPlayer(file, { keepAudioSessionActive: true });
	let isOver = false;
	const stop = () => {
		if (isOver) return;
		isOver = true;
		player.remove();
		onEnd?.();
	};
	player.loop = isLooping;
	player.addListener('playbackStatusUpdate', ({ didJustFinish, error }) => {
		if (error || (didJustFinish && !isLooping)) stop();
	});
	player.play();
	return stop;
}

export function loadTone(file: number): Tone {
	const player = createAudioPlayer(file, { keepAudioSessionActive: true });
	return {
		play: () =>
			void player
				.seekTo(0)
				.then(() => player.play())
				.catch(() => {}),
		release: () => player.remove()
	};
}
