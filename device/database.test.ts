/*
 * Tests the message database through fresh starts of the app: very long rows, reads that overlap a
 * write, values that must come back unchanged, and the cost of reading a well-filled room. Each
 * `open` loads the modules anew, so rows read after it come from storage and not from the objects
 * that wrote them.
 */
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { device } from './phone';

/** As after a start of the app, which knows no row yet. */
function open(server: string): WorkspaceDatabase {
	jest.resetModules();
	// Loaded after the reset. An import at the top would keep the old manager and the rows it
	// remembers.
	const { getDatabase }: typeof import('@/database/manager') = require('@/database/manager');
	return getDatabase(server);
}

interface StoredMessage {
	id: string;
	msg: string;
	ts: number;
}

const store = (database: WorkspaceDatabase, messages: StoredMessage[]) =>
	database.write(() =>
		database.batch(
			messages.map(({ id, msg, ts }) =>
				database.get('messages').prepareCreate(row => {
					// Set on the raw row, because the library would otherwise keep an id that it
					// made up itself.
					row._raw.id = id;
					row._setRaw('msg', msg);
					row._setRaw('ts', ts);
				})
			)
		)
	);

function newest(database: WorkspaceDatabase, count = 50) {
	const { Q }: typeof import('@nozbe/watermelondb') = require('@nozbe/watermelondb');
	return database.get('messages').query(Q.sortBy('ts', 'desc'), Q.take(count)).fetch();
}

test('a room opens with a message of several megabytes, and misses nothing that comes meanwhile', async () => {
	// Each repeat takes 13 bytes in UTF-8, so 200,000 of them make about 2.6 million.
	const long = `${'Grüße 👋 '.repeat(200_000)}end`;
	await store(open('long'), [
		{ id: 'first', msg: 'Hello', ts: 1 },
		{ id: 'long', msg: long, ts: 2 },
		{ id: 'last', msg: 'Bye', ts: 3 }
	]);

	const database = open('long');
	// Two reads and a write start without waiting for each other, so that they overlap.
	const reading = newest(database);
	const readingLast = newest(database, 1);
	const writing = store(database, [{ id: 'later', msg: 'Later', ts: 4 }]);
	const rows = await reading;
	// The new message may or may not be in this result yet. Taking the last three allows for both.
	expect(rows.map(({ id }) => id).slice(-3)).toEqual(['last', 'long', 'first']);
	// Comparing first keeps a failure from printing megabytes of text.
	expect(rows.at(-2)?._getRaw('msg') === long).toBe(true);
	expect(await readingLast).toHaveLength(1);
	await writing;
	expect((await newest(database)).map(({ id }) => id)).toEqual(['later', 'last', 'long', 'first']);
	expect((await open('long').get('messages').find('long'))._getRaw('msg') === long).toBe(true);
});

test('after a start a room is as it was written', async () => {
	const before = open('types');
	const written = await before.write(() =>
		before.get('subscriptions').create(row => {
			row._setRaw('name', 'general');
			row._setRaw('open', true);
			row._setRaw('unread', 3);
		})
	);
	const [read] = await open('types').get('subscriptions').query().fetch();
	expect(read?._raw).toEqual(written._raw);
	// `archived` and `topic` were not set, so their empty values must survive the start as well.
	expect(read?._raw).toMatchObject({ name: 'general', open: true, archived: false, unread: 3, topic: null });
});

test('a room opens after long use as quickly as before', async () => {
	const database = open('used');
	for (let day = 0; day < 10; day++) {
		const messages = Array.from({ length: 1000 }, (_, index) => ({ id: `${day} ${index}`, msg: 'Hi', ts: 0 }));
		await store(database, messages);
	}
	device.compared = 0;
	for (let time = 0; time < 20; time++) expect(await newest(database)).toHaveLength(50);
	// Twenty reads of 50 rows may cost fewer than 1,100,000 comparisons together, or 55,000 for
	// each read of the 10,000 stored rows. Unlike time, a count doesn't depend on the machine.
	expect(device.compared / (20 * 50)).toBeLessThan(1100);
});
