/*
 * Builds the menu of a customer's chat from what the agent may do and opens it from the header.
 * Permissions and the screens at hand decide which entries are listed, and closing is offered in
 * any case. The open keyboard or emoji picker is dealt with first by the handler, which is then
 * given the opening of the menu as its next step.
 */
import { type ActionSheetItem, showActionSheetRef } from '@/containers/ActionSheet';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useCloseLivechat } from '@/services/rooms/useCloseLivechat';
import { useLivechatActions } from '@/services/rooms/useLivechatActions';
import type { OmnichannelPermissions } from '@/views/roomInfo/params';
import type { RoomHandlers } from '../subjects/RoomHandlers';
import type { Room } from '../useRoom';

interface LivechatButtonProps {
	room: Room;
	omnichannelPermissions: OmnichannelPermissions;
	closeEmojiAndAction?: RoomHandlers['closeEmojiAndAction'];
}

/** The menu of a customer's chat. */
export function LivechatButton({ room, omnichannelPermissions, closeEmojiAndAction }: LivechatButtonProps) {
	const { canPlaceLivechatOnHold, canForwardGuest, canReturnQueue } = omnichannelPermissions;
	const { placeOnHold, returnToQueue } = useLivechatActions(room);
	const forward = useOpenScreen('ForwardLivechatView');
	const close = useCloseLivechat(room);

	// The order of the pushes is the order in the menu. An agent without any of the three
	// permissions still gets a menu with the single entry for closing.
	const options: ActionSheetItem[] = [];
	if (canPlaceLivechatOnHold) {
		options.push({ title: i18n.t('Place_chat_on_hold'), icon: 'pause', onPress: placeOnHold });
	}
	// Both are needed: `forward` is missing when the screen can't be opened, and an entry leading
	// nowhere would be left.
	if (canForwardGuest && forward) {
		options.push({ title: i18n.t('Forward_Chat'), icon: 'chat-forward', onPress: () => forward({ rid: room.rid }) });
	}
	if (canReturnQueue) {
		options.push({ title: i18n.t('Return_to_waiting_line'), icon: 'move-to-the-queue', onPress: returnToQueue });
	}
	options.push({ title: i18n.t('Close'), icon: 'chat-close', danger: true, onPress: () => void close() });

	function showMoreActions(): void {
		logEvent(events.ROOM_SHOW_MORE_ACTIONS);
		// The sheet opens only from within the callback, so without the handler a press is logged
		// and no menu appears.
		closeEmojiAndAction?.(() => showActionSheetRef({ name: i18n.t('More'), options }));
	}
	return (
		<HeaderButton.Item
			iconName='kebab'
			accessibilityLabel={i18n.t('More')}
			onPress={showMoreActions}
			testID='room-view-header-omnichannel-kebab'
		/>
	);
}
