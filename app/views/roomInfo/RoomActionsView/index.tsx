/*
 * Puts the screen together from its sections. The details are worked out from the route's params,
 * the team operations are built on the room found there, and both are handed down so that the
 * sections work on the same state. The call, encryption, main and closing sections decide for
 * themselves whether they have anything to show, while the livechat one is chosen here.
 */
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { CallSection } from './CallSection';
import { ClosingSection } from './ClosingSection';
import { EncryptionSection } from './EncryptionSection';
import { LivechatSection } from './LivechatSection';
import { MainSection } from './MainSection';
import { RoomRow } from './RoomRow';
import { useRoomDetails } from './useRoomDetails';
import { useTeamOperations } from './useTeamOperations';

/** All that there is to do with a room, and the way to each of its lists and settings. */
export function RoomActionsView() {
	const { params } = useAppRoute<'RoomActionsView'>();
	const details = useRoomDetails(params);
	const team = useTeamOperations(details.room);
	const { room, isWarned, itsMe, isOmnichannelPreview } = details;
	// When the route brings no permissions, the fields are undefined and the rows that depend on
	// them stay away.
	const permissions = params.omnichannelPermissions ?? {};
	useSheetHeader({ title: i18n.t('Actions'), closeTestID: 'room-actions-view-close' });
	return (
		<SafeAreaContainer testID='room-actions-view'>
			<List.Container testID='room-actions-scrollview'>
				<RoomRow {...details} member={params.member} />
				<CallSection rid={room.rid} disabled={isWarned} itsMe={itsMe} />
				<EncryptionSection {...details} />
				<MainSection {...details} team={team} permissions={permissions} />
				{room.t === 'l' && !isOmnichannelPreview && <LivechatSection room={room} permissions={permissions} />}
				<ClosingSection {...details} team={team} member={params.member} />
			</List.Container>
		</SafeAreaContainer>
	);
}
