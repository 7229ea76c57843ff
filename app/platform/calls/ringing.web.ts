import { startTone } from '../sound/tones';
import { sharedTone } from './sharedTone';

/** Somebody calls. It rings until the returned function is called. */
export const startRinging = sharedTone(() =>
	startTone(require('../../static/sounds/ringing.wav'), { isLooping: true })
);

/** The one who is called hasn't answered yet. The caller hears it until the returned function is called. */
export const startRingback = (): (() => void) =>
	startTone(require('../../static/sounds/ringback.wav'), { isLooping: true });
