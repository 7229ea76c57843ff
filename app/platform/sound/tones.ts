import { openPlayer } from './player';
import type { Tone, ToneOptions } from './toneTypes';

export type { Tone } from './toneTypes';

/** Plays a sound that the app brings along, until its end or until the returned function is called. */
export function startTone(file: number, { isLooping = false, onEnd }: ToneOptions = {}): () => void {
	const { player, close } = openPlayer(file, ({ didJustFinish, error }) => {
		if (error || (didJustFinish && !isLooping)) stop();
	});
	let isOver = false;
	const stop = () => {
		if (isOver) return;
		isOver = true;
		close();
		onEnd?.();
	};
	player.loop = isLooping;
	player.play();
	return stop;
}

export function loadTone(file: number): Tone {
	const { player, close } = openPlayer(file);
	return {
		play: () =>
			void player
				.seekTo(0)
				.then(() => player.play())
				.catch(() => {}),
		release: close
	};
}
