import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { usePermissions } from '@/services/workspace/usePermissions';
import { SubscriptionType } from '@/store/enums';
import type { Subject } from './useSubject';

const EDIT_ROOM = ['edit-room'] as const;
const EDIT_CHAT = ['edit-omnichannel-contact', 'edit-livechat-room-customfields'] as const;

/** The ways to change the room and its picture, as far as the user may and the app has the screens. */
export function useEditing({ room, isStored, isDirect, visitor }: Subject) {
	const { rid, t } = room;
	const isLivechat = t === SubscriptionType.OMNICHANNEL;
	const isAllowed = usePermissions(isLivechat ? EDIT_CHAT : EDIT_ROOM, rid).includes(true) && isStored;
	const openRoom = useOpenScreen('RoomInfoEditView');
	const openChat = useOpenScreen('LivechatEditView');
	const openAvatar = useOpenScreen('ChangeAvatarView');

	// The header would be drawn again for new ones.
	const { editRoom, editChat } = useStableHandlers({
		editRoom() {
			logEvent(events.RI_GO_RI_EDIT);
			openRoom?.({ rid });
		},
		editChat() {
			logEvent(events.RI_GO_LIVECHAT_EDIT);
			if (visitor) openChat?.({ room, roomUser: visitor });
		}
	});
	const editAvatar = () => openAvatar?.({ titleHeader: i18n.t('Room_Info'), room, t, context: 'room' });

	const way = isLivechat ? openChat && visitor && editChat : openRoom && editRoom;
	return {
		edit: isAllowed && !isDirect ? way : undefined,
		editAvatar: isAllowed && !isLivechat && openAvatar ? editAvatar : undefined
	};
}
