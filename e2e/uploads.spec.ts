/*
 * Follows files from the moment they are picked, dropped, pasted or recorded until they arrive in
 * a room. enter opens the one room of a fresh workspace, choose picks samples through the file
 * dialog, and send hands them over with the text. Between these steps the tests steer the server's
 * side: they hold back or refuse a single request, change a setting, or pause the whole workspace.
 * In the end most of them poll the workspace's records, because an upload goes on after the click
 * that sends it.
 */
import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Page } from '@playwright/test';
import { Refusal } from '../workspace/server/refusal';
import type { Workspace } from '../workspace/startWorkspace';
import { placeOf, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const RID = 'room0000000000001';
/**
 * The same path serves for picking a file and for comparing what arrived with it, byte by byte.
 */
const media = (name: string) => resolve(__dirname, '../workspace/media', name);

async function enter(page: Page): Promise<Workspace> {
	const workspace = await openWorkspace({ rooms: [{ _id: RID, name: 'garden', members: ['alice', 'bob'] }] });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	return workspace;
}

/**
 * The source is the text of the menu entry, and several names are picked in one go. The wait for
 * the dialog starts before the clicks, so the event can't be missed.
 */
async function choose(page: Page, source: string, ...names: string[]): Promise<void> {
	const choosing = page.waitForEvent('filechooser');
	await page.getByTestId('message-composer-actions').click();
	await page.getByText(source).click();
	await (await choosing).setFiles(names.map(media));
}

/**
 * Matches by the start of the test id, so it counts the attachments whatever follows in their ids.
 */
const attached = (page: Page) => page.getByTestId(/^message-composer-attachment-/);
const write = (page: Page, text: string) => page.getByTestId('message-composer-input').fill(text);
const send = (page: Page) => page.getByRole('button', { name: 'Send message' }).click();

/** What has arrived: the text of each message, the name of its file, and whether the bytes are those of the sample. */
const received = ({ records }: Workspace) =>
	records.messages
		.of(RID)
		.map(({ msg, file }) => [
			msg,
			file?.name,
			!!file && readFileSync(media(file.name)).equals(records.files.find(file._id)?.data ?? Buffer.of())
		])
		.sort();

test('several files go at once; one that is too large is told before anything is sent', async ({ client: page }) => {
	const workspace = await enter(page);
	await choose(page, 'Choose from library', 'night-ride.jpg', 'beam-test.mp4');
	await expect(attached(page)).toHaveCount(2);
	await attached(page).first().click();
	await page.getByRole('textbox', { name: 'Alternative text' }).fill('A bike');
	await page.getByRole('button', { name: 'Save' }).click();
	// The two files are attached already when the limit falls, so it is the next choice that has
	// to be turned down.
	workspace.records.settings.change('FileUpload_MaxFileSize', 10);
	// The client hears of the change a moment later.
	await expect(async () => {
		// The whole step is repeated until the notice shows. The short timeout ends an attempt
		// that came before the new limit did.
		await choose(page, 'Choose file', 'manual.pdf');
		await expect(page.getByText('File is too large: manual.pdf')).toBeVisible({ timeout: 1000 });
	}).toPass();
	// Lifts the limit again, so that the two files chosen before can go.
	workspace.records.settings.change('FileUpload_MaxFileSize', -1);
	await write(page, 'Look');
	await send(page);
	// received sorts its rows as joined text, so the order of arrival doesn't matter:
	// ',beam-test.mp4,true' comes before 'Look,night-ride.jpg,true'.
	await expect
		.poll(() => received(workspace))
		.toEqual([
			['', 'beam-test.mp4', true],
			['Look', 'night-ride.jpg', true]
		]);
	// Looks for the message that has a text, since the picture with the description may have
	// arrived first or second.
	expect(workspace.records.messages.of(RID).find(({ msg }) => msg)?.attachments?.[0]?.description).toBe('A bike');
	await expect(attached(page)).toHaveCount(0);
});

test('whoever calls off a file that arrives just then calls off no other', async ({ client: page }) => {
	const workspace = await enter(page);
	// Each call holds back one confirmation and gives the function that lets it go, so the two
	// uploads can be finished one at a time.
	const [first, second] = [1, 2].map(() => workspace.traffic.holdNext('rooms.mediaConfirm'));
	await choose(page, 'Choose from library', 'night-ride.jpg', 'wheel.gif');
	await expect(attached(page)).toHaveCount(2);
	await send(page);
	const crosses = page.getByRole('button', { name: 'Cancel upload' });
	await expect(crosses).toHaveCount(2);
	// The place is taken while both crosses are there. When the first upload ends, the second
	// cross moves up to where the first one stood.
	const { x, y } = await placeOf(crosses.first());
	// For so long a press is meant for what stood there before.
	const moment = 2000;
	// Both crosses have now stood for the full time, so only the move that follows can make a
	// press count as misplaced.
	await page.waitForTimeout(moment);
	await page.evaluate(`appForTests.doubles.presses = { firstMoment: ${moment} }`);
	first?.();
	await expect(crosses).toHaveCount(1);
	// Presses the place and not the element, as a finger would that was already on its way. It now
	// hits the cross of the second file, which must not be called off.
	await page.mouse.click(x + 5, y + 5);
	second?.();
	await expect(crosses).toHaveCount(0);
	// Both files have arrived, so the press has cancelled neither.
	expect(received(workspace)).toHaveLength(2);
});

test('an upload that a reload has cut short says what it waits for, and goes on by itself', async ({
	client: page
}) => {
	const workspace = await enter(page);
	await choose(page, 'Choose file', 'manual.pdf');
	await write(page, 'Read this');
	// Set before the sending, so the upload is still under way when the page goes.
	workspace.traffic.holdNext(`rooms.media/${RID}`);
	await send(page);
	await expect(page.getByText('Uploading manual.pdf')).toBeVisible();
	// Leaves the client time to store the upload, from which it goes on after the reload.
	await page.waitForTimeout(500);
	// The workspace is paused before the reload, so the new page has no moment in which it could
	// finish the upload unseen.
	await workspace.pause();
	await page.reload();
	await roomRow(page, 'garden').click();
	// The text of neighbouring elements is joined without a space, hence 'pdfWaiting'.
	await expect(page.getByTestId('room-view-uploads')).toContainText('Uploading manual.pdfWaiting for network...');
	await workspace.resume();
	await expect.poll(() => received(workspace)).toEqual([['Read this', 'manual.pdf', true]]);
	await expect(page.getByTestId('room-view-uploads')).toHaveCount(0);
});

test('a refused file says why at once, and gives back its text when it is taken away', async ({ client: page }) => {
	const workspace = await enter(page);
	const composer = page.getByTestId('message-composer-input');
	const cancel = page.getByRole('button', { name: 'Cancel upload' });
	// Leaves behind one refused upload that carries the text 'Read this'. The refusal has to be
	// set first, as it meets the next request to that address.
	const sendRefused = async () => {
		await choose(page, 'Choose file', 'manual.pdf');
		await write(page, 'Read this');
		workspace.traffic.refuseNext(
			`rooms.media/${RID}`,
			new Refusal('error-invalid-file-type', 'File type is not accepted')
		);
		await send(page);
		await expect(page.getByText('File type is not accepted')).toBeVisible();
	};
	await sendRefused();
	await write(page, 'Never mind');
	await cancel.click();
	// The returned text goes below what has been written since and replaces nothing.
	await expect(composer).toHaveValue('Never mind\nRead this');

	// But not into a message that is being changed.
	await send(page);
	await sendRefused();
	await page.getByTestId('room-view-messages').getByText('Never mind').click({ button: 'right' });
	await page.getByTestId('message-actions-edit').click();
	// The composer now holds the sent message for correction, and text put back here would end up
	// in that message.
	await expect(composer).toHaveValue('Never mind\nRead this');
	await write(page, 'Sorry');
	await cancel.click();
	// The text is shown in a dialog instead, and the correction stays as it was typed.
	await expect(page.getByRole('alertdialog')).toContainText('Read this');
	await page.getByRole('button', { name: 'OK' }).click();
	await expect(composer).toHaveValue('Sorry');
});

test('files can be dropped into the room and pasted into the composer', async ({ client: page }) => {
	await enter(page);
	// Puts the focus into the composer, because the paste below goes to whatever element is
	// active.
	await page.getByTestId('message-composer-input').click();
	await page.evaluate(() => {
		const bring = (name: string) => {
			const transfer = new DataTransfer();
			transfer.items.add(new File(['hello'], name, { type: 'text/plain' }));
			return transfer;
		};
		const room = document.querySelector('[data-testid="room-view-messages"]');
		// The event bubbles, so it also reaches a listener on an element around the messages.
		room?.dispatchEvent(new DragEvent('drop', { bubbles: true, cancelable: true, dataTransfer: bring('dropped.txt') }));
		const clipboardData = bring('pasted.txt');
		document.activeElement?.dispatchEvent(new ClipboardEvent('paste', { bubbles: true, clipboardData }));
	});
	await expect(page.getByRole('button', { name: 'dropped.txt' })).toBeVisible();
	await expect(page.getByRole('button', { name: 'pasted.txt' })).toBeVisible();
});

test('a photo and a video are taken with the camera, which is off afterwards', async ({ client: page }) => {
	const workspace = await enter(page);
	await page.evaluate(() => {
		const { mediaDevices } = navigator;
		// Bound to its object, since the browser's method fails when it is called without it.
		const open = mediaDevices.getUserMedia.bind(mediaDevices);
		const tracks: MediaStreamTrack[] = [];
		// Made global so that the evaluate at the end of the test can read the same list.
		Object.assign(globalThis, { tracks });
		mediaDevices.getUserMedia = async wanted => {
			const stream = await open(wanted);
			// Notes each track that the app opens, and hands the stream on unchanged.
			tracks.push(...stream.getTracks());
			return stream;
		};
	});
	await page.getByTestId('message-composer-actions').click();
	await page.getByText('Take a photo').click();
	// The shutter bears the same words as the menu entry, but is found by its role.
	await page.getByRole('button', { name: 'Take a photo' }).click();
	await page.getByRole('button', { name: 'Choose' }).click();
	await expect(attached(page)).toHaveCount(1);
	await page.getByTestId('message-composer-actions').click();
	await page.getByText('Take a video').click();
	await page.getByRole('button', { name: 'Take a video' }).click();
	await page.waitForTimeout(500);
	await page.getByRole('button', { name: 'Stop recording' }).click();
	await expect(attached(page)).toHaveCount(2);
	await send(page);
	const types = () => workspace.records.messages.of(RID).map(({ file }) => file?.type.split('/')[0]);
	await expect.poll(() => types().sort()).toEqual(['image', 'video']);
	// Photo and video opened three tracks between them. A track that is still live would mean that
	// the camera or the microphone is on.
	expect(await page.evaluate('tracks.map(track => track.readyState)')).toEqual(['ended', 'ended', 'ended']);
});

test('a file that was picked before an edit waits for its own message', async ({ client: page }) => {
	const workspace = await enter(page);
	await write(page, 'Tee?');
	await send(page);
	await choose(page, 'Choose file', 'manual.pdf');
	await write(page, 'Read this');
	await page.getByTestId('message-content-Tee?').click({ button: 'right' });
	await page.getByTestId('message-actions-edit').click();
	await expect(page.getByTestId('message-composer-input')).toHaveValue('Tee?');
	// While the older message is being edited, the file is put aside together with its text, or it
	// would seem to belong to the correction.
	await expect(attached(page)).toHaveCount(0);
	await write(page, 'Tea?');
	await send(page);
	// Once the correction is sent, the file and the text that were waiting both come back.
	await expect(attached(page)).toHaveCount(1);
	await expect(page.getByTestId('message-composer-input')).toHaveValue('Read this');
	await page.waitForTimeout(600);
	await send(page);
	// There are two messages and not three: the correction has changed the first one in place.
	await expect.poll(() => workspace.records.messages.of(RID).map(({ msg }) => msg)).toEqual(['Tea?', 'Read this']);
});
