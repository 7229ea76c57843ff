/*
 * Walks through one long day of use against a real workspace in the same process: sign-in,
 * messages, files, encryption, links, shared content and logout. The steps build on each other,
 * since the workspace and the `device` keep their state while the app is ended and started again.
 * What was sent is checked in the workspace's records, what is shown on the phone's screen.
 */
import { Refusal } from '../workspace/server/refusal';
import { publicKey } from '../workspace/server/signature';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import { device, pictureOfPicker, startApp } from './phone';

const members = ['alice', 'bob'];
/**
 * Ninety days ahead keeps version 8.4 unexpired and well away from the 15 remaining days of the
 * message below.
 */
const inThreeMonths = new Date(Date.now() + 90 * 86_400_000).toISOString();

let workspace: Workspace;

beforeAll(async () => {
	// Has to be set before the app starts, so that it can check the workspace's signed list of
	// versions.
	process.env.EXPO_PUBLIC_SUPPORTED_VERSIONS_KEY = publicKey();
	workspace = await startWorkspace({
		version: '8.4.0',
		settings: { E2E_Enable: true },
		supportedVersions: {
			versions: [{ version: '8.4', expiration: inThreeMonths }],
			messages: [{ remainingDays: 15, title: 'end' }]
		},
		people: members.map(username => ({ username, password: `${username}-demo`, roles: ['user'] })),
		rooms: [
			{
				_id: 'GENERAL',
				name: 'general',
				members,
				messages: [{ from: 'bob', text: 'Forty rear lights', minutesAgo: 9 }]
			},
			{ _id: 'SECRETS', name: 'secrets', type: 'p', members, encrypted: true }
		]
	});
});

afterAll(() => workspace.close());

test('a day with the phone', async () => {
	// Reads the workspace's own records, so a match proves that the message arrived and not merely
	// that the phone shows it.
	const newest = (rid: string) => workspace.records.messages.of(rid).at(-1);

	let phone = startApp();
	await phone.type('new-server-view-input', workspace.url);
	await phone.press('new-server-view-button');
	await phone.press('workspace-view-login');
	await phone.type('login-view-email', 'alice');
	await phone.type('login-view-password', 'alice-demo');
	// The first attempt must fail with a readable alert. The second press, after the workspace is
	// back, relies on the name and password still standing in their fields.
	await workspace.pause();
	await phone.press('login-view-submit');
	await phone.eventually(() => expect(device.alerts.at(-1)?.message).toContain("can't be reached"));
	await workspace.resume();
	await phone.press('login-view-submit');

	await phone.press('rooms-list-view-item-general');
	await phone.see('message-content-Forty rear lights');
	await phone.type('message-composer-input', 'Hello');
	await phone.press('message-composer-send');
	await phone.eventually(() => expect(newest('GENERAL')?.msg).toBe('Hello'));
	await phone.longPress('message-content-Hello');
	await phone.press('message-actions-emoji-thumbsup');
	await phone.see('message-reaction-:thumbsup:');

	const pickPicture = async (name: string) => {
		// The picker answers with what lies here, so this comes before the press that opens it.
		device.picked = [pictureOfPicker(name)];
		await phone.press('message-composer-actions');
		await phone.pressText('Choose from library');
	};
	const sendPicture = async () => {
		await pickPicture('my holiday.png');
		await phone.see('message-composer-attachments');
		await phone.press('message-composer-send');
	};
	await sendPicture();
	await phone.eventually(() => expect(newest('GENERAL')?.file?.name).toBe('my holiday.png'));

	// Dots, "#" and "?" have a meaning in paths and addresses, and the name has no usual ending.
	// It must arrive unchanged all the same.
	const minutes = 'Minutes v1. final #2?';
	device.documents.set('content://documents/7', 'Kettle on at nine');
	device.picked = [{ uri: 'content://documents/7', name: minutes, mimeType: 'text/plain', size: 17 }];
	await phone.press('message-composer-actions');
	await phone.pressText('Choose file');
	await phone.see('message-composer-attachments');
	workspace.traffic.refuseNext('rooms.media', new Refusal('error-busy', 'Not now'));
	await phone.press('message-composer-send');
	// The picture's upload was the first such request and the refused one is the second. Waiting
	// for both makes sure that the refusal is used up before the document disappears.
	await phone.eventually(() => expect(workspace.traffic.named('rooms.media/GENERAL')).toHaveLength(2));
	// The app that has handed it over lets nobody read it any more.
	device.documents.delete('content://documents/7');
	// This can succeed only from a copy that the app made itself, because the document is gone by
	// now.
	await phone.pressLabel('Try again');
	// Taking the expected error out of the list lets the check at the very end demand an empty
	// one.
	expect(device.reported.splice(0)).toEqual([expect.stringContaining('Error: 400')]);
	await phone.eventually(() => expect(newest('GENERAL')?.file?.name).toBe(minutes));
	await phone.press('reply--');
	// The file is handed to another app under a content address.
	await phone.eventually(() => expect(device.opened.at(-1)?.data).toMatch(/^content:.*Minutes/));

	await phone.press('message-composer-send-audio');
	await phone.pressLabel('Review message');
	await phone.press('message-composer-send');
	await phone.eventually(() => expect(newest('GENERAL')?.file?.type).toBe('audio/aac'));

	const search = async (words: string, found: string) => {
		await phone.press('room-view-search');
		await phone.type('search-message-view-input', words);
		// Looks within the search view, as the room behind it can show the same message.
		await phone.seeWithin('search-messages-view', `message-content-${found}`);
		await phone.press('custom-header-back');
	};
	await search('rear', 'Forty rear lights');
	await phone.press('header-back');

	await phone.press('listheader-encryption');
	await phone.press('e2e-save-password-view-saved-password');
	await phone.press('rooms-list-view-item-secrets');
	await phone.type('message-composer-input', 'Under the 🌵 pot');
	await phone.press('message-composer-send');
	// The workspace gets the type and an empty text. The words themselves must not reach it in the
	// clear.
	await phone.eventually(() => expect(newest('SECRETS')).toMatchObject({ t: 'e2e', msg: '' }));
	// The workspace can't read the text, so this match has to come from what the phone has
	// decrypted.
	await search('the 🌵 pot', 'Under the 🌵 pot');
	await sendPicture();
	await phone.eventually(() => expect(newest('SECRETS')?.file).toBeTruthy());

	// The system may end an app while the picker is in front of it. The next start must still find
	// the picture that was picked and put it into the composer of its room.
	device.endsWhilePicking = true;
	await pickPicture('late.png');
	await phone.eventually(() => expect(device.isPickPending).toBe(true));
	phone.end();
	device.hasKeyboard = true;
	phone = startApp();
	await phone.press('rooms-list-view-item-secrets');
	await phone.see('message-composer-attachments');
	await phone.see('message-content-Under the 🌵 pot');
	device.hasKeyboard = false;
	await phone.press('header-back');

	phone.end();
	// Set before the start, as this is the link that the app is opened with.
	device.link = `sorvel://room?host=${encodeURIComponent(workspace.url)}&rid=GENERAL&path=channel%2Fgeneral`;
	phone = startApp();
	await phone.see('message-content-Hello');
	// Another start in the same activity must not open the room again.
	expect(device.link).toBeNull();
	await phone.press('header-back');

	phone.end();
	device.documents.set('content://gallery/1', 'A kettle');
	const kettle = { uri: 'content://gallery/1', name: 'a, b #1.txt' };
	// The file without an address can't be read. The alert must name it, and the other file goes
	// on to be sent.
	device.shared = { text: 'From outside', files: [kettle, { uri: null, name: 'secret.db' }] };
	phone = startApp();
	await phone.press('share-extension-item-general');
	expect(device.alerts.at(-1)?.message).toContain('secret.db');
	device.alerts.at(-1)?.press('positive');
	await phone.see('share-view-files');
	await phone.press('message-composer-send');
	await phone.eventually(() =>
		expect(newest('GENERAL')).toMatchObject({ msg: 'From outside', file: { name: kettle.name } })
	);
	await phone.see('rooms-list-view-item-general');
	// This time the app is already running, whereas the content before was waiting at its start.
	device.share({ text: 'https://example.org', files: [] });
	await phone.press('share-extension-item-general');
	await phone.press('share-view-send');
	await phone.eventually(() => expect(newest('GENERAL')?.msg).toBe('https://example.org'));

	// A storage in the cloud takes its time. What is shared meanwhile isn't thrown away for that.
	let arrive = (_: string) => {};
	let refuse = (_: Error) => {};
	// Each 映 takes three bytes in UTF-8, so the name has over 300, more than the 255 that common
	// file systems allow. It also ends in half of a surrogate pair before ".txt".
	const film = { uri: 'content://cloud/1', name: `${'映'.repeat(100)}\ud83d.txt` };
	const shareLate = () => {
		// Reading the film stays open until the test calls `arrive` or `refuse`. Every call of
		// `shareLate` replaces both, so they belong to the latest film.
		const content = new Promise<string>((resolve, reject) => {
			[arrive, refuse] = [resolve, reject];
		});
		device.documents.set(film.uri, content);
		device.share({ files: [film] });
		return phone.see('share-list-view');
	};
	await shareLate();
	// Shared while the film is still on its way, this text takes its place. The film that arrives
	// afterwards must not push it out, and the half character at its end is dropped.
	device.share({ text: 'Half a cactus \ud83c', files: [] });
	await phone.press('share-extension-item-general');
	arrive('A film');
	await phone.press('share-view-send');
	await phone.eventually(() => expect(newest('GENERAL')?.msg).toBe('Half a cactus '));
	await shareLate();
	// A failed read names the file in an alert and leads back to the list of rooms.
	refuse(new Error('The storage is out of reach'));
	await phone.eventually(() => expect(device.alerts.at(-1)?.message).toContain('映'));
	device.alerts.at(-1)?.press('positive');
	await phone.see('rooms-list-view-item-general');
	await shareLate();
	arrive('A film');
	await phone.press('share-extension-item-general');
	await phone.see('share-view-files');
	await phone.press('message-composer-send');
	// Shortened, but with at least 80 of the characters and its ending kept. As ".txt" follows 映
	// directly, the half character is gone.
	await phone.eventually(() => expect(newest('GENERAL')?.file?.name).toMatch(/^映{80,}\.txt$/));

	await phone.press('rooms-list-view-sidebar');
	await phone.pressInDrawer('sidebar-settings');
	await phone.press('settings-logout');
	// The unreachable workspace, "secret.db" and the failed film gave three alerts, so the fourth
	// is the question about logging out.
	await phone.eventually(() => expect(device.alerts).toHaveLength(4));
	device.alerts.at(-1)?.press('positive');
	await phone.see('new-server-view-input');
	// Logging out must leave no key behind in the default store.
	expect(device.stores.get('default')?.getAllKeys()).toEqual([]);
	expect(device.reported).toEqual([]);
});
