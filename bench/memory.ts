import type { CDPSession, Page } from '@playwright/test';
import { roomRow, signInTo } from '../e2e/client';
import { longHistory } from '../workspace/records/large';
import type { RoomSeed } from '../workspace/records/seeding';
import { startWorkspace } from '../workspace/startWorkspace';
import { inBare, type Lab, leave } from './pages';
import { signIn } from './session';

const ROOMS = 100;
const MESSAGES = 50;
/** By then everything that rooms share has been loaded. */
const WARM = 10;

/** Bytes that the page holds after some rooms, all of them stored before, and after all the others. */
export async function measureMemory(lab: Lab): Promise<{ warm: number; after: number }> {
	const workspace = await startWorkspace({ report: () => {}, rooms: Array.from({ length: ROOMS }, roomSeed) });
	const profile = await lab.newProfile();
	const bare = await lab.openBare(profile);
	const session = await signIn(workspace, 'alice');
	for (let number = 1; number <= ROOMS; number++) {
		await inBare(bare, ({ storeHistory }, room) => storeHistory(room), { session, rid: nameOf(number) });
	}
	await leave(bare);

	const client = await lab.openClient(profile);
	await signInTo(client, workspace, 'alice');
	await rowOf(client, 1).waitFor();
	const debugging = await profile.newCDPSession(client);
	let warm = 0;
	for (let number = 1; number <= ROOMS; number++) {
		await openAndLeave(client, number);
		if (number === WARM) warm = await usedMemory(client, debugging);
	}
	const after = await usedMemory(client, debugging);
	await profile.close();
	await workspace.close();
	return { warm, after };
}

const nameOf = (number: number) => `project-${String(number).padStart(3, '0')}`;

/** The newest message of the first room is the newest of all, so the rooms stand in the list by their numbers. */
function roomSeed(_: unknown, index: number): RoomSeed {
	const name = nameOf(index + 1);
	const messages = longHistory(MESSAGES, ['alice', 'bob']).map(({ _id, minutesAgo = 0, ...message }) => ({
		...message,
		_id: `${_id}${name}`,
		minutesAgo: minutesAgo + index * MESSAGES
	}));
	return { _id: name, name, members: ['alice', 'bob'], messages };
}

const rowOf = (client: Page, number: number) => roomRow(client, nameOf(number));

async function openAndLeave(client: Page, number: number): Promise<void> {
	await scrollTo(client, number);
	await rowOf(client, number).click();
	await client
		.locator(`[data-row$="${nameOf(number)}"]`)
		.last()
		.waitFor();
	// Its streams are subscribed and its newest messages fetched.
	await client.waitForTimeout(200);
	await client.getByTestId('header-back').click();
	await client.getByTestId('room-view').waitFor({ state: 'detached' });
}

/** The list draws only the rows around those in sight. */
const scrollTo = (client: Page, number: number) =>
	client.evaluate(`{
		const row = document.querySelector('[data-testid^="rooms-list-view-item"]');
		let list = row;
		while (getComputedStyle(list).overflowY !== 'auto') list = list.parentElement;
		list.scrollTop = ${number - 1} * row.offsetHeight;
	}`);

/** Always with the same rows of the rooms list drawn. */
async function usedMemory(client: Page, debugging: CDPSession): Promise<number> {
	await scrollTo(client, 1);
	await client.waitForTimeout(2000);
	await debugging.send('HeapProfiler.collectGarbage');
	const { usedSize } = await debugging.send('Runtime.getHeapUsage');
	return usedSize;
}
