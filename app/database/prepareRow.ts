import type { Collection, Model } from '@nozbe/watermelondb';
import type { RawRecord } from '@nozbe/watermelondb/RawRecord';

/** Prepares a new row with an id of our choice, to be written in a batch. */
export function prepareRow<Row extends Model>(table: Collection<Row>, id: string, fill: (row: Row) => void): Row {
	return table.prepareCreate(row => {
		row._raw = { ...emptyRow(table, row), id };
		fill(row);
	});
}

const emptyRows = new WeakMap<object, RawRecord>();

/**
 * What every new row of a table starts with. The library puts it together column by column, and such an object takes five
 * times the memory and is slow to copy and to search. One that was parsed as a whole is compact, and so are its copies.
 */
function emptyRow(table: object, row: Model): RawRecord {
	const known = emptyRows.get(table);
	if (known) return known;
	const parsed: RawRecord = JSON.parse(JSON.stringify(row._raw));
	emptyRows.set(table, parsed);
	return parsed;
}

/**
 * Prepares the update of a row, or nothing when the row holds all of it already. Much of what a workspace sends is known,
 * and every update is written to the disk and has the screens look again.
 */
export function prepareChange<Row extends Model>(row: Row, fill: (row: Row) => void): [Row] | [] {
	const before: Readonly<Record<string, unknown>> = { ...row._raw };
	row.prepareUpdate(fill);
	const now = Object.entries(row._raw);
	if (now.some(([column, value]) => value !== before[column])) return [row];
	row._preparedState = null;
	return [];
}
