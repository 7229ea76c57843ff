import { Encryption } from '@/encryption/Encryption';
import { showConfirmationAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { showToast } from '@/lib/signals/toast';

/** For a room whose key is lost to everybody. What was said with it may stay unreadable. */
export function useResetRoomKey(rid: string): () => void {
	async function reset(): Promise<void> {
		try {
			const room = await Encryption.getRoomInstance(rid);
			if (await room?.resetRoomKey()) showToast(i18n.t('Encryption_keys_reset'));
		} catch (error) {
			log(error);
			showToast(i18n.t('Encryption_keys_reset_failed'));
		}
	}

	return () =>
		showConfirmationAlert({
			title: i18n.t('Reset_room_key_title'),
			message: i18n.t('Reset_room_key_message'),
			confirmationText: i18n.t('Reset'),
			onPress: () => void reset()
		});
}
