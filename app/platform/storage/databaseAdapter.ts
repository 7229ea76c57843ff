import type { AppSchema, DatabaseAdapter, SchemaMigrations } from '@nozbe/watermelondb';
import SQLiteAdapter from '@nozbe/watermelondb/adapters/sqlite';
import encodeQuery from '@nozbe/watermelondb/adapters/sqlite/encodeQuery';
import type { CachedQueryResult } from '@nozbe/watermelondb/adapters/type';
import type { SerializedQuery } from '@nozbe/watermelondb/Query';
import type { ResultCallback } from '@nozbe/watermelondb/utils/fp/Result';
import { recordError } from '../crashReporting';
import { BridgedRows } from './bridgedRows';

interface DatabaseFile {
	/** With its ending ".db". */
	fileName: string;
	schema: AppSchema;
	migrations: SchemaMigrations;
	/** Only what the browser keeps is found damaged as it opens. */
	onUnreadable: () => void;
}

export function openDatabaseAdapter({ fileName, schema, migrations }: DatabaseFile): DatabaseAdapter {
	const options = {
		// The native side adds the ending by itself.
		dbName: fileName.replace(/\.db$/, ''),
		schema,
		migrations,
		// Over the bridge. The library's direct way to SQLite closes its files on a thread that React Native has ended by
		// then when the app restarts, and its native code isn't part of the app.
		jsi: false,
		// After a restart within the same process the file is still open.
		experimentalUnsafeNativeReuse: true,
		onSetUpError: recordError
	};
	const adapter = new TrustingAdapter(options);
	adapter._dispatcher = new BridgedRows(adapter._dispatcher, schema);
	return adapter;
}

/**
 * Takes rows as the database gives them. The library would check and copy every value of each, though it has done so
 * before they were written: with thousands of rooms the app stood still for that at each start.
 */
class TrustingAdapter extends SQLiteAdapter {
	override query(query: SerializedQuery, callback: ResultCallback<CachedQueryResult>): void {
		const columns = this.schema.tables[query.table]?.columnArray ?? [];
		const booleans = columns.filter(({ type }) => type === 'boolean').map(({ name }) => name);
		this._dispatcher.call('query', [query.table, ...encodeQuery(query)], result => {
			if ('value' in result)
				for (const row of result.value) if (typeof row !== 'string') restoreBooleans(row, booleans);
			callback(result);
		});
	}
}

/** SQLite keeps them as numbers. */
function restoreBooleans(row: Record<string, unknown>, booleans: readonly string[]): void {
	for (const name of booleans) if (row[name] !== null) row[name] = !!row[name];
}

/** On a device a write is on the disk when it ends. */
export async function untilStored(): Promise<void> {}
