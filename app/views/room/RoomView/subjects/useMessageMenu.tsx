import { ACTION_SHEET_ANIMATION_DURATION, hideActionSheetRef, showActionSheetRef } from '@/containers/ActionSheet';
import { useBegun } from '@/containers/MessageComposer/composerStore';
import { useLastFocusedMessageRef } from '@/containers/message/lastFocusedMessage';
import type { MessageItem } from '@/containers/message/messageItem';
import { getMessageById, getThreadById } from '@/database/lookups/messages';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import { ClosesWithMessage } from '../messageMenu/ClosesWithMessage';
import { menuOptions } from '../messageMenu/options';
import { HEADER_HEIGHT, QuickReactionHeader } from '../messageMenu/QuickReactionHeader';
import { rightsTo } from '../messageMenu/rights';
import { useMessageActions } from '../messageMenu/useMessageActions';
import type { RoomScreen } from '../useRoomScreen';
import type { RoomHandlers } from './RoomHandlers';

/** The screen reader would still speak of the sheet. */
const FOCUS_DELAY = ACTION_SHEET_ANIMATION_DURATION + 50;

/** Opens the menu of a message, with what this user may do with it here and now. Other subjects do some of it. */
export function useMessageMenu(screen: RoomScreen, others: RoomHandlers): RoomHandlers {
	const { workspace, room, params, composer, actionStore, closeEmojiAndAction } = screen;
	const { tmid } = params;
	const navigation = useAppNavigation();
	const act = useMessageActions(screen, others);
	const begun = useBegun();
	const { restoreFocusOnClose } = useLastFocusedMessageRef();

	/** Without an emoji the user chooses among all, in a sheet that takes this one's place. */
	function react(emoji: EmojiValue | null, { id }: MessageItem): void {
		logEvent(events.ROOM_MSG_ACTION_REACTION);
		hideActionSheetRef();
		if (emoji) others.onReactionPress?.(emoji, id);
		else workspace.later(ACTION_SHEET_ANIMATION_DURATION, () => navigation.isFocused() && others.reactionInit?.(id));
	}

	async function show({ id }: MessageItem): Promise<void> {
		const { database } = workspace;
		const { action } = actionStore.getState();
		// An edit or a reaction has to come to its end first.
		if (action && action.kind !== 'quote') return;
		logEvent(events.ROOM_SHOW_MSG_ACTIONS);
		const message = (await getMessageById(id, tmid, database)) ?? (await getThreadById(id, database));
		if (!message || !workspace.isCurrent()) return;
		const rights = await rightsTo(message, room, workspace, tmid);
		const place = {
			room,
			isThread: !!tmid,
			canWrite: !rights.canOnlyRead && !!composer.current,
			isTaken: !!action || begun.getState().recordingAudio
		};
		const mayReact = !rights.canOnlyRead || room.reactWhenReadOnly;
		if (!navigation.isFocused()) return;
		const restoreFocus = restoreFocusOnClose(FOCUS_DELAY);
		closeEmojiAndAction(() =>
			showActionSheetRef({
				name: i18n.t('Message_actions'),
				options: menuOptions(message, place, rights, act),
				headerHeight: mayReact ? HEADER_HEIGHT : 0,
				customHeader: (
					<>
						<ClosesWithMessage message={message} />
						{mayReact && (
							<QuickReactionHeader message={message} isMasterDetail={getIsMasterDetail()} handleReaction={react} />
						)}
					</>
				),
				// An edit or a quote takes the focus to the composer.
				onClose: () => actionStore.getState().action === action && restoreFocus?.()
			})
		);
	}

	return { showMessageActions: message => void show(message).catch(log) };
}
