/*
 * Runs writeChanges against a real workspace database with three equal rows, r1 to r3, made anew
 * before each test. The tests look at what reaches the storage and at the state of the row objects
 * afterwards, because a row that stays marked as prepared could not be changed again.
 */
import database, { activeDatabase } from './manager';
import { copyFields } from './models/columns';
import { type RowChanges, writeChanges } from './writeChanges';

const table = () => activeDatabase().get('subscriptions');
const known = { name: 'general', ts: new Date('2024-05-01'), muted: ['bob'] };
const change = (prepare: (changes: RowChanges) => void) => writeChanges(activeDatabase(), async () => prepare);

beforeEach(async () => {
	database.setActiveDB('https://rows.example');
	// WatermelonDB resets a database only inside a write.
	await activeDatabase().write(() => activeDatabase().unsafeResetDatabase());
	await change(changes => {
		for (const id of ['r1', 'r2', 'r3']) changes.create(table(), id, row => copyFields(row, known));
	});
});
afterEach(() => jest.restoreAllMocks());

test('a row is written only when it changes', async () => {
	const row = await table().find('r1');
	const sizeAfter = (fields: object) =>
		writeChanges(activeDatabase(), async () => changes => {
			changes.update(row, () => copyFields(row, fields));
			return changes.size;
		});
	// The text names the same instant as the date in known, midnight UTC, so no column differs and
	// the size stays 0.
	expect(await sizeAfter({ ...known, ts: '2024-05-01T00:00:00.000Z' })).toBe(0);
	expect(await sizeAfter({ ...known, muted: ['bob', 'carol'] })).toBe(1);
	expect(await table().find('r1')).toMatchObject({ id: 'r1', name: 'general', muted: ['bob', 'carol'] });
});

const fail = () => {
	throw new Error('no');
};

// The first case fails while changes are prepared, the second when the batch is stored. The mock
// rejects once, so the last write of the test goes through.
test.each<[what: string, failing: (changes: RowChanges) => void, prepare: () => void]>([
	['a later row that makes no sense', changes => changes.create(table(), 'new', fail), () => {}],
	[
		'the storage',
		() => {},
		() => jest.spyOn(activeDatabase().adapter, 'batch').mockRejectedValueOnce(new Error('full'))
	]
])(
	'a write that fails because of %s leaves its rows as they were, ready for the next one',
	async (_what, failing, prepare) => {
		const [updated, broken, deleted] = await table().query().fetch();
		if (!updated || !broken || !deleted) throw new Error('three rows are needed');
		const rename = (changes: RowChanges) => {
			changes.update(updated, () => copyFields(updated, { name: 'tea' }));
			changes.delete(deleted);
		};
		prepare();
		await expect(
			change(changes => {
				rename(changes);
				failing(changes);
			})
		).rejects.toThrow();
		expect(updated.name).toBe('general');
		// Here the fill itself throws, when the row is already marked as being edited; undo has to
		// clear that too.
		await expect(change(changes => changes.update(broken, fail))).rejects.toThrow('no');

		await change(changes => {
			rename(changes);
			changes.update(broken, () => copyFields(broken, { name: 'cake' }));
		});
		// The third row is deleted, and nothing is left of the one called new.
		expect((await table().query().fetch()).map(({ name }) => name)).toEqual(['tea', 'cake']);
	}
);

test('a change that comes after its write is refused', async () => {
	const row = await table().find('r1');
	// The preparation stops at its await, and the write closes the changes before it goes on.
	const late = writeChanges(activeDatabase(), async () => async changes => {
		await null;
		changes.delete(row);
	});
	await expect(late).rejects.toThrow('A change came after its write');
	// The refusal came before the row was marked, so it can be deleted now, which leaves two of
	// three.
	await change(changes => changes.delete(row));
	expect(await table().query().fetchCount()).toBe(2);
});
