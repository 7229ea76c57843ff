import i18n from '@/i18n';
import { LearnMore, UnreadableRoom } from './UnreadableRoom';

/** Stands in place of an encrypted room whose key another member has yet to hand over. */
export const MissingRoomE2EEKey = () => (
	<UnreadableRoom
		icon='clock'
		title={i18n.t('missing_room_e2ee_title')}
		description={i18n.t('missing_room_e2ee_description')}
	>
		<LearnMore />
	</UnreadableRoom>
);
