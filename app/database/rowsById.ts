import { type Collection, type Model, Q } from '@nozbe/watermelondb';

/** Older devices take no more than 999 values in one query. */
const QUERY_LIMIT = 500;

/** The rows whose column has one of the values, however many these are. */
export async function rowsWhereOneOf<Row extends Model>(
	table: Collection<Row>,
	column: string,
	values: Iterable<string>
): Promise<Row[]> {
	const all = [...new Set(values)];
	const rows: Row[] = [];
	for (let start = 0; start < all.length; start += QUERY_LIMIT) {
		const some = all.slice(start, start + QUERY_LIMIT);
		rows.push(...(await table.query(Q.where(column, Q.oneOf(some))).fetch()));
	}
	return rows;
}

export async function rowsById<Row extends Model>(
	table: Collection<Row>,
	ids: Iterable<string>
): Promise<Map<string, Row>> {
	return new Map((await rowsWhereOneOf(table, 'id', ids)).map(row => [row.id, row]));
}
