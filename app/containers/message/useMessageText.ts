import { useShallow } from 'zustand/react/shallow';
import { getMessageTranslation } from '@/helpers/messageText';
import { useAutoTranslate, useMessageRoomStoreApi } from '../room/roomStore';
import type { MessageItem } from './messageItem';
import { useMessageField, useMessageStore } from './messageStore';

/** The language in which the room shows the message, unless it is the one that it was written in. */
export function useTranslateLanguage(): string | undefined {
	const chooseLanguage = useLanguageChoice();
	return useMessageField(chooseLanguage);
}

export function useMessageText(): { messageText?: string | null; isTranslated: boolean } {
	const chooseLanguage = useLanguageChoice();
	return useMessageStore(
		useShallow(({ item }) => {
			const translation = getMessageTranslation(item, chooseLanguage(item));
			return { messageText: translation ?? item.msg, isTranslated: !!translation };
		})
	);
}

function useLanguageChoice() {
	const { autoTranslateRoom, autoTranslateLanguage } = useAutoTranslate();
	const room = useMessageRoomStoreApi();
	return ({ autoTranslate, u }: MessageItem) =>
		autoTranslateRoom && autoTranslate && u?.username !== room.getState().user?.username
			? autoTranslateLanguage || undefined
			: undefined;
}
