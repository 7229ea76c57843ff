/*
 * Chooses between a message's own text and its translation. The language is settled first, the
 * translation is looked up with it, and the original text stands in when there is none.
 */
import { getMessageTranslation } from '@/helpers/messageText';
import type { MessageRoomStore } from '../room/roomStore';
import type { MessageItem } from './messageItem';
import { useInRow } from './messageStore';

interface ShownText {
	readonly messageText?: string | null;
	readonly isTranslated: boolean;
}

/** The language in which the room shows the message, unless it is the one that it was written in. */
export const useTranslateLanguage = (): string | undefined => useInRow(translateLanguageOf);

export const useMessageText = (): ShownText => useInRow(shownTextOf);

export function shownTextOf(message: MessageItem, room: MessageRoomStore): ShownText {
	const translation = getMessageTranslation(message, translateLanguageOf(message, room));
	return { messageText: translation ?? message.msg, isTranslated: !!translation };
}

/**
 * Both the room and the message must have translation on. Two absent usernames compare as equal,
 * so such a message stays as written; an empty language becomes undefined.
 */
const translateLanguageOf = (
	{ autoTranslate, u }: MessageItem,
	{ autoTranslateRoom, autoTranslateLanguage, user }: MessageRoomStore
) =>
	autoTranslateRoom && autoTranslate && u?.username !== user?.username ? autoTranslateLanguage || undefined : undefined;
