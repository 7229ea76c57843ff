/*
 * Takes one user's phone through several starts against a real workspace, with the device's double
 * holding what outlasts each start: the session, the answers waiting on notifications and the
 * press that opens the app. The steps build on each other. The login of the second start serves
 * all later ones, and the replies written to the general room add up until the last check.
 */
import type { Person } from '../workspace/records/people';
import type { Room } from '../workspace/records/rooms';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import { device, runWithoutWindow, startApp } from './phone';

const members = ['alice', 'bob'];
const { notifications } = device;

/**
 * From the oldest to the newest: `m0` is 200 minutes old and `m119` 81.
 */
const messages = Array.from({ length: 120 }, (_, index) => ({
	_id: `m${index}`,
	from: 'bob',
	text: `Message ${index}`,
	minutesAgo: 200 - index
}));

let workspace: Workspace;

beforeAll(async () => {
	workspace = await startWorkspace({
		people: members.map(username => ({ username, password: `${username}-demo`, roles: ['user'] })),
		rooms: [
			{ _id: 'GENERAL', name: 'general', members, messages },
			{ _id: 'SECRETS', name: 'secrets', type: 'p', members, encrypted: true },
			{ _id: 'alicebob', type: 'd', members }
		]
	});
});

afterAll(() => workspace.close());

const placeOf = (rid: string) => ({ host: workspace.url, rid, type: 'c', name: 'general', messageId: 'm7' });
const written = (rid: string) => workspace.records.messages.of(rid).map(({ msg }) => msg);

test('notifications on a phone: without a service, opened, and answered while the app is closed', async () => {
	const { addListener } = expo.modules.ExpoNotificationsEmitter;
	// Stands for a build without the notification service. The app has to reach its first screen
	// although listening throws.
	expo.modules.ExpoNotificationsEmitter.addListener = () => {
		throw new Error('Not in this build');
	};
	let phone = startApp();
	await phone.see('new-server-view-input');
	phone.end();
	expo.modules.ExpoNotificationsEmitter.addListener = addListener;
	// What the start without the service has reported is dropped, since the test ends by expecting
	// no reports at all.
	device.reported.length = 0;

	// A push service that never answers. The login must not wait for it, so the list of rooms
	// comes up with no token registered. The token then arrives by the event and is registered
	// once.
	notifications.token = () => new Promise(() => {});
	phone = startApp();
	await phone.type('new-server-view-input', workspace.url);
	await phone.press('new-server-view-button');
	await phone.press('workspace-view-login');
	await phone.type('login-view-email', 'alice');
	await phone.type('login-view-password', 'alice-demo');
	await phone.press('login-view-submit');
	await phone.see('rooms-list-view-item-general');
	expect(workspace.traffic.named('push.token')).toEqual([]);
	expo.modules.ExpoPushTokenManager.emit('onDevicePushToken', { devicePushToken: 'late' });
	await phone.eventually(() => expect(workspace.traffic.named('push.token')).toHaveLength(1));
	phone.end();

	// The place is JSON within JSON: `ejson` is a string of its own inside the stored reply. The
	// host can be another one, to which the app has no session.
	const reply = (rid: string, userText: string, host = workspace.url) => {
		const action = { identifier: 'REPLY_ACTION', userText };
		const ejson = JSON.stringify({ ...placeOf(rid), host });
		notifications.replies.push(JSON.stringify({ notId: rid, title: 'Bob', ejson, action }));
	};
	reply('GENERAL', 'Coming');
	reply('GENERAL', 'In a minute');
	reply('SECRETS', 'Under the pot');
	// Its notification has outlived the session there.
	reply('GENERAL', 'Too late', 'https://left.example');
	const { rooms, people, conferences } = workspace.records;
	const [alice, caller] = members.map(name => people.named(name) as Person);
	const { _id: callId } = conferences.start(rooms.find('alicebob') as Room, caller as Person, alice);
	notifications.declined.push(JSON.stringify({ ...placeOf('alicebob'), callId, caller, event: 'decline' }));
	await runWithoutWindow('NotificationAnswers');
	// The seeded 120 messages are cut off, which leaves the replies in the order in which they
	// were given.
	expect(written('GENERAL').slice(messages.length)).toEqual(['Coming', 'In a minute']);
	// Nothing may get into the encrypted room from here, neither sealed nor as plain text. The
	// user is asked to open the app instead, which is the first of the two notifications below.
	expect(written('SECRETS')).toEqual([]);
	expect(notifications.shown).toMatchObject([
		{ title: 'Bob', body: 'Open this to send your reply.' },
		{ title: 'Bob', body: "The message couldn't be sent: Too late" }
	]);

	// The declined call reaches the caller over the stream of their own user, as a rejection.
	expect(workspace.traffic.named('stream-notify-user').map(({ given }) => given)).toContainEqual([
		`${caller?._id}/video-conference`,
		expect.objectContaining({ action: 'rejected' })
	]);

	// The system has ended the app before it could send them.
	reply('GENERAL', 'On the bus');
	// These two are left for a start with a window, which has to send them as well, and in order.
	reply('GENERAL', 'Nearly there');
	phone = startApp();
	await phone.see('rooms-list-view-item-general');
	await phone.eventually(() => expect(written('GENERAL').at(-1)).toBe('Nearly there'));
	phone.end();

	// Set before the start, as it is the press that starts the app. `m7` lies 112 messages before
	// the newest, and the pattern below has at most two digits, so it can't match `Message 100` to
	// `Message 119`.
	notifications.opened = pressOn({ ejson: JSON.stringify(placeOf('GENERAL')) });
	phone = startApp();
	// Nothing scrolls here, but the list shows the old messages around that one.
	await phone.see(/^message-content-Message \d\d?$/);
	phone.end();
	// Four replies after all the starts: none was lost, and none was sent again by a later start.
	expect(written('GENERAL').slice(messages.length)).toEqual(['Coming', 'In a minute', 'On the bus', 'Nearly there']);
	expect(device.reported).toEqual([]);
});

/** As the library hands over a push. */
const pressOn = (data: object) => ({
	actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
	notification: {
		date: 0,
		request: {
			identifier: 'm7',
			content: { title: 'Bob', body: 'Kettle on', data: null },
			trigger: { type: 'push', remoteMessage: { data } }
		}
	}
});
