/*
 * Checks how a user hears of events in workspaces, above all those not in use, over a connection
 * or by pushes, and what follows from them: pressed notifications, typed replies, sessions ended
 * from elsewhere. Demo workspaces cause the events, and the mock told collects what the app
 * announces inside itself. Its calls add up within a test, so the expected numbers depend on the
 * order of the steps. Whether a workspace is listened to is read from the traffic and the open
 * connections on its side.
 */
import { waitFor } from '@testing-library/react';
import * as expo from 'expo';
import * as manager from '@/database/manager';
import { getDatabase } from '@/database/manager';
import * as preferences from '@/database/userPreferences';
import EventEmitter from '@/lib/signals/EventEmitter';
import { announceArrivedPush } from '@/notifications/announceArrivedPush';
import { showOwnNotifications } from '@/notifications/ownNotifications';
import { initializePushNotifications, onNotification } from '@/notifications/push';
import { transformNotificationResponse } from '@/notifications/pushPayload';
import { sendReply } from '@/notifications/sendReply';
import * as push from '@/platform/push';
import { setTestDouble } from '@/platform/testDoubles';
import * as alerts from '@/platform/window/alert';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import type { AppClient } from '@/server/sdk/client';
import { RoomSubscription } from '@/services/messages/RoomSubscription';
import { unseenSince } from '@/services/messages/reading/readMessages';
import { INAPP_NOTIFICATION_EMITTER } from '@/services/rooms/inAppNotification';
import { removeServer } from '@/services/session/logout';
import type { listenToOtherWorkspaces } from '@/services/session/otherWorkspaces';
import { isSignedInTo } from '@/services/session/storedSession';
import { background, foreground } from '@/store/actions/appState';
import { selectServerRequest } from '@/store/actions/server';
import { initTroubleshootingNotification } from '@/store/actions/troubleshootingNotification';
import * as holder from '@/store/holder';
import { store } from '@/store/holder';
import type { Person } from '../../workspace/records/people';
import { markRead } from '../../workspace/records/readState';
import type { Room, Subscription } from '../../workspace/records/rooms';
import { Refusal } from '../../workspace/server/refusal';
import type { Workspace } from '../../workspace/startWorkspace';
import { dispatched, endFlows, isIn, openWorkspace, shorten, signInTo, startFlows, until } from './testFlows';

const told = jest.fn();
beforeEach(async () => {
	told.mockClear();
	EventEmitter.addEventListener(INAPP_NOTIFICATION_EMITTER, told);
	await startFlows();
});
afterEach(async () => {
	EventEmitter.removeListener(INAPP_NOTIFICATION_EMITTER, told);
	// A device token left behind would decide in the next test whether other workspaces are
	// reached by pushes or by a connection.
	setTestDouble('pushService', undefined);
	await endFlows();
});

const room = { _id: 'tea', name: 'tea', members: ['bob', 'alice'] };
/** Where nobody makes voice calls, pushes tell of everything. */
const withoutCalls = { permissions: { 'allow-internal-voice-calls': [], 'allow-external-voice-calls': [] } };
/**
 * Counts the calls that a listening connection makes when it starts. The number covers the whole
 * test and does not fall when a connection closes; streams.connections tells of those that are
 * open.
 */
const listeners = ({ traffic }: Workspace) => traffic.named('UserPresence:away').length;

test('messages in other workspaces are told of, until the user leaves those', async () => {
	const first = await openWorkspace({ rooms: [room], settings: { Site_Name: 'Tea house' } });
	const second = await openWorkspace({ rooms: [room] });
	await signInTo(first);
	await signInTo(second);
	// Before the connection stands, a message would not be heard as it is written.
	await until(() => listeners(first));

	first.say('bob', 'tea', 'Kettle on, @alice');
	await until(() => told.mock.calls.length);
	const place = { rid: 'tea', type: 'c', name: 'tea' };
	// The title joins the room with the name of the site, since the user is looking at another
	// workspace.
	const expected = { server: first.url, title: '#tea (Tea house)', text: 'bob: Kettle on, @alice' };
	expect(told.mock.calls).toEqual([
		[expect.objectContaining({ ...expected, payload: expect.objectContaining(place) })]
	]);

	const read = jest.fn();
	EventEmitter.addEventListener('ROOM_READ', read);
	const { people, rooms } = first.records;
	// Marks the room as read on the side of the workspace, as another device of the same user
	// would.
	markRead(first.records, rooms.find('tea') as Room, people.named('alice') as Person);
	await until(() => read.mock.calls.length);
	expect(read).toHaveBeenCalledWith({ server: first.url, rid: 'tea' });
	EventEmitter.removeListener('ROOM_READ', read);

	shorten({ 10000: 10 });
	await first.pause();
	// A refusal for too many requests says nothing about the session. The app has to try again,
	// and the shortened wait makes that quick.
	first.traffic.refuseNext('login', new Refusal('too-many-requests', 'Slow down', 429));
	first.say('bob', 'tea', 'Where are you, @alice?');
	await first.resume();
	await until(() => told.mock.calls.length === 2);
	// The message was written while the connection was down. It is noticed by the state of the
	// room, which holds no text, hence the general wording and the plain room name.
	expect(told.mock.lastCall?.[0]).toMatchObject({ server: first.url, title: 'tea (Tea house)', text: 'New message' });
	first.say('bob', 'tea', 'Tea is ready, @alice');
	await until(() => told.mock.calls.length === 3);

	// A push carries its details as JSON text within the data, with the address of the workspace
	// as host.
	const data = { ejson: JSON.stringify({ host: first.url, ...place }) };
	const arrived = transformNotificationResponse({ identifier: '1', title: '#tea', body: 'Well?', data });
	announceArrivedPush(arrived);
	expect(told).toHaveBeenCalledTimes(4);

	await removeServer({ server: first.url });
	announceArrivedPush(arrived);
	// Still four: the same push is ignored once its workspace has been removed.
	expect(told).toHaveBeenCalledTimes(4);
	first.say('bob', 'tea', 'Too late, @alice');
	// Written after the one that must not be heard, so the fifth call also shows that the earlier
	// message was passed over. It comes from the workspace in use and therefore names no server.
	second.say('bob', 'tea', 'Here, @alice');
	await until(() => told.mock.calls.length === 5);
	expect(told.mock.lastCall?.[0]).not.toHaveProperty('server');
});

test.each([
	['a connection', null],
	['pushes', 'device']
])('calls in other workspaces are told of on a device with %s, and lead to who calls', async (_, token) => {
	setTestDouble('pushService', { getDeviceToken: () => token });
	const talk = { _id: 'talk', type: 'd' as const, members: ['bob', 'alice'] };
	const first = await openWorkspace({
		people: ['alice', 'bob', 'carol'].map(username => ({ username, password: `${username}-demo` })),
		rooms: [talk],
		permissions: { 'allow-internal-voice-calls': ['user'] }
	});
	await signInTo(first);
	// The room has to be stored on the device before the workspace goes into the background, so
	// that the call can be matched to it.
	await waitFor(async () => expect(await getDatabase(first.url).get('subscriptions').query().fetchCount()).toBe(1));
	await signInTo(await openWorkspace());
	await until(() => listeners(first));
	const shown = jest.spyOn(push, 'showNotification').mockResolvedValue();
	showOwnNotifications();
	store.dispatch(background());

	const { people, voiceCalls } = first.records;
	// Lets carol's call through while bob's is still open.
	voiceCalls.callWaiting = true;
	const callee = { type: 'user', id: people.named('alice')?._id ?? '' } as const;
	// Plays the caller's device: it registers first and then requests the call. The name serves as
	// contract and call id, which keeps the two calls apart.
	const ringFrom = (name: string) => {
		const caller = people.named(name) as Person;
		const own = { contractId: name, callId: name };
		voiceCalls.take(caller, { ...own, type: 'register' });
		voiceCalls.take(caller, { ...own, type: 'request-call', callee, supportedServices: ['webrtc'] });
	};
	ringFrom('bob');
	await until(() => told.mock.calls.length);
	await until(() => shown.mock.calls.length);
	expect(shown).toHaveBeenCalledWith(expect.objectContaining({ body: 'Calling...' }));
	first.say('bob', 'talk', '', { t: 'videoconf' });
	// With a device token the start of a conference is left to the push, so the connection reports
	// only the ringing and told stays at one call. Without a token there are two.
	if (!token) await until(() => told.mock.calls.length === 2);
	const event = (text: string) =>
		expect.objectContaining({ server: first.url, text, payload: expect.objectContaining({ rid: 'talk', type: 'd' }) });
	expect(told.mock.calls).toEqual([[event('Calling...')], ...(token ? [] : [[event('Call started')]])]);
	told.mockClear();
	// They have never written to each other.
	ringFrom('carol');
	await until(() => told.mock.calls.length);
	expect(told.mock.lastCall?.[0]).toMatchObject({ title: expect.stringContaining('carol'), text: 'Calling...' });
	await until(() => shown.mock.lastCall?.[0].title.includes('carol'));
	// Presses the latest notification, carol's. The tag under which it was shown comes back as the
	// identifier.
	for (const [{ tag: identifier, ...pressed }] of shown.mock.calls.slice(-1))
		onNotification(transformNotificationResponse({ identifier, ...pressed }));
	await until(isIn(first));
});

test('whoever looks at something else is told of what has come in while the connection was lost', async () => {
	// One room for each case: mentioned, already unread, not mentioned, set to tell of everything,
	// set to tell of nothing.
	const names = ['tea', 'cake', 'lunch', 'loud', 'quiet'];
	const workspace = await openWorkspace({ rooms: names.map(name => ({ ...room, _id: name, name })) });
	await signInTo(workspace);
	// What was there already when its user came calls nobody.
	await until(() => dispatched.includes('ROOMS_SUCCESS'));
	const { rooms, people } = workspace.records;
	const choose = (name: string, choice: string) =>
		rooms.updateSubscription(rooms.subscription(people.named('alice') as Person, name) as Subscription, {
			desktopNotifications: choice
		});
	choose('loud', 'all');
	choose('quiet', 'nothing');
	workspace.say('bob', 'cake', 'Known already, @alice');
	const row = () => getDatabase(workspace.url).get('subscriptions').find('cake');
	// One mention is counted as unread before the connection is lost. Only what is added
	// afterwards may be told of.
	await waitFor(async () => expect((await row()).unread).toBe(1));
	store.dispatch(background());
	// Forgets the announcement of the message in 'cake', so that the count below starts from
	// nothing.
	told.mockClear();

	await workspace.pause();
	for (const name of ['tea', 'quiet']) workspace.say('bob', name, 'Kettle on, @alice');
	for (const name of ['cake', 'lunch', 'loud']) workspace.say('bob', name, 'For everybody');
	await workspace.resume();
	// Of five rooms two remain: 'tea' has a mention and 'loud' wants everything. 'quiet' is silent
	// in spite of its mention, while 'cake' and 'lunch' got a message without one.
	await until(() => told.mock.calls.length === 2);
	const titles = told.mock.calls.map(([{ title, text }]) => `${title}: ${text}`);
	// Sorted, because the order in which the rooms are told of does not matter.
	expect(titles.sort()).toEqual(['loud: New message', 'tea: New message']);
});

test('a notification stays when its message comes while an earlier reading is on its way', async () => {
	const workspace = await openWorkspace({ rooms: [room] });
	await signInTo(workspace);
	await until(() => dispatched.includes('ROOMS_SUCCESS'));
	showOwnNotifications();
	const [shown, dismissed] = [jest.spyOn(push, 'showNotification'), jest.spyOn(push, 'dismissNotification')];
	const open = new RoomSubscription('tea', connectedWorkspace());
	await open.subscribe();
	const { people, rooms } = workspace.records;
	const alice = people.named('alice') as Person;
	const tellings = () => workspace.traffic.named('subscriptions.read').length;
	// The opened room sends a first reading. The second one, sent on leaving, is the one that
	// matters here.
	await until(tellings);
	workspace.say('bob', 'tea', 'Kettle on, @alice');
	await waitFor(async () => expect(await getDatabase(workspace.url).get('messages').query().fetchCount()).toBe(1));
	await new Promise(resolve => setTimeout(resolve, 400));

	// Keeps the reading sent on leaving under way until the next message has come.
	const release = workspace.traffic.holdNext('subscriptions.read');
	await open.unsubscribe();
	store.dispatch(background());
	await until(() => tellings() === 2);
	workspace.say('bob', 'tea', 'Where are you, @alice?');
	await until(() => shown.mock.calls.length);
	// The reading now finishes late and covers a message that the user has not seen. The app
	// answers by marking the room unread again, and the notification has to stay.
	release();
	await until(() => workspace.traffic.named('subscriptions.unread').length);
	expect(dismissed).not.toHaveBeenCalled();
	// From then on a reading can only be one on another device.
	await until(() => unseenSince('tea', connectedWorkspace()) === undefined);
	// The counterpart: a reading from another device does take the notification away.
	markRead(workspace.records, rooms.find('tea') as Room, alice);
	await until(() => dismissed.mock.calls.length);
});

/** All that listens to other workspaces anew, with what the last launch has stored. Gives the rooms that it tells of. */
async function launch(expected: string): Promise<string[]> {
	const rids: string[] = [];
	let clients!: jest.SpyInstance<AppClient>;
	let listen!: typeof listenToOtherWorkspaces;
	// Loads the modules anew, so that nothing remembered in memory carries over, as after a real
	// launch. Store, database and preferences are handed over as they are, since they hold what
	// the last launch has left.
	jest.isolateModules(() => {
		jest.doMock('expo', () => expo);
		jest.doMock('@/store/holder', () => holder);
		jest.doMock('@/database/manager', () => manager);
		jest.doMock('@/database/userPreferences', () => preferences);
		// Spied on in the fresh copy, to get hold of the connections and close them at the end.
		clients = jest.spyOn(require('@/server/createClient'), 'createClient');
		// The fresh modules announce on their own copy of the emitter; a listener on the one
		// imported above would hear nothing.
		require('@/lib/signals/EventEmitter').default.addEventListener(
			INAPP_NOTIFICATION_EMITTER,
			({ payload }: { payload: { rid: string } }) => rids.push(payload.rid)
		);
		listen = require('@/services/session/otherWorkspaces').listenToOtherWorkspaces;
	});
	await listen();
	await until(() => rids.includes(expected));
	await Promise.all(clients.mock.results.map(({ value }) => value.disconnect()));
	return rids;
}

test('a launch tells of what has come in elsewhere since the last one, and of nothing else', async () => {
	const workspace = await openWorkspace({ rooms: ['tea', 'cake'].map(name => ({ ...room, _id: name, name })) });
	await signInTo(workspace);
	await until(() => dispatched.includes('ROOMS_SUCCESS'));
	const launchAfter = async (name: string) => {
		await startFlows();
		workspace.say('bob', name, 'Kettle on, @alice');
		return launch(name);
	};
	// Each launch may name only the room with the new message. At the second one 'tea' is still
	// unread but already told of, and at the third it has grown by one more message.
	for (const name of ['tea', 'cake', 'tea']) expect(await launchAfter(name)).toEqual([name]);

	const { people, rooms } = workspace.records;
	const readElsewhere = () => markRead(workspace.records, rooms.find('tea') as Room, people.named('alice') as Person);
	readElsewhere();
	// Reading has brought the count down, so one new message makes it lower than it was at the
	// last launch. It still has to be told of.
	expect(await launchAfter('tea')).toEqual(['tea']);

	// What was unread before the user came counts no longer.
	store.dispatch(selectServerRequest(workspace.url, '8.4.0'));
	await until(isIn(workspace));
	const row = () => getDatabase(workspace.url).get('subscriptions').find('tea');
	await waitFor(async () => expect((await row()).unread).toBe(1));
	readElsewhere();
	// The user has signed in, seen one unread message and read it elsewhere. The next message
	// brings the count back to one, which must not pass for the old one.
	await waitFor(async () => expect((await row()).unread).toBe(0));
	expect(await launchAfter('tea')).toEqual(['tea']);
});

test.each([
	['a connection', null],
	['pushes', 'device']
])(
	'a session behind another one that is ended from elsewhere takes its workspace off a device with %s',
	async (_, token) => {
		setTestDouble('pushService', { getDeviceToken: () => token });
		const [left, current] = [await openWorkspace({ rooms: [room] }), await openWorkspace()];
		await signInTo(left);
		await until(({ rooms }) => !rooms.isFetching);
		const stored = () => getDatabase(left.url).get('subscriptions').query().fetchCount();
		await waitFor(async () => expect(await stored()).toBe(1));
		await signInTo(current);
		if (!token) await until(() => listeners(left));
		shorten({ 10000: 10 });
		const told = jest.spyOn(alerts, 'alert').mockImplementation();
		// Ends the session on the side of the workspace, while another one is in use on the
		// device.
		left.records.sessions.endAll(left.records.people.named('alice')?._id ?? '');
		if (token) {
			const { now } = Date;
			// With pushes there is no connection to notice the end. The clock is moved on by a
			// minute, so that coming back to the app asks the workspace again. The real clock was
			// taken beforehand, or the mock would call itself.
			jest.spyOn(Date, 'now').mockImplementation(() => now() + 60_000);
			store.dispatch(foreground());
		} else await left.pause().then(left.resume);
		// The token and the stored rooms both have to go, and the workspace in use must stay open.
		await waitFor(async () => expect([isSignedInTo(left.url), await stored()]).toEqual([false, 0]));
		await waitFor(() => expect(told.mock.calls.flat().join()).toMatch(/logged out by the workspace/));
		await until(isIn(current));
	}
);

test('whoever comes back to the app again and again has the other workspaces asked for their sessions once a minute', async () => {
	setTestDouble('pushService', { getDeviceToken: () => 'device' });
	const [other, current] = [await openWorkspace(withoutCalls), await openWorkspace()];
	await signInTo(other);
	// Counts only logins by a stored token, which is how the app asks whether a session still
	// stands; a login by password does not match.
	const questions = () => other.traffic.named('login').filter(({ given }) => 'resume' in (given as object)).length;
	const before = questions();
	await signInTo(current);
	await until(() => questions() > before);
	const { now } = Date;
	// The returns in minute 0 follow the first question too closely and ask nothing. Of the three
	// in minute 1 only one asks, which together gives before + 2.
	for (const minutes of [0, 1]) {
		jest.spyOn(Date, 'now').mockImplementation(() => now() + minutes * 60_000);
		for (let returns = 0; returns < 3; returns++) store.dispatch(foreground());
	}
	await until(() => questions() > before + 1);
	// Gives a surplus question time to arrive before the exact count.
	await new Promise(resolve => setTimeout(resolve, 100));
	expect(questions()).toBe(before + 2);
});

test('messages elsewhere are told of also while the workspace in use is out of reach', async () => {
	const first = await openWorkspace();
	const second = await openWorkspace();
	await signInTo(first);
	await signInTo(second);
	await first.pause();
	// The selected workspace cannot answer, so its login does not complete. Listening to the other
	// one must not depend on that.
	store.dispatch(selectServerRequest(first.url, '8.4.0'));
	await until(() => listeners(second));
});

test('connections to other workspaces stand in for pushes as long as the device has no token', async () => {
	const follow = jest.spyOn(push, 'followPushes');
	// No token can be had, so the device starts out without pushes.
	const request = jest.spyOn(push, 'requestDeviceToken').mockRejectedValue(new Error('No such service'));
	await initializePushNotifications();
	const first = await openWorkspace(withoutCalls);
	await signInTo(first);
	await signInTo(await openWorkspace());
	await until(() => listeners(first) === 1);

	follow.mock.lastCall?.[0].onToken('late');
	// Once the workspace has been given the late token, its connection is superfluous and has to
	// close.
	await until(() => first.traffic.named('push.token').length && !first.records.streams.connections.size);
	follow.mock.lastCall?.[0].onToken('');
	// Two in all, the closed connection included, so a second one has been opened.
	await until(() => listeners(first) === 2);

	jest.spyOn(push, 'areNotificationsAllowed').mockResolvedValue(true);
	request.mockResolvedValue('allowed in the settings');
	// Coming back to the app asks for a token again, as the user may have allowed notifications in
	// the settings meanwhile.
	store.dispatch(foreground());
	await until(() => !first.records.streams.connections.size);
	follow.mock.lastCall?.[0].onToken('');
});

test('a workspace that sends no pushes is listened to also on a device that others reach by them', async () => {
	setTestDouble('pushService', { getDeviceToken: () => 'device' });
	const silent = await openWorkspace({ rooms: [room], settings: { Push_enable: false } });
	await signInTo(silent);
	// Waits until the app has found out that this workspace sends no pushes, as that is what later
	// keeps a connection to it open.
	await until(() => store.getState().troubleshootingNotification.issuesWithNotifications);
	const pushed = await openWorkspace(withoutCalls);
	await signInTo(pushed);
	await until(() => listeners(silent));
	silent.say('bob', 'tea', 'Kettle on, @alice');
	await until(() => told.mock.calls.length);

	await signInTo(await openWorkspace());
	// With a third workspace in use the silent one keeps its single connection, and the one that
	// sends pushes has none.
	await until(() => listeners(silent) === 1 && !pushed.records.streams.connections.size);
});

test('a reply typed into a notification is sent also when its workspace is not in use', async () => {
	const secrets = { ...room, _id: 'secrets', name: 'secrets', type: 'p' as const, encrypted: true };
	const workspace = await openWorkspace({ rooms: [room, secrets] });
	// The host comes with a slash at its end, as a push may bring it, and still has to be matched
	// to the stored address.
	const reply = (text: string, rid = 'tea') => sendReply({ host: `${workspace.url}/`, rid, text });
	const written = () => workspace.records.messages.of('tea').map(({ msg }) => msg);
	await signInTo(workspace);
	expect(await reply('Coming')).toBe(true);
	await signInTo(await openWorkspace());
	expect(await reply('In a minute')).toBe(true);
	expect(written()).toEqual(['Coming', 'In a minute']);

	// Refused, since the text would otherwise go unencrypted into an encrypted room.
	expect(await reply('Under the pot', 'secrets')).toBe(false);
	await workspace.pause();
	// False says that the reply has not been sent yet. It is kept and goes out when the user next
	// opens the workspace.
	expect(await reply('Later')).toBe(false);
	await workspace.resume();
	store.dispatch(selectServerRequest(workspace.url, '8.4.0'));
	await until(() => written().includes('Later'));
	expect(workspace.records.messages.of('secrets').map(({ msg }) => msg)).not.toContain('Under the pot');
});

test.each([
	['6.4.0', true, [true, false, false, false]],
	['6.5.0', true, [true, true, false, false]],
	['6.6.0', true, [true, true, false, false]],
	['6.6.0', false, [true, false, false, true]]
])('a workspace of version %s, its gateway on: %s', async (version, isOn, expected) => {
	jest.spyOn(push, 'areNotificationsAllowed').mockResolvedValue(true);
	const settings = { Push_enable: isOn, Push_enable_gateway: false };
	await signInTo(await openWorkspace({ version, settings }));
	const state = () => store.getState().troubleshootingNotification;
	await until(() => state().deviceNotificationEnabled);
	// Compares the values in the order of the keys in the state. The second one is false for 6.4.0
	// and true from 6.5.0 on; without pushes it is false and the fourth becomes true.
	expect(Object.values(state())).toEqual(expected);

	// A failed question about the permission counts as not allowed, and so as a problem to show to
	// the user.
	jest.mocked(push.areNotificationsAllowed).mockRejectedValue(new Error('No such service'));
	store.dispatch(initTroubleshootingNotification());
	await until(() => !state().deviceNotificationEnabled);
	expect(state().issuesWithNotifications).toBe(true);
});
