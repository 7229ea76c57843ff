/** The value as the server's methods read it: dates as `{ $date: milliseconds }`, which plain JSON would make texts. */
export function toEJSON(value: unknown): unknown {
	if (value instanceof Date) return { $date: value.getTime() };
	if (Array.isArray(value)) return value.map(toEJSON);
	if (typeof value !== 'object' || value === null) return value;
	return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, toEJSON(field)]));
}

/** The reverse, for what the realtime connection brings. */
export function fromEJSON<Value = unknown>(value: unknown): Value;
export function fromEJSON(value: unknown): unknown {
	if (Array.isArray(value)) return value.map(item => fromEJSON(item));
	if (typeof value !== 'object' || value === null || value instanceof Date) return value;
	if ('$date' in value) return new Date(value.$date as number);
	return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, fromEJSON(field)]));
}

/** A record as text that other clients can read. */
export const stringifyEJSON = (value: unknown): string => JSON.stringify(toEJSON(value));

/** Fails for what is no JSON. */
export const parseEJSON = (text: string): unknown => fromEJSON<unknown>(JSON.parse(text));
