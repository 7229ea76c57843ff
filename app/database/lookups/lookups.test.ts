/*
 * Checks the lookups against real tables, filled once with a few rows whose ids say where they are
 * stored. The cases cover which copy of a message wins, how rooms are found, and what comes back
 * when there is no such row.
 */
import database, { activeDatabase } from '../manager';
import { writeChanges } from '../writeChanges';
import { getMessageById, getThreadById } from './messages';
import { getLoggedUserById, getServerById } from './servers';
import { getDMSubscriptionByUsername, getRoom, getSubscriptionByRoomId } from './subscriptions';

// Has to stay outside the block below, whose `beforeAll` connects a workspace that no test
// disconnects.
it('needs a workspace', () => expect(activeDatabase).toThrow('No workspace'));

describe('in a workspace', () => {
	beforeAll(async () => {
		database.setActiveDB('https://lookups.example');
		const db = activeDatabase();
		const ids = [
			['messages', 'both'],
			['messages', 'room-only'],
			['thread_messages', 'both'],
			['thread_messages', 'thread-only']
		] as const;
		await writeChanges(db, async () => changes => {
			for (const [table, id] of ids) changes.create(db.get<'messages' | 'thread_messages'>(table), id, () => {});
			// Two rooms share the name bob and differ in type, so a search by name alone could
			// return the channel.
			for (const t of ['c', 'd']) {
				changes.create(db.get('subscriptions'), `${t}-bob`, row => Object.assign(row, { t, name: 'bob' }));
			}
		});
	});

	// With a thread given, its copy wins and the room's is the fallback: `room-only` still ends in
	// `messages`. Without one, `thread-only` isn't looked for among the threads' replies, and the
	// answer is null, hence no table.
	it.each([
		['both', undefined, 'messages'],
		['both', 'thread', 'thread_messages'],
		['room-only', 'thread', 'messages'],
		['thread-only', 'thread', 'thread_messages'],
		['thread-only', undefined, undefined]
	])('finds the message %s from the thread %s in %s', async (id, thread, table) => {
		expect((await getMessageById(id, thread, activeDatabase()))?.table).toBe(table);
	});

	it('finds rooms by id and by the name of the other person', async () => {
		expect((await getSubscriptionByRoomId('c-bob', activeDatabase()))?.id).toBe('c-bob');
		expect((await getRoom('c-bob', activeDatabase())).id).toBe('c-bob');
		expect((await getDMSubscriptionByUsername('bob', activeDatabase()))?.id).toBe('d-bob');
	});

	// The id `both` exists in two tables but not in that of the threads, so `getThreadById` must
	// not find it.
	it('answers null for what is not there, and only getRoom fails', async () => {
		const missing = [
			getSubscriptionByRoomId('x', activeDatabase()),
			getMessageById('', 'thread', activeDatabase()),
			getDMSubscriptionByUsername('x', activeDatabase()),
			getThreadById('both', activeDatabase()),
			getServerById('x'),
			getLoggedUserById('x')
		];
		expect(await Promise.all(missing)).toEqual([null, null, null, null, null, null]);
		await expect(getRoom('x', activeDatabase())).rejects.toThrow('Room not found');
	});
});
