import type { CDPSession, Page } from '@playwright/test';
import { signInTo } from '../e2e/client';
import { longHistory } from '../workspace/records/large';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import type { Lab } from './pages';

const ROOMS = 100;
const MESSAGES = 20;

export async function measureMemory(lab: Lab) {
	const workspace = await startWorkspace({
		report: () => {},
		rooms: Array.from({ length: ROOMS }, (_, index) => ({
			name: `project-${String(index + 1).padStart(3, '0')}`,
			members: ['alice', 'bob'],
			messages: longHistory(MESSAGES, ['alice', 'bob']).map(message => ({
				...message,
				_id: `${message._id}of${index}`,
				minutesAgo: (message.minutesAgo ?? 0) + index * MESSAGES
			}))
		}))
	});
	const profile = await lab.newProfile();
	const page = await lab.openClient(profile);
	await signInTo(page, workspace, 'alice');
	const session = await profile.newCDPSession(page);
	const sizes: number[] = [];
	for (let number = 1; number <= ROOMS; number++) {
		const name = `project-${String(number).padStart(3, '0')}`;
		await page.getByTestId(`rooms-list-view-item-${name}`).click();
		await page.locator(`[data-row="history${String(MESSAGES).padStart(10, '0')}of${number - 1}"]`).waitFor();
		await page.waitForTimeout(200);
		await page.getByTestId('custom-header-back').click();
		await page.getByTestId('room-view-messages').waitFor({ state: 'detached' });
		if (number % 10 === 0) { sizes.push(await usedMemory(page, session)); console.log(sizes.at(-1)); }
	}
	await profile.close();
	await workspace.close();
	return sizes;
}

async function usedMemory(page: Page, session: CDPSession): Promise<number> {
	await page.waitForTimeout(1000);
	await session.send('HeapProfiler.collectGarbage');
	await session.send('HeapProfiler.collectGarbage');
	const { usedSize } = await session.send('Runtime.getHeapUsage');
	const c = await session.send('Memory.getDOMCounters');
	console.log(c);
	return usedSize;
}
