import { type AppSchema, type Collection, Database, type Model, type SchemaMigrations } from '@nozbe/watermelondb';
import type { Class } from '@nozbe/watermelondb/types';
import { openDatabaseAdapter } from '@/platform/storage/databaseAdapter';
import { removeNotes } from './notes';

/** A database that knows which model each of its tables holds. */
export type TypedDatabase<Tables> = {
	get<Name extends keyof Tables>(table: Name): Tables[Name] extends Model ? Collection<Tables[Name]> : never;
} & Database;

interface DatabaseOptions {
	fileName: string;
	schema: AppSchema;
	migrations: SchemaMigrations;
	modelClasses: Class<Model>[];
}

let damaged = 0;
let tellOfDamage: (() => void) | undefined;

/** Tells once for each database that was damaged and has given way to an empty one, also of those opened before. */
export function onDamagedDatabase(tell: () => void): void {
	tellOfDamage = tell;
	for (; damaged; damaged -= 1) tell();
}

function onUnreadable(): void {
	if (tellOfDamage) tellOfDamage();
	else damaged += 1;
}

const openDatabases = new Map<string, Database>();

/**
 * There is one object for each file, for as long as the app runs: two would keep rows, caches and observers of their
 * own, and in the browser the one that saves last would undo what the other has written.
 */
export function openDatabase<Tables>({ fileName, modelClasses, ...options }: DatabaseOptions): TypedDatabase<Tables> {
	const database =
		openDatabases.get(fileName) ??
		new ResettableDatabase({ adapter: openDatabaseAdapter({ fileName, onUnreadable, ...options }), modelClasses });
	openDatabases.set(fileName, database);
	return database as TypedDatabase<Tables>;
}

/**
 * A reset of the library leaves the observers of rows and queries with rows that are gone, and forgets some of these
 * observers. Here a reset looks to them as if every row had been deleted.
 */
class ResettableDatabase extends Database {
	override async unsafeResetDatabase(): Promise<void> {
		const subscribers = this._subscribers;
		const collections = Object.values(this.collections.map);
		const knownRows = collections.map(collection => [...collection._cache.map.values()]);
		this._subscribers = [];
		try {
			removeNotes(this);
			await super.unsafeResetDatabase();
		} finally {
			this._subscribers.push(...subscribers);
		}
		for (const [, notify] of subscribers) notify();
		collections.forEach((collection, index) => {
			collection._notify((knownRows[index] ?? []).map(record => ({ record, type: 'destroyed' })));
		});
	}
}
