import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import type { PeerOption } from '@/services/calls/peerSearch';

/** Resolves with false when the call couldn't begin; the user has been told then. */
export async function placeCall({ value, type }: Pick<PeerOption, 'value' | 'type'>): Promise<boolean> {
	try {
		await mediaSessionInstance.startCall(value, type);
		return true;
	} catch (error) {
		tellFailure(error, (error instanceof Error && error.message) || i18n.t('VoIP_Call_Issue'));
		return false;
	}
}
