/** The device's own tones: what rings follows the user's choice of tone, and of silence. */
import InCallManager from 'react-native-incall-manager';
import { sharedTone } from './sharedTone';

/** The system goes through it once, and no call rings longer than a minute. */
const VIBRATION = [0, ...Array<number>(60).fill(1000)];

/** Somebody calls. It rings until the returned function is called. */
export const startRinging = sharedTone(() => {
	InCallManager.startRingtone('_DEFAULT_', VIBRATION, 'default', 0);
	return () => InCallManager.stopRingtone();
});

/** The one who is called hasn't answered yet. The caller hears it until the returned function is called. */
export function startRingback(): () => void {
	InCallManager.startRingback('_DTMF_');
	return () => InCallManager.stopRingback();
}
