import { type ReactNode, useLayoutEffect, useState } from 'react';
import { useMessageRoomStoreApi } from '../room/roomStore';
import { createMessageStore, type MessageFields, MessageStoreContext } from './messageStore';

interface MessageProviderProps extends Omit<MessageFields, 'isIgnored'> {
	isIgnored?: boolean;
	children?: ReactNode;
}

/** Holds what the parts of one row read, and follows the changes of its message. */
export function MessageProvider({ children, isIgnored = false, ...fields }: MessageProviderProps) {
	const { item, previousItem, onPress, onLongPress, threadBadgeColor } = fields;
	const room = useMessageRoomStoreApi();
	const [store] = useState(() => createMessageStore({ ...fields, isIgnored }, room));

	useLayoutEffect(() => {
		store.setState({ item, previousItem });
		const lookAgain = () => store.setState(({ tick }) => ({ tick: tick + 1 }));
		// The neighbour decides whether this message starts a group.
		const stops = [item, previousItem].map(message => message?.experimentalSubscribe?.(lookAgain));
		stops.push(room.subscribe(lookAgain));
		return () => {
			for (const stop of stops) stop?.();
		};
	}, [store, room, item, previousItem]);

	useLayoutEffect(() => {
		store.setState({ onPress, onLongPress, threadBadgeColor });
	}, [store, onPress, onLongPress, threadBadgeColor]);

	useLayoutEffect(() => {
		store.setState({ isIgnored, manualUnignored: false });
	}, [store, isIgnored]);

	return <MessageStoreContext.Provider value={store}>{children}</MessageStoreContext.Provider>;
}
