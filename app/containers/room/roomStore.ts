/** What all messages of one list share. Its rows are drawn anew when any of it changes. */
import { createContext, useContext } from 'react';
import { createStore, type StoreApi, useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import type { RoomInfoTarget } from '@/containers/markdown/MarkdownContext';
import type { Attachment } from '@/database/models/values';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import type { MessageItem } from '../message/messageItem';

interface BlockAction {
	readonly actionId: string;
	readonly appId: string;
	readonly value: unknown;
	readonly blockId: string;
	readonly rid: string;
	readonly mid: string;
	readonly isPress?: boolean;
}

/** What a press in a message leads to. An absent handler switches off what leads to it. */
export interface MessageHandlers {
	navToRoomInfo?(target: RoomInfoTarget): void;
	showAttachment?(attachment: Attachment): void;
	blockAction?(action: BlockAction): Promise<unknown>;
	handleEnterCall?(): void;
	/** The title of the thread that a reply belongs to. */
	fetchThreadName?(threadId: string, messageId: string): Promise<string | null | undefined>;
	toggleFollowThread?(isFollowing: boolean, threadId: string): void;
	/** `isQuoted` for the link of a quote: the user may not be let into the room that it comes from. */
	jumpToMessage?(link: string, isQuoted?: boolean): void;
	/** Closes what lies over the list, and runs the action afterwards. */
	closeEmojiAndAction?(action: () => void): void;
	onReactionPress?(emoji: EmojiValue, messageId: string): void;
	onReactionLongPress?(message: MessageItem): void;
	reactionInit?(messageId: string): void;
	onDiscussionPress?(discussionId: string): void;
	onThreadPress?(message: MessageItem): void;
	replyBroadcast?(message: MessageItem): void;
	showMessageActions?(message: MessageItem): void;
	errorActionsShow?(message: MessageItem): void;
	onAnswerButtonPress?(text: string, isThreadShown: boolean): void;
	onEncryptedPress?(): void;
}

export interface MessageRoomStore extends MessageHandlers {
	readonly archived?: boolean;
	readonly isReadReceiptEnabled?: boolean;
	readonly rid?: string;
	readonly user?: { readonly id?: string; readonly username?: string; readonly token?: string; readonly name?: string };
	readonly baseUrl?: string;
	readonly broadcast?: boolean;
	readonly timeFormat?: string;
	/** The list shows one thread, or is a flat list and no room's timeline. */
	readonly isThreadRoom?: boolean;
	/** In seconds. */
	readonly Message_GroupingPeriod?: number;
	readonly autoTranslateRoom?: boolean;
	readonly autoTranslateLanguage?: string;
	/** People go by their names, not their user names. */
	readonly useRealName?: boolean;
	/** The workspace gives pictures a text of their own, which a screen reader finds there. */
	readonly isAltTextSupported?: boolean;
}

export const createMessageRoomStore = (fields: MessageRoomStore): StoreApi<MessageRoomStore> =>
	createStore(() => ({ ...fields }));

export const MessageRoomStoreContext = createContext<StoreApi<MessageRoomStore> | null>(null);

export function useMessageRoomStoreApi(): StoreApi<MessageRoomStore> {
	const store = useContext(MessageRoomStoreContext);
	if (!store) throw new Error('Message room hooks must be used within a MessageRoomProvider');
	return store;
}

const useMessageRoomStore = <Value>(select: (room: MessageRoomStore) => Value): Value =>
	useStore(useMessageRoomStoreApi(), select);

/** For what the list's provider takes once: there is nothing to follow, and a list has many rows. */
const useGiven = <Value>(select: (room: MessageRoomStore) => Value): Value =>
	select(useMessageRoomStoreApi().getState());

export const useNavToRoomInfo = () => useGiven(room => room.navToRoomInfo);
export const useShowAttachment = () => useGiven(room => room.showAttachment);
export const useBlockAction = () => useGiven(room => room.blockAction);
export const useHandleEnterCall = () => useGiven(room => room.handleEnterCall);
export const useFetchThreadName = () => useGiven(room => room.fetchThreadName);
export const useToggleFollowThread = () => useGiven(room => room.toggleFollowThread);
export const useOnReactionPress = () => useGiven(room => room.onReactionPress);
export const useOnReactionLongPress = () => useGiven(room => room.onReactionLongPress);
export const useReactionInit = () => useGiven(room => room.reactionInit);
export const useOnDiscussionPress = () => useGiven(room => room.onDiscussionPress);
export const useOnThreadPress = () => useGiven(room => room.onThreadPress);
export const useReplyBroadcast = () => useGiven(room => room.replyBroadcast);
export const useErrorActionsShow = () => useGiven(room => room.errorActionsShow);
export const useOnAnswerButtonPress = () => useGiven(room => room.onAnswerButtonPress);
export const useOnEncryptedPress = () => useGiven(room => room.onEncryptedPress);
export const useRid = () => useGiven(room => room.rid);
export const useMessageUser = () => useGiven(room => room.user);
export const useBaseUrl = () => useGiven(room => room.baseUrl);
export const useTimeFormat = () => useMessageRoomStore(room => room.timeFormat);
export const useAutoTranslate = () =>
	useMessageRoomStore(
		useShallow(({ autoTranslateRoom, autoTranslateLanguage }) => ({ autoTranslateRoom, autoTranslateLanguage }))
	);

// For further parts of a row: none of today's asks for these.
export const useJumpToMessage = () => useGiven(room => room.jumpToMessage);
export const useCloseEmojiAndAction = () => useGiven(room => room.closeEmojiAndAction);
export const useIsArchived = () => useMessageRoomStore(room => room.archived);
export const useIsReadReceiptEnabled = () => useMessageRoomStore(room => room.isReadReceiptEnabled);
export const useBroadcast = () => useMessageRoomStore(room => room.broadcast);
export const useIsThreadRoom = () => useGiven(room => room.isThreadRoom);
export const useMessageGroupingPeriod = () => useMessageRoomStore(room => room.Message_GroupingPeriod);
