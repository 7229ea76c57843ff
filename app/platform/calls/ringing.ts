/** The device's own tones: what rings follows the user's choice of tone, and of silence. */
import InCallManager from 'react-native-incall-manager';
import { sharedTone } from './sharedTone';

/** Somebody calls. It rings until the returned function is called. */
export const startRinging = sharedTone(() => {
	InCallManager.startRingtone('_DEFAULT_', [0, 1000, 1000], 'default', 0);
	return () => InCallManager.stopRingtone();
});

/** The one who is called hasn't answered yet. The caller hears it until the returned function is called. */
export function startRingback(): () => void {
	InCallManager.startRingback('_DTMF_');
	return () => InCallManager.stopRingback();
}
