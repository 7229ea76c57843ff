import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import type { PeerOption } from '@/services/calls/peerSearch';

let isPlacing = false;

/** Resolves with false when the call couldn't begin; the user has been told then. Who presses twice means one call. */
export async function placeCall({ value, type }: Pick<PeerOption, 'value' | 'type'>): Promise<boolean> {
	if (isPlacing) return false;
	isPlacing = true;
	try {
		await mediaSessionInstance.startCall(value, type);
		return true;
	} catch (error) {
		tellFailure(error, (error instanceof Error && error.message) || i18n.t('VoIP_Call_Issue'));
		return false;
	} finally {
		isPlacing = false;
	}
}
