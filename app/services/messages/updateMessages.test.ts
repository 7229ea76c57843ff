/*
 * Sends messages through the update path into the database of a running workspace and reads back
 * the rows of the three tables in which one message can stand. Most tests vary a single message
 * with a fixed id by way of `store` and look at it again by way of `find`. The order of the
 * `store` calls is the point of nearly every test, because whether a copy is taken depends on the
 * time and status of the row that it meets. Some tests keep a row and expect it to show later
 * changes without being fetched again.
 */
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { writeChanges } from '@/database/writeChanges';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import type { Workspace } from '../../../workspace/startWorkspace';
import { storeRoomChanges } from '../rooms/storeRoomChanges';
import { getServerAdjustedDate } from '../session/serverClock';
import { messagesStatus } from './status';
import { RID, startInRoom } from './testRoom';
import { makeThreadName } from './threads/makeThreadName';
import { showTranslation } from './translation';
import { updateMessages } from './updateMessages';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom();
});
afterEach(() => endSession(workspace));

const early = '2024-05-01T10:00:00.000Z';
const late = '2024-05-01T11:00:00.000Z';
const later = '2024-05-01T12:00:00.000Z';
/**
 * Without other fields, each copy bears the same `_updatedAt`, 10:00, so a second plain `store` is
 * a copy of equal age.
 */
const message = (fields: object = {}) => ({ _id: 'abc', rid: RID, msg: 'Hi', ts: early, _updatedAt: early, ...fields });
/**
 * By default a copy counts as the answer to a request. Only `isLive` makes it an event, and the
 * two are treated differently when times are equal.
 */
const store = (fields: object, isLive = false) =>
	updateMessages({ rid: RID, update: [message(fields)], isLive }, connectedWorkspace().database);
const find = <Table extends 'messages' | 'threads' | 'thread_messages'>(table: Table) =>
	activeDatabase().get<Table>(table).find('abc');

it('does nothing without a change, and stores the later one of two copies', async () => {
	// The result 0 alone wouldn't show that no write was opened.
	const write = jest.spyOn(activeDatabase(), 'write');
	expect(await updateMessages({ rid: RID }, connectedWorkspace().database)).toBe(0);
	expect(write).not.toHaveBeenCalled();
	// Both copies have the same id and time, so their place in the list decides. They end up in
	// one row, hence 1.
	expect(
		await updateMessages(
			{ rid: RID, update: [message(), message({ msg: 'Later copy' })] },
			connectedWorkspace().database
		)
	).toBe(1);
	expect(await find('messages')).toMatchObject({ msg: 'Later copy', status: messagesStatus.SENT });
});

it('takes over an edited message whole', async () => {
	const quote = { message_link: 'https://x/1', text: 'A' };
	await store({ md: [{ type: 'PARAGRAPH' }], blocks: [{ type: 'section' }], attachments: [quote] });
	// This copy has no `md`, `blocks` or `attachments`. Were the old ones kept, the message would
	// go on showing its former text.
	await store({ msg: 'Edited' });
	const { msg, md, blocks, attachments } = await find('messages');
	expect([msg, md, blocks, attachments]).toEqual(['Edited', undefined, undefined, []]);
	await store({ attachments: [quote] });
	expect((await find('messages')).attachments).toMatchObject([quote]);
});

it('keeps what an app has laid out wherever the message shows', async () => {
	const blocks = [{ type: 'section', text: { type: 'plain_text', text: 'Book a repair' } }];
	// `tlm` brings the message into `threads` and `tmid` into `thread_messages`, so this one
	// stands in all three tables.
	await store({ msg: '', blocks, tmid: 'thread', tlm: early });
	for (const table of ['messages', 'threads', 'thread_messages'] as const) {
		expect((await find(table)).blocks).toEqual(blocks);
	}
	// `msg` is empty, so the name can only come from the text in the block.
	expect(makeThreadName(await find('threads'))).toBe('Book a repair');
	// The time has to be later here: the two thread tables ignore an answer as old as their row.
	await store({ msg: 'Edited', _updatedAt: late, tmid: 'thread', tlm: early });
	expect([(await find('threads')).blocks, (await find('thread_messages')).blocks]).toEqual([undefined, undefined]);
});

it('keeps a later version than the answer to a request brings', async () => {
	await store({ msg: 'Edited', _updatedAt: late }, true);
	// This answer says 10:00 and the row 11:00, as when a request was under way while the edit
	// came in.
	await store({});
	expect((await find('messages')).msg).toBe('Edited');
});

it('keeps a later version than an event that comes late, but none from a clock that is ahead', async () => {
	// Times are relative to now, since a version can only be ahead of the clock if it lies in the
	// future.
	const inSeconds = (seconds: number) => new Date(Date.now() + seconds * 1000).toISOString();
	await getServerAdjustedDate(workspace.url);
	const thread = { tlm: early };
	await store({ ...thread, msg: 'Second', _updatedAt: inSeconds(3) }, true);
	// It arrives after "Second" but is two seconds older, so both tables have to keep what they
	// have.
	await store({ ...thread, msg: 'First', _updatedAt: inSeconds(1) }, true);
	expect([(await find('messages')).msg, (await find('threads')).msg]).toEqual(['Second', 'Second']);
	// By time alone this version, an hour ahead, would shut out each edit of the next hour.
	// "Third", at four seconds, must get through nevertheless.
	await store({ ...thread, msg: 'Ahead', _updatedAt: inSeconds(3600) }, true);
	await store({ ...thread, msg: 'Third', _updatedAt: inSeconds(4) }, true);
	expect([(await find('messages')).msg, (await find('threads')).msg]).toEqual(['Third', 'Third']);
});

it('names a thread above its replies as its first message reads now', async () => {
	const reply = (_id: string) => message({ _id, tmid: 'abc', tmsg: 'Hi', tshow: true });
	const names = () =>
		Promise.all(['one', 'two'].map(async id => (await activeDatabase().get('messages').find(id)).tmsg));
	await updateMessages(
		{ rid: RID, update: [message({ tlm: early }), reply('one'), reply('two')] },
		connectedWorkspace().database
	);
	const edited = message({ tlm: early, msg: 'Edited', _updatedAt: late });
	// Only the reply "two" comes along, still with the old `tmsg` "Hi". The row of "one" has to be
	// renamed because of the edited first message alone.
	await updateMessages(
		{ rid: RID, update: [edited, { ...reply('two'), msg: 'Edited, too' }] },
		connectedWorkspace().database
	);
	expect(await names()).toEqual(['Edited', 'Edited']);

	const again = message({ tlm: early, msg: 'Again', _updatedAt: later });
	// The list of rooms is first.
	const room = { _id: RID, t: 'c', _updatedAt: later, lastMessage: again };
	// The first message's row already reads "Again" before its update arrives. The replies must be
	// renamed even so, though that update brings the row no new text.
	await storeRoomChanges(connectedWorkspace(), { subscriptions: [], rooms: [room] });
	expect((await find('messages')).msg).toBe('Again');
	await updateMessages({ rid: RID, update: [again] }, connectedWorkspace().database);
	expect(await names()).toEqual(['Again', 'Again']);
	// The replies stay when the first message goes, and lose only the name above them.
	await updateMessages({ rid: RID, remove: [{ _id: 'abc' }] }, connectedWorkspace().database);
	expect(await names()).toEqual([null, null]);
});

it('keeps the files that are on this device', async () => {
	const sent = [{ image_url: '/a.png', title_link: '/a.png' }, { image_url: '/b.png' }];
	await store({ attachments: sent });
	const row = await find('messages');
	// Only the first file gets a local address, so the second shows that the others stay as they
	// were sent.
	const downloaded = row.attachments?.map((one, index) => (index ? one : { ...one, title_link: 'file:///a.png' }));
	await activeDatabase().write(() => row.update(() => copyFields(row, { attachments: downloaded })));
	// The new copy names "/a.png" again. The local address has to survive while the new
	// description is taken.
	await store({ attachments: [{ ...sent[0], description: 'New' }, sent[1]] });
	expect((await find('messages')).attachments).toMatchObject([
		{ title_link: 'file:///a.png', description: 'New' },
		{ image_url: '/b.png' }
	]);
});

it('shows the original for as long as the user wants it', async () => {
	const translated = { translations: { en: 'Hello' } };
	await store(translated);
	const row = await find('messages');
	expect(row.autoTranslate).toBe(true);
	await showTranslation(row, null, connectedWorkspace());
	// The same translation comes once more with a reaction. The reaction is stored, but the user's
	// choice of the original stands.
	await store({ ...translated, reactions: { ':tada:': { usernames: ['bob'] } } });
	expect(row).toMatchObject({ autoTranslate: false, reactions: [{ emoji: ':tada:' }] });
	await showTranslation(row, 'en', connectedWorkspace());
	// The English text is in the row already, so the workspace isn't asked.
	expect([row.autoTranslate, workspace.traffic.named('autotranslate.translateMessage')]).toEqual([true, []]);
	// No Dutch text came with the message, and the caller has to learn that none can be shown.
	await expect(showTranslation(row, 'nl', connectedWorkspace())).rejects.toBeTruthy();
});

it('leads back to the original of a caption, too', async () => {
	// Here the translation belongs to the attachment, and the message itself has neither text nor
	// translation.
	await store({ msg: '', attachments: [{ image_url: '/a.png', description: 'Hallo', translations: { en: 'Hello' } }] });
	const row = await find('messages');
	for (const isTranslated of [true, false, true]) {
		await showTranslation(row, isTranslated ? 'en' : null, connectedWorkspace());
		expect(row.autoTranslate).toBe(isTranslated);
	}
});

it('never turns a message that everybody has read into an unread one', async () => {
	await store({ unread: true });
	expect((await find('messages')).unread).toBe(true);
	await store({});
	// All three copies are of the same age. Once the second has made the message read, the third
	// can't undo it.
	await store({ unread: true });
	expect((await find('messages')).unread).toBe(false);
});

it.each([
	['threads', { tlm: late }],
	['thread_messages', { tmid: 'thread' }]
] as const)('lets newer copies change %s, and events of the same time', async (table, fields) => {
	await store({ ...fields, _updatedAt: late });
	const msgAfter = async (_updatedAt: string, isLive?: boolean) => {
		// The text names the copy's time, so the expected text tells which copy won.
		await store({ ...fields, msg: `Copy of ${_updatedAt}`, _updatedAt }, isLive);
		return (await find(table)).msg;
	};
	// At equal age an answer changes nothing here, while the event below is taken. Each call meets
	// the row that the one before has left.
	expect(await msgAfter(late)).toBe('Hi');
	expect(await msgAfter(early)).toBe('Hi');
	expect(await msgAfter(early, true)).toBe('Hi');
	expect(await msgAfter(late, true)).toBe(`Copy of ${late}`);
	expect((await find(table)).subscription.id).toBe(RID);
	// The `messages` table ends with the same text, so the copies don't drift apart.
	expect((await find('messages')).msg).toBe(`Copy of ${late}`);
});

it('confirms a reply that was written here, even when this device is ahead of time', async () => {
	await store({ tmid: 'thread', _updatedAt: late });
	const rows = [await find('messages'), await find('thread_messages')];
	// Both rows are made to look as if sending had failed, with a time of 11:00 from this device.
	await writeChanges(activeDatabase(), async () => changes => {
		for (const row of rows) {
			changes.update(row, () => {
				row.status = messagesStatus.ERROR;
			});
		}
	});
	// The confirmation says 10:00 and would lose by its time. It counts because the rows are still
	// unsent.
	await store({ tmid: 'thread' });
	expect(rows.map(({ status }) => status)).toEqual([messagesStatus.SENT, messagesStatus.SENT]);
	// In `thread_messages`, `rid` holds the thread's id. The room is found through the
	// subscription.
	expect(rows[1]).toMatchObject({ rid: 'thread' });
});

it('removes a message from all tables of its room, and from no other room', async () => {
	await store({ tmid: 'thread', tlm: late });
	expect(await updateMessages({ rid: 'other', remove: [{ _id: 'abc' }] }, connectedWorkspace().database)).toBe(0);
	// The message is updated and removed in the same call, and the removal wins. The 3 is one row
	// in each table.
	expect(
		await updateMessages({ rid: RID, update: [message()], remove: [{ _id: 'abc' }] }, connectedWorkspace().database)
	).toBe(3);
	await expect(find('messages')).rejects.toThrow();
});
