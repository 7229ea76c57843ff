import type { ColumnName, Model } from '@nozbe/watermelondb';

/**
 * A column with the JSON text of a value; only this app writes it, so it is trusted. While the text stays the same, every
 * read gives the same object, and rows share it: nobody may change it, so declare such properties with read-only types.
 */
export const json =
	(column: ColumnName): PropertyDecorator =>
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
