/**
 * Types a deep import from WatermelonDB that turns a serialized query into an SQLite one.
 */
declare module '@nozbe/watermelondb/adapters/sqlite/encodeQuery' {
	import type { SQLiteQuery } from '@nozbe/watermelondb/adapters/sqlite';
	import type { SerializedQuery } from '@nozbe/watermelondb/Query';

	export default function encodeQuery(query: SerializedQuery): SQLiteQuery;
}
