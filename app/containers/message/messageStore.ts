/**
 * What the parts of one row read of their message. A database record changes in place, so its identity says nothing: the
 * store's `tick` has every part look again, and only those redraw that find another value.
 *
 * A list has many rows, and each of these hooks is one more to follow the store: a part that needs several values, or
 * some of the room, takes them in one go with `useInRow` or `useInRowAll`.
 */
import { createContext, useContext } from 'react';
import { createStore, type StoreApi, useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import { messagesStatus } from '@/services/messages/status';
import type { MessageRoomStore } from '../room/roomStore';
import { isInfoMessage, type MessageItem } from './messageItem';

/** What a row is given. */
export interface MessageFields {
	readonly item: MessageItem;
	/** The older neighbour. */
	readonly previousItem?: MessageItem;
	/** The author is somebody whom the user ignores. */
	readonly isIgnored: boolean;
	/** Replaces what a tap does by itself. */
	onPress?(): void;
	onLongPress?(message: MessageItem): void;
	readonly threadBadgeColor?: string;
}

export interface MessageStore extends MessageFields {
	/** What all rows share. Its changes count as the message's own. */
	readonly room: StoreApi<MessageRoomStore>;
	readonly tick: number;
	/** The user wants to see this one all the same. */
	readonly manualUnignored: boolean;
	reveal(): void;
}

export const createMessageStore = (fields: MessageFields, room: StoreApi<MessageRoomStore>): StoreApi<MessageStore> =>
	createStore(set => ({
		...fields,
		room,
		tick: 0,
		manualUnignored: false,
		reveal: () => set({ manualUnignored: true })
	}));

export const MessageStoreContext = createContext<StoreApi<MessageStore> | null>(null);

export function useMessageStoreApi(): StoreApi<MessageStore> {
	const store = useContext(MessageStoreContext);
	if (!store) throw new Error('Message hooks must be used within a MessageProvider');
	return store;
}

export const useMessageStore = <Value>(select: (state: MessageStore) => Value): Value =>
	useStore(useMessageStoreApi(), select);

type InRow<Value> = (message: MessageItem, room: MessageRoomStore, row: MessageStore) => Value;

/** React looks several times at each value that it follows. Nothing has changed as long as the row's state is the same. */
function once<Value>(select: InRow<Value>): (row: MessageStore) => Value {
	let last: { readonly row: MessageStore; readonly value: Value } | undefined;
	return row => {
		if (last?.row !== row) last = { row, value: select(row.item, row.room.getState(), row) };
		return last.value;
	};
}

/** One value made of the message, its room and its row. */
export const useInRow = <Value>(select: InRow<Value>): Value => useMessageStore(once(select));

/** Several such values; the caller redraws when one of them changes. */
export const useInRowAll = <Values extends object>(select: InRow<Values>): Values =>
	useMessageStore(useShallow(once(select)));

/** One value of the message. A selector that builds a record goes into `useMessageFields`. */
export const useMessageField = <Value>(select: (message: MessageItem) => Value): Value =>
	useMessageStore(({ item }) => select(item));

/** Several values of the message; the caller redraws when one of them changes. */
const useMessageFields = <Fields extends object>(select: (message: MessageItem) => Fields): Fields =>
	useMessageStore(useShallow(({ item }) => select(item)));

/** The message itself, to hand on. Its changes don't redraw the caller. */
export const useMessageItem = () => useMessageStore(({ item }) => item);
export const useMessageId = () => useMessageField(({ id }) => id);
export const useReactions = () => useMessageField(({ reactions }) => reactions);
export const useUrls = () => useMessageField(({ urls }) => urls);
export const useAttachments = () => useMessageField(({ attachments }) => attachments);
export const useReplies = () => useMessageField(({ replies }) => replies);

export const useBlocks = () => useMessageFields(({ blocks, id }) => ({ blocks, id }));
export const useDiscussion = () => useMessageFields(({ dcount, dlm }) => ({ dcount, dlm }));
export const useThreadData = () => useMessageFields(({ tcount, tlm, tmid, id }) => ({ tcount, tlm, tmid, id }));
export const useRepliedThreadData = () => useMessageFields(({ tmid, tmsg, id }) => ({ tmid, tmsg, id }));
export const useMessageAuthor = () => useMessageFields(({ u, alias, role }) => ({ u, alias, role }));
export const useAvatar = () => useMessageFields(({ avatar, emoji }) => ({ avatar, emoji }));
export const useInfoData = () => useMessageFields(({ t, comment }) => ({ t, comment }));
export const useMarkdownData = () =>
	useMessageFields(({ md, mentions, channels, t }) => ({ md, mentions, channels, t }));
export const useMessageHeaderMeta = () => useMessageFields(({ ts, unread, pinned, t }) => ({ ts, unread, pinned, t }));
export const useContentData = () =>
	useMessageFields(({ md, mentions, channels, comment, attachments, t }) => ({
		md,
		mentions,
		channels,
		comment,
		attachments,
		t
	}));

export const hasFailed = (message?: MessageItem): boolean => message?.status === messagesStatus.ERROR;
export const isUnsent = (message: MessageItem): boolean => message.status === messagesStatus.TEMP || hasFailed(message);
export const isEncrypted = ({ t, e2e }: MessageItem): boolean => t === E2E_MESSAGE_TYPE && e2e !== E2E_STATUS.DONE;

export const useMessageStatus = () =>
	useMessageFields(message => ({ hasError: hasFailed(message), isTemp: isUnsent(message) }));
export const useIsEncrypted = () => useMessageField(isEncrypted);
export const useIsInfoMessage = () => useMessageField(isInfoMessage);
export const useIsEdited = () => useMessageField(({ editedBy }) => !!editedBy?.username);

export const useIsOwnMessage = () => useInRow(({ u }, { user }) => !!user?.id && u?._id === user.id);

export const useThreadBadgeColor = () => useMessageStore(({ threadBadgeColor }) => threadBadgeColor);
export const isHidden = ({ isIgnored, manualUnignored }: MessageStore): boolean => isIgnored && !manualUnignored;
export const useMessageIgnored = () => useMessageStore(isHidden);
export const useRevealIgnored = () => useMessageStore(({ reveal }) => reveal);
