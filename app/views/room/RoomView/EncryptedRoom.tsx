import { Button } from '@/containers/Button';
import { besideText } from '@/containers/markdown/direction';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { LearnMore, UnreadableRoom } from './UnreadableRoom';

const NAME_LENGTH = 30;

/** Stands in place of an encrypted room as long as the user's own keys are locked on this device. */
export function EncryptedRoom({ roomName }: { roomName: string }) {
	const enterPassword = useOpenScreen('E2EEnterYourPasswordView', 'E2EEnterYourPasswordStackNavigator');
	const description = i18n.t('encrypted_room_description');
	const room_name = besideText([...roomName].slice(0, NAME_LENGTH).join(''), description);
	return (
		<UnreadableRoom
			icon='encrypted'
			title={i18n.t('encrypted_room_title', { room_name })}
			description={description}
			testID='room-view-encrypted-room'
		>
			<Button title={i18n.t('Enter_E2EE_Password')} onPress={() => enterPassword?.()} />
			<LearnMore />
		</UnreadableRoom>
	);
}
