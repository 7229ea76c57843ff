/*
 * Runs the device's push module against a stubbed notification library. A test plays the system's
 * part by calling the listener that the module registered last, or by emitting a device event, and
 * then looks at what reached its own callbacks or the stubs. Doubles stand in for native modules;
 * without one the lookup gives null, and the module takes its way through the library.
 */
import * as Notifications from 'expo-notifications';
import { DeviceEventEmitter } from 'react-native';
import { setTestDouble } from './testDoubles';

// A bare stub gives undefined, which is enough where the module merely awaits the call. The two
// permission calls need a result from the test, since the module reads `granted` from it.
jest.mock('expo-notifications', () => ({
	DEFAULT_ACTION_IDENTIFIER: 'default',
	AndroidImportance: { HIGH: 6 },
	setNotificationHandler: jest.fn(),
	addNotificationReceivedListener: jest.fn(),
	addNotificationResponseReceivedListener: jest.fn(),
	addPushTokenListener: jest.fn(),
	setNotificationChannelAsync: jest.fn(),
	getPermissionsAsync: jest.fn(),
	requestPermissionsAsync: jest.fn(),
	getDevicePushTokenAsync: jest.fn(async () => ({ type: 'android', data: 'device' })),
	getLastNotificationResponse: jest.fn(),
	clearLastNotificationResponse: jest.fn(),
	setBadgeCountAsync: jest.fn(),
	dismissNotificationAsync: jest.fn(),
	scheduleNotificationAsync: jest.fn()
}));
// Only what a test puts there.
jest.mock('./nativeModule', () => ({ findNativeModule: () => null }));

// The device's module, which tests in a page would otherwise never meet.
const push = jest.requireActual<typeof import('./push')>('./push.ts');
/**
 * Only the push module itself is the actual one: its imports still get the mocks, so these are the
 * very functions that it calls.
 */
const system = jest.mocked(Notifications);

// Doubles outlast a test. A `RuStorePush` left behind would have a later token request return
// before it asks for permission.
afterEach(() => {
	for (const name of ['RuStorePush', 'PushNotificationModule']) setTestDouble(name, undefined);
});

test('the system shows nothing while the app is in front, and tells what the user has opened', async () => {
	const listener = { onOpened: jest.fn(), onArrived: jest.fn(), onToken: jest.fn() };
	push.followPushes(listener);
	const handler = system.setNotificationHandler.mock.lastCall?.[0];
	const behaviour = await handler?.handleNotification({} as Notifications.Notification);
	expect(Object.values(behaviour ?? {})).toEqual([false, false, false, false, false]);

	// The trigger decides which data counts: that of a remote message if it holds anything,
	// otherwise the content's own `{ own: 1 }`.
	const notification = (trigger: unknown) =>
		({ request: { identifier: '1', content: { title: 'Bob', body: 'Hi', data: { own: 1 } }, trigger } }) as never;
	const sent = notification({ type: 'push', remoteMessage: { data: { ejson: '{}' } } });
	system.addNotificationReceivedListener.mock.lastCall?.[0](notification(null));
	const open = system.addNotificationResponseReceivedListener.mock.lastCall?.[0];
	open?.({ notification: sent, actionIdentifier: 'default' });
	open?.({ notification: sent, actionIdentifier: 'REPLY_ACTION', userText: 'Hello' });
	const shown = { identifier: '1', title: 'Bob', body: 'Hi' };
	const opened = { ...shown, data: { ejson: '{}' } };
	expect(listener.onArrived.mock.calls).toEqual([[{ ...shown, data: { own: 1 } }]]);
	expect(listener.onOpened.mock.calls).toEqual([
		[opened],
		[{ ...opened, action: { identifier: 'REPLY_ACTION', userText: 'Hello' } }]
	]);

	system.addPushTokenListener.mock.lastCall?.[0]({ type: 'android', data: 'another' });
	// This event's tokens get the prefix once: `new` becomes `rustore:new`, one that has it stays
	// as it is, and undefined becomes an empty text. The library's `another` goes through
	// unchanged.
	for (const token of ['new', 'rustore:new', undefined]) DeviceEventEmitter.emit('RuStorePushTokenUpdated', token);
	expect(listener.onToken.mock.calls.flat()).toEqual(['another', 'rustore:new', 'rustore:new', '']);
});

// The columns are the permission found, the answer to the question, and the resulting token. In
// the first row the answer is no, yet it doesn't matter, as a permission found spares the
// question.
test.each([
	['allowed before', true, false, 'device'],
	['allowed now', false, true, 'device'],
	['refused', false, false, '']
])('a device is reached only by leave of its user: %s', async (_, before, now, token) => {
	system.getPermissionsAsync.mockResolvedValue({ granted: before } as never);
	system.requestPermissionsAsync.mockResolvedValue({ granted: now } as never);
	expect(await push.requestDeviceToken('Notifications')).toBe(token);
});

// An empty saved token counts as none, so `fresh` is fetched and prefixed. When both calls give
// null, the result is empty and the library's token isn't used instead.
test('the alternative service comes first, by the token that it has kept or by a new one', async () => {
	const service = { getSavedToken: async () => '', getToken: async () => 'fresh' };
	setTestDouble('RuStorePush', service);
	expect(await push.requestDeviceToken('')).toBe('rustore:fresh');
	setTestDouble('RuStorePush', { ...service, getSavedToken: async () => 'rustore:kept' });
	expect(await push.requestDeviceToken('')).toBe('rustore:kept');
	setTestDouble('RuStorePush', { getSavedToken: async () => null, getToken: async () => null });
	expect(await push.requestDeviceToken('')).toBe('');
});

test('the number on the icon is set by the native shell where that can', async () => {
	await push.setBadge(3);
	expect(system.setBadgeCountAsync).toHaveBeenCalledWith(3);
	const setLauncherBadge = jest.fn();
	setTestDouble('PushNotificationModule', { setLauncherBadge });
	await push.setBadge(0);
	expect(setLauncherBadge).toHaveBeenCalledWith(0);
});

// Keeping the push quiet covers one that comes later, dismissing covers one already shown. Both go
// by the message's id `m`, while the app's own notification goes by its tag `room`, so the
// dismissal doesn't hit it.
test('a message that the app tells of itself is told of once, whether its push comes before or after', async () => {
	const keepPushQuiet = jest.fn();
	setTestDouble('PushNotificationModule', { keepPushQuiet });
	await push.showNotification({ title: 'Bob', body: 'Hi', tag: 'room', messageId: 'm', data: {} });
	expect([keepPushQuiet, system.dismissNotificationAsync].map(({ mock }) => mock.calls)).toEqual([[['m']], [['m']]]);
	expect(system.scheduleNotificationAsync).toHaveBeenCalledWith(expect.objectContaining({ identifier: 'room' }));
});
