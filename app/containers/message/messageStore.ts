/**
 * What the parts of one row read of their message. A list has many rows, and each is made of many parts, so that only the
 * row follows anything: when something that it shows has changed, all of its parts are drawn anew, with the same context.
 */
import { createContext, useContext } from 'react';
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

/** Another object for each state that the row is in. */
export interface MessageStore extends MessageFields {
	/** What all rows share. */
	readonly room: MessageRoomStore;
	/** Counts the changes of what is drawn, since records change in place. */
	readonly tick: number;
	/** The user wants to see this one all the same. */
	readonly manualUnignored: boolean;
	reveal(): void;
}

export const MessageStoreContext = createContext<MessageStore | null>(null);

export function useMessageStore(): MessageStore {
	const row = useContext(MessageStoreContext);
	if (!row) throw new Error('Message hooks must be used within a MessageProvider');
	return row;
}

/** What is made of the message, its room and its row. */
export function useInRow<Value>(
	select: (message: MessageItem, room: MessageRoomStore, row: MessageStore) => Value
): Value {
	const row = useMessageStore();
	return select(row.item, row.room, row);
}

export const useMessageField = <Value>(select: (message: MessageItem) => Value): Value =>
	select(useMessageStore().item);

export const useMessageItem = () => useMessageStore().item;
export const useMessageId = () => useMessageField(({ id }) => id);
export const useReactions = () => useMessageField(({ reactions }) => reactions);
export const useUrls = () => useMessageField(({ urls }) => urls);
export const useAttachments = () => useMessageField(({ attachments }) => attachments);
export const useReplies = () => useMessageField(({ replies }) => replies);

export const useBlocks = () => useMessageField(({ blocks, id }) => ({ blocks, id }));
export const useDiscussion = () => useMessageField(({ dcount, dlm }) => ({ dcount, dlm }));
export const useThreadData = () => useMessageField(({ tcount, tlm, tmid, id }) => ({ tcount, tlm, tmid, id }));
export const useRepliedThreadData = () => useMessageField(({ tmid, tmsg, id }) => ({ tmid, tmsg, id }));
export const useMessageHeaderMeta = () => useMessageField(({ ts, unread, pinned, t }) => ({ ts, unread, pinned, t }));

export const hasFailed = (message?: MessageItem): boolean => message?.status === messagesStatus.ERROR;
export const isOnItsWay = (message: MessageItem): boolean => message.status === messagesStatus.TEMP;
export const isUnsent = (message: MessageItem): boolean => isOnItsWay(message) || hasFailed(message);
export const isEncrypted = ({ t, e2e }: MessageItem): boolean => t === E2E_MESSAGE_TYPE && e2e !== E2E_STATUS.DONE;
/** A stored message holds null until its workspace has told; what a workspace says nothing of has been read by all. */
export const isUnread = ({ unread }: MessageItem): boolean => unread === null || !!unread;

export const useMessageStatus = () =>
	useMessageField(message => ({ hasError: hasFailed(message), isTemp: isUnsent(message) }));
export const useIsEncrypted = () => useMessageField(isEncrypted);
export const useIsEdited = () => useMessageField(({ editedBy }) => !!editedBy?.username);

export const useThreadBadgeColor = () => useMessageStore().threadBadgeColor;
export const isHidden = ({ isIgnored, manualUnignored }: MessageStore): boolean => isIgnored && !manualUnignored;

// For further parts of a row: none of today's asks for these.
export const useMessageAuthor = () => useMessageField(({ u, alias, role }) => ({ u, alias, role }));
export const useAvatar = () => useMessageField(({ avatar, emoji }) => ({ avatar, emoji }));
export const useInfoData = () => useMessageField(({ t, comment }) => ({ t, comment }));
export const useMarkdownData = () =>
	useMessageField(({ md, mentions, channels, t }) => ({ md, mentions, channels, t }));
export const useContentData = () =>
	useMessageField(({ md, mentions, channels, comment, attachments, t }) => ({
		md,
		mentions,
		channels,
		comment,
		attachments,
		t
	}));
export const useIsInfoMessage = () => useMessageField(isInfoMessage);
/** The row leads to its thread. */
export const useOpensThread = () =>
	useInRow(({ tlm, tcount }, { isThreadRoom }) => !!tlm && !isThreadRoom && tcount != null);
export const useIsOwnMessage = () => useInRow(({ u }, { user }) => !!user?.id && u?._id === user.id);
export const useMessageIgnored = () => isHidden(useMessageStore());
export const useRevealIgnored = () => useMessageStore().reveal;
