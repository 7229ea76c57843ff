/** What a message does when it, or a link in it, is pressed. All of it is decided at that moment, not when it is drawn. */
import { useShallow } from 'zustand/react/shallow';
import { CALL_STARTED } from '@/helpers/messageText';
import { openLink } from '@/helpers/openLink';
import { useDebounce } from '@/lib/debounce';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { useTheme } from '@/theme/ThemeContext';
import { useIsArchived, useIsThreadRoom, useMessageRoomStoreApi } from '../room/roomStore';
import { isInfoMessage, type MessageItem } from './messageItem';
import { isEncrypted, isUnsent, type MessageStore, useMessageStore, useMessageStoreApi } from './messageStore';

// A second tap follows within this time when somebody double-taps.
const DOUBLE_TAP = 300;

interface TouchRules {
	readonly tappable: boolean;
	readonly longPressable: boolean;
	/** A tap shows the message of somebody whom the user ignores. */
	readonly revealsIgnored: boolean;
}

function touchRules({ item, isIgnored, manualUnignored }: MessageStore, isArchived = false): TouchRules {
	const tappable = !(isInfoMessage(item) || isUnsent(item) || isArchived || item.t === CALL_STARTED);
	return {
		tappable,
		longPressable: tappable && !isEncrypted(item),
		revealsIgnored: tappable && isIgnored && !manualUnignored
	};
}

export function useMessageTouchable(): TouchRules {
	const isArchived = useIsArchived();
	return useMessageStore(useShallow(state => touchRules(state, isArchived)));
}

const isInThread = ({ tlm, tmid }: MessageItem): boolean => !!(tlm || tmid);

/** A tap on any other message only puts the keyboard away. */
export function useLeadsSomewhere(): boolean {
	const isThreadRoom = useIsThreadRoom();
	return useMessageStore(state => {
		const { item, onPress } = state;
		const isOpening = (isInThread(item) && !isThreadRoom) || !!(item.dlm && item.drid);
		return isOpening || !!onPress || touchRules(state).revealsIgnored;
	});
}

export function useMessageLongPress(): () => void {
	const store = useMessageStoreApi();
	const room = useMessageRoomStoreApi();
	return () => {
		const { item, onLongPress } = store.getState();
		if (touchRules(store.getState(), room.getState().archived).longPressable) onLongPress?.(item);
	};
}

export function useMessagePress(): () => void {
	const store = useMessageStoreApi();
	const room = useMessageRoomStoreApi();

	const press = useDebounce(
		() => {
			const { item, onPress, reveal } = store.getState();
			const { archived, isThreadRoom, onThreadPress, onDiscussionPress } = room.getState();
			if (touchRules(store.getState(), archived).revealsIgnored) return reveal();
			if (onPress) return onPress();
			dismissKeyboard();
			if (isInThread(item) && !isThreadRoom) onThreadPress?.(item);
			if (item.dlm && item.drid) onDiscussionPress?.(item.drid);
		},
		DOUBLE_TAP,
		{ leading: true, trailing: false }
	);
	return () => {
		const { closeEmojiAndAction } = room.getState();
		if (closeEmojiAndAction) closeEmojiAndAction(press);
		else press();
	};
}

/** A link to a quoted message leads there; any other opens in the browser. */
export function useOnLinkPress(): (link: string) => void {
	const store = useMessageStoreApi();
	const room = useMessageRoomStoreApi();
	const { theme } = useTheme();
	return link => {
		const { jumpToMessage } = room.getState();
		const isQuoted = store.getState().item.attachments?.some(({ message_link }) => message_link === link);
		if (isQuoted && jumpToMessage) jumpToMessage(link);
		else void openLink(link, theme);
	};
}
