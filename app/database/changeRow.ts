import type { Collection, Model } from '@nozbe/watermelondb';
import { findOrNull } from './lookups/findOrNull';
import { type ColumnValues, copyFields } from './models/columns';

/** Changes a row if it is still there: it is looked for within the write, as its owner may be on their way out. */
export async function changeRow<Row extends Model>(
	table: Collection<Row>,
	id: string,
	fields: Partial<ColumnValues<Row>> | ((row: Row) => Partial<ColumnValues<Row>> | false)
): Promise<void> {
	await table.database.write(async () => {
		const row = await findOrNull(table, id);
		const changes = row && (typeof fields === 'function' ? fields(row) : fields);
		if (changes) await row.update(() => copyFields(row, changes));
	});
}
