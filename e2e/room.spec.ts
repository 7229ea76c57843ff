/*
 * These tests scroll, jump, reconnect and write in one room and watch that its message list
 * neither leaps nor loses anything. Seeded messages begin with their number and have ids made from
 * it, so a helper can find one by its text, by its row, or by what is in sight. Positions are
 * compared as numbers with pixel offsets, after the list has come to rest. Messages are added on
 * the workspace's side, while the page is moved by wheel, touch, keys or navigation parameters.
 */
import type { Locator, Page } from '@playwright/test';
import { historyId, longHistory } from '../workspace/records/large';
import { edit, remove } from '../workspace/records/posting';
import type { RoomSeed } from '../workspace/records/seeding';
import type { Workspace } from '../workspace/startWorkspace';
import { inClient, placeOf, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const RID = 'room0000000000001';
const COUNT = 10_000;

/**
 * What is given in "more" is spread last and so replaces the defaults: a test that passes 60
 * messages gets those and not the 10,000.
 */
async function openRoom(page: Page, more: Partial<RoomSeed> = {}): Promise<Workspace> {
	const messages = longHistory(COUNT, ['alice', 'bob']);
	const workspace = await openWorkspace({
		rooms: [{ _id: RID, name: 'garden', members: ['alice', 'bob'], messages, ...more }]
	});
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	return workspace;
}

const list = (page: Page) => page.getByTestId('room-view-messages');

/**
 * The anchor and the colon keep 5 from matching "55: " or "5000: ". Messages that tests add need
 * the same beginning to be found here.
 */
const message = (page: Page, number: number) => list(page).getByText(new RegExp(`^${number}: `));

/** The place of a message in the list, also while it is too far away to be drawn. */
const row = (page: Page, number: number) => list(page).locator(`[data-row="${historyId(number)}"]`);

/** The numbers of the messages in sight, from top to bottom, with the place of each. */
const inSight = (page: Page) =>
	list(page).evaluate(element => {
		// Counts rows that lie wholly within the list. With a list from 100 to 700, a row from 690
		// to 720 is left out.
		const { top, bottom } = element.getBoundingClientRect();
		return [...element.querySelectorAll('[data-row^="history"]')].flatMap(row => {
			const box = row.getBoundingClientRect();
			const number = Number(row.getAttribute('data-row')?.slice('history'.length));
			// Rounded, so that a fraction of a pixel doesn't make two equal views differ.
			return box.top >= top && box.bottom <= bottom ? [{ number, top: Math.round(box.top) }] : [];
		});
	});

const numbers = async (page: Page) => (await inSight(page)).map(({ number }) => number);

/** Notes in each frame which messages are in sight. The result tells them all. */
async function watchNumbers(page: Page): Promise<() => Promise<number[]>> {
	// The set stays in the page and goes on filling after this call returns; the handle is the way
	// to read it later.
	const seen = await list(page).evaluateHandle(element => {
		const numbers = new Set<number>();
		const look = () => {
			const { top, bottom } = element.getBoundingClientRect();
			for (const row of element.querySelectorAll('[data-row^="history"]')) {
				const box = row.getBoundingClientRect();
				// Unlike inSight, this also takes rows that are partly cut off. A row that passes
				// by quickly may never be wholly visible in a frame.
				if (box.bottom > top && box.top < bottom)
					numbers.add(Number(row.getAttribute('data-row')?.slice('history'.length)));
			}
			requestAnimationFrame(look);
		};
		// The first look runs at once, so what is in sight before any scrolling is noted too.
		look();
		return numbers;
	});
	return () => seen.evaluate(numbers => [...numbers]);
}

/** As a link to the message does it. */
const jumpTo = (page: Page, id: string) =>
	inClient(page, ({ navigation }, jumpToMessageId) => navigation.setParams({ jumpToMessageId }), id);

/** Nothing moves any more, and nothing is being loaded. */
async function settled(page: Page): Promise<void> {
	// Matches no view, so the first look never counts as settled. It takes two equal ones in a
	// row, some 200 milliseconds apart, and an empty list doesn't count either.
	let before = '';
	await expect
		.poll(
			async () => {
				const now = JSON.stringify(await inSight(page));
				const isSame = now === before && now !== '[]';
				before = now;
				return isSame;
			},
			{ intervals: [200] }
		)
		.toBe(true);
}

/** As a finger does it: down to what is older. */
async function swipeDown(page: Page, distance: number): Promise<void> {
	// Raw touch events go through the browser's debugging protocol, which ties this helper to
	// Chromium.
	const session = await page.context().newCDPSession(page);
	const { x, y, width } = await placeOf(list(page));
	const finger = (moved: number) => [{ x: x + width / 2, y: y + 40 + moved }];
	await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: finger(0) });
	// Small steps make it a drag and not a leap: a distance of 500 gives eleven moves, from 0 to
	// 500, starting 40 pixels below the top edge.
	for (let moved = 0; moved <= distance; moved += 50) {
		await session.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: finger(moved) });
	}
	await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
	await session.detach();
}

test('a long room opens at its newest message and goes back page after page without a jump', async ({
	client: page
}) => {
	const workspace = await openRoom(page);
	await expect(message(page, COUNT)).toBeInViewport();
	await list(page).hover();

	// Has to start before the first scroll, or the newest numbers could be missing from the count
	// below.
	const seenNumbers = await watchNumbers(page);
	let seen = await seenNumbers();
	// Wheel and finger take turns until message 9700 or an older one was seen. The limit of 80
	// turns ends the loop if the list stops loading.
	for (let turn = 0; turn < 80 && Math.min(...seen) > COUNT - 300; turn++) {
		if (turn % 2) await page.mouse.wheel(0, -600);
		else await swipeDown(page, 500);
		await page.waitForTimeout(60);
		seen = await seenNumbers();
	}
	// If the oldest seen is 9690, there must be 311 numbers, 9690 to 10,000. A leap past even one
	// message makes the set smaller.
	const oldest = Math.min(...seen);
	expect(oldest).toBeLessThanOrEqual(COUNT - 300);
	// Whatever moved by itself would have left a gap.
	expect(seen).toHaveLength(COUNT - oldest + 1);

	await settled(page);
	const before = await inSight(page);
	for (let count = 1; count <= 3; count++) workspace.say('bob', RID, `${COUNT + count}: new`);
	await page.waitForTimeout(500);
	// The offsets are compared as well, so new messages at the end may not shift the view by a
	// single pixel.
	expect(await inSight(page)).toEqual(before);

	await page.getByTestId('nav-jump-to-bottom').click();
	await expect(message(page, COUNT + 3)).toBeInViewport();
	workspace.say('bob', RID, `${COUNT + 4}: new`);
	await expect(message(page, COUNT + 4)).toBeInViewport();
});

test('a jump to an old message lands there, and leads back to the newest', async ({ client: page }) => {
	await openRoom(page);
	await expect(message(page, COUNT)).toBeInViewport();
	await jumpTo(page, historyId(5000));
	await expect(message(page, 5000)).toBeInViewport({ ratio: 1 });
	await settled(page);
	// Looked at again after loading has ended, because messages put in around the target could
	// have pushed it away.
	expect(await numbers(page)).toContain(5000);

	await list(page).hover();
	const loadNewer = page.getByRole('button', { name: 'Load newer' });
	for (let turn = 0; turn < 20 && !(await loadNewer.isVisible()); turn++) await page.mouse.wheel(0, 400);
	await loadNewer.scrollIntoViewIfNeeded();
	await settled(page);
	const before = await inSight(page);
	// All of its row can be pressed.
	await loadNewer.click({ position: { x: 300, y: 24 } });
	// If 5030 was the last in sight, 5031 has to come next. With nothing in sight this would look
	// for message 1, which a jump to 5000 doesn't bring.
	await expect(message(page, (before.at(-1)?.number ?? 0) + 1)).toBeAttached();
	await settled(page);
	// More rows may now be in sight where the button was, but the earlier ones must be there at
	// the same offsets.
	expect(await inSight(page)).toEqual(expect.arrayContaining(before));

	await page.getByTestId('nav-jump-to-bottom').click();
	await expect(message(page, COUNT)).toBeInViewport();
	await expect(page.getByTestId('nav-jump-to-bottom')).toBeHidden();

	// What is stored by now leads on to the newest message without a gap.
	await jumpTo(page, historyId(COUNT - 45));
	await expect(message(page, COUNT - 45)).toBeInViewport({ ratio: 1 });
	await settled(page);
	await list(page).hover();
	// Nothing is pressed on the way, so a gap that still needs "Load newer" would keep the list
	// from reaching the end.
	for (let turn = 0; turn < 20; turn++) await page.mouse.wheel(0, 400);
	await expect(message(page, COUNT)).toBeInViewport();
});

test('a room opens at its first unread message', async ({ client: page }) => {
	await openRoom(page, { messages: longHistory(COUNT, ['bob']), unread: { alice: 30 } });
	await expect(list(page).getByText('unread', { exact: true })).toBeInViewport();
	// With 30 unread out of 10,000, the first unread one is 9971.
	await expect(message(page, COUNT - 29)).toBeInViewport();
});

test('after a long time without a connection the open room is complete and in order', async ({ client: page }) => {
	// The client waits for some seconds before it connects again.
	test.slow();
	const workspace = await openRoom(page, { messages: longHistory(60, ['bob']) });
	await expect(message(page, 60)).toBeInViewport();
	// The newest message is known from the rooms list, before the others have come.
	await expect(row(page, 45)).toBeAttached();
	// The connection already breaks under the request for older messages.
	workspace.traffic.cutOffNext('channels.history');
	await list(page).hover();
	await page.mouse.wheel(0, -600);
	await settled(page);
	const before = await inSight(page);
	await workspace.pause();
	for (let number = 61; number <= 560; number++) {
		// Given history ids, so that the helpers find these messages like the seeded ones.
		workspace.say('bob', RID, `${number}: missed`, { _id: historyId(number) });
	}
	const { records } = workspace;
	const room = records.rooms.find(RID);
	const bob = records.people.named('bob');
	// Both were there before the break, so the client has to learn of a change and a removal, not
	// just of new messages.
	const [changed, deleted] = [55, 56].map(number => records.messages.find(historyId(number)));
	if (!room || !bob || !changed || !deleted) throw new Error('The room is another one');
	edit(records, room, bob, changed, '55: changed');
	remove(records, room, deleted);
	await workspace.resume();

	// Whoever reads older messages keeps them in sight, however many come in.
	await expect(row(page, 560)).toBeAttached({ timeout: 20_000 });
	await settled(page);
	expect(await inSight(page)).toEqual(before);
	await page.getByTestId('nav-jump-to-bottom').click();
	await expect(message(page, 560)).toBeInViewport();
	const rows = () =>
		list(page).evaluate(element =>
			[...element.querySelectorAll('[data-row]')].map(row => row.getAttribute('data-row'))
		);
	// 559 ids, 1 to 560 without 56. Comparing the whole array also catches duplicates and a wrong
	// order.
	const expected = Array.from({ length: 560 }, (_, index) => historyId(index + 1)).filter(id => id !== deleted._id);
	// Rows count here even when they are too far away to be drawn, so their number grows as older
	// pages load.
	for (let turn = 0; turn < 60 && (await rows()).length < expected.length; turn++) {
		await page.mouse.wheel(0, -10_000);
		await page.waitForTimeout(100);
	}
	expect(await rows()).toEqual(expected);
	await row(page, 55).scrollIntoViewIfNeeded();
	await expect(message(page, 55)).toHaveText('55: changed');
});

test('the keyboard alone leads into a room, writes there and leads back', async ({ client: page }) => {
	const workspace = await openWorkspace({ rooms: [{ name: 'garden', members: ['alice', 'bob'] }] });
	await signInTo(page, workspace, 'alice');
	const row = roomRow(page, 'garden');
	await row.waitFor();
	// Presses Tab up to 15 times and stops as soon as the target has the focus; if it is there
	// already, no key is pressed. The check at the end fails when the target can't be reached.
	const goTo = async (target: Locator) => {
		const isThere = () => target.evaluate(element => element === document.activeElement);
		for (let presses = 0; presses < 15 && !(await isThere()); presses++) await page.keyboard.press('Tab');
		await expect(target).toBeFocused();
	};

	await goTo(row);
	await page.keyboard.press('Enter');
	await expect(page.getByRole('heading', { name: 'public channel garden' })).toBeFocused();
	await goTo(page.getByTestId('message-composer-input'));
	await page.keyboard.type('By keys');
	await goTo(page.getByRole('button', { name: 'Send message' }));
	await page.keyboard.press('Enter');
	await expect(list(page).getByText('By keys')).toBeVisible();
	const back = page.getByRole('button', { name: 'Back' });
	// Where the rooms list stands beside the room there is no such button, and Tab alone leads to
	// the row.
	if (await back.isVisible()) {
		await goTo(back);
		await page.keyboard.press('Enter');
	}
	await goTo(row);
});

test('a thread opens above its room, and a message of the room is shown there', async ({ client: page }) => {
	const workspace = await openRoom(page, { messages: longHistory(60, ['alice', 'bob']) });
	const head = workspace.say('bob', RID, 'Who waters the plants?');
	const reply = workspace.say('alice', RID, 'Not me', { tmid: head._id });
	// The id is that of a reply, so the jump has to open its thread, titled with the head's text.
	await jumpTo(page, reply._id);
	const thread = page.getByTestId('room-view-title-Who waters the plants?');
	await expect(thread).toBeVisible();
	// The room's list stays in the page beneath the thread, so the visible one has to be picked.
	const inThread = list(page).filter({ visible: true });
	await expect(inThread.getByText('Not me')).toBeVisible();
	await page.getByTestId('message-composer-input-thread').fill('I do');
	await page.getByRole('button', { name: 'Send message' }).click();
	await expect(inThread.getByText('I do')).toBeVisible();

	await jumpTo(page, historyId(5));
	await expect(thread).toBeHidden();
	await expect(message(page, 5)).toBeInViewport({ ratio: 1 });
});
