/** For tests: messages as a screen shows them. */
import { render } from '@testing-library/react';
import { type ComponentProps, type ReactNode, StrictMode } from 'react';
import { createStore } from 'redux';
import { ComponentFrame } from '@/containers/ComponentFrame';
import { updateSettings } from '@/store/actions/settings';
import { initStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { MessageRoomProvider } from '../room/MessageRoomProvider';
import type { MessageItem } from './messageItem';

type Room = Omit<ComponentProps<typeof MessageRoomProvider>, 'children'>;

export const alice = { _id: 'alice', username: 'alice', name: 'Alice Doe' };
/**
 * The default author, while the user in `showRoom` is alice: a message is somebody else's unless
 * the test says otherwise.
 */
export const bob = { _id: 'bob', username: 'bob', name: 'Bob Roe' };

/**
 * `more` comes last, so a key given as undefined also replaces its default. Month 0 is January,
 * and the hour is local, so 'HH:mm' gives 12:00 in any time zone.
 */
export const messageOf = (more: Partial<MessageItem> = {}): MessageItem => ({
	id: 'm1',
	msg: 'Hello',
	u: bob,
	ts: new Date(2030, 0, 4, 12, 0),
	...more
});

/** A message that changes in place and tells so, as database records do. */
export function recordOf(more: Partial<MessageItem> = {}) {
	const listeners = new Set<() => void>();
	const record = {
		...messageOf(more),
		experimentalSubscribe(listener: () => void) {
			listeners.add(listener);
			return () => listeners.delete(listener);
		}
	};
	const change = (changes: Partial<MessageItem>) => {
		// The fields are written before anybody is told, since listeners find the new values on
		// this same object.
		Object.assign(record, changes);
		for (const listener of listeners) listener();
	};
	return { record: record as MessageItem, change, listeners };
}

export function showRoom(children: ReactNode, room: Room = {}) {
	const store = createStore(rootReducer);
	initStore(store);
	// Dispatched before the first render, so that the first draw has a fixed format instead of
	// depending on the language.
	store.dispatch(updateSettings('Message_TimeFormat', 'HH:mm'));
	// Later spreads win: alice, then `room`, then `changes`, which hold for one update only. A new
	// user or handler in an update has no effect while the provider keeps its store, since it
	// takes those once.
	const inRoom = (content: ReactNode, changes: Room = {}) => (
		<StrictMode>
			<ComponentFrame store={store}>
				<MessageRoomProvider user={{ id: 'alice', username: 'alice' }} {...room} {...changes}>
					{content}
				</MessageRoomProvider>
			</ComponentFrame>
		</StrictMode>
	);
	const { rerender } = render(inRoom(children));
	return { store, update: (content: ReactNode, changes?: Room) => rerender(inRoom(content, changes)) };
}
