/*
 * Plays out what happens when text and files are shared into the app, from the opening link to the
 * messages that arrive in a workspace. A test starts a workspace and signs alice in, then share
 * puts copies of the files into the browser's own database and opens the app with a link that
 * points to them. The test picks a room from the list, writes, and sends, and received reads the
 * outcome from the workspace's records rather than from the screen. Signing in has to come before
 * share, which replaces the page, so whatever the client has not yet saved by then is lost.
 */
import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Page } from '@playwright/test';
import { Refusal } from '../workspace/server/refusal';
import type { Workspace } from '../workspace/startWorkspace';
import { followLink, inClient, roomRow, signIn, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const RID = 'room0000000000001';
const members = ['alice', 'bob'];
const media = (name: string) => resolve(__dirname, '../workspace/media', name);

/**
 * The options are spread last, so they replace the defaults as a whole: a test that passes its own
 * rooms gets just those, and one of them must still bear the given name, because its row is waited
 * for. The pause at the end lets the sign-in reach the disk before share or another navigation
 * ends the page.
 */
async function enter(page: Page, name = 'garden', options = {}): Promise<Workspace> {
	const workspace = await openWorkspace({ rooms: [{ _id: RID, name, members }], ...options });
	await signInTo(page, workspace, 'alice');
	await expect(roomRow(page, name)).toBeVisible();
	// The databases save themselves half a second after a change.
	await page.waitForTimeout(1000);
	return workspace;
}

/** Opens the app as the share sheet does, with copies of the files in the app's own folder. */
async function share(page: Page, { text, files = [] }: { text?: string; files?: readonly string[] }): Promise<void> {
	const folder = 'file:///cache/shared/';
	const address = (name: string, index: number) => `${folder}${index}/${encodeURIComponent(name)}`;
	// A name that starts with 'lost' gets no copy, yet its address still goes into the link below,
	// which is how a file that can't be read comes about. The index counts it too, so the
	// addresses of the files after it agree in both places.
	const copies = files.flatMap((name, index) => {
		if (name.startsWith('lost')) return [];
		// Takes the sample's name from the end of the given one: '1 manual.pdf' and '2 manual.pdf'
		// both read manual.pdf, while 'night-ride.jpg' matches whole. This lets one sample stand
		// for many files.
		const [sample = name] = /[\w-]+\.\w+$/.exec(name) ?? [];
		return { address: address(name, index), data: readFileSync(media(sample)).toString('base64') };
	});
	// The bytes travel as base64 because what is handed to the page is serialised on the way. The
	// page must already be on the app's origin, since the database belongs to that origin.
	await page.evaluate(async given => {
		const opening = indexedDB.open('files', 1);
		const database = await new Promise<IDBDatabase>(done => {
			// Runs only if the database is new; one that the client has made already keeps its
			// store and its contents.
			opening.onupgradeneeded = () => opening.result.createObjectStore('files');
			opening.onsuccess = () => done(opening.result);
		});
		const transaction = database.transaction('files', 'readwrite');
		for (const copy of given) {
			// atob gives one character for each byte, and the character codes turn them back into
			// bytes.
			const bytes = Uint8Array.from(atob(copy.data), character => character.charCodeAt(0));
			transaction.objectStore('files').put(new Blob([bytes]), copy.address);
		}
		// A put is certain only when its transaction completes, and the navigation below could
		// otherwise cut it off. Without files the transaction completes too, so a share of text
		// alone doesn't hang here.
		await new Promise(done => {
			transaction.oncomplete = done;
		});
		database.close();
	}, copies);
	// Each part is set only if there is something to share. The addresses are joined with commas,
	// which can't be mistaken for part of a name because the names are encoded.
	const content = new URLSearchParams();
	if (text) content.set('text', text);
	if (files.length) content.set('mediaUris', files.map(address).join());
	// The content is encoded twice, once inside the link and once as the link parameter of the
	// page. A text of a&b stands as a%26b in the link and as a%2526b in the address that the
	// browser opens.
	await page.goto(`/?${new URLSearchParams({ link: `sorvel://shareextension?${content}` })}`);
}

const into = (page: Page, name: string) => page.getByTestId(`share-extension-item-${name}`).click();
/**
 * Gives a pair of text and file name for each message in the room; the name is undefined where the
 * message has no file.
 */
const received = ({ records }: Workspace) => records.messages.of(RID).map(({ msg, file }) => [msg, file?.name]);

/**
 * The field for words that go with files. A share of text alone is written in share-view-text
 * instead, so a test has to ask for the one that fits what it shared.
 */
const written = (page: Page) => page.getByTestId('message-composer-input-share');
const send = (page: Page) => page.getByRole('button', { name: 'Send message' }).click();

test('a link goes into a room, also when the app runs already', async ({ client: page }) => {
	const workspace = await enter(page);
	// These characters all mean something in an address. A step that encoded too little would cut
	// the text at the & or turn the + into a space.
	const text = 'https://example.org/?a=1&b=2, look + see';
	await share(page, { text });
	await page.getByTestId('share-extension-search').click();
	await page.getByTestId('share-extension-search-input').fill('nowhere');
	await expect(page.getByText('No results found')).toBeVisible();
	await page.getByTestId('share-extension-search-input').fill('gar');
	await into(page, 'garden');

	// Something else is shared before this is sent.
	const link = `sorvel://shareextension?text=${encodeURIComponent('And this')}`;
	// A change of the hash loads no new page, so this link reaches the running app, whereas share
	// always starts it afresh.
	await page.evaluate(address => {
		window.location.hash = `link=${encodeURIComponent(address)}`;
	}, link);
	await expect(page.getByTestId('share-list-view')).toBeVisible();
	await into(page, 'garden');
	await expect(page.getByTestId('share-view-text')).toHaveValue('And this');
	// The first text is typed over the second share. Exactly one message may arrive, which shows
	// that the share interrupted before sending was not sent as well.
	await page.getByTestId('share-view-text').fill(text);
	await page.getByTestId('share-view-send').click();
	await expect(roomRow(page, 'garden')).toBeVisible();
	expect(received(workspace)).toEqual([[text, undefined]]);
});

test('ten files, of which one is lost, go into a room of another workspace, each with its words', async ({
	client: page
}) => {
	const workspace = await enter(page, 'cellar');
	// Leads back to the screens before sign-in without signing out, so that enter can add a second
	// workspace beside the first.
	await inClient(page, ({ store }) => store.dispatch({ type: 'APP_START', root: 'outside' }));
	// Both workspaces use the same room id, so received can look into either of them. The second
	// is now the current one, and the files have to find their way to the first.
	const other = await enter(page, 'garden');
	// Seven names, from '1 manual.pdf' to '7 manual.pdf', which make ten files together with the
	// three others below.
	const manuals = Array.from('1234567', number => `${number} manual.pdf`);
	await share(page, { text: 'Look', files: ['night-ride.jpg', 'a, b wheel.gif', 'lost.pdf', ...manuals] });
	await expect(page.getByText(/couldn't be read.*: lost\.pdf$/)).toBeVisible();
	await page.getByRole('button', { name: 'OK' }).click();

	// The list opens on the workspace last signed in to, and its entry leads to the choice of the
	// other one.
	await page.getByTestId(`server-item-${other.url}`).click();
	await page.getByTestId(`server-item-${workspace.url}`).click();
	await into(page, 'cellar');
	await expect(written(page)).toHaveValue('Look');
	await written(page).fill('Look at this');
	await page.getByTestId('share-view-file-1').click();
	await page.getByRole('textbox', { name: 'Alternative text' }).fill('A wheel');
	await page.getByRole('button', { name: 'Save' }).click();
	// The shared text belongs to the first file, so the second starts with an empty field and
	// takes its own words.
	await expect(written(page)).toHaveValue('');
	await written(page).fill('It turns');
	// Without the lost file nine are left, numbered 0 to 8: the ride, the wheel and the seven
	// manuals. Number 8 is therefore '7 manual.pdf', the one that slice(0, -1) leaves out of the
	// expected messages.
	await page.getByTestId('share-view-remove-file-8').click();
	await send(page);
	await expect(roomRow(page, 'cellar')).toBeVisible();
	await expect
		.poll(() => received(workspace))
		.toEqual([
			['Look at this', 'night-ride.jpg'],
			['It turns', 'a, b wheel.gif'],
			...manuals.slice(0, -1).map(name => ['', name])
		]);
	expect(workspace.records.messages.of(RID)[1]?.attachments?.[0]).toMatchObject({ description: 'A wheel' });
	expect(received(other)).toEqual([]);
});

test('what was written to the files arrives also when the first of them is refused', async ({ client: page }) => {
	// With images alone accepted the PDF is refused, and since it comes first, it is the one that
	// carries the text. The text has to move on to the picture.
	const workspace = await enter(page, 'garden', { settings: { FileUpload_MediaTypeWhiteList: 'image/*' } });
	await share(page, { text: 'Look', files: ['1 manual.pdf', 'night-ride.jpg'] });
	await into(page, 'garden');
	await expect(written(page)).toHaveValue('Look');
	await send(page);
	await expect.poll(() => received(workspace)).toEqual([['Look', 'night-ride.jpg']]);
});

test('behind the lock and without a network it waits, and arrives', async ({ client: page }) => {
	const settings = { Force_Screen_Lock: true, Force_Screen_Lock_After: 1 };
	const workspace = await openWorkspace({ rooms: [{ _id: RID, name: 'garden', members }], settings });
	await signInTo(page, workspace, 'alice');
	// Types on the keyboard as a whole, because the passcode screen offers no field to fill. It is
	// used three times: to choose the passcode, to confirm it and to unlock.
	const typePasscode = async () => {
		await page.keyboard.type('123456');
		await page.waitForTimeout(300);
	};
	await expect(page.getByText('Passcode required by admin')).toBeVisible();
	await typePasscode();
	await expect(page.getByText('Confirm your new passcode')).toBeVisible();
	await typePasscode();
	await expect(roomRow(page, 'garden')).toBeVisible();
	// Gives the databases time to save and the lock time to fall due, so that the next start asks
	// for the passcode.
	await page.waitForTimeout(1500);

	// From here on the workspace doesn't answer, so the room list and the upload have to do with
	// what the client has stored.
	await workspace.pause();
	await share(page, { text: 'Hidden so far', files: ['night-ride.jpg'] });
	await expect(page.getByText('Enter your passcode')).toBeVisible();
	// Neither the room's name nor the shared text may be read before the passcode is entered.
	expect(await page.locator('body').innerText()).not.toMatch(/garden|Hidden/);
	await typePasscode();
	await into(page, 'garden');
	await expect(written(page)).toHaveValue('Hidden so far');
	await send(page);
	await roomRow(page, 'garden').click();
	await expect(page.getByText('Uploading night-ride.jpg')).toBeVisible();
	await workspace.resume();
	await expect.poll(() => received(workspace)).toEqual([['Hidden so far', 'night-ride.jpg']]);
});

test('whoever has to sign in again first still has what they wanted to share', async ({ client: page }) => {
	const workspace = await enter(page);
	// The app must not be open when the session ends, or it would deal with the logout before
	// anything is shared.
	await page.goto('about:blank');
	workspace.forceLogout('alice');
	// This address has the app's origin but doesn't run the app. share needs that origin for its
	// database, which about:blank doesn't offer.
	await page.goto('/favicon.ico');
	await share(page, { text: 'Still here' });
	await page.getByRole('button', { name: 'OK' }).click();
	await page.getByTestId('workspace-view-login').click();
	await signIn(page, 'alice', 'alice-demo');
	await into(page, 'garden');
	await expect(page.getByTestId('share-view-text')).toHaveValue('Still here');
});

test('what is written to files outlasts a room that takes nothing for a moment, and a session that ends', async ({
	client: page
}) => {
	const workspace = await enter(page);
	await share(page, { text: 'Look', files: ['night-ride.jpg', 'wheel.gif'] });
	await into(page, 'garden');
	await expect(written(page)).toHaveValue('Look');
	await written(page).fill('Look at the night');
	const { rooms } = workspace.records;
	const garden = rooms.named('garden');
	if (!garden) throw new Error('There is a garden');
	// An archived room shows a notice in place of the field. Once it is open again the field has
	// to come back with its words.
	rooms.update(garden, { archived: true });
	await expect(page.getByText('This room is read only')).toBeVisible();
	rooms.update(garden, { archived: false });
	await expect(written(page)).toHaveValue('Look at the night');

	workspace.forceLogout('alice');
	await page.getByRole('button', { name: 'OK' }).click();
	await page.getByTestId('workspace-view-login').click();
	await signIn(page, 'alice', 'alice-demo');
	await into(page, 'garden');
	await expect(written(page)).toHaveValue('Look at the night');

	// Who takes out the files one after the other goes on with the text.
	for (const index of [1, 0]) await page.getByTestId(`share-view-remove-file-${index}`).click();
	await expect(page.getByTestId('share-view-text')).toHaveValue('Look at the night');
});

test('whoever has chosen the wrong room takes their words to another one', async ({ client: page }) => {
	const rooms = [
		{ _id: RID, name: 'garden', members },
		{ name: 'kitchen', members }
	];
	// These rooms replace the one that enter would make. The garden keeps the known id, by which
	// its messages are looked up at the end.
	const { records } = await enter(page, 'garden', { rooms });
	await share(page, { text: 'Look', files: ['voice.mp3'] });
	await into(page, 'kitchen');
	await written(page).fill('Look at this');
	await page.goBack();
	// Closing the list would end the share, so it asks first; cancelling has to leave both the
	// file and the words in place.
	await page.getByTestId('share-extension-close').click();
	await page.getByRole('alertdialog', { name: 'Discard changes?' }).getByRole('button', { name: 'Cancel' }).click();
	await into(page, 'garden');
	await expect(written(page)).toHaveValue('Look at this');
	await send(page);
	await expect.poll(() => records.messages.of(RID).at(-1)?.msg).toBe('Look at this');
});

test('whoever loses the room that they share into can copy what they have written, and choose another', async ({
	client: page
}) => {
	const { records } = await enter(page);
	await share(page, { text: 'Look' });
	await into(page, 'garden');
	await page.getByTestId('share-view-text').fill('Look at this');
	const [garden, alice] = [records.rooms.named('garden'), records.people.named('alice')];
	// Happens in the workspace's records, as if somebody else had removed alice while she writes.
	if (garden && alice) records.rooms.leave(garden, alice);
	await expect(page.getByRole('alertdialog')).toContainText('Look at this');
	await page.getByRole('button', { name: 'OK' }).click();
	await expect(page.getByTestId('share-view-send')).toBeHidden();
	await page.goBack();
	await expect(page.getByTestId('share-list-view')).toBeVisible();
	await expect(page.getByTestId('share-extension-item-garden')).toBeHidden();
});

test('in an older workspace each chosen file gets a caption before it is sent', async ({ client: page }) => {
	const workspace = await enter(page, 'garden', { version: '8.3.0' });
	await roomRow(page, 'garden').click();
	const field = page.getByTestId('message-composer-input');
	await field.fill('Look');
	const choose = async (names = ['night-ride.jpg', 'wheel.gif']) => {
		// The wait starts before the click that opens the file dialog; started afterwards, it
		// could miss the event.
		const choosing = page.waitForEvent('filechooser');
		await page.getByTestId('message-composer-actions').click();
		await page.getByText('Choose from library').click();
		await (await choosing).setFiles(names.map(media));
	};
	await choose();
	await expect(written(page)).toHaveValue('Look');
	await written(page).fill('Look here');
	await followLink(page, 'shareextension?text=Else');
	await page.getByRole('alertdialog', { name: 'Discard changes?' }).getByRole('button', { name: 'Cancel' }).click();
	// Closing takes the files away but hands the text back to the composer of the room.
	await page.getByTestId('share-view-close').click();
	await expect(field).toHaveValue('Look here');
	// Neither a look at another file nor the end of the first one takes the text away.
	await choose();
	await page.getByTestId('share-view-file-1').click();
	await page.getByRole('button', { name: 'Save' }).click();
	await expect(written(page)).toHaveValue('');
	await page.getByTestId('share-view-close').click();
	await expect(field).toHaveValue('Look here');
	await choose(['poster.jpg', 'night-ride.jpg', 'wheel.gif']);
	await expect(written(page)).toHaveValue('Look here');
	// The words belong to the first file, and when that is removed they pass to the one that takes
	// its place.
	await page.getByTestId('share-view-remove-file-0').click();
	await expect(written(page)).toHaveValue('Look here');
	await send(page);
	await expect(field).toHaveValue('');
	await expect.poll(() => received(workspace)).toHaveLength(2);
	const captions = workspace.records.messages.of(RID).map(({ attachments }) => attachments?.[0]?.description);
	// In this version the words arrive as the description of the file rather than as the text of
	// the message, and the second file has none.
	expect(captions).toEqual(['Look here', undefined]);

	// What was written to one file alone goes with it.
	await choose();
	await written(page).fill('Night');
	await page.getByTestId('share-view-file-1').click();
	await page.getByRole('button', { name: 'Save' }).click();
	await expect(written(page)).toHaveValue('');
	await written(page).fill('Wheel');
	// Both files have words of their own here, so 'Night' leaves with its file and doesn't push
	// 'Wheel' aside.
	await page.getByTestId('share-view-remove-file-0').click();
	await expect(page.getByTestId('share-view-file-1')).toBeHidden();
	await expect(written(page)).toHaveValue('Wheel');
	await page.getByTestId('share-view-close').click();
	// Empties the field, so that the part below starts without words from this one.
	await field.fill('');

	// Refuses one upload and has to be set before the sending. Calling the upload off then gives
	// the words back to the composer.
	workspace.traffic.refuseNext(`rooms.media/${RID}`, new Refusal('error-invalid-file-type', 'Not accepted'));
	await choose(['poster.jpg']);
	await written(page).fill('And here');
	await send(page);
	await page.getByRole('button', { name: 'Try again' }).waitFor();
	await page.getByRole('button', { name: 'Cancel upload' }).click();
	await expect(field).toHaveValue('And here');

	await choose(['poster.jpg']);
	await written(page).fill('And there');
	workspace.forceLogout('alice');
	await expect(page.getByRole('alertdialog')).toContainText('And there');
});
