/*
 * Carries out what is chosen in a message's menu. Simple choices are passed to the room's store or
 * to the handlers of the screen, others open a screen or call the workspace. Asynchronous ones run
 * detached from the press: they return nothing, and most report failure through a shared handler
 * that logs an event and tells the user. As the user may move on while a call runs, steps that
 * navigate afterwards first ask whether this screen still has the focus.
 */
import { showConfirmationAlert, tellFailure } from '@/helpers/alerts';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import { getRoomTitle, getUidDirectMessage } from '@/helpers/rooms';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { NavigationService, ROOM, useAppNavigation } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/signals/toast';
import { copyText } from '@/platform/clipboard';
import { shareText } from '@/platform/shareSheet';
import { alert } from '@/platform/window/alert';
import { reportMessage, togglePinMessage } from '@/server/calls/messages';
import { carriedOut } from '@/server/calls/reply';
import { getPermalinkMessage } from '@/services/messages/permalinks';
import { markUnreadFrom } from '@/services/messages/reading/readMessages';
import { deleteMessage } from '@/services/messages/sending/changeMessage';
import { markMessage } from '@/services/messages/sending/markMessage';
import { showTranslation } from '@/services/messages/translation';
import { conversationWith } from '@/services/rooms/directMessages';
import type { MessageRow } from '../MessageList/useMessages';
import type { RoomHandlers } from '../subjects/RoomHandlers';
import type { RoomScreen } from '../useRoomScreen';

export type MessageActions = ReturnType<typeof useMessageActions>;

/** What the entries of a message's menu do. Those whose screen the app doesn't have are absent. */
export function useMessageActions(
	{ workspace, room, actionStore }: RoomScreen,
	{ jumpToMessage, onThreadPress }: RoomHandlers
) {
	const navigation = useAppNavigation();
	const openDiscussionForm = useOpenScreen('CreateDiscussionView', 'NewMessageStackNavigator');
	const openForwarding = useOpenScreen('ForwardMessageView', 'NewMessageStackNavigator');
	const openReaders = useOpenScreen('ReadReceiptsView');
	// Taken from the store without subscribing; the handlers below need its functions, not its
	// changing state.
	const { actions } = actionStore.getState();

	/** Every message here has an address, unless its room has just been left. */
	async function linkTo(message: MessageRow): Promise<string> {
		const link = await getPermalinkMessage(message, workspace);
		// Throwing sends copying and sharing to their failure handlers, so that neither goes on
		// with an empty link.
		if (!link) throw new Error(i18n.t('Room_not_found'));
		return link;
	}

	async function writeToAuthor({ id, u }: MessageRow): Promise<void> {
		const conversation = await conversationWith(u?.username, workspace);
		// The lookup takes time. If the user has left this screen meanwhile, replacing it would
		// pull them out of where they are now.
		if (!conversation || !navigation.isFocused()) return;
		// The conversation takes the place of this room's screen, so going back doesn't lead here.
		// The message's id goes along as a parameter.
		navigation.replace(ROOM, {
			rid: conversation.rid,
			name: getRoomTitle(conversation),
			t: conversation.t,
			roomUserId: getUidDirectMessage(conversation),
			messageId: id
		});
	}

	return {
		edit({ id }: MessageRow): void {
			logEvent(events.ROOM_MSG_ACTION_EDIT);
			actions.startEditing(id);
		},

		// The second argument marks the link as coming from a quote, which changes what the user
		// is told when the room of the quoted message is refused to them.
		jumpToQuoted: (link: string): void => jumpToMessage?.(link, true),

		quote({ id }: MessageRow): void {
			logEvent(events.ROOM_MSG_ACTION_QUOTE);
			actions.addQuote(id);
		},

		// Without a handler for threads the press is logged and has no other effect.
		replyInThread(message: MessageRow): void {
			logEvent(events.ROOM_MSG_ACTION_REPLY);
			onThreadPress?.(message);
		},

		replyInPrivate: (message: MessageRow): void => void writeToAuthor(message),

		startDiscussion:
			openDiscussionForm &&
			((message: MessageRow): void => {
				logEvent(events.ROOM_MSG_ACTION_DISCUSSION);
				openDiscussionForm({ message, channel: room, showCloseModal: true });
			}),

		forward: openForwarding && ((message: MessageRow): void => openForwarding({ message })),

		copyLink(message: MessageRow): void {
			logEvent(events.ROOM_MSG_ACTION_PERMALINK);
			// The confirmation comes after the text is on the clipboard. A failure of the link,
			// the copying or the toast ends in the same handler.
			linkTo(message)
				.then(copyText)
				.then(() => showToast(i18n.t('Permalink_copied_to_clipboard')))
				.catch(failed(events.ROOM_MSG_ACTION_PERMALINK_F));
		},

		// Takes the text that the menu has already chosen, so the clipboard gets what was there
		// when the menu was built, even if the message is edited meanwhile.
		copy(text: string): void {
			logEvent(events.ROOM_MSG_ACTION_COPY);
			copyText(text)
				.then(() => showToast(i18n.t('Copied_to_clipboard')))
				.catch(tellFailure);
		},

		share(message: MessageRow): void {
			logEvent(events.ROOM_MSG_ACTION_SHARE);
			linkTo(message).then(shareText).catch(failed(events.ROOM_MSG_ACTION_SHARE_F));
		},

		/** `pinned` is what the menu has shown, whatever has become of the message meanwhile. So with the star. */
		togglePin({ id }: MessageRow, pinned: boolean): void {
			logEvent(events.ROOM_MSG_ACTION_PIN);
			// The state shown goes along with the call, so the reversal is worked out from it and
			// not from the message as it is now.
			carriedOut(togglePinMessage(id, pinned, workspace)).catch(failed(events.ROOM_MSG_ACTION_PIN_F));
		},

		toggleStar({ id }: MessageRow, starred: boolean): void {
			logEvent(starred ? events.ROOM_MSG_ACTION_UNSTAR : events.ROOM_MSG_ACTION_STAR);
			// The wanted state is the opposite of the one shown: with `starred` true, `isWanted`
			// is false, and the toast says that the star is gone. The toast is left out if the
			// call wasn't carried out or the user has changed to another workspace meanwhile.
			markMessage({ messageId: id, isWanted: !starred }, workspace)
				.then(
					isDone =>
						isDone && workspace.isCurrent() && showToast(i18n.t(starred ? 'Message_unstarred' : 'Message_starred'))
				)
				.catch(failed(events.ROOM_MSG_ACTION_STAR_F));
		},

		markUnread(message: MessageRow): void {
			logEvent(events.ROOM_MSG_ACTION_UNREAD);
			// Leads out of the room once the mark is set, but not if the user has already opened
			// something else.
			markUnreadFrom(message, room.rid, workspace)
				.then(() => navigation.isFocused() && NavigationService.popToTop(getIsMasterDetail()))
				.catch(tellFailure);
		},

		showReaders: openReaders && (({ id }: MessageRow): void => openReaders({ messageId: id })),

		// A language shows the translation into it, null the original.
		translate: (message: MessageRow, language: string | null): void =>
			void showTranslation(message, language, workspace).catch(tellFailure),

		report({ id }: MessageRow): void {
			logEvent(events.ROOM_MSG_ACTION_REPORT);
			// The thanks are shown just for a report that was carried out; a call that ends
			// without success or error stays silent here.
			carriedOut(reportMessage(id, workspace))
				.then(isDone => isDone && alert(i18n.t('Message_Reported')))
				.catch(failed(events.ROOM_MSG_ACTION_REPORT_F));
		},

		delete({ id }: MessageRow): void {
			showConfirmationAlert({
				message: i18n.t('You_will_not_be_able_to_recover_this_message'),
				confirmationText: i18n.t('Delete'),
				// Neither the event nor the deletion happens before the user confirms, so a
				// cancelled dialog leaves no trace in the log.
				onPress() {
					logEvent(events.ROOM_MSG_ACTION_DELETE);
					deleteMessage(id, room.rid, workspace).catch(failed(events.ROOM_MSG_ACTION_DELETE_F));
				}
			});
		}
	};
}

/**
 * Called with an event while the chain is built, it gives back the handler that `catch` runs
 * later. Each action can so log its own event and still tell the user in the same way.
 */
const failed =
	(event: Parameters<typeof logEvent>[0]) =>
	(error: unknown): void => {
		logEvent(event);
		tellFailure(error);
	};
