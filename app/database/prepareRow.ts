import type { Collection, Model } from '@nozbe/watermelondb';

/** Prepares a new row with an id of our choice, to be written in a batch. */
export function prepareRow<Row extends Model>(table: Collection<Row>, id: string, fill: (row: Row) => void): Row {
	return table.prepareCreate(row => {
		row._raw.id = id;
		fill(row);
	});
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
