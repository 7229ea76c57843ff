/*
 * Runs the picture and video viewer in a real browser against a workspace made for each test. The
 * tests fill one room with messages through openRoom, press a message's button and then judge the
 * viewer by its headings, its buttons and the downloads it starts. Pictures must have arrived
 * before they are pressed or measured, which is why untilLoaded comes first.
 */
import { readFile } from 'node:fs/promises';
import type { Locator, Page } from '@playwright/test';
import { placeOf, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const IMAGE = 'The way home';
const original = (name: string) => readFile(`workspace/media/${name}`);

/**
 * Each message is spread last, so a test names only what matters to it and may still replace the
 * sender or the empty text.
 */
async function openRoom(client: Page, messages: readonly object[]): Promise<void> {
	const workspace = await openWorkspace({
		rooms: [
			{
				name: 'garden',
				members: ['alice', 'bob'],
				messages: messages.map(message => ({ from: 'bob', text: '', ...message }))
			}
		]
	});
	await signInTo(client, workspace, 'alice');
	await roomRow(client, 'garden').click();
}

/** Until then a press calls the download off. A preview of a few pixels may stand there before. */
const untilLoaded = (picture: Locator) =>
	expect
		.poll(() =>
			picture.locator('img').evaluateAll(all => all.some(one => (one as HTMLImageElement).naturalWidth > 100))
		)
		.toBe(true);

/** How far the picture is zoomed. */
const scaleOf = (client: Page) =>
	client.getByRole('img', { name: IMAGE }).evaluate(picture => {
		// The first child carries the zoom as a CSS transform, whose matrix has the horizontal
		// scale in `a`. Without a transform the matrix is the identity, which gives 1; 0 means
		// that there is no child to measure.
		const [shown] = picture.children;
		return shown ? Math.round(new DOMMatrix(getComputedStyle(shown).transform).a * 10) / 10 : 0;
	});

test('a picture opens over the window: it zooms, leads on to the next one, and is saved as it was sent', async ({
	client
}) => {
	await openRoom(client, [{ file: 'night-ride.jpg', description: IMAGE }, { file: 'poster.jpg' }]);
	const message = client.getByRole('button', { name: IMAGE });
	await untilLoaded(message);
	// Opened from the keyboard, so that the last step can check that Escape hands the focus back
	// to this very button.
	await message.focus();
	await client.keyboard.press('Enter');
	await expect(client.getByRole('heading', { name: 'night-ride.jpg' })).toBeVisible();

	await client.keyboard.press('+');
	expect(await scaleOf(client)).toBe(1.5);
	// Wheel events go to whatever is under the mouse, so the mouse has to be over the picture
	// first.
	await client.getByRole('img', { name: IMAGE }).hover();
	await client.mouse.wheel(0, 5000);
	// The wheel turn is far larger than the one step from 1 to 1.5 needs, so this also shows that
	// zooming out stops at 1.
	await expect.poll(() => scaleOf(client)).toBe(1);

	// The wait begins before the click, since a download that starts sooner would be missed.
	const saving = client.waitForEvent('download');
	await client.getByTestId('save-image').click();
	const saved = await saving;
	expect(saved.suggestedFilename()).toBe('night-ride.jpg');
	expect((await readFile(await saved.path())).equals(await original('night-ride.jpg'))).toBe(true);

	const { x, y, width, height } = await placeOf(client.getByRole('img', { name: IMAGE }));
	const [left, top] = [x + width / 2, y + height / 2];
	await client.mouse.move(left, top);
	await client.mouse.down();
	// Dragged in several steps, so that the page sees a movement of 150 pixels to the left and not
	// a single jump.
	await client.mouse.move(left - 150, top, { steps: 5 });
	await client.mouse.up();
	await expect(client.getByRole('heading', { name: 'poster.jpg' })).toBeVisible();
	await expect(client.getByRole('button', { name: 'Next picture' })).toBeDisabled();

	await client.keyboard.press('Escape');
	await expect(message).toBeFocused();
});

test('a high picture leaves room for the flat one below it', async ({ client }) => {
	const attachments = ['poster.jpg', 'night-ride.jpg'].map(name => ({ image_url: `/pages/${name}` }));
	await openRoom(client, [{ attachments }]);
	const pictures = client.getByRole('button', { name: 'Image without description' });
	await expect(pictures).toHaveCount(2);
	await untilLoaded(pictures.first());
	await untilLoaded(pictures.last());
	// Both boxes are read in one call and so belong to the same layout. A DOMRect has its numbers
	// in inherited getters, so toJSON turns it into a plain object that can leave the page.
	const [high, flat] = await pictures.evaluateAll(all => all.map(picture => picture.getBoundingClientRect().toJSON()));
	expect(flat.top - high.bottom).toBe(4);
});

test('the way through the pictures also leads past one that was sent several times', async ({ client }) => {
	// Same address, different title: only the heading tells the two apart. A viewer that found its
	// place by address would take the second for the first and never reach the poster.
	const repeated = (title: string) => ({ attachments: [{ image_url: '/pages/night-ride.jpg', title }] });
	await openRoom(client, [repeated('first'), repeated('second'), { file: 'poster.jpg' }]);
	const pictures = client.getByRole('button', { name: 'Image without description' });
	// The newest rows are there before the others.
	await expect(pictures).toHaveCount(3);
	const picture = pictures.first();
	await untilLoaded(picture);
	await picture.click();
	for (const title of ['first', 'second']) {
		await expect(client.getByRole('heading', { name: title })).toBeVisible();
		await client.getByRole('button', { name: 'Next picture' }).click();
	}
	await expect(client.getByRole('heading', { name: 'poster.jpg' })).toBeVisible();
});

test('a video plays until it is closed; one that is broken says so, and one of a foreign kind is saved', async ({
	client
}) => {
	// A JPEG that is announced as MP4, so the browser accepts the type and fails at decoding.
	const broken = { video_url: '/pages/night-ride.jpg', video_type: 'video/mp4', title: 'broken.mp4' };
	const foreign = { video_url: '/pages/night-ride.jpg', video_type: 'video/x-msvideo', title: 'foreign.avi' };
	await openRoom(client, [{ file: 'beam-test.mp4' }, { attachments: [broken] }, { attachments: [foreign] }]);

	const row = client.getByRole('button', { name: 'Video, beam-test.mp4', exact: true });
	await expect(row).toHaveAttribute('aria-busy', 'false');
	await row.click();
	const video = client.locator('video');
	await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.currentTime)).toBeGreaterThan(0);
	// Taken while the player is still in the page. The locator finds nothing after closing, but
	// the handle keeps hold of the removed element.
	const player = await video.elementHandle();
	await client.getByTestId('close-attachment-view').click();
	await expect(video).toHaveCount(0);
	// The page silences what has left it, a moment later.
	await expect.poll(() => player?.evaluate(left => (left as HTMLVideoElement).paused)).toBe(true);

	await client.getByRole('button', { name: 'Video, broken.mp4', exact: true }).click();
	await client.getByRole('button', { name: 'OK', exact: true }).click();
	await expect(video).toHaveCount(0);

	// A press on this kind opens no player but starts a download, so the wait has to stand before
	// it.
	const saving = client.waitForEvent('download');
	await client.getByRole('button', { name: /foreign.avi/ }).click();
	expect((await saving).suggestedFilename()).toBe('foreign.avi');
	await expect(client.getByText('Saved to gallery')).toBeVisible();
});
