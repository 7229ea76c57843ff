/*
 * Compares how much memory a long list of members costs in the client and in the bare page. Both
 * show the same room to alice, and growth measures each page before and after scrolling from the
 * first member to the last. Only the difference counts, so what a page held before scrolling
 * doesn't matter.
 */
import type { CDPSession, Page } from '@playwright/test';
import { roomRow, signInTo } from '../e2e/client';
import { manyPeople } from '../workspace/records/large';
import { startWorkspace } from '../workspace/startWorkspace';
import { inBare, type Lab } from './pages';
import { signIn } from './session';

const PEOPLE = 5000;
const RID = 'crowd000000000000';

/** Bytes by which a page grows while the list of 5,000 members is scrolled from its first page to its end. */
export async function measureMembers(lab: Lab): Promise<{ client: number; bare: number }> {
	// Alice is one of the 5,000, so only 4,999 others are made.
	const people = [{ username: 'alice', name: 'Alice', password: 'alice-demo' }, ...manyPeople(PEOPLE - 1)];
	const members = people.map(({ username = '' }) => username);
	const workspace = await startWorkspace({ report: () => {}, people, rooms: [{ _id: RID, name: 'crowd', members }] });
	// The scrolling needs to know which members stand first and last, so the names are sorted here
	// as the lists are expected to show them.
	const sorted = members.toSorted((one, other) => one.localeCompare(other));
	const [first = '', last = ''] = [sorted[0], sorted.at(-1)];
	const profile = await lab.newProfile();

	const client = await lab.openClient(profile);
	await signInTo(client, workspace, 'alice');
	await roomRow(client, 'crowd').click();
	await client.getByTestId('room-view-title-crowd').click();
	await client.getByTestId('room-actions-members').click();
	const ofClient = await growth(client, `room-members-view-item-${first}`, `room-members-view-item-${last}`);

	const bare = await lab.openBare(profile);
	const session = await signIn(workspace, 'alice');
	await inBare(bare, ({ showMembers }, room) => showMembers(room), { session, rid: RID });
	const ofBare = await growth(bare, first, last);
	await profile.close();
	await workspace.close();
	return { client: ofClient, bare: ofBare };
}

/**
 * The test ids differ between the pages, so the caller passes them in full. The first row must be
 * drawn before the measuring starts, as the search for the scrolling element climbs up from it.
 * Each jump to the bottom lets more rows come, and the loop ends only when the last member is
 * drawn.
 */
async function growth(page: Page, first: string, last: string): Promise<number> {
	const debugging = await page.context().newCDPSession(page);
	await page.getByTestId(first).waitFor();
	const before = await usedMemory(page, debugging);
	await page.evaluate(`(async () => {
		let list = document.querySelector('[data-testid="${first}"]');
		while (getComputedStyle(list).overflowY !== 'auto') list = list.parentElement;
		while (!document.querySelector('[data-testid="${last}"]')) {
			list.scrollTop = list.scrollHeight;
			await new Promise(resolve => setTimeout(resolve, 20));
		}
	})()`);
	return (await usedMemory(page, debugging)) - before;
}

/**
 * Lets the page come to rest and then collects garbage, so that only what is still held is
 * counted. Without this, leftovers of the scrolling would look like growth.
 */
async function usedMemory(page: Page, debugging: CDPSession): Promise<number> {
	await page.waitForTimeout(2000);
	await debugging.send('HeapProfiler.collectGarbage');
	const { usedSize } = await debugging.send('Runtime.getHeapUsage');
	return usedSize;
}
