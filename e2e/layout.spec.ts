/** Everything stays readable in windows and with letters of any size, and a window that changes takes nothing away. */
import type { Page } from '@playwright/test';
import { DEMO_ROOMS } from '../workspace/records/demo';
import { inClient, openClient, roomRow, showScreen, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

/** The texts and buttons that lie outside the window, and the texts so narrow that nobody can read them. */
const unreadable = (page: Page) =>
	page.evaluate(() => {
		// Text beyond the window's edge is no loss where somebody can scroll to it. Climbs from
		// the element to the top of the document and looks for one that may scroll sideways and
		// whose content really is wider.
		const scrolls = (element: Element | null): boolean =>
			!!element &&
			((/auto|scroll/.test(getComputedStyle(element).overflowX) && element.scrollWidth > element.clientWidth) ||
				scrolls(element.parentElement));
		const found: string[] = [];
		for (const element of document.querySelectorAll('[dir=auto]')) {
			const text = element.textContent.trim();
			const isSeen = element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
			// Typed text scrolls inside its own field, and inert parts can't be used at the
			// moment, so neither counts.
			if (!text || !isSeen || element.closest('[inert], input, textarea') || scrolls(element)) continue;
			const { left, right, width, height } = element.getBoundingClientRect();
			// Brings the letter size to the scale of the measured rectangle, which includes any
			// zoom.
			const letter = Number.parseFloat(getComputedStyle(element).fontSize) * element.currentCSSZoom;
			const isOutside = left < -1 || right > innerWidth + 1;
			// A shortened text is fine as long as about three letters' width is left: at 16
			// pixels, one cut off at 200 passes and one at 40 is reported.
			const isShortened = element.scrollWidth > element.clientWidth + 1 && width < letter * 3;
			// Catches words broken letter by letter: at 16 pixels, more than four characters in
			// less than 32 pixels of width and more than 48 of height.
			const isColumn = text.length > 4 && width < letter * 2 && height > letter * 3;
			if (isOutside || isShortened || isColumn) found.push(text);
		}
		for (const button of document.querySelectorAll('[role=button]')) {
			const isSeen = button.checkVisibility({ opacityProperty: true, visibilityProperty: true });
			if (!isSeen || button.closest('[inert]') || scrolls(button)) continue;
			const { left, right } = button.getBoundingClientRect();
			// Their margins may stand out.
			if (left < -8 || right > innerWidth + 8) found.push(button.ariaLabel ?? button.outerHTML);
		}
		// Returned as texts, so that a failed comparison with [] names what can't be read.
		return found;
	});

const NAME = 'a-room-with-a-remarkably-long-name';
const settings = (screen: string) => ['SettingsStackNavigator', { screen }] as const;
const profile = (screen: string) => ['ProfileStackNavigator', { screen }] as const;
/**
 * The rid has to equal the _id that the test gives its room below.
 */
const ROOM = ['RoomView', { rid: 'longNames00000000', t: 'c', name: NAME }] as const;
const SCREENS: readonly (readonly [string, object?])[] = [
	['RoomActionsView', { rid: 'longNames00000000', t: 'c', joined: true }],
	['RoomInfoView', { rid: 'longNames00000000', t: 'c' }],
	['MessagesView', { rid: 'longNames00000000', t: 'c', name: 'Pinned' }],
	['DiscussionsView', { rid: 'design00000000000', t: 'c' }],
	['DirectoryView'],
	settings('MediaAutoDownloadView'),
	profile('PushTroubleshootView'),
	profile('ProfileView'),
	['StatusView']
];

test.describe('on a phone', () => {
	// A page enlarged to twice its size has half of 390 by 844 to lay itself out in, hence 195 by
	// 422. In the other case the window stays and the letters grow.
	for (const [what, width, height, letters] of [
		['a page made twice as large', 195, 422, 1],
		['letters twice as large', 390, 844, 2]
	] as const) {
		test.describe(what, () => {
			// Only a phone's browser makes the letters larger by themselves.
			test.use({ viewport: { width, height }, screen: { width: 390, height: 844 }, isMobile: letters > 1 });

			test('every text finds its room', async ({ page }) => {
				test.skip(test.info().project.name !== 'phone', 'the window is the same in both');
				// The added room brings the hard cases together: a long name, a thread, a pinned
				// message and a file name of 60 letters without a gap.
				const workspace = await openWorkspace({
					rooms: [
						...DEMO_ROOMS,
						{
							_id: 'longNames00000000',
							name: NAME,
							topic: 'What has been said about long names',
							members: ['alice', 'bob'],
							messages: [
								{
									from: 'bob',
									text: 'Here it is',
									pinned: true,
									minutesAgo: 5,
									replies: [{ from: 'alice', text: 'So it is' }],
									attachments: [
										{ title: `${'long'.repeat(15)}.pdf`, title_link: '/file', type: 'file' },
										{ title: 'Run 214: passed', text: 'Brighter than the last one', thumb_url: 'pages/night-ride.jpg' }
									]
								}
							]
						}
					]
				});
				await openClient(page);
				if (letters > 1) {
					// Runs at the start of later loads, so the reload below puts it in force. It
					// writes into appForTests, which has to exist by then.
					await page.addInitScript(fontScale => {
						const { appForTests } = globalThis as unknown as { appForTests: { doubles: object } };
						Object.assign(appForTests.doubles, { windowMetrics: { fontScale } });
					}, letters);
					await page.reload();
					// Added after the reload, which would have thrown it away. For letters of 2
					// this sets 200%.
					await page.addStyleTag({
						content: `* { text-size-adjust: ${letters * 100}% } [aria-hidden=true] { text-size-adjust: none !important }`
					});
				}
				await signInTo(page, workspace, 'alice');
				// An empty page has nothing unreadable, so the list has to be there before the
				// check counts.
				await expect(roomRow(page, NAME)).toBeVisible();
				await expect.poll(() => unreadable(page)).toEqual([]);
				await showScreen(page, ...ROOM);
				await page.getByTestId('message-composer-input').filter({ visible: true }).click();
				await page.getByTestId('message-composer-open-markdown').click();
				await expect(page.getByTestId('message-composer-code-block')).toBeVisible();
				expect(await unreadable(page)).toEqual([]);
				for (const [name, params] of SCREENS) {
					await showScreen(page, name, params);
					// Until the new screen has come, the check would look at the old one and pass
					// at once.
					await page.waitForTimeout(300);
					await expect.poll(() => unreadable(page), name).toEqual([]);
				}
			});
		});
	}
});

test('a window that gets narrow or wide keeps the open room, and what is typed in a form', async ({
	page,
	viewport
}) => {
	// A project without a fixed window counts as 0 wide and is skipped as well.
	test.skip((viewport?.width ?? 0) <= 700, 'a phone has one column at any width');
	const resize = (width: number) => page.setViewportSize({ width, height: 820 });
	await openClient(page);
	await signInTo(page, await openWorkspace(), 'alice');
	await roomRow(page, 'general').click();
	const title = page.getByTestId('room-view-title-general');
	await expect(title).toBeVisible();

	await resize(590);
	// At 590 there is one column, and the open room keeps it.
	await expect(roomRow(page, 'general')).toBeHidden();
	await expect(title).toBeVisible();
	await showScreen(page, 'StatusView');
	const status = page.getByTestId('status-view-input');
	await status.fill('In the workshop');

	await resize(1180);
	await expect(status).toHaveValue('In the workshop');
	// Leaving the form with something typed brings up the question that the next line answers.
	await inClient(page, ({ navigation }) => (navigation as unknown as { back(): void }).back());
	await page.getByRole('alertdialog').getByRole('button', { name: 'Discard' }).click();
	await expect(roomRow(page, 'general')).toBeVisible();
	await expect(title).toBeVisible();
});

test('a tablet that is turned ends no edit, keeps picked files, and goes on recording', async ({
	client: page,
	viewport
}) => {
	test.skip((viewport?.width ?? 0) <= 700, 'a phone has one column at any width');
	const messages = [{ from: 'alice', text: 'Tee?' }];
	const workspace = await openWorkspace({ rooms: [{ _id: 'tea', name: 'tea', members: ['alice', 'bob'], messages }] });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'tea').click();
	// This row tells the layouts apart: it shows beside the room at 960 pixels and is hidden at
	// 600.
	const list = roomRow(page, 'tea');
	const turn = async (isUpright: boolean) => {
		await page.setViewportSize(isUpright ? { width: 600, height: 960 } : { width: 960, height: 600 });
		// By then the other layout would be there.
		await page.waitForTimeout(500);
	};
	const composer = page.getByTestId('message-composer-input');
	const send = page.getByRole('button', { name: 'Send message' });

	await page.getByTestId('message-content-Tee?').click({ button: 'right' });
	await turn(true);
	await page.getByTestId('message-actions-edit').click();
	await expect(composer).toHaveValue('Tee?');
	await composer.fill('Tea?');
	// Turned there and back while the edit is open: a swap of layouts in between could mount
	// another composer and lose the text.
	await turn(false);
	await turn(true);
	await expect(composer).toHaveValue('Tea?');
	await send.click();
	// What has kept the layout is done.
	await expect(list).toBeHidden();
	// A single entry shows that the message was changed in place and not sent anew.
	await expect.poll(() => workspace.records.messages.of('tea').map(({ msg }) => msg)).toEqual(['Tea?']);

	const choosing = page.waitForEvent('filechooser');
	await page.getByTestId('message-composer-actions').click();
	await page.getByText('Choose file').click();
	// Kept over the turn, so the files arrive in a window that has changed since the chooser
	// opened.
	const chooser = await choosing;
	await turn(false);
	await chooser.setFiles({ name: 'leaves.txt', mimeType: 'text/plain', buffer: Buffer.from('Darjeeling') });
	await composer.fill('These');
	await turn(true);
	await turn(false);
	await expect(page.getByRole('button', { name: 'leaves.txt' })).toBeVisible();
	await send.click();
	await expect(list).toBeVisible();
	await expect.poll(() => workspace.records.messages.of('tea').map(({ msg }) => msg)).toEqual(['Tea?', 'These']);

	await page.getByTestId('message-composer-send-audio').click();
	// Waits until a second has been recorded, so the turn falls into a running recording.
	await expect(page.getByText('00:01')).toBeVisible();
	await turn(true);
	await page.getByRole('button', { name: 'Review message' }).click();
	// A press right after the one before would be meant for the button that stood here.
	await page.waitForTimeout(600);
	await page.getByRole('button', { name: 'Send audio message' }).click();
	await expect(list).toBeHidden();
	await expect.poll(() => workspace.records.messages.of('tea').length).toBe(3);
});
