/*
 * Runs the loading of a room's history against a workspace filled with numbered messages, and
 * checks which of them the database holds afterwards and where its gaps are. A test starts its
 * workspace first, loads from the newest messages or around an old one, and then follows the
 * loader rows with loadAt. The rows are folded by runs into short strings, so that a missing,
 * doubled or misplaced message changes the expected list. The workspace is kept in a shared
 * variable, from which it is ended after each test.
 */
import { waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { writeChanges } from '@/database/writeChanges';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { longHistory } from '../../../../workspace/records/large';
import { remove } from '../../../../workspace/records/posting';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace, WorkspaceOptions } from '../../../../workspace/startWorkspace';
import { createInRoom } from '../createInRoom';
import { messagesStatus } from '../status';
import { RID, roomRow, shown, startInRoom, storedRows } from '../testRoom';
import { updateMessages } from '../updateMessages';
import { getLocalAnchorTs, loadSurroundingMessages } from './chunks';
import { getMoreMessages, loadMessagesForRoom } from './history';
import { isLoaderType, type LoaderType } from './loaderRows';
import { loadMissedMessages } from './missedMessages';

let workspace: Workspace;
afterEach(() => endSession(workspace));

const room = { rid: RID, t: 'c' };

/** Numbered messages, so that a gap shows. */
async function start(count: number, options?: WorkspaceOptions) {
	workspace = await startInRoom(longHistory(count, ['alice', 'bob']), options);
	return workspace.records.messages.of(RID);
}

/** The loaders, and runs of numbers as "first-last". */
async function runs(): Promise<string[]> {
	const parts: string[] = [];
	for (const text of await shown()) {
		const number = Number.parseInt(text, 10);
		// A loader's name gives NaN and no second number, so the next message begins a new run.
		// After "1-1", the text "2" makes "1-2"; a repeated "2" would not fit and would show up as
		// "2-2".
		const [first, last] = parts.at(-1)?.split('-').map(Number) ?? [];
		if (number && last === number - 1) parts[parts.length - 1] = `${first}-${number}`;
		else parts.push(number ? `${number}-${number}` : text);
	}
	return parts;
}

async function loadAt(type: LoaderType) {
	const loaderItem = (await storedRows()).find(({ t }) => t === type);
	// Without this, a loader row that was never stored would pass for one that had nothing to
	// load.
	if (!loaderItem) throw new Error(`There is no ${type}`);
	await getMoreMessages({ ...room, loaderItem }, connectedWorkspace());
}

it('loads page after page until the history is complete', async () => {
	const all = await start(150);
	await loadMessagesForRoom(room, connectedWorkspace());
	expect(await runs()).toEqual(['load_more', '101-150']);
	// The time comes from the newest message as the workspace has it, not from the clock of the
	// device.
	expect((await roomRow()).lastOpen).toEqual(all.at(-1)?._updatedAt);
	await loadAt('load_more');
	expect(await runs()).toEqual(['load_more', '51-150']);
	await loadAt('load_more');
	expect(await runs()).toEqual(['load_more', '1-150']);
	// The last page was full, so only an empty one tells that there is no more.
	await loadAt('load_more');
	expect(await runs()).toEqual(['1-150']);
});

it('misses nothing that is written in an empty room before its stream has begun', async () => {
	await start(0);
	const row = await roomRow();
	// An empty room takes its lastOpen from the time on its row. A minute back puts that clearly
	// before the message that follows, so the request for missed messages covers it.
	await activeDatabase().write(() => row.update(() => copyFields(row, { ts: new Date(Date.now() - 60_000) })));
	await loadMessagesForRoom(room, connectedWorkspace());
	workspace.say('bob', 'garden', 'First!');
	await loadMissedMessages({ rid: RID }, connectedWorkspace());
	expect(await shown()).toEqual(['First!']);
});

it('finds the way on from a message that came without its neighbours', async () => {
	const all = await start(120);
	const stray = all[70];
	// Index 70 is message 71, the oldest of the first page of 50. It is stored already when that
	// page arrives, and must not keep the loader row from being put below it.
	if (stray)
		await updateMessages({ rid: RID, update: [JSON.parse(JSON.stringify(stray))] }, connectedWorkspace().database);
	await loadMessagesForRoom(room, connectedWorkspace());
	expect(await runs()).toEqual(['load_more', '71-120']);
	await loadAt('load_more');
	expect(await runs()).toEqual(['load_more', '21-120']);
});

it('loads every message of a millisecond that two pages share, in either direction', async () => {
	workspace = await startInRoom();
	// Four numbers share a millisecond. Counting back from 190, a page of 50 ends at 141, while
	// 140 was written in the same millisecond 35 and is left for the next page.
	const moment = (index: number) => new Date(Date.UTC(2026, 0, 1) + Math.floor(index / 4));
	for (let number = 1; number <= 190; number++) workspace.say('bob', RID, `${number}`, { ts: moment(number) });
	const all = workspace.records.messages.of(RID);
	await loadMessagesForRoom(room, connectedWorkspace());
	while ((await shown()).includes('load_more')) await loadAt('load_more');
	// Sets are compared because messages of one millisecond have no order among themselves.
	expect(new Set(await shown())).toEqual(new Set(all.map(({ msg }) => msg)));

	await activeDatabase().write(() => activeDatabase().unsafeResetDatabase());
	// Message 11 has only ten before it, so the chunk reaches the beginning and the only way on is
	// towards the newer ones.
	await loadSurroundingMessages({ messageId: all[10]?._id ?? '', rid: RID }, connectedWorkspace());
	while ((await shown()).includes('load_next_chunk')) await loadAt('load_next_chunk');
	// The count also rules out doubled messages and loader rows left behind, which a set of texts
	// would hide.
	expect(await storedRows()).toHaveLength(all.length);
});

it('leaves an old reply that has changed to its thread until its part of the room is loaded', async () => {
	const all = await start(120);
	await loadMessagesForRoom(room, connectedWorkspace());
	const { _id, ts } = all[9] ?? {};
	// It has the time of message 10, far below the loader row under message 71. Stored in the room
	// now, it would stand there alone with a gap on either side.
	const reply = { _id: 'reply', rid: RID, msg: 'Old', tmid: _id, tshow: true, ts: ts?.toISOString() };
	await updateMessages({ rid: RID, update: [reply] }, connectedWorkspace().database);
	expect(await runs()).toEqual(['load_more', '71-120']);
	expect((await activeDatabase().get('thread_messages').find('reply')).msg).toBe('Old');
});

it('forgets what was deleted before the room was opened, but nothing that only this device has', async () => {
	const all = await start(120);
	const { records } = workspace;
	const garden = records.rooms.find(RID);
	const strays = [20, 60, 90, 119].flatMap(number => all[number] ?? []);
	await updateMessages({ rid: RID, update: JSON.parse(JSON.stringify(strays)) }, connectedWorkspace().database);
	const db = activeDatabase();
	// It takes the time of message 91, in the middle of what the page covers. The page doesn't
	// contain it, so only its status tells it from a message that was deleted.
	const unsent = { id: 'unsent', fields: { msg: 'unsent', ts: strays[2]?.ts, status: messagesStatus.ERROR } };
	await writeChanges(db, async () => changes => createInRoom(changes, db.get('messages'), RID, unsent));
	for (const stray of strays) if (garden) remove(records, garden, stray);

	const release = workspace.traffic.holdNext('channels.history');
	// Not awaited yet, because the answer is held back until release is called.
	const loading = loadMessagesForRoom(room, connectedWorkspace());
	// Written too late for the answer, which says nothing about it.
	await waitFor(() => expect(workspace.traffic.named('channels.history')).toHaveLength(1));
	await updateMessages(
		{ rid: RID, update: [{ _id: 'live', rid: RID, msg: 'live', ts: new Date() }] },
		connectedWorkspace().database
	);
	release();
	await loading;
	// Messages 21, 61, 91 and 120 are gone. The newest 50 of those that remain are 92 to 119,
	// which makes 28, and 69 to 90, which makes 22.
	expect(await runs()).toEqual(['load_more', '69-90', 'unsent', '92-119', 'live']);
});

it('joins what was loaded around an old message with the newest ones', async () => {
	const all = await start(300);
	const target = all[99];
	await loadMessagesForRoom(room, connectedWorkspace());
	const around = await loadSurroundingMessages({ messageId: target?._id ?? '', rid: RID }, connectedWorkspace());
	expect([around[0]?.t, around.at(-1)?.t]).toEqual(['load_previous_chunk', 'load_next_chunk']);
	// 49 messages, 76 to 124, and a loader row at either end.
	expect(around).toHaveLength(51);
	const gaps = ['load_previous_chunk', '76-124', 'load_next_chunk', 'load_more', '251-300'];
	expect(await runs()).toEqual(gaps);
	const anchor = await getLocalAnchorTs(RID, target?.ts ?? 0);
	// The loader row lies 1 ms after message 124, the last of the run.
	expect(anchor).toBe((all[123]?.ts.getTime() ?? 0) + 1);
	// Only a later load_next_chunk counts, so the row doesn't find itself, and the load_more above
	// it is passed over.
	expect(await getLocalAnchorTs(RID, anchor ?? 0)).toBeNull();

	await loadAt('load_next_chunk');
	expect(await runs()).toEqual(['load_previous_chunk', '76-174', 'load_next_chunk', 'load_more', '251-300']);
	await loadAt('load_more');
	// The first page brings 201 to 250. This one brings 151 to 200 and so overlaps the older run,
	// which ends at 174.
	await loadAt('load_more');
	// From above the older run was reached, so both loaders between them have done their work.
	expect(await runs()).toEqual(['load_previous_chunk', '76-300']);
	await loadAt('load_previous_chunk');
	// The older page, 26 to 75, is loaded like any other history and leaves a load_more, whichever
	// loader it was asked through.
	expect(await runs()).toEqual(['load_previous_chunk', '26-300'].map(part => part.replace('previous_chunk', 'more')));
});

it('joins them from below as well', async () => {
	const all = await start(200);
	await loadMessagesForRoom(room, connectedWorkspace());
	await loadSurroundingMessages({ messageId: all[109]?._id ?? '', rid: RID }, connectedWorkspace());
	expect(await runs()).toEqual(['load_previous_chunk', '86-134', 'load_next_chunk', 'load_more', '151-200']);
	await loadAt('load_next_chunk');
	// The page from 135 to 184 runs into the newest messages, which begin at 151, so both loader
	// rows between them go.
	expect(await runs()).toEqual(['load_previous_chunk', '86-200']);
});

it('shows the first few messages while it looks for more behind hidden ones', async () => {
	workspace = await startInRoom([
		...longHistory(60, ['alice']).map(message => ({ ...message, minutesAgo: (message.minutesAgo ?? 0) + 100 })),
		...longHistory(70, ['bob']).map(({ _id, ...message }) => ({ ...message, t: 'uj' }))
	]);
	store.dispatch(updateSettings('Hide_System_Messages', ['uj']));
	const marks: (readonly string[])[] = [];
	const unsubscribe = store.subscribe(() => marks.push(store.getState().room.historyLoaders));
	await loadMessagesForRoom(room, connectedWorkspace());
	unsubscribe();
	// The first page holds 50 hidden messages, the second 20 hidden and 30 visible ones, and the
	// third the last 30. Being short, it ends the search.
	expect(workspace.traffic.named('channels.history')).toHaveLength(3);
	// One loader is marked after the first page and taken away at the end.
	expect(marks.map(({ length }) => length)).toEqual([1, 0]);
	// Hidden messages are stored too, and no loader row is left.
	expect(await storedRows()).toHaveLength(130);
});

it('leaves a way on when a later page fails, and tries no more than ten pages', async () => {
	await start(700);
	store.dispatch(updateSettings('Hide_System_Messages', ['uj']));
	// With nothing visible, no page counts towards the 50 that are wanted, and only the limit on
	// requests ends the loop.
	for (const message of workspace.records.messages.of(RID)) message.t = 'uj';
	const pages = workspace.traffic.named.bind(workspace.traffic, 'channels.history');
	// The mark of the loader is set once the first page is stored.
	const unsubscribe = store.subscribe(() => {
		// Unsubscribing first lets this happen once: the second page is refused, and later changes
		// of the store refuse nothing more.
		unsubscribe();
		workspace.traffic.refuseNext('channels.history', new Refusal('x', 'No'));
	});
	await expect(loadMessagesForRoom(room, connectedWorkspace())).rejects.toMatchObject({ status: 400 });
	expect(await runs()).toEqual(['load_more', '651-700']);
	// The mark is taken away even when the loading fails, or the room would seem to be loading for
	// good.
	expect(store.getState().room.historyLoaders).toEqual([]);

	const before = pages().length;
	await loadMessagesForRoom(room, connectedWorkspace());
	expect(pages().length - before).toBe(10);
	// Ten pages of 50 make 500 messages, 201 to 700.
	expect(await runs()).toEqual(['load_more', '201-700']);
});

it('loads nothing for a room type without a history, and drops what a failed request brought', async () => {
	await start(10);
	// This type has no path for a history, so the call returns without storing anything or
	// failing.
	await loadMessagesForRoom({ rid: RID, t: 'x' }, connectedWorkspace());
	workspace.traffic.refuseNext('channels.history', new Refusal('x', 'No'));
	await expect(loadMessagesForRoom(room, connectedWorkspace())).rejects.toMatchObject({ status: 400 });
	expect(await activeDatabase().get('messages').query().fetchCount()).toBe(0);
	expect((await storedRows()).some(({ t }) => isLoaderType(t))).toBe(false);
});
