import { useOpenScreen } from '@/helpers/useOpenScreen';
import { events, logEvent } from '@/lib/log';
import type { RoomHandlers } from './RoomHandlers';

/** The mark of an encrypted message leads to what it means. */
export function useEncryptionGuide(): RoomHandlers {
	const explain = useOpenScreen('E2EHowItWorksView', 'E2ESaveYourPasswordStackNavigator');
	return {
		onEncryptedPress() {
			logEvent(events.ROOM_ENCRYPTED_PRESS);
			explain?.({ showCloseModal: true });
		}
	};
}
