/**
 * Entries by keys that come from outside: user names, emoji names, setting ids. Without a prototype a key such as
 * "__proto__" or "constructor" is an entry like any other, or absent.
 */
export type Entries<Value> = Readonly<Record<string, Value>>;

/** The given entries laid over one another in a new record. */
export function mapOf<Value>(...maps: Entries<Value>[]): Record<string, Value> {
	return Object.assign(Object.create(null), ...maps);
}

export function withEntry<Value>(map: Entries<Value>, key: string, value: Value): Entries<Value> {
	const changed = mapOf(map);
	changed[key] = value;
	return changed;
}

export function withoutEntry<Value>(map: Entries<Value>, key: string): Entries<Value> {
	if (!Object.hasOwn(map, key)) return map;
	const changed = mapOf(map);
	delete changed[key];
	return changed;
}
