import type { AppSchema, DatabaseAdapter, SchemaMigrations } from '@nozbe/watermelondb';
import SQLiteAdapter from '@nozbe/watermelondb/adapters/sqlite';
import { recordError } from '../crashReporting';

interface DatabaseFile {
	/** With its ending ".db". */
	fileName: string;
	schema: AppSchema;
	migrations: SchemaMigrations;
}

export function openDatabaseAdapter({ fileName, schema, migrations }: DatabaseFile): DatabaseAdapter {
	return new SQLiteAdapter({
		// The native side adds the ending by itself.
		dbName: fileName.replace(/\.db$/, ''),
		schema,
		migrations,
		jsi: true,
		onSetUpError: recordError
	});
}

/** On a device a write is on the disk when it ends. */
export async function untilStored(): Promise<void> {}
