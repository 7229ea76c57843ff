import { type ColumnName as Column, Model, type Query, type Relation } from '@nozbe/watermelondb';
import { setRawSanitized } from '@nozbe/watermelondb/RawRecord';

/** The names of a model's properties that hold a column's value; links to other tables are none. */
type ColumnName<Row extends Model> = {
	[Name in Exclude<keyof Row, keyof Model | 'asPlain'>]: Row[Name] extends
		| Query<infer _Linked>
		| Relation<infer _Linked>
		? never
		: Name;
}[Exclude<keyof Row, keyof Model | 'asPlain'>];

export type ColumnValues<Row extends Model> = Pick<Row, ColumnName<Row>>;

export function columnValues<Row extends Model>(row: Row): ColumnValues<Row> {
	const values = columnsOf(row).map(({ name }) => [name, row[name as ColumnName<Row>]]);
	return Object.fromEntries(values) as ColumnValues<Row>;
}

/**
 * Writes a server's record onto a row that is being created or updated. A field with no value empties its column, a
 * missing field leaves it alone. Fields without a column are skipped: they may bear the names of the row's own members.
 */
export function copyFields<Row extends Model>(row: Row, fields: object): void {
	const isNew = row._preparedState === 'create';
	const target = isNew ? new NewRow(row) : row;
	const values = fields as Readonly<Record<string, unknown>>;
	for (const { name, set } of columnsOf(row)) {
		if (!Object.hasOwn(fields, name)) continue;
		const value = values[name];
		// A new row is empty, and most of what a workspace sends of a room is empty too.
		if (!isNew || (value !== null && value !== undefined)) set.call(target, value);
	}
}

/**
 * Stands in for a row that is being created. The row itself checks with every value whether it may change, which would be
 * half the work of storing thousands of rows.
 */
class NewRow {
	readonly asModel = this;

	constructor(private readonly row: Model) {}

	_setRaw(column: Column, value: unknown): void {
		const schema = this.row.collection.schema.columns[column];
		if (schema) setRawSanitized(this.row._raw, column, value, schema);
	}
}

interface ColumnProperty {
	readonly name: string;
	/** Turns a value into what the column holds. */
	readonly set: (value: unknown) => void;
}

const columnsOfModels = new Map<object, readonly ColumnProperty[]>();

function columnsOf(row: Model): readonly ColumnProperty[] {
	const model = Object.getPrototypeOf(row);
	const columns = columnsOfModels.get(model) ?? findColumns(model);
	columnsOfModels.set(model, columns);
	return columns;
}

// The decorators for columns define enumerable properties on the model's prototype, those for links don't. Models of
// one kind share a prototype with the columns that they have in common.
function findColumns(model: object): readonly ColumnProperty[] {
	if (model === Model.prototype) return [];
	const own = Object.entries(Object.getOwnPropertyDescriptors(model)).flatMap(([name, { enumerable, set }]) =>
		enumerable && set ? [{ name, set }] : []
	);
	return [...own, ...findColumns(Object.getPrototypeOf(model))];
}
