import type { AppSchema, DatabaseAdapter, SchemaMigrations } from '@nozbe/watermelondb';
import LokiJSAdapter from '@nozbe/watermelondb/adapters/lokijs';
import { recordError } from '../crashReporting';
import { ClosingPageStorage, SCHEMA_VERSION } from './closingPageStorage.web';

interface DatabaseFile {
	/** With its ending ".db". */
	fileName: string;
	schema: AppSchema;
	migrations: SchemaMigrations;
	/** A damaged database has given way to an empty one. */
	onUnreadable: () => void;
}

/** What we use of the library that keeps the rows. */
interface Loki {
	collections: { data: unknown[]; ensureAllIndexes(force: boolean): void }[];
	persistenceAdapter: { isStored: boolean; isLost: boolean; isFromLater: boolean };
	getCollection(name: 'local_storage'): { by(field: 'key', value: string): object; update(row: object): void };
	autosaveDirty(): boolean;
	/** Unlike `saveDatabase` it doesn't wait for a save that is still under way. */
	saveDatabaseInternal(done: (error?: Error) => void): void;
}

const SAVE_INTERVAL = 500;

const canStore = typeof indexedDB !== 'undefined';
const adapters: LokiJSAdapter[] = [];

/**
 * The browser's databases live in memory and are stored soon after each change; without IndexedDB, as in unit tests,
 * they stay in memory. Migrations skip the steps written in SQL. No browser needs them: the first version that ran in
 * one came after them.
 */
export function openDatabaseAdapter({ fileName, schema, migrations, onUnreadable }: DatabaseFile): DatabaseAdapter {
	const adapter = new LokiJSAdapter({
		dbName: fileName,
		schema,
		migrations,
		useWebWorker: false,
		useIncrementalIndexedDB: true,
		onSetUpError: recordError,
		extraLokiOptions: { autosave: false },
		_testLokiAdapter: canStore ? new ClosingPageStorage(schema.version, onUnreadable) : undefined
	});
	// Indexes aren't stored. This work waits for the database to open and runs before anybody else's.
	withLoki(adapter, loki => {
		for (const collection of loki.collections) collection.ensureAllIndexes(true);
		// The later version has to find out that it isn't the last one any more that has written here.
		const values = loki.getCollection('local_storage');
		if (loki.persistenceAdapter?.isFromLater) values.update(values.by('key', SCHEMA_VERSION));
	});
	// The servers database is opened first and has to be saved last: it says up to when the others are complete.
	adapters.unshift(adapter);
	return adapter;
}

function withLoki(adapter: LokiJSAdapter, work: (loki: Loki) => void): void {
	adapter.unsafeExecute({ loki: work }, () => {});
}

/** A new database holds nothing but the number of its schema. */
const isEmpty = ({ collections }: Loki) => collections.reduce((count, { data }) => count + data.length, 0) <= 1;

/** Rejects when something couldn't be stored. */
let lastSave: Promise<unknown> = Promise.resolve();

function saveChanges(): void {
	const saves = adapters.map(
		adapter =>
			new Promise<void>((resolve, reject) => {
				withLoki(adapter, loki => {
					const { isStored, isLost } = loki.persistenceAdapter;
					if (!(loki.autosaveDirty() || isLost) || (!isStored && isEmpty(loki))) return resolve();
					loki.saveDatabaseInternal(error => {
						reportOnce(error);
						if (error) reject(error);
						else resolve();
					});
				});
			})
	);
	// One that is still under way may hold changes that this one therefore leaves out.
	lastSave = Promise.all([lastSave.catch(() => {}), ...saves]);
	lastSave.catch(() => {});
}

let nextSave: Promise<unknown> | undefined;

/** Resolves once all that has been written until now outlives the page, which takes a moment. Rejects when it can't be. */
export async function untilStored(): Promise<void> {
	if (!canStore) return;
	nextSave ??= new Promise(resolve => setTimeout(resolve, SAVE_INTERVAL)).then(() => {
		nextSave = undefined;
		saveChanges();
		return lastSave;
	});
	await nextSave;
}

// What couldn't be saved is tried again each time, so a full disk would fill the reports as well.
let hasReported = false;
function reportOnce(error?: Error): void {
	if (error && !hasReported) recordError(error);
	hasReported = Boolean(error);
}

if (canStore) {
	setInterval(saveChanges, SAVE_INTERVAL);
	// The last moments in which a page is sure to run.
	window.addEventListener('pagehide', saveChanges);
	document.addEventListener('visibilitychange', () => {
		if (document.visibilityState === 'hidden') saveChanges();
	});
}
