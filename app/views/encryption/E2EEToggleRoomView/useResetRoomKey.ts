import { Encryption } from '@/encryption/Encryption';
import i18n from '@/i18n';
import log from '@/lib/log';
import { showToast } from '@/lib/toast';
import { alert } from '@/platform/window/alert';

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
		alert(
			i18n.t('Reset_room_key_title'),
			i18n.t('Reset_room_key_message'),
			[
				{ text: i18n.t('Cancel'), style: 'cancel' },
				{ text: i18n.t('Reset'), style: 'destructive', onPress: () => void reset() }
			],
			{ cancelable: true }
		);
}
