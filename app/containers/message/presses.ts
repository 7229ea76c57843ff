/** What a message does when it, or a link in it, is pressed. All of it is decided at that moment, not when it is drawn. */

import { CALL_STARTED } from '@/helpers/messageText';
import { openLink } from '@/helpers/openLink';
import { DOUBLE_TAP } from '@/lib/waits/doubleTap';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { useTheme } from '@/theme/ThemeContext';
import type { MessageRoomStore } from '../room/roomStore';
import { isInfoMessage, type MessageItem } from './messageItem';
import { isEncrypted, isHidden, isUnsent, type MessageStore, useInRow, useMessageStore } from './messageStore';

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

export const useMessageTouchable = (): TouchRules => useInRow(touchRules);

const isInThread = ({ tlm, tmid }: MessageItem): boolean => !!(tlm || tmid);

/** A tap on any other message only puts the keyboard away. */
export function leadsSomewhere(item: MessageItem, room: MessageRoomStore, row: MessageStore): boolean {
	const isOpening = (isInThread(item) && !room.isThreadRoom) || !!(item.dlm && item.drid);
	return isOpening || !!row.onPress || touchRules(item, room, row).revealsIgnored;
}

export function useMessageLongPress(): () => void {
	const row = useMessageStore();
	return () => {
		const { item, room, onLongPress } = row;
		if (touchRules(item, room, row).longPressable) onLongPress?.(item);
	};
}

export function useMessagePress(): () => void {
	const row = useMessageStore();
	return () => {
		const { closeEmojiAndAction } = row.room;
		const press = () => isSecondTap(row.item) || pressMessage(row);
		if (closeEmojiAndAction) closeEmojiAndAction(press);
		else press();
	};
}

function pressMessage(row: MessageStore): void {
	const { item, room, onPress, reveal } = row;
	if (touchRules(item, room, row).revealsIgnored) reveal();
	else if (onPress) onPress();
	else {
		dismissKeyboard();
		if (isInThread(item) && !room.isThreadRoom) room.onThreadPress?.(item);
		if (item.dlm && item.drid) room.onDiscussionPress?.(item.drid);
	}
}

let lastTap: { readonly message: object; readonly time: number } | undefined;

/** One memory for all rows: there is only one finger that taps twice. */
function isSecondTap(message: object): boolean {
	const time = performance.now();
	if (lastTap?.message === message && time - lastTap.time < DOUBLE_TAP) return true;
	lastTap = { message, time };
	return false;
}

/** A link to a quoted message leads there; any other opens in the browser. */
export function useOnLinkPress(): (link: string) => void {
	const { item, room } = useMessageStore();
	const { theme } = useTheme();
	return link => {
		const { jumpToMessage } = room;
		const isQuoted = item.attachments?.some(({ message_link }) => message_link === link);
		if (isQuoted && jumpToMessage) jumpToMessage(link);
		else void openLink(link, theme);
	};
}
