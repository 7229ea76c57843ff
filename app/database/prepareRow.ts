import type { Collection, Model } from '@nozbe/watermelondb';

/** Prepares a new row with an id of our choice, to be written in a batch. */
export function prepareRow<Row extends Model>(table: Collection<Row>, id: string, fill: (row: Row) => void): Row {
	return table.prepareCreate(row => {
		row._raw.id = id;
		fill(row);
	});
}
