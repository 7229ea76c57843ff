export type ReadonlyMap<Value> = Readonly<Record<string, Value>>;

/**
 * The given maps laid over one another in a new one. Keys come from outside (user names, emoji names, setting ids);
 * without a prototype a key such as "__proto__" or "constructor" is an entry like any other, or absent.
 */
export function mapOf<Value>(...maps: ReadonlyMap<Value>[]): ReadonlyMap<Value> {
	return copyOf(...maps);
}

export function withEntry<Value>(map: ReadonlyMap<Value>, key: string, value: Value): ReadonlyMap<Value> {
	const changed = copyOf(map);
	changed[key] = value;
	return changed;
}

export function withoutEntry<Value>(map: ReadonlyMap<Value>, key: string): ReadonlyMap<Value> {
	if (!Object.hasOwn(map, key)) return map;
	const changed = copyOf(map);
	delete changed[key];
	return changed;
}

function copyOf<Value>(...maps: ReadonlyMap<Value>[]): Record<string, Value> {
	return Object.assign(Object.create(null), ...maps);
}
