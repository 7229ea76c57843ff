import type { Page } from '@playwright/test';
import { longHistory } from '../workspace/records/large';
import { startWorkspace, type Workspace, type WorkspaceOptions } from '../workspace/startWorkspace';
import { inClient, signInTo } from './client';
import { expect, test } from './fixtures';

const RID = 'room0000000000001';
const COUNT = 10_000;

type Seed = NonNullable<WorkspaceOptions['rooms']>[number];

async function openRoom(page: Page, more: Partial<Seed> = {}): Promise<Workspace> {
	const messages = longHistory(COUNT, ['alice', 'bob']);
	const workspace = await startWorkspace({
		report: () => {},
		rooms: [{ _id: RID, name: 'garden', members: ['alice', 'bob'], messages, ...more }]
	});
	await signInTo(page, workspace, 'alice');
	await page.getByText('garden', { exact: true }).first().click();
	return workspace;
}

const list = (page: Page) => page.getByTestId('room-view-messages');

const message = (page: Page, number: number) => list(page).getByText(new RegExp(`^${number}: `));

/** The numbers of the messages in sight, from top to bottom, with the place of each. */
const inSight = (page: Page) =>
	list(page).evaluate(element => {
		const { top, bottom } = element.getBoundingClientRect();
		return [...element.querySelectorAll('[data-row^="history"]')].flatMap(row => {
			const box = row.getBoundingClientRect();
			const number = Number(row.getAttribute('data-row')?.slice('history'.length));
			return box.top >= top && box.bottom <= bottom ? [{ number, top: Math.round(box.top) }] : [];
		});
	});

const numbers = async (page: Page) => (await inSight(page)).map(({ number }) => number);

/** Notes in each frame which messages are in sight. The result tells them all. */
async function watchNumbers(page: Page): Promise<() => Promise<number[]>> {
	const seen = await list(page).evaluateHandle(element => {
		const numbers = new Set<number>();
		const look = () => {
			const { top, bottom } = element.getBoundingClientRect();
			for (const row of element.querySelectorAll('[data-row^="history"]')) {
				const box = row.getBoundingClientRect();
				if (box.bottom > top && box.top < bottom) numbers.add(Number(row.getAttribute('data-row')?.slice(7)));
			}
			requestAnimationFrame(look);
		};
		look();
		return numbers;
	});
	return () => seen.evaluate(numbers => [...numbers]);
}

/** Nothing moves any more, and nothing is being loaded. */
async function settled(page: Page): Promise<void> {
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
	const session = await page.context().newCDPSession(page);
	const { x, y, width } = (await list(page).boundingBox()) ?? { x: 0, y: 0, width: 0 };
	const finger = (moved: number) => [{ x: x + width / 2, y: y + 40 + moved }];
	await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: finger(0) });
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

	const seenNumbers = await watchNumbers(page);
	let seen = await seenNumbers();
	for (let turn = 0; turn < 80 && Math.min(...seen) > COUNT - 300; turn++) {
		if (turn % 2) await page.mouse.wheel(0, -600);
		else await swipeDown(page, 500);
		await page.waitForTimeout(60);
		seen = await seenNumbers();
	}
	const oldest = Math.min(...seen);
	expect(oldest).toBeLessThanOrEqual(COUNT - 300);
	// Whatever moved by itself would have left a gap.
	expect(seen).toHaveLength(COUNT - oldest + 1);

	await settled(page);
	const before = await inSight(page);
	for (let count = 1; count <= 3; count++) workspace.say('bob', RID, `${COUNT + count}: new`);
	await page.waitForTimeout(500);
	expect(await inSight(page)).toEqual(before);

	await page.getByTestId('nav-jump-to-bottom').click();
	await expect(message(page, COUNT + 3)).toBeInViewport();
	workspace.say('bob', RID, `${COUNT + 4}: new`);
	await expect(message(page, COUNT + 4)).toBeInViewport();
	await workspace.close();
});

test('a jump to an old message lands there, and leads back to the newest', async ({ client: page }) => {
	const workspace = await openRoom(page);
	await expect(message(page, COUNT)).toBeInViewport();
	const jumpTo = (number: number) =>
		inClient(page, ({ navigation }, jumpToMessageId) => navigation.setParams({ jumpToMessageId }), messageId(number));

	await jumpTo(5000);
	await expect(message(page, 5000)).toBeInViewport({ ratio: 1 });
	await settled(page);
	expect(await numbers(page)).toContain(5000);

	await list(page).hover();
	const loadNewer = page.getByText('Load newer');
	for (let turn = 0; turn < 20 && !(await loadNewer.isVisible()); turn++) await page.mouse.wheel(0, 400);
	await loadNewer.scrollIntoViewIfNeeded();
	await settled(page);
	const before = await inSight(page);
	await loadNewer.click();
	await expect(message(page, (before.at(-1)?.number ?? 0) + 1)).toBeAttached();
	await settled(page);
	expect(await inSight(page)).toEqual(expect.arrayContaining(before));

	await page.getByTestId('nav-jump-to-bottom').click();
	await expect(message(page, COUNT)).toBeInViewport();
	await expect(page.getByTestId('nav-jump-to-bottom')).toBeHidden();

	// What is stored by now leads on to the newest message without a gap.
	await jumpTo(COUNT - 45);
	await expect(message(page, COUNT - 45)).toBeInViewport({ ratio: 1 });
	await settled(page);
	await list(page).hover();
	for (let turn = 0; turn < 20; turn++) await page.mouse.wheel(0, 400);
	await expect(message(page, COUNT)).toBeInViewport();
	await workspace.close();
});

test('a room opens at its first unread message', async ({ client: page }) => {
	const workspace = await openRoom(page, { messages: longHistory(COUNT, ['bob']), unread: { alice: 30 } });
	await expect(list(page).getByText('unread', { exact: true })).toBeInViewport();
	await expect(message(page, COUNT - 29)).toBeInViewport();
	await workspace.close();
});

test('a thread opens above its room, and a message of the room is shown there', async ({ client: page }) => {
	const workspace = await openRoom(page, { messages: longHistory(60, ['alice', 'bob']) });
	const head = workspace.say('bob', RID, 'Who waters the plants?');
	const reply = workspace.say('alice', RID, 'Not me', { tmid: head._id });
	const jumpTo = (id: string) =>
		inClient(page, ({ navigation }, jumpToMessageId) => navigation.setParams({ jumpToMessageId }), id);

	await jumpTo(reply._id);
	const thread = page.getByTestId('room-view-title-Who waters the plants?');
	await expect(thread).toBeVisible();
	const inThread = list(page).filter({ visible: true });
	await expect(inThread.getByText('Not me')).toBeVisible();
	await page.getByTestId('message-composer-input-thread').fill('I do');
	await page.getByRole('button', { name: 'Send message' }).click();
	await expect(inThread.getByText('I do')).toBeVisible();

	await jumpTo(messageId(5));
	await expect(thread).toBeHidden();
	await expect(message(page, 5)).toBeInViewport({ ratio: 1 });
	await workspace.close();
});

const messageId = (number: number) => `history${String(number).padStart(10, '0')}`;
