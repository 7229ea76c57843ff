import { type ReactElement, type Ref, useCallback, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MESSAGE_COMPOSER_EXIT_FOCUS_NATIVE_ID } from '@/containers/MessageComposer/constants';
import { fitPicture } from '@/containers/message/components/image/fitPicture';
import { useRoomContext } from '@/containers/room/RoomContext';
import { getRoomTitle } from '@/helpers/rooms';
import log from '@/lib/log';
import { useDebounce } from '@/lib/waits/debounce';
import { AT_NEWEST, InvertedList, type InvertedListHandle } from '@/platform/lists/InvertedList';
import { forgetReader, noteReader } from '@/services/messages/reading/readingOlder';
import { Awaited } from './Awaited';
import { EmptyRoom } from './EmptyRoom';
import { NavBottomFAB } from './NavBottomFAB';
import { useAutoLoad } from './useAutoLoad';
import { type MessageRow, type MessagesQuery, useMessages } from './useMessages';
import { useScroll } from './useScroll';

/** From this distance on there is a button that leads back to the newest message. */
const SCROLL_LIMIT = 200;
const PAGING_DELAY = 300;
/** The newest message comes with the list of rooms, and a thread begins with one of its room. */
const KNOWN_AT_ONCE = 1;
const LINE_HEIGHT = 20;
const LEAST_PICTURE_WIDTH = 200;

export interface MessageListHandle {
	/** Answers whether the list has come to the message. */
	jumpToMessage(messageId: string, signal: AbortSignal, anchor?: number): Promise<boolean>;
	/** Whatever part of the room is shown, the newest messages are from now on. */
	jumpToBottom(): void;
	isMessageInWindow(messageId: string): boolean;
	/** The user has come back, and is led to the first unread message again unless they read older ones. */
	goOn(): void;
}

interface MessageListProps extends MessagesQuery {
	ref?: Ref<MessageListHandle>;
	/** The letter of the room's type. */
	t: string;
	/** From here on the user has not seen the room yet. The list opens there. */
	lastSeen: Date | null;
	/** All that can be had for now is there. */
	isComplete: boolean;
	/** Gets the next older message, too. */
	renderRow: (item: MessageRow, previousItem: MessageRow | undefined, highlightedId?: string) => ReactElement;
}

/** The messages of a room or of one thread, with the newest at the bottom. */
export function MessageList({ ref, t, lastSeen, isComplete, renderRow, ...query }: MessageListProps) {
	const { isAutocompleteVisible, room } = useRoomContext();
	const list = useRef<InvertedListHandle>(null);
	const isReading = useRef(false);
	/** Whoever has gone somewhere by themselves isn't moved any more when the unread messages have come. */
	const hasMoved = useRef(false);
	const { fetchNewerMessages, ...window } = useMessages(query, isReading);
	const { messages, isEmpty, before, messagesIds, fetchMessages, isAnchored } = window;
	const { jumpToBottom, jumpToMessage, highlightedMessageId, isReleasing } = useScroll({
		...window,
		listRef: list
	});
	const [isScrolled, setScrolled] = useFinding(false);
	const [isAtNewest, setAtNewest] = useFinding(true);
	const fetchOlderMessages = useDebounce(() => fetchMessages().catch(log), PAGING_DELAY);

	useAutoLoad({ rid: query.rid, t, messages, isNeeded: !isAnchored && query.hideSystemMessages.length > 0 });
	useOpenAtFirstUnread(list, messages, lastSeen, hasMoved);
	useReader(query.tmid ?? query.rid, !isAtNewest || isAnchored);

	function showNewest(): void {
		hasMoved.current = true;
		jumpToBottom();
	}

	useImperativeHandle(ref, () => ({
		jumpToMessage(...target) {
			hasMoved.current = true;
			return jumpToMessage(...target);
		},
		jumpToBottom: showNewest,
		isMessageInWindow: messageId => messagesIds.current.includes(messageId),
		goOn() {
			hasMoved.current &&= !isAtNewest;
		}
	}));

	const renderHighlighted = useCallback(
		(item: MessageRow, previousItem?: MessageRow) => renderRow(item, previousItem, highlightedMessageId),
		[renderRow, highlightedMessageId]
	);
	return (
		<View style={styles.container}>
			{isEmpty && <EmptyRoom />}
			{!isComplete && messages.length <= KNOWN_AT_ONCE && <Awaited />}
			<InvertedList
				ref={list}
				rows={messages}
				before={before}
				renderRow={renderHighlighted}
				leastHeightOf={leastHeightOf}
				followsNewest={!isAnchored}
				keepsPosition={!isReleasing}
				onOldestReached={fetchOlderMessages}
				onNewestReached={() => fetchNewerMessages().catch(log)}
				onScroll={distance => {
					isReading.current = distance > SCROLL_LIMIT;
					hasMoved.current ||= isReading.current;
					setScrolled(isReading.current);
					setAtNewest(distance <= AT_NEWEST);
				}}
				isHidden={isAutocompleteVisible}
				exitFocusId={MESSAGE_COMPOSER_EXIT_FOCUS_NATIVE_ID}
				accessibilityLabel={room && getRoomTitle(room)}
				testID='room-view-messages'
			/>
			<NavBottomFAB visible={isScrolled || isAnchored} onPress={showNewest} />
		</View>
	);
}

/** In the narrowest window. Pictures decide how many messages fill a screen. */
const leastHeightOf = ({ attachments }: MessageRow): number =>
	(attachments ?? []).reduce(
		(height, { image_dimensions: size }) => height + (size ? fitPicture(size, LEAST_PICTURE_WIDTH).place.height : 0),
		LINE_HEIGHT
	);

/**
 * Once, as soon as the first unread message is there, and again for whoever comes back. One that the list doesn't
 * hold yet is no reason to move.
 */
function useOpenAtFirstUnread(
	list: { readonly current: InvertedListHandle | null },
	messages: readonly MessageRow[],
	lastSeen: Date | null,
	hasMoved: { current: boolean }
): void {
	useEffect(() => {
		if (!lastSeen || hasMoved.current) return;
		const seen = messages.findIndex(({ ts }) => ts < lastSeen);
		const firstUnread = messages[seen - 1];
		if (!firstUnread) return;
		hasMoved.current = true;
		list.current?.scrollToRow(firstUnread.id, 'nearest');
	}, [list, messages, lastSeen, hasMoved]);
}

/**
 * What the list finds out each time it is drawn. To React the same value again can be a change, too, and after fifty in a row,
 * as in a flood of messages, it gives up the whole screen.
 */
function useFinding(first: boolean): [boolean, (value: boolean) => void] {
	const [value, setValue] = useState(first);
	const latest = useRef(first);
	const find = (found: boolean) => {
		if (found === latest.current) return;
		latest.current = found;
		setValue(found);
	};
	return [value, find];
}

function useReader(place: string, readsOlder: boolean): void {
	useEffect(() => noteReader(place, readsOlder), [place, readsOlder]);
	useEffect(() => () => forgetReader(place), [place]);
}

const styles = StyleSheet.create({ container: { flex: 1 } });
