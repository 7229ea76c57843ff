/*
 * Stores a thread whose single reply has one copy in the room and one in the thread, deletes the
 * reply through either copy, and compares the rows that remain. The workspace is started once for
 * all cases. They don't disturb each other because each uses its own title as the thread's id.
 */
import type { Collection, Model } from '@nozbe/watermelondb';
import { findOrNull } from '@/database/lookups/findOrNull';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { writeChanges } from '@/database/writeChanges';
import { endSession } from '@/server/testSession';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { RID, startInRoom } from '../testRoom';
import { deleteFailedMessage } from './deleteFailedMessage';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startInRoom();
});
afterAll(() => endSession(workspace));

/** A thread with one failed reply; answers what is left of it after the reply was deleted. */
async function deleteReply(thread: string, tcount: number | undefined, isInThread: boolean) {
	const db = activeDatabase();
	const [messages, threads, replies] = [db.get('messages'), db.get('threads'), db.get('thread_messages')];
	const row = (fields: object) => (created: Parameters<typeof copyFields>[0] & { subscription: { id: string } }) => {
		created.subscription.id = RID;
		copyFields(created, fields);
	};
	await writeChanges(db, async () => changes => {
		changes.create(messages, thread, row({ tcount, tlm: new Date() }));
		changes.create(threads, thread, row({}));
		// The two copies share an id, by which the deletion finds the room's copy when it is given
		// the thread's. They get no status, since the deletion reads none.
		changes.create(messages, `${thread}-reply`, row({ tmid: thread }));
		changes.create(replies, `${thread}-reply`, row({ rid: thread }));
	});
	const failed = await (isInThread ? replies : messages).find(`${thread}-reply`);
	await deleteFailedMessage(failed, isInThread ? thread : undefined);
	const isThere = async <Row extends Model>(table: Collection<Row>, id: string) => !!(await findOrNull(table, id));
	return {
		inRoom: await isThere(messages, `${thread}-reply`),
		inThread: await isThere(replies, `${thread}-reply`),
		thread: await isThere(threads, thread),
		tcount: (await messages.find(thread)).tcount
	};
}

// A count of 3 becomes 2 and the thread stays. A count of 1 gives 0 and a missing one gives -1:
// both clear the count and remove the thread's row. Without a thread id only the given row goes,
// so the thread's copy and the 3 remain.
it.each([
	['the last reply', 1, true, { inRoom: false, inThread: false, thread: false, tcount: null }],
	['a reply that nobody counted', undefined, true, { inRoom: false, inThread: false, thread: false, tcount: null }],
	['one reply of three', 3, true, { inRoom: false, inThread: false, thread: true, tcount: 2 }],
	['a reply in the room', 3, false, { inRoom: false, inThread: true, thread: true, tcount: 3 }]
])('deletes %s', async (name, tcount, isInThread, left) => {
	expect(await deleteReply(name, tcount, isInThread)).toEqual(left);
});
