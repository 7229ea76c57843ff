import type { AppSchema, DatabaseAdapter, SchemaMigrations } from '@nozbe/watermelondb';
import SQLiteAdapter from '@nozbe/watermelondb/adapters/sqlite';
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
	const adapter = new SQLiteAdapter(options);
	adapter._dispatcher = new BridgedRows(adapter._dispatcher, schema);
	return adapter;
}

/** On a device a write is on the disk when it ends. */
export async function untilStored(): Promise<void> {}
