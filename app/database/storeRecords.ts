import type { Collection, Model } from '@nozbe/watermelondb';
import { copyFields } from './models/columns';
import { rowsById } from './rowsById';
import { writeChanges } from './writeChanges';

interface RecordsToStore<Row extends Model, Fields extends object> {
	/** Of records with the same id the first one counts. */
	readonly records: readonly Fields[];
	readonly idOf: (record: Fields) => string;
	/** Whether a row is to be deleted. A row with a record stays. */
	readonly isGone?: (id: string) => boolean;
	readonly fill?: (row: Row, record: Fields) => void;
}

/** Brings a table in step with what the server sent: new rows, overwritten ones and deleted ones, all in one write. */
export function storeRecords<Row extends Model, Fields extends object>(
	table: Collection<Row>,
	{ records, idOf, isGone, fill = copyFields }: RecordsToStore<Row, Fields>
): Promise<void> {
	const missing = new Map<string, Fields>();
	for (const record of records) {
		const id = idOf(record);
		if (!missing.has(id)) missing.set(id, record);
	}
	return writeChanges(table.database, async () => {
		const rows = isGone ? await table.query().fetch() : (await rowsById(table, missing.keys())).values();
		return changes => {
			for (const row of rows) {
				const record = missing.get(row.id);
				missing.delete(row.id);
				if (record) changes.update(row, () => fill(row, record));
				else if (isGone?.(row.id)) changes.delete(row);
			}
			for (const [id, record] of missing) changes.create(table, id, row => fill(row, record));
		};
	});
}
