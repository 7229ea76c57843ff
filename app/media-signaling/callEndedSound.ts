import { startTone } from '@/platform/sound/tones';

/** In milliseconds. A sound that never ends mustn't silence the next one. */
const LOCK_LIMIT = 5000;

let isPlaying = false;

/** However many tell of the end of a call, it sounds once. */
export function playCallEndedSound(): void {
	if (isPlaying) return;
	isPlaying = true;
	const stop = startTone(require('../static/sounds/call-ended.wav'), {
		onEnd() {
			clearTimeout(timer);
			isPlaying = false;
		}
	});
	const timer = setTimeout(() => stop(), LOCK_LIMIT);
}
