/*
 * Writes a row with `prepareRow`, then runs `prepareChange` on it twice within the same write,
 * with equal values and with a longer list.
 */
import database, { activeDatabase } from './manager';
import { copyFields } from './models/columns';
import { prepareChange, prepareRow } from './prepareRow';

beforeAll(() => database.setActiveDB('https://rows.example'));

test('a row is written only when it changes', async () => {
	const table = activeDatabase().get('subscriptions');
	const known = { name: 'general', ts: new Date('2024-05-01'), muted: ['bob'] };
	const written = await activeDatabase().write(async () => {
		const row = prepareRow(table, 'r1', created => copyFields(created, known));
		await activeDatabase().batch(row);
		const change = (fields: object) => prepareChange(row, () => copyFields(row, fields));
		// Text and `Date` name the same instant, so the raw column has to stay equal.
		const nothing = change({ ...known, ts: '2024-05-01T00:00:00.000Z' });
		// The row can be prepared again because the empty result before this cleared its prepared
		// state.
		const changes = change({ ...known, muted: ['bob', 'carol'] });
		await activeDatabase().batch(...changes);
		return { nothing, changes };
	});

	expect(written.nothing).toEqual([]);
	expect(written.changes).toHaveLength(1);
	expect(await table.find('r1')).toMatchObject({ id: 'r1', name: 'general', muted: ['bob', 'carol'] });
});
