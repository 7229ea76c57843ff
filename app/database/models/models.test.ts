/*
 * Holds the models against the tables they are stored in: first that each column property has its
 * column, then how values are converted, copied, linked and turned into plain objects. Most tests
 * write through `copyFields` and read back through the row's properties, so both directions are
 * covered together. The rows go into real databases, one for the workspace and one for the
 * servers, which all the tests share.
 */
import { Model } from '@nozbe/watermelondb';
import database, { activeDatabase } from '../manager';
import { writeChanges } from '../writeChanges';
import { copyFields } from './columns';

// Needed while the file loads, not just when tests run: the table of cases below already asks for
// the active database.
database.setActiveDB('https://models.example');

/** The columns for which a model has properties. */
function columnsOf(model: object): string[] {
	if (model === Model.prototype) return [];
	const columns: string[] = [];
	const row = { _getRaw: (column: string) => void columns.push(column) };
	for (const { enumerable, get } of Object.values(Object.getOwnPropertyDescriptors(model))) {
		if (enumerable) get?.call({ ...row, asModel: row });
	}
	// Columns that several models have in common sit on a shared prototype further up.
	return [...columns, ...columnsOf(Object.getPrototypeOf(model))];
}

// A value for a column that isn't there is dropped without a word.
it.each(
	[database.servers, activeDatabase()].flatMap(({ collections, schema }) =>
		Object.values(schema.tables).map(({ name, columns }) => [name, collections.get(name).modelClass, columns] as const)
	)
)('the model of "%s" has no property without a column in its table', (_, modelClass, columns) => {
	const names = columnsOf((modelClass as unknown as { readonly prototype: object }).prototype);
	// Without this, a model whose properties weren't recognised would pass the next check with an
	// empty list.
	expect(names.length).toBeGreaterThan(0);
	expect(names.filter(name => !(name in columns))).toEqual([]);
});

describe('a subscription', () => {
	const create = (fields: object) =>
		activeDatabase().write(() =>
			activeDatabase()
				.get('subscriptions')
				.create(row => copyFields(row, fields))
		);

	it('reads columns that nobody has filled as empty', async () => {
		const row = await create({});
		expect(row).toMatchObject({ archived: false, groupMentions: 0, teamId: '', lastOpen: null });
		expect(row.muted).toBeUndefined();
	});

	it('takes times as dates, numbers and texts', async () => {
		const time = new Date('2024-05-01T10:00:00.123Z');
		// The time has 123 milliseconds, so a conversion that rounds to seconds would fail in each
		// of the three forms.
		for (const value of [time, time.getTime(), time.toISOString()]) {
			expect((await create({ roomUpdatedAt: value })).roomUpdatedAt).toEqual(time);
		}
	});

	it('gives the same list until another one is written', async () => {
		const row = await create({ muted: ['bob'] });
		const { muted } = row;
		expect(muted).toEqual(['bob']);
		// Compares identity, not content: the getter keeps the parsed value as long as the stored
		// text is the same. The write below changes the text, which makes the next read parse
		// again.
		expect(row.muted).toBe(muted);
		await activeDatabase().write(() => row.update(() => copyFields(row, { muted: ['bob', 'carol'] })));
		expect(row.muted).toEqual(['bob', 'carol']);
	});

	it('stores of a server record what it has columns for, and keeps what the record leaves out', async () => {
		// `id`, `collection` and `messages` are members of the row itself without being columns.
		// Copying them would damage the row, so `copyFields` has to skip them.
		const row = await create({
			_id: 'server-id',
			name: 'general',
			topic: 'old',
			id: 'x',
			collection: 'y',
			messages: 3
		});
		const { id } = row;
		expect(id).not.toBe('x');
		// Being present with no value empties `topic`, whereas `name` is missing from the record
		// and stays 'general'. A row being created would skip such empty values, so this needs an
		// update.
		await activeDatabase().write(() => row.update(() => copyFields(row, { topic: undefined, status: null })));
		expect(row).toMatchObject({ id, _id: 'server-id', name: 'general', topic: null });
		// Still a query that can be fetched, not the 3 from the record.
		expect(await row.messages.fetch()).toEqual([]);
	});

	it('copies all its columns, but no links', async () => {
		const row = await create({ rid: 'r' });
		const plain = row.asPlain();
		// The first test shows that no property lacks a column; the equal count here shows that no
		// column is left out of the copy.
		expect(Object.keys(plain)).toHaveLength(Object.keys(row.collection.schema.columns).length);
		expect(Object.keys(plain).slice(0, 5)).toEqual(['_id', 'f', 't', 'ts', 'ls']);
		expect(plain).not.toHaveProperty('messages');
	});
});

it('links a thread reply to its room and its thread', async () => {
	const db = activeDatabase();
	const fields = { _id: 'reply', msg: 'Hi', tmid: 'thread', rid: 'thread', blocks: [{ type: 'section' }] };
	const { message, reply, room } = await writeChanges(db, async () => changes => ({
		message: changes.create(db.get('messages'), 'reply', row => {
			// The room comes from the link, although the record's `rid` says 'thread'.
			// `copyFields` runs afterwards and must not overwrite it in the message.
			row.subscription.id = 'room';
			copyFields(row, fields);
		}),
		reply: changes.create(db.get('thread_messages'), 'reply', row => {
			row.subscription.id = 'room';
			copyFields(row, fields);
		}),
		room: changes.create(db.get('subscriptions'), 'room', () => {})
	}));

	expect(message.asPlain()).toMatchObject({ id: 'reply', rid: 'room', tmid: 'thread', blocks: [{ type: 'section' }] });
	// In a thread's copy `rid` holds the thread's id, so there is no `tmid`, and the room is
	// reached through the link alone.
	expect(reply.asPlain()).toMatchObject({ id: 'reply', rid: 'thread', msg: 'Hi' });
	expect(reply.asPlain()).not.toHaveProperty('tmid');
	expect(await room.messages.fetch()).toEqual([message]);
	expect(await room.threadMessages.fetch()).toEqual([reply]);
});

it('describes an upload for another attempt, without its progress', async () => {
	const upload = await activeDatabase().write(() =>
		activeDatabase()
			.get('uploads')
			.create(row => {
				row.subscription.id = 'room';
				copyFields(row, { path: 'file:///a.png', size: 12, progress: 40, error: true });
			})
	);
	// Compared as a list, so the order counts too. `progress` and `error` were stored above and
	// must be absent.
	expect(Object.keys(upload.asPlain())).toEqual([
		'id',
		'rid',
		'path',
		'name',
		'tmid',
		'description',
		'size',
		'type',
		'store'
	]);
	expect(upload.asPlain()).toMatchObject({ rid: 'room', path: 'file:///a.png', size: 12 });
});

it('never stores a login token with a signed-in user', async () => {
	const user = await database.servers.write(() =>
		database.servers.get('users').create(row => copyFields(row, { username: 'bob', token: 'secret' }))
	);
	// Finding the name first proves that the record was copied at all; otherwise the missing token
	// would mean nothing.
	expect(JSON.stringify(user._raw)).toContain('bob');
	expect(JSON.stringify(user._raw)).not.toContain('secret');
});

it('dates an address whenever it changes', async () => {
	const { servers } = database;
	const entry = await servers.write(() =>
		servers.get('servers_history').create(row => copyFields(row, { url: 'https://a' }))
	);
	const created = entry.updatedAt.getTime();
	expect(created).toBeGreaterThan(0);
	// Both writes could fall into the same millisecond, so the clock is set five seconds ahead.
	// The update itself names no date.
	const clock = jest.spyOn(Date, 'now').mockReturnValue(created + 5000);
	await servers.write(() => entry.update(row => copyFields(row, { username: 'bob' })));
	// Restored before the comparison, so that a failing one doesn't leave the clock standing
	// still.
	clock.mockRestore();
	expect(entry.updatedAt.getTime()).toBe(created + 5000);
});
