/** What a message does when it, or a link in it, is pressed. All of it is decided at that moment, not when it is drawn. */
import { CALL_STARTED } from '@/helpers/messageText';
import { openLink } from '@/helpers/openLink';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { useTheme } from '@/theme/ThemeContext';
import type { MessageRoomStore } from '../room/roomStore';
import { isInfoMessage, type MessageItem } from './messageItem';
import { isEncrypted, isHidden, isUnsent, type MessageStore, useInRowAll, useMessageStoreApi } from './messageStore';

interface TouchRules {
	readonly tappable: boolean;
	readonly longPressable: boolean;
	/** A tap shows the message of somebody whom the user ignores. */
	readonly revealsIgnored: boolean;
}

/** A selector for the hooks of a row. */
export function touchRules(item: MessageItem, { archived }: MessageRoomStore, row: MessageStore): TouchRules {
	const tappable = !(isInfoMessage(item) || isUnsent(item) || archived || item.t === CALL_STARTED);
	return { tappable, longPressable: tappable && !isEncrypted(item), revealsIgnored: tappable && isHidden(row) };
}

export const useMessageTouchable = (): TouchRules => useInRowAll(touchRules);

const isInThread = ({ tlm, tmid }: MessageItem): boolean => !!(tlm || tmid);

/** A tap on any other message only puts the keyboard away. */
export function leadsSomewhere(item: MessageItem, room: MessageRoomStore, row: MessageStore): boolean {
	const isOpening = (isInThread(item) && !room.isThreadRoom) || !!(item.dlm && item.drid);
	return isOpening || !!row.onPress || touchRules(item, room, row).revealsIgnored;
}

export function useMessageLongPress(): () => void {
	const store = useMessageStoreApi();
	return () => {
		const row = store.getState();
		const { item, room, onLongPress } = row;
		if (touchRules(item, room.getState(), row).longPressable) onLongPress?.(item);
	};
}

export function useMessagePress(): () => void {
	const store = useMessageStoreApi();
	return () => {
		const { closeEmojiAndAction } = store.getState().room.getState();
		const press = () => isSecondTap(store) || pressMessage(store.getState());
		if (closeEmojiAndAction) closeEmojiAndAction(press);
		else press();
	};
}

function pressMessage(row: MessageStore): void {
	const { item, onPress, reveal } = row;
	const room = row.room.getState();
	if (touchRules(item, room, row).revealsIgnored) reveal();
	else if (onPress) onPress();
	else {
		dismissKeyboard();
		if (isInThread(item) && !room.isThreadRoom) room.onThreadPress?.(item);
		if (item.dlm && item.drid) room.onDiscussionPress?.(item.drid);
	}
}

/** A second tap follows within this time when somebody double-taps. */
const DOUBLE_TAP = 300;

let lastTap: { readonly row: object; readonly time: number } | undefined;

/** One memory for all rows: there is only one finger that taps twice. */
function isSecondTap(row: object): boolean {
	const time = performance.now();
	if (lastTap?.row === row && time - lastTap.time < DOUBLE_TAP) return true;
	lastTap = { row, time };
	return false;
}

/** A link to a quoted message leads there; any other opens in the browser. */
export function useOnLinkPress(): (link: string) => void {
	const store = useMessageStoreApi();
	const { theme } = useTheme();
	return link => {
		const { item, room } = store.getState();
		const { jumpToMessage } = room.getState();
		const isQuoted = item.attachments?.some(({ message_link }) => message_link === link);
		if (isQuoted && jumpToMessage) jumpToMessage(link);
		else void openLink(link, theme);
	};
}
