/*
 * Runs message lookups, thread names, history loading and catch-up against a workspace that is
 * started anew for each test and ended after it. The tests write to `workspace.records` or speak
 * through `workspace.say`, call the code, then compare the stored rows with the requests that
 * `workspace.traffic` has noted. A catch-up does nothing until the room has a `lastOpen`, so those
 * tests load the room's history first.
 */
import { activeDatabase } from '@/database/manager';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import type { Params } from '@/server/sdk/restClient';
import { endSession, pretendVersion } from '@/server/testSession';
import { post, remove } from '../../../workspace/records/posting';
import type { Room } from '../../../workspace/records/rooms';
import { named } from '../../../workspace/records/seeding';
import { Refusal } from '../../../workspace/server/refusal';
import type { Workspace } from '../../../workspace/startWorkspace';
import { getMoreMessages, loadMessagesForRoom } from './history/history';
import { updateLastOpen } from './history/lastOpen';
import { loadMissedMessages } from './history/missedMessages';
import { getMessageInfo, getRoomInfo } from './lookups';
import { RID, roomRow, shown, startInRoom, storedRows } from './testRoom';
import { getThreadName, loadThreadMessages } from './threads/threads';

let workspace: Workspace;
beforeEach(async () => {
	const replies = [{ _id: 'reply', from: 'bob', text: 'Watered' }];
	workspace = await startInRoom([{ _id: 'thread', from: 'alice', text: 'Roses', minutesAgo: 2, replies }]);
});
afterEach(() => endSession(workspace));

it('finds a message here, in its thread or at the workspace', async () => {
	expect(await getMessageInfo('reply', connectedWorkspace())).toMatchObject({
		id: 'reply',
		rid: RID,
		tmid: 'thread',
		fromServer: true
	});
	expect(await loadThreadMessages({ tmid: 'thread', rid: RID }, connectedWorkspace())).toHaveLength(1);
	// Once the thread is loaded, the same id is answered without the `fromServer` mark. `toEqual`
	// would fail if it were still set.
	expect(await getMessageInfo('reply', connectedWorkspace())).toEqual({
		id: 'reply',
		rid: RID,
		tmid: 'thread',
		msg: 'Watered',
		ts: expect.any(Date)
	});
	await expect(getMessageInfo('unknown', connectedWorkspace())).rejects.toMatchObject({
		data: { errorType: 'error-not-allowed' }
	});
	expect(await storedRows()).toEqual([]);
});

it('describes a room that is here without asking', async () => {
	expect(await getRoomInfo(RID, connectedWorkspace())).toMatchObject({ rid: RID, name: 'garden', t: 'c' });
	expect(workspace.traffic.named('rooms.info')).toEqual([]);
	const other = workspace.records.rooms.add([named(workspace.records, 'alice')], { name: 'shed', t: 'c' });
	expect(await getRoomInfo(other._id, connectedWorkspace())).toMatchObject({ rid: other._id, name: 'shed', t: 'c' });
});

it('fetches how a thread begins once, however many of its replies ask', async () => {
	// All three calls start before one has finished, so they have to share a request.
	const names = await Promise.all(
		['reply', 'a', 'b'].map(id => getThreadName(RID, 'thread', id, connectedWorkspace()))
	);
	expect(names).toEqual(['Roses', 'Roses', 'Roses']);
	const thread = await activeDatabase().get('threads').find('thread');
	expect(thread).toMatchObject({ msg: 'Roses', reactions: [] });
	await getThreadName(RID, 'thread', 'reply', connectedWorkspace());
	// Counted before the unknown thread is looked up, as that may send a request of its own.
	expect(workspace.traffic.named('chat.getMessage')).toHaveLength(1);
	expect(await getThreadName(RID, 'unknown', 'reply', connectedWorkspace())).toBeUndefined();
});

it('catches up with all that was missed, however few calls the workspace takes, and goes on where it broke off', async () => {
	await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
	const { records, traffic } = workspace;
	const garden = records.rooms.find(RID) as Room;
	const room = await roomRow();
	const before = room.lastOpen;
	// Sixty deletions don't fit into one page of 50, so the DELETED list needs a second request,
	// which can then fail.
	for (let count = 0; count < 60; count++) remove(records, garden, workspace.say('bob', RID, 'Deleted'));
	workspace.say('bob', RID, 'Missed');
	// `onPage` runs after a page is stored, so the refusal hits the request that follows. A status
	// of 500 is passed on, whereas 429 would lead to the room's history instead.
	const breakOff = () => traffic.refuseNext('chat.syncMessages', new Refusal('error-internal', 'Not now', 500));
	await expect(loadMissedMessages({ rid: RID, onPage: breakOff }, connectedWorkspace())).rejects.toMatchObject({
		status: 500
	});
	expect(await shown()).toContain('Missed');
	// `lastOpen` moves only after the last page. Moved earlier, it would skip the deletions still
	// to come.
	expect(room.lastOpen).toEqual(before);

	traffic.rateLimits = { 'chat.syncMessages': { calls: 1, seconds: 1 } };
	await loadMissedMessages({ rid: RID }, connectedWorkspace());
	expect(room.lastOpen).not.toEqual(before);
	// An unchanged `lastOpen` gives the same start, so the second attempt finds the kept progress.
	// Begun anew, it would send the first `next` again.
	const deletions = traffic.named('chat.syncMessages').filter(({ given }) => (given as Params).type === 'DELETED');
	const [first, ...following] = deletions.map(({ given }) => (given as Params).next);
	expect(following).not.toContain(first);
});

it('begins with the newest messages where catching up would take long, and has no hole without a loader', async () => {
	await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
	for (let number = 1; number <= 120; number++) workspace.say('bob', RID, `Missed ${number}`);
	// The first round asks for both lists and uses up the two calls. 120 messages need more pages
	// than that, so the newest ones come from the history.
	workspace.traffic.rateLimits = { 'chat.syncMessages': { calls: 2, seconds: 60 } };
	await loadMissedMessages({ rid: RID }, connectedWorkspace());
	const texts = await shown();
	expect(texts).toEqual(expect.arrayContaining(['Roses', 'load_more']));
	// The newest page holds 71 to 120, with no loader row among them.
	expect(texts.slice(-50)).toEqual(Array.from({ length: 50 }, (_, index) => `Missed ${index + 71}`));

	const room = { rid: RID, t: 'c' };
	const loaderOf = async () => (await storedRows()).findLast(({ t }) => t === 'load_more');
	// Each pass closes the gap at the last loader row and may leave another further up. The loop
	// ends only when no such row is left.
	for (let loader = await loaderOf(); loader; loader = await loaderOf()) {
		await getMoreMessages({ ...room, loaderItem: loader }, connectedWorkspace());
	}
	expect((await shown()).slice(-120)).toEqual(Array.from({ length: 120 }, (_, index) => `Missed ${index + 1}`));
});

it('knows a room up to now at most, also when the workspace does not tell its time', async () => {
	// With no time from the workspace, the device's present is the limit, and the change lies an
	// hour ahead of it.
	const silent = { server: 'http://127.0.0.1:1', database: activeDatabase() };
	await updateLastOpen(RID, [{ _updatedAt: new Date(Date.now() + 3_600_000) }], silent);
	expect((await roomRow()).lastOpen?.getTime()).toBeLessThanOrEqual(Date.now());
});

// One version on each side of 7.1.0: the older gets everything in one answer, the newer in pages.
it.each(['7.0.0', '8.0.0'])('catches up with a workspace of version %s', async version => {
	await loadMissedMessages({ rid: RID }, connectedWorkspace());
	expect(workspace.traffic.named('chat.syncMessages')).toEqual([]);
	const { records } = workspace;
	// This makes `lastOpen` a minute old. The catch-up starts a minute before that and brings
	// these messages again, so they must be older than the missed one for its time to be the
	// latest.
	for (const message of records.messages.of(RID)) message._updatedAt = new Date(Date.now() - 60_000);
	await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
	pretendVersion(workspace, version);
	// The workspace's present is measured, and may seem to be a little earlier.
	const _updatedAt = new Date(Date.now() - 30_000);
	post(records, records.rooms.find(RID) as Room, named(records, 'bob'), { msg: 'Missed', _updatedAt });
	await loadMissedMessages({ rid: RID }, connectedWorkspace());
	expect(await shown()).toEqual(expect.arrayContaining(['Roses', 'Missed']));
	expect((await roomRow()).lastOpen).toEqual(_updatedAt);
});
