/*
 * Surrounds one part of a message with a redux store, a room and a message, from the outside in.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Provider } from 'react-redux';
import { MessageProvider } from '@/containers/message/MessageProvider';
import type { MessageItem } from '@/containers/message/messageItem';
import { MessageRoomProvider } from '@/containers/room/MessageRoomProvider';
import type { MessageRoomStore } from '@/containers/room/roomStore';
import { BOT } from '@/stories/demoWorkspace';
import { createMockedStore } from '@/stories/mockedStore';

interface StoryWrapperProps {
	/** Without one there is neither a workspace nor a user. */
	store?: ReturnType<typeof createMockedStore>;
	/**
	 * Spread into the provider as props; left out, it adds none.
	 */
	room?: MessageRoomStore;
	item: Partial<MessageItem>;
	children: ReactNode;
}

/**
 * Shared by all stories that pass no store, so nothing should be dispatched to it.
 */
const emptyStore = createMockedStore();

/** What one part of a message needs around it to stand by itself. */
export const StoryWrapper = ({ store = emptyStore, room, item, children }: StoryWrapperProps) => (
	<Provider store={store}>
		<MessageRoomProvider {...room}>
			<MessageProvider item={{ ...message, ...item }}>
				<View style={styles.frame}>{children}</View>
			</MessageProvider>
		</MessageRoomProvider>
	</Provider>
);

/**
 * The merge is shallow: an item that brings its own u replaces the whole author, id included.
 */
const message: MessageItem = {
	id: 'msg-id',
	autoTranslate: false,
	u: { _id: 'author-id', username: BOT.username }
};

/**
 * Has another id than the default author, so messages count as somebody else's.
 */
export const reader = { id: 'reader-id', username: 'reader' };

export const nothing = () => {};

const styles = StyleSheet.create({ frame: { flexShrink: 1, padding: 10 } });
