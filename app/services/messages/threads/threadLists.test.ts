/*
 * Runs `loadThreads` and `syncThreads` against a started workspace with 120 threads, and compares
 * what they return with the rows and the room's `lastThreadSync` in the database. The steps within
 * a test build on each other, since each load leaves rows that change how far the next one goes.
 */
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { RID, roomRow, startInRoom, storedRows } from '../testRoom';
import { loadThreads, syncThreads } from './threadLists';

const COUNT = 120;
/**
 * Each thread is two minutes younger than the one before: the last reply to thread1 is 999 minutes
 * old, that to thread120 only 761, so thread120 leads the list.
 */
const threads = Array.from({ length: COUNT }, (_, index) => ({
	_id: `thread${index + 1}`,
	from: 'bob',
	text: `Question ${index + 1}`,
	minutesAgo: 1000 - 2 * index,
	replies: [{ from: 'alice', text: 'Yes', minutesAgo: 999 - 2 * index }]
}));

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom(threads);
});
afterEach(() => endSession(workspace));

const load = (offset: number, text?: string) => loadThreads({ rid: RID, offset, text }, connectedWorkspace());
const held = async () => (await storedRows('threads')).length;

test('pages that the device has whole are passed over, up to the last', async () => {
	expect(await load(0)).toMatchObject({ isLast: false });
	expect(await held()).toBe(50);
	// The list is opened anew, and begins at its top.
	const { items } = await load(0);
	// The first 50 are known, so the same call goes on to offset 50 and returns both pages.
	expect([items.length, await held()]).toEqual([100, 100]);
	expect(await load(100)).toMatchObject({ isLast: true });
	expect(await held()).toBe(COUNT);
	expect((await load(0, 'question 12')).items.map(({ msg }) => msg)).toEqual(['Question 120', 'Question 12']);
});

test('only the first page and a sync say up to when all is known', async () => {
	await load(0, 'no such words');
	await load(50);
	expect((await roomRow()).lastThreadSync).toBeNull();
	await load(0);
	const first = (await roomRow()).lastThreadSync as Date;
	await load(100);
	expect((await roomRow()).lastThreadSync).toEqual(first);

	const [alice, bob] = ['alice', 'bob'];
	workspace.say(alice, RID, 'Once more', { tmid: 'thread1' });
	const { records } = workspace;
	const removed = records.messages.find('thread120');
	if (!removed) throw new Error('The thread is missing');
	records.messages.remove(removed);
	workspace.say(bob, RID, 'No thread');
	await syncThreads(RID, first, connectedWorkspace());
	const ids = (await storedRows('threads')).map(({ id }) => id);
	// The new reply keeps thread1, the removal takes thread120, and the message outside threads
	// adds no row: 119 are left.
	expect([ids.includes('thread1'), ids.includes('thread120'), ids.length]).toEqual([true, false, COUNT - 1]);
	expect(Number((await roomRow()).lastThreadSync)).toBeGreaterThan(Number(first));
});
