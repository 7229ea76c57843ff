import { Asset } from 'expo-asset';
import type { Tone, ToneOptions } from './toneTypes';

export type { Tone } from './toneTypes';

/** Plays a sound that the app brings along, until its end or until the returned function is called. */
export function startTone(file: number, { isLooping = false, onEnd }: ToneOptions = {}): () => void {
	const audio = new Audio(Asset.fromModule(file).uri);
	let isOver = false;
	const stop = () => {
		if (isOver) return;
		isOver = true;
		audio.pause();
		audio.removeAttribute('src');
		onEnd?.();
	};
	audio.loop = isLooping;
	audio.onended = stop;
	// Refused where the user hasn't touched the page yet.
	audio.play().catch(stop);
	return stop;
}

export function loadTone(file: number): Tone {
	const audio = new Audio(Asset.fromModule(file).uri);
	audio.preload = 'auto';
	return {
		play() {
			audio.currentTime = 0;
			audio.play().catch(() => {});
		},
		release() {
			audio.pause();
			audio.removeAttribute('src');
		}
	};
}
