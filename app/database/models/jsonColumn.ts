import type { ColumnName, Model } from '@nozbe/watermelondb';
import type { GenericSchema } from 'valibot';
import { check } from '@/lib/schema';

/**
 * A column with the JSON text of a value. An earlier version of the app may have written what this one can't use, so the
 * value is checked when it is first read. While the text stays the same, every read gives the same object, and rows share
 * it: nobody may change it, so declare such properties with read-only types.
 */
export const json =
	(column: ColumnName, schema: GenericSchema): PropertyDecorator =>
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
			const entry = parseShared(text, column, schema);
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

function parseShared(text: string, column: ColumnName, schema: GenericSchema): JsonValue {
	if (text.length > LONGEST_SHARED) return { text, value: parse(text, column, schema) };
	const key = `${column} ${text}`;
	const known = shared.get(key);
	if (known) return known;
	const entry = { text, value: parse(text, column, schema) };
	if (shared.size >= MOST_SHARED) shared.clear();
	shared.set(key, entry);
	return entry;
}

function parse(text: string, column: ColumnName, schema: GenericSchema): unknown {
	try {
		return check(schema, JSON.parse(text), `Stored ${column}`);
	} catch {
		return undefined;
	}
}
