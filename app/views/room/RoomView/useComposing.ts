import { useRef, useState } from 'react';
import type { MessageComposerHandle } from '@/containers/MessageComposer';
import { createMessageActionStore } from '@/containers/room/messageActionStore';
import type { EditRequest } from '@/containers/room/RoomContext';
import i18n from '@/i18n';
import { useDebounce } from '@/lib/debounce';
import { events, logEvent } from '@/lib/log';
import { announce } from '@/platform/accessibility';
import { editMessage } from '@/services/messages/editMessage';
import { sendMessage } from '@/services/messages/sendMessage';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import type { OpenRoomParams } from './roomParams';

/** The announcement would be cut off by what the screen reader says about the typed letter. */
const ANNOUNCEMENT_DELAY = 800;

/** The composer, and what it and the menus of messages ask of the screen. */
export function useComposing(
	{ rid, tmid, messageId }: Pick<OpenRoomParams, 'rid' | 'tmid' | 'messageId'>,
	onSent: () => void
) {
	const composer = useRef<MessageComposerHandle>(null);
	/** What the user is doing to messages that are there already. */
	const [actionStore] = useState(() =>
		createMessageActionStore(messageId ? { kind: 'quote', messageIds: [messageId] } : null)
	);
	const [isAutocompleteVisible, setAutocompleteVisible] = useState(false);
	const { actions } = actionStore.getState();
	const announceAutocomplete = useDebounce(
		() => announce(i18n.t('The_autocomplete_options_are_available_above_the_input_composer')),
		ANNOUNCEMENT_DELAY
	);

	/** Closes what lies over the list, and runs the action afterwards. */
	function handleCloseEmoji(action?: () => void): void {
		if (composer.current) composer.current.closeEmojiKeyboardAndAction(action);
		else action?.();
	}

	return {
		composer,
		actionStore,
		isAutocompleteVisible,
		handleCloseEmoji,
		onEditCancel: actions.clear,

		/** Rejects when the workspace refuses the edit. */
		onEditRequest(message: EditRequest): Promise<unknown> {
			actions.clear();
			return editMessage(message);
		},

		onRemoveQuoteMessage: actions.removeQuote,

		setQuotesAndText(text: string, messageIds: readonly string[]): void {
			actions.setQuoteMessageIds(messageIds);
			composer.current?.setInput(text);
		},

		getText: () => composer.current?.getText(),

		handleSendMessage(text = '', tshow?: boolean): void {
			logEvent(events.ROOM_SEND_MESSAGE);
			void sendMessage(rid, text, tmid, getUserSelector(store.getState()), tshow).then(onSent);
			actions.clear();
		},

		updateAutocompleteVisible(isVisible: boolean): void {
			if (isVisible && !isAutocompleteVisible) announceAutocomplete();
			setAutocompleteVisible(isVisible);
		}
	};
}
