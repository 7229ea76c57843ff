import type { CDPSession, Page } from '@playwright/test';
import { signInTo } from '../e2e/client';
import { longHistory } from '../workspace/records/large';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import { inBare, type Lab } from './pages';

const ROOMS = 100;
const MESSAGES = 50;

const nameOf = (number: number) => `project-${String(number).padStart(3, '0')}`;

export async function measureMemory(lab: Lab) {
	const workspace = await startWorkspace({
		report: () => {},
		rooms: Array.from({ length: ROOMS }, (_, index) => ({
			_id: nameOf(index + 1),
			name: nameOf(index + 1),
			members: ['alice', 'bob'],
			messages: longHistory(MESSAGES, ['alice', 'bob']).map(message => ({
				...message,
				_id: `${message._id}of${index + 1}`,
				minutesAgo: (message.minutesAgo ?? 0) + index * MESSAGES
			}))
		}))
	});
	const profile = await lab.newProfile();
	const seeder = await lab.openBare(profile);
	for (let number = 1; number <= ROOMS; number++) {
		await inBare(seeder, (bare, [room, messages]) => bare.storeMessages(room, messages), [{ url: workspace.url, rid: nameOf(number) }, workspace.records.messages.of(nameOf(number))] as const);
	}
	await seeder.waitForTimeout(2000);
	await seeder.close();

	const page = await lab.openClient(profile);
	await signInTo(page, workspace, 'alice');
	await page.getByTestId('rooms-list-view-item-project-001').waitFor();
	await page.waitForTimeout(3500);
	const session = await profile.newCDPSession(page);
	const sizes: number[] = [];
	for (let number = 1; number <= ROOMS; number++) {
		await openAndLeave(page, number);
		if (number % 10 === 0) { sizes.push(await usedMemory(page, session)); console.log(number, (sizes.at(-1)! / 1e6).toFixed(2), await page.getByTestId(/^rooms-list-view-item/).count()); }
	}
	await profile.close();
	await workspace.close();
	return sizes;
}

async function openAndLeave(page: Page, number: number): Promise<void> {
	const row = page.getByTestId(`rooms-list-view-item-${nameOf(number)}`);
	await scrollTo(page, number);
	await row.click();
	await page.locator(`[data-row="history${String(MESSAGES).padStart(10, '0')}of${number}"]`).waitFor();
	await page.waitForTimeout(200);
	await page.getByTestId('custom-header-back').click();
	await page.getByTestId('room-view-messages').waitFor({ state: 'detached' });
}

const scrollTo = (page: Page, number: number) =>
	page.evaluate(`{
		const row = document.querySelector('[data-testid^="rooms-list-view-item"]');
		let list = row;
		while (list.scrollHeight <= list.clientHeight || getComputedStyle(list).overflowY === 'hidden') list = list.parentElement;
		list.scrollTop = ${number - 5} * row.offsetHeight;
	}`);

async function usedMemory(page: Page, session: CDPSession): Promise<number> {
	await scrollTo(page, 5);
	await page.waitForTimeout(2000);
	await session.send('HeapProfiler.collectGarbage');
	await session.send('HeapProfiler.collectGarbage');
	const { usedSize } = await session.send('Runtime.getHeapUsage');
	return usedSize;
}
