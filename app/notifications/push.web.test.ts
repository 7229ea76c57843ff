/*
 * Opens notifications the way the platform hands them over and compares the actions that reach the
 * store, which is new for each test, while doubles stand in for the native modules. The state of
 * the modules under test outlives a single test: what has been handled, and whether
 * `initializePushNotifications` has run. So payloads must differ unless a repetition is what is
 * tested, and the order of the tests matters.
 */
import { waitFor } from '@testing-library/dom';
import { DeviceEventEmitter } from 'react-native';
import { legacy_createStore } from 'redux';
import { getServerById } from '@/database/lookups/servers';
import { languageReady, setLanguage } from '@/i18n';
import EventEmitter from '@/lib/signals/EventEmitter';
import { addRingingCall } from '@/media-signaling/ringingCalls';
import type { ClientMediaCall } from '@/media-signaling/session/ClientMediaCall';
import * as platformPush from '@/platform/push';
import { setTestDouble } from '@/platform/testDoubles';
import { INAPP_NOTIFICATION_EMITTER } from '@/services/rooms/inAppNotification';
import { appInit, appStart } from '@/store/actions/app';
import { background, foreground } from '@/store/actions/appState';
import { deepLinkingClickCallPush, deepLinkingOpen } from '@/store/actions/deepLinking';
import { RootEnum } from '@/store/enums';
import { type AppStore, initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { checkPendingNotification, initializePushNotifications, onNotification } from './push';
import { transformNotificationResponse } from './pushPayload';
import { sendReply } from './sendReply';
import { getInitialNotification, setupVideoConfActionListener } from './videoConfActions';

jest.mock('./sendReply', () => ({ sendReply: jest.fn(async () => {}) }));

let dispatch: jest.SpyInstance;
// The spy lets actions through, so `appStart` or `background` really change the state that the
// code under test reads. It has to be set after `initStore`, on the store of this test.
beforeEach(() => {
	initStore(legacy_createStore(rootReducer) as AppStore);
	dispatch = jest.spyOn(store, 'dispatch');
});
afterEach(() => {
	for (const name of ['PushNotificationModule', 'VideoConfModule', 'pushService']) setTestDouble(name, undefined);
	jest.restoreAllMocks();
});
const dispatched = () => dispatch.mock.calls.map(([action]) => action);

const host = 'https://chat.example';
const bob = { _id: 'b', username: 'bob', name: 'Bob Lindqvist' };
/**
 * Goes on counting through all tests, as does the memory of handled notifications.
 */
let count = 0;
/** Each is another notification. */
const open = (ejson: object | string, action?: { identifier: string; userText?: string }) => {
	// A text goes out untouched, so opening it twice gives the same key and the second time is
	// ignored. An object gets a number of its own and is always followed. The identifier differs
	// each time too, but it counts only where `ejson` is empty.
	const text = typeof ejson === 'string' ? ejson : JSON.stringify({ ...ejson, count: ++count });
	onNotification(
		transformNotificationResponse({
			identifier: String(++count),
			title: null,
			body: null,
			data: { ejson: text },
			action
		})
	);
};

// The last row needs the check for own keys: a plain lookup of `__proto__` would find the
// prototype of the table, and the path would begin with `[object Object]`. The nameless customer
// falls back from the sender's name to the room's.
test.each([
	['a channel', { type: 'c', name: 'general', messageId: 'm' }, 'channel/general', 'm'],
	['a group', { type: 'p', name: 'cellar' }, 'group/cellar', undefined],
	['a person, by the user name', { type: 'd', name: 'Bob Lindqvist', sender: bob }, 'direct/bob', undefined],
	["a customer's chat", { type: 'l', name: 'Chat 1', sender: bob }, 'channels/Bob Lindqvist', undefined],
	['a nameless customer', { type: 'l', name: 'Chat 1', sender: { _id: 'b' } }, 'channels/Chat 1', undefined],
	['a room of an unknown type', { type: '__proto__', name: 'x' }, 'room/x', undefined]
])('a notification leads to %s', (_, place, path, messageId) => {
	open({ host, rid: 'r', ...place });
	expect(dispatched()).toEqual([deepLinkingOpen({ kind: 'room', host, rid: 'r', messageId, path })]);
});

test.each([
	['no place', ''],
	['what nobody can read', '{'],
	['no workspace', { rid: 'r', type: 'c', name: 'general' }]
])('with %s it starts the app, and leaves the running one alone', (_, ejson) => {
	open(ejson);
	expect(dispatched()).toEqual([appInit()]);
	// Sets `app.root`, which keeps `onNotification` from starting the app again. This action
	// passes the spy as well, hence the clearing after it.
	store.dispatch(appStart({ root: RootEnum.ROOT_INSIDE }));
	dispatch.mockClear();
	// The space makes another key of the text. A second `{` would be dropped as handled, and the
	// empty list would then prove nothing about the running app.
	open(typeof ejson === 'string' ? `${ejson} ` : ejson);
	expect(dispatched()).toEqual([]);
});

// `call` has no room type and so gives no link: the branch for calls has to come before that.
// Without a button the event falls back to `accept`.
test('the notification of a call takes it, unless the user declines', () => {
	const call = { host, rid: 'r', callId: 'c', notificationType: 'videoconf' };
	open(call);
	open(call, { identifier: 'ACCEPT_ACTION' });
	open(call, { identifier: 'DECLINE_ACTION' });
	const answered = (event: string) => deepLinkingClickCallPush(expect.objectContaining({ host, callId: 'c', event }));
	expect(dispatched()).toEqual(['accept', 'accept', 'decline'].map(answered));
});

test('one that is handed over in several ways is followed once', async () => {
	const ejson = JSON.stringify({ host, rid: 'once', type: 'c', name: 'general' });
	setTestDouble('PushNotificationModule', {
		getPendingNotification: async () => JSON.stringify({ ejson, notId: '7' }),
		setLauncherBadge: async () => {}
	});
	// Has to be the first call in this process, as any later one gives only `configured` and no
	// launch notification.
	const launch = await initializePushNotifications();
	// `notId` serves as the identifier of a kept notification, and texts that it lacks become
	// empty strings.
	expect(launch).toMatchObject({ identifier: '7', payload: { ejson, notId: '7', message: '' } });
	if (launch && 'payload' in launch) onNotification(launch);
	// Together with the launch and the kept notification below, this is the third way for the same
	// `ejson`. The identifier differs, but the key is made of `ejson`, the button and the typed
	// text, so one action remains.
	open(ejson);
	await checkPendingNotification();
	expect(dispatched()).toHaveLength(1);
	expect(await initializePushNotifications()).toEqual({ configured: true });
});

test('the buttons of notifications follow the language of the user', async () => {
	await initializePushNotifications();
	const offered = jest.spyOn(platformPush, 'offerCategories');
	// English comes last and stays set for the tests that follow, which expect English titles.
	for (const [language, title] of [
		['de', 'Antworten'],
		['en', 'Reply']
	]) {
		setLanguage(language);
		await languageReady();
		expect(offered).toHaveBeenLastCalledWith(
			expect.arrayContaining([{ identifier: 'MESSAGE', actions: [expect.objectContaining({ title })] }])
		);
	}
});

test('each reply typed into a notification is sent, and none twice', () => {
	// Kept as text so that no number is added: the keys differ by the typed reply alone, and the
	// second `Yes` equals the first.
	const ejson = JSON.stringify({ host, rid: 'replies', type: 'c', name: 'general', messageId: 'm' });
	for (const userText of ['Yes', 'Yes', 'But later']) open(ejson, { identifier: 'REPLY_ACTION', userText });
	expect(jest.mocked(sendReply).mock.calls.map(([{ text }]) => text)).toEqual(['Yes', 'But later']);
});

test('answers that the native shell has taken reach the flows, and nothing else does', async () => {
	const answer = { host, rid: 'r', callId: 'c', notificationType: 'videoconf', event: 'decline' };
	// Without a native module there is no text to read, which counts as no answer.
	expect(await getInitialNotification()).toBe(false);
	for (const [text, isCall] of [
		[JSON.stringify(answer), true],
		[JSON.stringify({ ...answer, notificationType: 'message' }), false],
		['{', false],
		[null, false]
	] as const) {
		setTestDouble('VideoConfModule', { getPendingAction: async () => text });
		expect(await getInitialNotification()).toBe(isCall);
	}
	const stop = setupVideoConfActionListener();
	DeviceEventEmitter.emit('VideoConfAction', JSON.stringify(answer));
	stop();
	DeviceEventEmitter.emit('VideoConfAction', JSON.stringify(answer));
	// One action comes from the pending answer and one from the listener; what is emitted after
	// `stop` adds none.
	await waitFor(() => expect(dispatched()).toEqual([1, 2].map(() => deepLinkingClickCallPush(answer))));
});

test('a page that nobody sees calls the user by itself, and a press leads to the message', async () => {
	const shown: { title: string; body?: string; onclick?: () => void }[] = [];
	class PageNotification {
		static permission = 'denied';
		constructor(title: string, { body }: NotificationOptions) {
			// Keeps the instance itself, so that an `onclick` assigned after construction can be
			// called through `shown`.
			shown.push(Object.assign(this, { title, body }));
		}
		close() {}
	}
	Object.assign(window, { Notification: PageNotification });
	await initializePushNotifications();
	const payload = { _id: 'm', rid: 'page', type: 'd', sender: bob };
	const tell = (t?: string) =>
		EventEmitter.emit(INAPP_NOTIFICATION_EMITTER, {
			server: host,
			title: 'Bob',
			text: 'Hi',
			payload: { ...payload, message: { t } }
		});
	store.dispatch(background());
	PageNotification.permission = 'granted';
	tell();
	await waitFor(() => expect(shown).toEqual([expect.objectContaining({ title: 'Bob', body: 'Hi' })]));
	// What a push service tells of it doesn't tell, except for what only the app can read.
	setTestDouble('pushService', { getDeviceToken: () => 'token' });
	// With a push service the plain message is left to it, while the encrypted one is still shown:
	// the count goes from one to two, not three.
	tell();
	tell('e2e');
	await waitFor(() => expect(shown).toHaveLength(2));
	PageNotification.permission = 'denied';
	tell('e2e');
	store.dispatch(foreground());
	tell();
	// Theirs have been looked up before this one.
	await getServerById(host);
	expect(shown).toHaveLength(2);
	shown[0]?.onclick?.();
	expect(dispatch).toHaveBeenLastCalledWith(
		deepLinkingOpen({ kind: 'room', host, rid: 'page', messageId: 'm', path: 'direct/bob' })
	);

	// They are in sight, but work in another window.
	PageNotification.permission = 'granted';
	// The app is in the foreground again, so only the missing focus makes the call count as
	// overlooked.
	jest.spyOn(document, 'hasFocus').mockReturnValue(false);
	addRingingCall({ callId: 'ring', contact: { displayName: 'Bob' } } as ClientMediaCall);
	await waitFor(() => expect(shown.at(-1)).toMatchObject({ title: 'Incoming call from', body: 'Bob' }));
	// Restoring the mocks wouldn't undo a plain assignment to `window`.
	Reflect.deleteProperty(window, 'Notification');
});
