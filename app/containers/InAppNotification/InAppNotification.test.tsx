/*
 * Follows in-app notifications from the emitted event to what is shown, what is spoken and where a
 * press leads. Each test starts with a new store and a freshly drawn InAppNotification, then sends
 * events through `tell`. `banner` and `spoken` read the outcome from the page. The shown banner
 * isn't part of the Redux store, so it is hidden separately after each test. Tests about timing
 * switch to fake timers before they send anything.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { legacy_createStore } from 'redux';
import { ComponentFrame } from '@/containers/ComponentFrame';
import database from '@/database/manager';
import UserPreferences from '@/database/userPreferences';
import EventEmitter from '@/lib/signals/EventEmitter';
import { goRoom } from '@/services/rooms/goRoom';
import { INAPP_NOTIFICATION_EMITTER, type InAppNotificationEvent } from '@/services/rooms/inAppNotification';
import { appReady, appStart } from '@/store/actions/app';
import { background } from '@/store/actions/appState';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { subscribeRoom } from '@/store/actions/room';
import { selectServerRequest } from '@/store/actions/server';
import { RootEnum } from '@/store/enums';
import { type AppStore, initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { hideNotification, InAppNotification } from '.';

// It has to return a promise, because the caller attaches a `catch` to the result.
jest.mock('@/services/rooms/goRoom', () => ({ goRoom: jest.fn(async () => {}) }));

const sender = { _id: 'b', username: 'bob', name: 'Bob Lindqvist' };
/**
 * A direct message without a title, so the banner takes its name from the sender's username: 'bob'
 * and not 'Bob Lindqvist'.
 */
const message = { text: 'Hi there', payload: { _id: 'm', rid: 'r', type: 'd', sender, message: { msg: 'Hi there' } } };
/**
 * The asynchronous `act` lets state changes and promises that follow the event settle before the
 * test looks.
 */
const tell = (event: InAppNotificationEvent) =>
	act(async () => void EventEmitter.emit(INAPP_NOTIFICATION_EMITTER, event));
/**
 * The row and the pressable part inside it carry the same id, so a query for a single element
 * would throw. Gives undefined when there is no banner.
 */
const banner = () => screen.queryAllByTestId(/^in-app-notification-/)[0];
const spoken = () => document.getElementById('announcements')?.lastChild?.textContent;

// The store has to be in place before the first render. A new one keeps the open room, the root or
// the background state of one test out of the next.
beforeEach(() => {
	initStore(legacy_createStore(rootReducer) as AppStore);
	store.dispatch(appReady());
	render(
		<ComponentFrame>
			<InAppNotification />
		</ComponentFrame>
	);
});
afterEach(() => act(hideNotification));

test('a message elsewhere is shown, spoken, and leads to itself', async () => {
	await tell(message);
	expect(spoken()).toBe('New message from bob: Hi there');
	fireEvent.click(screen.getByRole('button', { name: 'bob: Hi there' }));
	const item = { rid: 'r', name: 'bob', t: 'd', prid: undefined };
	expect(goRoom).toHaveBeenCalledWith({ item, jumpToMessageId: 'm', isMine: false });
	expect(banner()).toBeUndefined();

	const dispatch = jest.spyOn(store, 'dispatch');
	// With `server` set the press no longer calls `goRoom`: it dispatches a deep link that names
	// the workspace, the room and the message.
	await tell({ ...message, server: 'https://other.example', title: 'Bob (Other)' });
	fireEvent.click(await screen.findByRole('button', { name: 'Bob (Other): Hi there' }));
	const link = { kind: 'room', host: 'https://other.example', rid: 'r', messageId: 'm', path: 'direct/bob' } as const;
	expect(dispatch).toHaveBeenLastCalledWith(deepLinkingOpen(link));

	const call = { ...message, payload: { ...message.payload, rid: '' }, server: 'https://other.example' };
	// The expected link holds only the workspace: no room, message or path.
	await tell({ ...call, title: 'Bob (Other)' });
	fireEvent.click(await screen.findByRole('button', { name: 'Bob (Other): Hi there' }));
	expect(dispatch).toHaveBeenLastCalledWith(deepLinkingOpen({ kind: 'room', host: call.server }));

	// Behind the screen lock it says only where to look.
	UserPreferences.setString('kPasscode', 'digest');
	const { servers } = database;
	// A record of the other workspace whose lock is on and whose last unlocking lies decades back,
	// so its lock time has run out. The id is written to `_raw` because `create` would otherwise
	// make one up.
	await servers.write(() =>
		servers.get('servers').create(server => {
			server._raw.id = 'https://other.example';
			const lock = { name: 'Other', autoLock: true, autoLockTime: 60, lastLocalAuthenticatedSession: new Date(1) };
			Object.assign(server, lock);
		})
	);
	await tell({ ...message, server: 'https://other.example', title: 'Bob (Other)' });
	const covered = await screen.findByRole('button', { name: 'Other: New message' });
	// What is shown and what is spoken are joined so that one check covers both: neither may give
	// away the sender or the text.
	expect([banner()?.textContent, spoken()].join()).not.toMatch(/Bob|Hi there/i);
	fireEvent.click(covered);
	// Only the wording is withheld. The link behind the press is the same as without the lock.
	expect(dispatch).toHaveBeenLastCalledWith(deepLinkingOpen(link));

	// While another workspace is being added, or something shared, the rooms of this one have to be opened first.
	store.dispatch(selectServerRequest('https://this.example', '8.4.0'));
	// The same message, without a `server`, now leads to a deep link to the current workspace
	// instead of `goRoom`. The spy is cleared in each round so that a call from the round before
	// can't satisfy the check.
	for (const root of [RootEnum.ROOT_OUTSIDE, RootEnum.ROOT_SHARE_EXTENSION]) {
		dispatch.mockClear();
		act(() => void store.dispatch(appStart({ root })));
		await tell(message);
		fireEvent.click(await screen.findByRole('button', { name: 'bob: Hi there' }));
		expect(dispatch).toHaveBeenLastCalledWith(deepLinkingOpen({ ...link, host: 'https://this.example' }));
	}
});

test('what is encrypted is spoken as it reads', async () => {
	// The body in the payload and `text` differ on purpose: the announcement has to be made from
	// `text`.
	const payload = { ...message.payload, name: 'secrets', message: { t: 'e2e', msg: 'c2VjcmV0' } };
	await tell({ ...message, text: 'Psst', payload });
	expect(spoken()).toBe('New message from secrets: Psst');
});

test('a call in another workspace rings only there, so it is told of here', async () => {
	// The type is the one that stays silent in the table of cases below. What makes the difference
	// is `server`.
	const payload = { ...message.payload, name: 'porch', message: { t: 'videoconf', msg: '' } };
	await tell({ ...message, text: 'Call started', payload, server: 'https://third.example' });
	expect(spoken()).toBe('New message from porch: Call started');
	expect(banner()).toBeTruthy();
});

test('what follows quickly in one room is spoken together', async () => {
	jest.useFakeTimers();
	const write = (name: string, msg: string) =>
		tell({ ...message, payload: { ...message.payload, name, message: { msg } } });
	// The first message is spoken at once and the two after it are held back, which is why the
	// later announcement counts 2 and not 3. A message from another room in between doesn't have
	// to wait for them.
	for (const text of ['One', 'Two', 'Three']) await write('garden', text);
	expect(spoken()).toBe('New message from garden: One');
	await write('kitchen', 'Tea?');
	expect(spoken()).toBe('New message from kitchen: Tea?');
	await act(() => jest.advanceTimersByTimeAsync(5000));
	expect(spoken()).toBe('garden: New messages: 2');
	jest.useRealTimers();
});

test('the open room only marks the message, and one of the same id elsewhere is another room', async () => {
	store.dispatch(subscribeRoom('r'));
	await tell({ ...message, title: 'bob' });
	// For the open room there is no banner, but the message's id is put into `inAppFeedback`. The
	// second event has the same room id and a `server`, so it doesn't count as the open room.
	expect([banner(), store.getState().inAppFeedback]).toEqual([undefined, { m: 'm' }]);
	await tell({ ...message, server: 'https://other.example' });
	expect(banner()).toBeTruthy();
});

test.each<[string, InAppNotificationEvent]>([
	['a call, which has its own banner', { ...message, payload: { ...message.payload, message: { t: 'videoconf' } } }],
	['nothing', { text: 'Hi there' }]
])('says nothing of %s', async (_, event) => {
	await tell(event);
	expect(banner()).toBeUndefined();
});

test('says nothing while nobody looks', async () => {
	store.dispatch(background());
	await tell(message);
	expect(banner()).toBeUndefined();
});

test('shows for its time, and neither a failure nor a ringing call is hidden by messages', async () => {
	jest.useFakeTimers();
	const failure = { ...message, text: 'Message not sent', isWarning: true };
	await tell(message);
	// The failure replaces the message before it, but the message after it must not replace the
	// failure.
	await tell(failure);
	await tell(message);
	expect(screen.queryAllByTestId('in-app-notification-Message not sent')).not.toEqual([]);
	// Removal comes 300 ms after the banner's time is up, for the slide. It is still there at 2900
	// ms and has to be gone at 3400.
	await act(() => jest.advanceTimersByTimeAsync(2900));
	expect(banner()).toBeTruthy();
	await act(() => jest.advanceTimersByTimeAsync(500));
	expect(banner()).toBeUndefined();

	const call = {
		customComponent: Call,
		customNotification: true,
		customTime: 30_000,
		swipeEnabled: false,
		callId: 'c1'
	};
	await tell(call);
	await tell(message);
	await act(() => jest.advanceTimersByTimeAsync(29_000));
	// The call is drawn by its own component, which has no id that `banner` would find. So the
	// call is looked up by its text, and undefined shows that the later message didn't appear.
	expect([screen.queryByText('c1 rings'), banner()]).toEqual([expect.anything(), undefined]);
	// 29,000 and 1,500 make 30,500 ms, just past the 30,000 asked for and the 300 of the slide.
	await act(() => jest.advanceTimersByTimeAsync(1500));
	expect(screen.queryByText('c1 rings')).toBeNull();
	jest.useRealTimers();
});

/**
 * Its text holds the `callId`, which shows that the event reaches a custom component as
 * `notification`. The test above can name it before this line because its body runs only after the
 * module has loaded.
 */
const Call = ({ notification }: { notification: InAppNotificationEvent }) => `${notification.callId} rings`;
