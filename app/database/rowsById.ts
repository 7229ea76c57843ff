import { type Collection, type Model, Q } from '@nozbe/watermelondb';
import { inParts } from '@/lib/inParts';

/** Older devices take no more than 999 values in one query. */
const QUERY_LIMIT = 500;

/** The rows whose column has one of the values, however many these are. */
export async function rowsWhereOneOf<Row extends Model>(
	table: Collection<Row>,
	column: string,
	values: Iterable<string>
): Promise<Row[]> {
	const rows: Row[] = [];
	for (const some of inParts([...new Set(values)], QUERY_LIMIT)) {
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
