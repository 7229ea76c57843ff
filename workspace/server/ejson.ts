/** Dates travel over the realtime connection as {"$date": milliseconds}; over REST as ISO text. */
import { isRecord } from './given';

export function toEjson(value: unknown): unknown {
	if (value instanceof Date) return { $date: value.getTime() };
	if (Array.isArray(value)) return value.map(toEjson);
	if (isRecord(value)) return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, toEjson(item)]));
	return value;
}
