import { Model, type Query, type Relation } from '@nozbe/watermelondb';
import { json as jsonColumn } from '@nozbe/watermelondb/decorators';

/** What a JSON column holds is trusted: only this app writes it. */
export const sanitizer = <Value>(value: Value): Value => value;

/**
 * A column with the JSON text of a value. While the text stays the same, every read gives the same object, so nobody
 * may change it: declare such properties with read-only types.
 */
export const json = (column: string) => jsonColumn(column, sanitizer, { memo: true });

/** The names of a model's properties that hold a column's value; links to other tables are none. */
type ColumnName<Row extends Model> = {
	[Name in Exclude<keyof Row, keyof Model | 'asPlain'>]: Row[Name] extends Query<Model> | Relation<Model>
		? never
		: Name;
}[Exclude<keyof Row, keyof Model | 'asPlain'>];

export type ColumnValues<Row extends Model> = Pick<Row, ColumnName<Row>>;

/** The values of all columns at this moment. */
export function columnValues<Row extends Model>(row: Row): ColumnValues<Row> {
	return Object.fromEntries(columnNames(row).map(name => [name, row[name]])) as ColumnValues<Row>;
}

/**
 * Writes a server's record onto a row that is being created or updated. A field with no value empties its column, a
 * missing field leaves it alone. Fields without a column are skipped: they may bear the names of the row's own members.
 */
export function copyFields<Row extends Model>(row: Row, fields: object): void {
	for (const name of columnNames(row)) {
		if (Object.hasOwn(fields, name)) row[name] = (fields as Row)[name];
	}
}

// The decorators for columns define enumerable properties on the model's prototype, those for links don't. Models of
// one kind share a prototype with the columns that they have in common.
function columnNames<Row extends Model>(row: Row) {
	const names: string[] = [];
	for (let model = Object.getPrototypeOf(row); model !== Model.prototype; model = Object.getPrototypeOf(model)) {
		names.push(...Object.keys(model));
	}
	return names as ColumnName<Row>[];
}
