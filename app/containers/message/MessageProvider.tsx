import { type ReactNode, useLayoutEffect, useState } from 'react';
import type { StoreApi } from 'zustand';
import { shallow } from 'zustand/shallow';
import { useMessageRoomStoreApi } from '../room/roomStore';
import { createMessageStore, type MessageFields, type MessageStore, MessageStoreContext } from './messageStore';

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
		change(store, { item, previousItem });
		const lookAgain = () => store.setState(({ tick }) => ({ tick: tick + 1 }));
		// The neighbour decides whether this message starts a group.
		const stops = [item, previousItem].map(message => message?.experimentalSubscribe?.(lookAgain));
		stops.push(room.subscribe(lookAgain));
		return () => {
			for (const stop of stops) stop?.();
		};
	}, [store, room, item, previousItem]);

	useLayoutEffect(() => {
		change(store, { onPress, onLongPress, threadBadgeColor });
	}, [store, onPress, onLongPress, threadBadgeColor]);

	useLayoutEffect(() => {
		change(store, { isIgnored, manualUnignored: false });
	}, [store, isIgnored]);

	return <MessageStoreContext.Provider value={store}>{children}</MessageStoreContext.Provider>;
}

/** A state that is set anew has every part of the row look again. */
function change(store: StoreApi<MessageStore>, fields: Partial<MessageStore>): void {
	const state = store.getState();
	if (!shallow({ ...state, ...fields }, state)) store.setState(fields);
}
