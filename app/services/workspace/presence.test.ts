/*
 * Drives presence from its requests to the store against a test workspace with two people, alice
 * signed in and bob not. The first tests look at the requests: how they are collected, divided and
 * held back, depending on version, login and settings. The later ones look at what comes in: which
 * streams are subscribed to, and how buffered changes reach the list of active users or the user's
 * own account. Much of it depends on time, so tests switch to fake timers to pass a window and
 * return to real ones before they wait for replies.
 */
import { waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { connectedWorkspace, currentWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import { setActiveUsers } from '@/store/actions/activeUsers';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import {
	_setUser,
	bufferPresence,
	getUserPresence,
	getUsersPresence,
	refreshDmUsersPresence,
	subscribeUsersPresence
} from './presence';

/**
 * A fixed id lets the tests name bob in requests; alice's id is read from the store after the
 * login.
 */
const BOB = 'bob00000000000000';
const PEOPLE = [
	{ username: 'alice', password: 'alice-demo' },
	{ _id: BOB, username: 'bob', password: 'bob-demo' }
];

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession({ people: PEOPLE });
	await signIn('alice');
});
afterEach(async () => {
	jest.useRealTimers();
	await endSession(workspace);
});

const shown = () => store.getState().activeUsers;
const me = () => store.getState().login.user;
const asked = () => workspace.traffic.named('users.presence').map(({ given }) => given);
const subscribed = (stream: string) => workspace.traffic.named(stream).map(({ given }) => given as unknown[]);
/**
 * The functions named here stay real, so promises and replies can still make progress while the
 * timers stand still.
 */
const holdTimers = () => jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'Date'] });

test('asks once for all people of a window, and follows each of them once', async () => {
	holdTimers();
	// The four calls fall into one window. The empty id is dropped, but bob stays in the request
	// twice; only the following of people removes duplicates.
	for (const id of [BOB, '', BOB, 'nobody']) getUserPresence(id);
	jest.advanceTimersByTime(2000);
	jest.useRealTimers();
	// The reply holds no record for nobody, and whoever is missing from it counts as offline.
	await waitFor(() => expect(shown()).toMatchObject({ [BOB]: { status: 'offline' }, nobody: { status: 'offline' } }));
	expect(asked()).toEqual([{ ids: `${BOB},${BOB},nobody` }]);

	// Called directly, this doesn't wait for the window. The user's own id is included, so the
	// status also goes to the login's user.
	await getUsersPresence([BOB, me().id ?? ''], connectedWorkspace());
	expect(me().status).toBe('online');
	expect((await activeDatabase().get('users').find(BOB)).username).toBe('bob');
	await waitFor(() => {
		// The second request names bob again, but he is already followed, so only alice's id is
		// added.
		const lists = subscribed('stream-user-presence').map(([, list]) => list);
		expect(lists).toEqual([{ added: [BOB, 'nobody'] }, { added: [me().id] }]);
	});
});

// Below 1.1.0 nothing is requested. Below 3.0.0 one request without ids covers everybody, even for
// an empty list. From then on an empty list makes no portion and so no request. No version here
// reaches 4.1.0, so nobody is followed over the stream.
test.each([
	['1.0.0', [BOB], []],
	['2.4.0', [], [{}]],
	['3.2.0', [], []],
	['3.2.0', [BOB], [{ ids: BOB }]]
])('workspace %s, asked for %j', async (version, ids, requests) => {
	pretendVersion(workspace, version);
	await getUsersPresence(ids, connectedWorkspace());
	expect(asked()).toEqual(requests);
	expect(subscribed('stream-user-presence')).toEqual([]);
});

test('asks for nothing while the workspace sends no presence, and for nobody who has left with a workspace', async () => {
	store.dispatch(updateSettings('Presence_broadcast_disabled', true));
	await getUsersPresence([BOB], connectedWorkspace());
	expect(asked()).toEqual([]);

	store.dispatch(updateSettings('Presence_broadcast_disabled', false));
	// Not awaited yet: the request is already made when the next workspace is opened, so its reply
	// comes for a workspace that is no longer current and must be dropped.
	const fetching = getUsersPresence([BOB], connectedWorkspace());
	openWorkspace('https://next.example');
	await fetching;
	// Showing presences is put off until the app is idle, so a wrong entry could still turn up
	// after the fetch has ended.
	await new Promise(resolve => setTimeout(resolve, 50));
	expect(shown()).toEqual({});
});

test('asks for a thousand people in portions that every workspace takes', async () => {
	// Each id is filled up to 17 characters. With 100 ids in a portion this makes ten requests,
	// and their ids joined together must give the same list in the same order.
	const ids = Array.from({ length: 1000 }, (_, index) => `${index}`.padStart(17, 'x'));
	await getUsersPresence(ids, connectedWorkspace());
	expect(asked().flatMap(given => String((given as { ids: string }).ids).split(','))).toEqual(ids);
	await waitFor(() => expect(Object.keys(shown())).toHaveLength(1000));
});

test('asks before the login for nobody, and afterwards for all that were wanted', async () => {
	// Opening the workspace anew leaves it without a login. The call for bob then only notes his
	// id and starts no timer, so passing the window sends nothing. The first call after the login
	// starts the timer and takes both ids along.
	openWorkspace(workspace.url);
	holdTimers();
	getUserPresence(BOB);
	jest.advanceTimersByTime(2000);
	jest.useRealTimers();
	await signIn('alice');
	expect(asked()).toEqual([]);
	holdTimers();
	getUserPresence(me().id ?? '');
	jest.advanceTimersByTime(2000);
	jest.useRealTimers();
	await waitFor(() => expect(asked()).toEqual([{ ids: `${BOB},${me().id}` }]));
});

test('knows the people of open direct messages', async () => {
	// Only the first two rooms count: closed isn't open and channel isn't a direct message. Of
	// their people the user's own id is left out, and bob, who is in both, is asked for once.
	const rooms = [
		{ _id: 'open', t: 'd', open: true, archived: false, uids: [me().id, BOB] },
		{ _id: 'group', t: 'd', open: true, archived: false, uids: [BOB, 'carol'] },
		{ _id: 'closed', t: 'd', open: false, archived: false, uids: ['closed'] },
		{ _id: 'channel', t: 'c', open: true, archived: false, uids: ['channel'] }
	];
	await storeRecords(activeDatabase().get('subscriptions'), { records: rooms, idOf: ({ _id }) => _id });
	await refreshDmUsersPresence(connectedWorkspace());
	expect(asked()).toEqual([{ ids: `${BOB},carol` }]);
});

// The last value is the number of activeUsers subscriptions, used only below 1.1.0. The event
// user-status belongs to versions from 1.1.0 to below 4.1.0, so of these three only 4.0.0 gets it.
test.each([
	['8.0.0', ['updateAvatar', 'Users:NameChanged'], 0],
	['4.0.0', ['user-status', 'updateAvatar', 'Users:NameChanged'], 0],
	['1.0.0', ['updateAvatar', 'Users:NameChanged'], 1]
])('subscribes as workspace %s wants it, and once', async (version, events, activeUsers) => {
	pretendVersion(workspace, version);
	holdTimers();
	subscribeUsersPresence(connectedWorkspace());
	// The first call has used up 4000 of its 5000 milliseconds when the second replaces its timer.
	// The delay starts afresh, so nothing may happen 4999 milliseconds after the second call, and
	// the subscription comes with the next one.
	jest.advanceTimersByTime(4000);
	await new Promise(setImmediate);
	subscribeUsersPresence(connectedWorkspace());
	jest.advanceTimersByTime(4999);
	expect(subscribed('activeUsers')).toEqual([]);
	jest.advanceTimersByTime(1);
	jest.useRealTimers();
	await waitFor(() => {
		expect(subscribed('stream-notify-logged').map(([event]) => event)).toEqual(events);
		expect(subscribed('activeUsers')).toHaveLength(activeUsers);
	});
});

describe('the changes that a workspace sends', () => {
	test('are shown together', async () => {
		// Below 4.1.0 messages about other people go through the buffer; a later version would
		// ignore them there.
		pretendVersion(workspace, '4.0.0');
		holdTimers();
		_setUser({ id: 'a', fields: { status: 'busy', statusExpiresAt: { $date: 0 } } }, connectedWorkspace());
		// Fields without a status say nothing about presence, so b must not appear in the result.
		_setUser({ id: 'b', fields: { statusText: 'no status' } }, connectedWorkspace());
		_setUser({ id: 'c', fields: { status: 'busy' } }, connectedWorkspace());
		// A message without fields means offline. It replaces the busy noted for c just before, as
		// only the last change of each person is kept.
		_setUser({ id: 'c' }, connectedWorkspace());
		bufferPresence('d', { status: 'away' }, connectedWorkspace());
		// The interval of 10000 milliseconds runs from the first change noted, and later ones
		// don't prolong it.
		jest.advanceTimersByTime(9999);
		expect(shown()).toEqual({});
		jest.advanceTimersByTime(1);
		// What a stream brings in the last moment is newer.
		store.dispatch(setActiveUsers({ d: { status: 'busy' } }));
		// The flush has remembered the store as it was, and its idle step is still to come. Since
		// d has changed in between, its buffered away is dropped, while a and c are shown.
		jest.advanceTimersByTime(2000);
		expect(shown()).toEqual({
			a: { status: 'busy', statusExpiresAt: '1970-01-01T00:00:00.000Z' },
			c: { status: 'offline' },
			d: { status: 'busy' }
		});
	});

	test('are forgotten with the workspace', async () => {
		holdTimers();
		bufferPresence('a', { status: 'away' }, connectedWorkspace());
		// The promise is awaited only at the end, since leaving may need real timers. Running all
		// fake ones first shows that the change noted before never reaches the store.
		const left = currentWorkspace()?.leave();
		jest.runAllTimers();
		expect(shown()).toEqual({});
		jest.useRealTimers();
		await left;
	});

	test("set the user's own status at once", () => {
		const id = me().id ?? '';
		// No timer is advanced here: a message about the user goes straight to the login's user.
		// As fields are present, cleared has no effect.
		_setUser(
			{ id, fields: { status: 'busy', statusText: 'Lunch' }, cleared: ['statusExpiresAt'] },
			connectedWorkspace()
		);
		expect(me()).toMatchObject({ status: 'busy', statusText: 'Lunch', username: 'alice' });
		// Without fields, cleared sets nothing but the status, so the text Lunch remains.
		_setUser({ id, cleared: true }, connectedWorkspace());
		expect(me()).toMatchObject({ status: 'offline', statusText: 'Lunch' });
	});
});
