import { type ColumnName as Column, Model, type Query, type Relation } from '@nozbe/watermelondb';

/**
 * A column with the JSON text of a value; only this app writes it, so it is trusted. While the text stays the same, every
 * read gives the same object, and rows share it: nobody may change it, so declare such properties with read-only types.
 */
export const json =
	(column: Column): PropertyDecorator =>
	(): PropertyDescriptor & ThisType<Model & { jsonValues?: JsonValues }> => ({
		configurable: true,
		enumerable: true,
		get() {
			const text = this._getRaw(column);
			if (typeof text !== 'string' || !text) return undefined;
			// Most lists are empty. A database keeps all its rows in memory, so what each of them holds counts.
			if (text === '[]') return EMPTY_LIST;
			this.jsonValues ??= {};
			const known = this.jsonValues[column];
			if (known?.text === text) return known.value;
			const entry = parseShared(text);
			this.jsonValues[column] = entry;
			return entry.value;
		},
		set(value: unknown) {
			this._setRaw(column, value == null ? null : JSON.stringify(value));
		}
	});

interface JsonValue {
	readonly text: string;
	readonly value: unknown;
}

type JsonValues = Record<string, JsonValue>;

const EMPTY_LIST: readonly never[] = Object.freeze([]);

/** The values read last, such as the authors of messages. Older ones live on in their rows. */
const shared = new Map<string, JsonValue>();
const MOST_SHARED = 500;
const LONGEST_SHARED = 200;

function parseShared(text: string): JsonValue {
	const known = shared.get(text);
	if (known) return known;
	const entry = { text, value: parse(text) };
	if (text.length > LONGEST_SHARED) return entry;
	if (shared.size >= MOST_SHARED) shared.clear();
	shared.set(text, entry);
	return entry;
}

function parse(text: string): unknown {
	try {
		return JSON.parse(text);
	} catch {
		return undefined;
	}
}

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
