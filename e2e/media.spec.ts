/*
 * Shows pictures, films and other files in a room and checks when they load, how many are held and
 * how they are saved. startWith seeds a workspace and leaves alice signed in, and each test then
 * opens the garden itself once its conditions are set. The workspace it returns lets a test slow
 * the answers down or add files and messages while the client runs.
 */
import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { messageWith } from '../workspace/records/files';
import { historyId, longHistory } from '../workspace/records/large';
import { authorOf } from '../workspace/records/rooms';
import { type MessageSeed, named } from '../workspace/records/seeding';
import type { Workspace } from '../workspace/startWorkspace';
import { inClient, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const RID = 'room0000000000001';
const SAMPLES = ['night-ride.jpg', 'poster.jpg', 'bracket-drafts.png', 'wheel.gif'];

async function startWith(page: Page, messages: MessageSeed[]): Promise<Workspace> {
	const members = ['alice', 'bob'];
	const workspace = await openWorkspace({
		rooms: [
			{ _id: RID, name: 'garden', members, messages },
			{ name: 'shed', members }
		]
	});
	await signInTo(page, workspace, 'alice');
	return workspace;
}

const list = (page: Page) => page.getByTestId('room-view-messages');
const pictures = (page: Page) => list(page).getByRole('button', { name: 'Image without description' });
/**
 * Gives a function, so a poll can ask again. A picture counts once one of its images is more than
 * 100 pixels wide by nature; a small preview doesn't, and a picture without images gives false
 * instead of waiting.
 */
const isLoaded = (page: Page) => () =>
	pictures(page)
		.last()
		.locator('img')
		.evaluateAll(all => all.some(image => (image as HTMLImageElement).naturalWidth > 100));

test('many pictures take their places at once, and the page soon holds few of them', async ({ client }) => {
	const messages = longHistory(60, ['alice', 'bob']).map((message, index) => ({
		...message,
		file: SAMPLES[index % 4]
	}));
	const workspace = await startWith(client, messages);
	await client.evaluate(() => {
		// Counts the object addresses that were made and not yet freed. It has to be in place
		// before the room opens, or the earliest ones would be missing.
		const held = new Set<string>();
		const { createObjectURL, revokeObjectURL } = URL;
		URL.createObjectURL = object => {
			const address = createObjectURL.call(URL, object);
			held.add(address);
			return address;
		};
		URL.revokeObjectURL = address => {
			held.delete(address);
			revokeObjectURL.call(URL, address);
		};
		Object.assign(globalThis, { heldAddresses: () => held.size });
	});
	const held = () => client.evaluate<number>('heldAddresses()');

	// The slow answers leave time to measure the places before the pictures are in.
	workspace.traffic.latency = 1000;
	await roomRow(client, 'garden').click();
	await pictures(client).last().waitFor();
	workspace.traffic.latency = 700;
	const places = () =>
		pictures(client).evaluateAll(all =>
			all
				// A row that is being replaced at this moment has none.
				.filter(one => one.getClientRects().length)
				.map(one => one.getBoundingClientRect().toJSON())
		);
	const before = await places();
	await expect.poll(isLoaded(client)).toBe(true);
	// Compared from the end, since older rows may have been added above in the meantime.
	expect((await places()).slice(-before.length)).toEqual(before);
	workspace.traffic.latency = 0;

	await list(client).hover();
	const first = list(client)
		.locator(`[data-row="${historyId(1)}"] img`)
		.last();
	// One turn of the wheel may reach no further than the rows loaded so far, so it is repeated
	// until the first message shows.
	await expect(async () => {
		await client.mouse.wheel(0, -20_000);
		await expect(first).toBeVisible({ timeout: 200 });
	}).toPass();
	// Makes sure that the counter counts at all, so the limit of 30 for 60 pictures means
	// something.
	await expect.poll(held).toBeGreaterThan(0);
	// On a tablet the list of rooms stands beside the room.
	await client.getByTestId('header-back').or(roomRow(client, 'shed')).filter({ visible: true }).first().click();
	await expect.poll(held).toBeLessThanOrEqual(30);
});

test('a picture waits for a tap when the user wants it so, and a cancel leaves it waiting', async ({ client }) => {
	// Set before the room opens, so no picture has started to load by then.
	await inClient(client, ({ preferences }) => preferences.setString('imagePreferenceDownload', 'never'));
	const workspace = await startWith(client, [{ from: 'bob', text: 'Look', file: 'poster.jpg' }]);
	await roomRow(client, 'garden').click();
	const picture = pictures(client);
	const spinner = picture.getByRole('progressbar');
	await picture.waitFor();
	// Gives a picture that loads unasked the time to do so; a look at once would miss it.
	await client.waitForTimeout(300);
	expect(await isLoaded(client)()).toBe(false);

	// Long enough that the second tap falls into a running download and cancels it.
	workspace.traffic.latency = 60_000;
	await picture.click();
	await spinner.waitFor();
	await picture.click();
	await expect(spinner).toHaveCount(0);
	workspace.traffic.latency = 0;
	await picture.click();
	await expect.poll(isLoaded(client)).toBe(true);
});

test('what no script may read shows all the same', async ({ client }) => {
	// The answer names another origin as the one allowed, so a script's fetch of it fails, while
	// an image element may still show it.
	await client.route('**/file-upload/**', async route => {
		const response = await route.fetch();
		await route.fulfill({
			response,
			headers: { ...response.headers(), 'access-control-allow-origin': 'https://a.example' }
		});
	});
	await startWith(client, [{ from: 'bob', text: 'Look', file: 'poster.jpg' }]);
	await roomRow(client, 'garden').click();
	await expect.poll(isLoaded(client)).toBe(true);
});

test('a film that a browser has recorded plays here', async ({ client }) => {
	const film = await client.evaluate(async () => {
		const canvas = document.createElement('canvas');
		const recorder = new MediaRecorder(canvas.captureStream(10), { mimeType: 'video/webm' });
		const recorded = new Promise<Blob>(resolve => {
			recorder.ondataavailable = ({ data }) => resolve(data);
		});
		const pen = canvas.getContext('2d');
		recorder.start();
		for (let step = 0; step < 10; step++) {
			pen?.fillRect(step * 10, 0, 5, 50);
			await new Promise(resolve => setTimeout(resolve, 50));
		}
		recorder.stop();
		// Only plain values come out of the page, so the bytes travel as an array of numbers.
		return [...new Uint8Array(await (await recorded).arrayBuffer())];
	});
	const workspace = await startWith(client, [{ from: 'bob', text: 'Hello' }]);
	const { records } = workspace;
	const u = authorOf(named(records, 'bob'));
	const file = records.files.add({ name: 'film.webm', type: 'video/webm', rid: RID, u, data: Buffer.from(film) });
	workspace.say('bob', 'garden', '', messageWith(file));
	await roomRow(client, 'garden').click();
	const video = list(client).getByRole('button', { name: /Video, film/ });
	// A tap may come too early to open the player, so it is repeated.
	await expect(async () => {
		await video.click();
		await expect(client.locator('video')).toBeVisible({ timeout: 500 });
	}).toPass();
	// From 2 on, the element has a frame to show, so the film could be decoded.
	await expect
		.poll(() => client.locator('video').evaluate(one => (one as HTMLVideoElement).readyState))
		.toBeGreaterThan(1);
});

test('a page that somebody has sent is saved under its name, and never runs here', async ({ client }) => {
	const workspace = await startWith(client, [{ from: 'bob', text: 'Hello' }]);
	const data = Buffer.from('<script>opener?.alert(1); alert(document.domain)</script>');
	const { records } = workspace;
	const u = authorOf(named(records, 'bob'));
	const file = records.files.add({ name: 'Müller & Co.html', type: 'text/html', rid: RID, u, data });
	workspace.say('bob', 'garden', '', messageWith(file));
	await roomRow(client, 'garden').click();
	// Listens before the click, so a script that ran would give itself away by its dialog.
	client.on('dialog', dialog => expect(dialog.message()).toBe('no dialog at all'));

	const saving = client.waitForEvent('download');
	await list(client).getByText('Müller & Co.html').first().click();
	const saved = await saving;
	expect(saved.suggestedFilename()).toBe('Müller & Co.html');
	expect(readFileSync(await saved.path())).toEqual(data);
	expect(client.context().pages()).toHaveLength(1);
});
