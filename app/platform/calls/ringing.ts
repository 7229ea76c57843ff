/** The device's own tones: what rings follows the user's choice of tone, and of silence. */
import InCallManager from 'react-native-incall-manager';

/** Somebody calls. It rings until the returned function is called. */
export function startRinging(): () => void {
	InCallManager.startRingtone('_DEFAULT_', [0, 1000, 1000], 'default', 0);
	return () => InCallManager.stopRingtone();
}

/** The one who is called hasn't answered yet. The caller hears it until the returned function is called. */
export function startRingback(): () => void {
	InCallManager.startRingback('_DTMF_');
	return () => InCallManager.stopRingback();
}
