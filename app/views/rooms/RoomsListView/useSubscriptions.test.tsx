/*
 * Follows one rendered list through changes to the database, the sort preferences, a setting and
 * the active workspace. The steps build on each other: what a room was given earlier, such as an
 * alert, still counts further down. Rooms are written to a real database and choices dispatched to
 * a real store, so the hook's own subscriptions bring each change.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import database, { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { selectServerRequest } from '@/store/actions/server';
import { updateSettings } from '@/store/actions/settings';
import { setPreference } from '@/store/actions/sortPreferences';
import { SortBy } from '@/store/enums';
import { rootReducer } from '@/store/rootReducer';
import { useSubscriptions } from './useSubscriptions';

interface Row {
	readonly rid: string;
	readonly [field: string]: unknown;
}

/**
 * A record may hold just the fields that change, and the rest of the stored room stays. The write
 * runs inside act so that the list has followed when it returns.
 */
const write = (...records: Row[]) =>
	act(() => storeRecords(activeDatabase().get(SUBSCRIPTIONS_TABLE), { records, idOf: ({ rid }) => rid }));
/**
 * The name is the rid and differs in order from fname, so the sorted rids tell which of the two
 * was used.
 */
const room = (rid: string, fname: string, day: number): Row => ({
	rid,
	name: rid,
	fname,
	t: 'c',
	open: true,
	archived: false,
	roomUpdatedAt: new Date(2030, 0, day)
});

test('the list follows the rooms, the choices of the user and the workspace', async () => {
	const store = createStore(rootReducer);
	const dispatch = (action: Parameters<typeof store.dispatch>[0]) => act(async () => void store.dispatch(action));
	database.setActiveDB('https://first.example');
	await write(room('ant', 'zoology', 1), room('bee', 'Ähren', 2), room('cat', 'Milk', 3));
	const lists: unknown[] = [];
	const { result } = renderHook(
		() => {
			const list = useSubscriptions();
			// Collects each new array the hook hands out, to show when a change made no new list.
			if (lists.at(-1) !== list.subscriptions) lists.push(list.subscriptions);
			return list;
		},
		{ wrapper: ({ children }) => <Provider store={store}>{children}</Provider> }
	);
	const shown = () => result.current.subscriptions.map(({ rid }) => rid).join(' ');
	await waitFor(() => expect(shown()).toBe('cat bee ant'));

	await write({ rid: 'ant', roomUpdatedAt: new Date(2030, 0, 4) }, { rid: 'bee', open: false });
	expect(shown()).toBe('ant cat');
	lists.length = 0;
	await write({ rid: 'cat', unread: 3, alert: true });
	// Nothing is grouped yet, so alert isn't among the observed columns, and the entries would be
	// the same ones anyway.
	expect(lists).toEqual([]);

	await write({ rid: 'bee', open: true });
	await dispatch(setPreference({ sortBy: SortBy.Alphabetical }));
	expect(shown()).toBe('ant bee cat');
	await dispatch(updateSettings('UI_Use_Real_Name', true));
	// The order is now by ahren, milk and zoology. With its accent kept, "Ähren" would come after
	// "zoology".
	expect(shown()).toBe('bee cat ant');

	await write({ rid: 'bee', fname: undefined });
	// Without a second name the room is sorted by its name, bee, which still comes before milk.
	expect(shown()).toBe('bee cat ant');

	await dispatch(setPreference({ showUnread: true }));
	// The alert written to cat above counts from here on, as grouping looks at it.
	expect(shown()).toBe('Unread cat Chats bee ant');
	await write({ rid: 'cat', hideUnreadStatus: true });
	expect(shown()).toBe('Chats bee cat ant');

	database.setActiveDB('https://second.example');
	await write(room('dog', 'Dog', 1));
	// Changing the database alone renders nothing: the hook reads the active one in a selector,
	// which runs when the store changes. The grouping chosen before stays, hence the heading.
	await dispatch(selectServerRequest('https://second.example', '8.0.0'));
	expect(shown()).toBe('Chats dog');
});
