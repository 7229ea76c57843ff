/*
 * Tests the room row over a real database and store: when it redraws, how it tells time, what its
 * menu offers and how much it shows. Most tests write records, render rows through the container
 * and look at the text or the test IDs. The actions of the menu are mocked, so the tests check
 * which one is called and with what. The last test draws the plain row without the container.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Profiler } from 'react';
import { createStore } from 'redux';
import { ComponentFrame } from '@/containers/ComponentFrame';
import database, { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { languageReady, setLanguage } from '@/i18n';
import { openWorkspace } from '@/server/connectedWorkspace';
import { hideRoom, toggleFav, toggleRead } from '@/services/rooms/roomListActions';
import { setUser } from '@/store/actions/login';
import { selectServerSuccess } from '@/store/actions/server';
import { DisplayMode } from '@/store/enums';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { type ListedRoom, RoomItemContainer } from '.';
import { RoomItem } from './RoomItem';

jest.mock('@/services/rooms/roomListActions', () => ({
	toggleRead: jest.fn(),
	toggleFav: jest.fn(),
	hideRoom: jest.fn()
}));

/**
 * Looked up at each call, since the active database is chosen in beforeEach.
 */
const table = () => activeDatabase().get(SUBSCRIPTIONS_TABLE);
/**
 * Records are matched by their room ID, so a write for a stored room needs just the fields that
 * change. Within act, the rows that watch them are redrawn before the test goes on.
 */
const write = (...records: object[]) =>
	act(() => storeRecords(table(), { records: records as { rid: string }[], idOf: ({ rid }) => rid }));

// The order matters: the store must exist before anything is dispatched, and the database must be
// active before the rooms are written.
beforeEach(async () => {
	initStore(createStore(rootReducer));
	store.dispatch(selectServerSuccess({ server: 'https://rooms.example', version: '8.0.0', name: null }));
	store.dispatch(setUser({ id: 'a', username: 'alice' }));
	database.setActiveDB('https://rooms.example');
	openWorkspace('https://rooms.example');
	const room = { t: 'c', open: true, archived: false, alert: false, unread: 0, f: false };
	await write({ ...room, rid: 'news', name: 'news' }, { ...room, rid: 'tea', name: 'tea' });
});

/**
 * Spread before a test's own props, which can therefore replace any part of it.
 */
const layout = { width: 390, showLastMessage: true, showAvatar: true, displayMode: DisplayMode.Expanded };

/**
 * Each row has a profiler that notes its room ID whenever it renders. Calling rerender keeps the
 * first props and adds the new ones on top.
 */
function show(rooms: readonly ListedRoom[], props: object = {}) {
	const redraws: string[] = [];
	const list = (more: object = {}) => (
		<ComponentFrame sheet>
			{rooms.map(room => (
				<Profiler key={room.rid} id={room.rid} onRender={id => redraws.push(id)}>
					<RoomItemContainer item={room} username='alice' {...layout} {...props} {...more} />
				</Profiler>
			))}
		</ComponentFrame>
	);
	const { rerender } = render(list());
	return { redraws, rerender: (more: object) => rerender(list(more)) };
}

test('a row redraws when something that it shows has changed', async () => {
	const { redraws } = show(await table().query().fetch());
	// Emptied in place, because the profilers go on writing to this very array. The renders of
	// mounting don't count.
	redraws.length = 0;

	await write({ rid: 'news', description: 'Shown elsewhere' });
	expect(redraws).toEqual([]);

	const lastMessage = { _id: 'm', rid: 'news', msg: 'Good morning', u: { _id: 'b', username: 'bob' } };
	await write({ rid: 'news', lastMessage, alert: true, unread: 3 });
	// A set, since one write may take more than one render. What matters is that the other room
	// isn't among them.
	expect(new Set(redraws)).toEqual(new Set(['news']));
	expect(screen.getByText('bob: Good morning')).toBeTruthy();
	expect(screen.getByTestId('unread-badge-3')).toBeTruthy();
	expect(screen.getByRole('button', { name: 'news. public channel. bob: Good morning. 3 unread' })).toBeTruthy();
});

test('a row tells its time anew when another day has begun', async () => {
	// The clock is faked, but the timers named here stay real, so that work which waits for them
	// can go on.
	jest.useFakeTimers({ now: new Date(2030, 0, 4, 23, 0), doNotFake: ['setTimeout', 'setInterval', 'queueMicrotask'] });
	show([{ rid: 'tea', name: 'tea', t: 'c', roomUpdatedAt: new Date(2030, 0, 4, 21, 24) }]);
	expect(screen.getByText('9:24 PM')).toBeTruthy();
	// From 21:24 to 8:00 are less than eleven hours, so "Yesterday" must come from the calendar
	// day and not from 24 hours having passed.
	jest.setSystemTime(new Date(2030, 0, 5, 8, 0));
	// Nothing in the room has changed. The event of a page that is shown again is what makes the
	// row look at the clock.
	act(() => void document.dispatchEvent(new Event('visibilitychange')));
	expect(screen.getByText('Yesterday')).toBeTruthy();
	jest.useRealTimers();
});

test('a row tells its time anew in another language', async () => {
	show([{ rid: 'tea', name: 'tea', t: 'c', roomUpdatedAt: new Date(Date.now() - 86_400_000) }]);
	// English comes last, which also leaves the language as the other tests expect it.
	for (const [language, text] of [
		['de', 'Gestern'],
		['en', 'Yesterday']
	] as const) {
		// The texts of a language are loaded asynchronously, so the test waits for them within act
		// before it looks.
		await act(async () => {
			setLanguage(language);
			await languageReady();
		});
		expect(screen.getByText(text)).toBeTruthy();
	}
});

test('a long press offers what a swipe does, by the state that is stored', async () => {
	// The stored room is unread and a favourite, while the item shown below says neither. The menu
	// must therefore go by the record.
	await write({ rid: 'tea', alert: true, f: true });
	// A search result knows less of the room.
	show([{ rid: 'tea', name: 'tea', t: 'c' }]);
	// In a browser the context menu event stands for the long press.
	const openMenu = () => fireEvent.contextMenu(screen.getByTestId('rooms-list-view-item-tea'));
	await press('Tab');
	for (const action of ['mark-read', 'unfavorite', 'hide']) {
		openMenu();
		fireEvent.click(await screen.findByTestId(`action-sheet-${action}`));
		// Choosing an action closes the sheet. Waiting until it is gone keeps the next round from
		// finding the old one.
		await waitFor(() => expect(screen.queryByTestId('action-sheet')).toBeNull());
	}
	// This call and the next get the present state, not the wanted one: an unread room gives false
	// for read, and a favourite gives true.
	expect(toggleRead).toHaveBeenCalledWith('tea', false);
	expect(toggleFav).toHaveBeenCalledWith('tea', true);
	expect(hideRoom).toHaveBeenCalledWith('tea', 'c');
});

test('a list that takes no swipes has its own long press or none', async () => {
	const onLongPress = jest.fn();
	const { rerender } = show([{ rid: 'tea', name: 'tea', t: 'c' }], { swipeEnabled: false });
	// The asynchronous act gives a sheet time to appear, so that finding none afterwards means
	// something.
	const openMenu = () => act(async () => void fireEvent.contextMenu(screen.getByTestId('rooms-list-view-item-tea')));
	await openMenu();
	expect(screen.queryByTestId('action-sheet-hide')).toBeNull();
	// Swipes stay off, as the first props are kept; now the list's own handler takes the press.
	rerender({ onLongPress });
	await openMenu();
	expect(onLongPress).toHaveBeenCalledWith(expect.objectContaining({ rid: 'tea' }));
});

test.each([
	[{ displayMode: DisplayMode.Condensed }, { lastMessage: 0, tag: 0, invited: 1 }],
	[{ showLastMessage: false }, { lastMessage: 0, tag: 0, invited: 1 }],
	[{ showAvatar: false }, { lastMessage: 1, tag: 1, invited: 1 }]
])('%j decides how much a row tells', (props, { lastMessage, tag, invited }) => {
	// An invited room without a last message. Its date is now, so the row must show a time of day.
	const room = { rid: 'tea', name: 'tea', t: 'c', status: 'INVITED', inviter: { _id: 'b' }, roomUpdatedAt: new Date() };
	show([room], { ...props, autoJoin: true });
	expect(screen.queryAllByTestId('room-item-last-message-container')).toHaveLength(lastMessage);
	expect(screen.queryAllByTestId('auto-join-tag')).toHaveLength(tag);
	expect(screen.queryAllByLabelText('Invited')).toHaveLength(invited);
	// The words are there once in all three cases, even where the tag with its test ID is not.
	expect(screen.getAllByText('Auto-join')).toHaveLength(1);
	expect(screen.getByText(/^\d+:\d\d [AP]M$/)).toBeTruthy();
});

test('a row stands by itself, with no more than is to be seen', () => {
	const lastMessage = { u: { username: 'bob' }, msg: 'Hello' };
	// No record and no container are involved: the row gets finished props, and the date arrives
	// in lower case.
	render(
		<ComponentFrame>
			<RoomItem {...layout} type='d' userId='b' name='Bob' date='yesterday' lastMessage={lastMessage} testID='row' />
		</ComponentFrame>
	);
	// In a direct message the text stands without its author: "Hello", not "bob: Hello".
	expect(screen.getByTestId('row').getAttribute('aria-label')).toMatch(/^Bob\. .*offline.*\. Hello$/i);
	expect(screen.getByText('Yesterday')).toBeTruthy();
});

/**
 * Sent to the body, as no element needs the focus for it. The asynchronous act lets the effects of
 * the key settle.
 */
const press = (key: string) => act(async () => void fireEvent.keyDown(document.body, { key }));
