import IncrementalIndexedDBAdapter, { type LokiDatabase } from 'lokijs/src/incremental-indexeddb-adapter';
import { tellWhenGone } from './pageDatabase.web';

/** Under which the library stores the number of the schema. */
export const SCHEMA_VERSION = '_loki_schema_version';

/**
 * Stores a database in IndexedDB so that even a page that is closing gets its last changes through. Such a page can still
 * hand over values, but doesn't live to see an answer, and of a large value the browser only takes a reference that it
 * reads later.
 */
export class ClosingPageStorage extends IncrementalIndexedDBAdapter {
	/**
	 * Rows that are stored as one value, few enough to stay below 64 KB as a rule. Never change it: the rows of a stored
	 * database would be sought in the wrong places.
	 */
	override chunkSize = 25;

	/**
	 * False from a deletion until there is something to store. The library would open the database again at once, and its
	 * name alone tells which workspace somebody has left.
	 */
	isStored = true;

	/** The browser has deleted what was stored, and the page still holds all of it. */
	isLost = false;

	/** A later version of the app has stored the database. */
	isFromLater = false;

	#creation?: Promise<void>;

	/** `onUnreadable` hears that a damaged database has given way to an empty one. */
	constructor(
		private readonly schemaVersion: number,
		private readonly onUnreadable: () => void
	) {
		super();
	}

	override deleteDatabase(name: string, done: (result: { success: boolean }) => void): void {
		super.deleteDatabase(name, result => {
			if (result.success) this.isStored = false;
			done(result);
		});
	}

	override loadDatabase(name: string, done: (database: unknown) => void): void {
		// One damaged value is enough. Nothing that is stored then can be relied on, and the library starts anew without it.
		const check = (database: unknown) => {
			const isReadable = database === null || Array.isArray((database as Partial<LokiDatabase>).collections);
			// One that can't even be opened may be whole, and there the next time.
			if (!isReadable && this.idb) this.onUnreadable();
			if (isReadable && database) this.#takeAsOwn(database as LokiDatabase);
			done(isReadable ? database : null);
		};
		if (this.isStored) super.loadDatabase(name, check);
		else done(null);
	}

	/**
	 * An earlier version of the app may come back, on the server or in a tab that has waited since before the update. The
	 * library would empty the database for it. But more tables and columns do no harm, and the later version adds them anew.
	 */
	#takeAsOwn({ collections }: LokiDatabase): void {
		const values = collections.find(({ name }) => name === 'local_storage');
		const read = values?.getData;
		if (!values || !read) return;
		values.getData = () => {
			const rows = read();
			const version = rows.find(({ key }) => key === SCHEMA_VERSION);
			if (version && Number(version.value) > this.schemaVersion) {
				version.value = String(this.schemaVersion);
				this.isFromLater = true;
			}
			return rows;
		};
	}

	override _initializeIDB(name: string, onError: (error: unknown) => void, onSuccess: () => void): void {
		super._initializeIDB(name, onError, () => {
			const { idb } = this;
			if (idb) {
				tellWhenGone(idb, () => {
					if (this.idb !== idb) return;
					this.idb = null;
					this.isLost = true;
					this.isStored = false;
				});
			}
			onSuccess();
		});
	}

	#create(name: string): Promise<void> {
		this.#creation ??= new Promise<void>((resolve, reject) => this._initializeIDB(name, reject, resolve))
			.then(() => {
				this.isStored = true;
			})
			.finally(() => {
				this.#creation = undefined;
			});
		return this.#creation;
	}

	/**
	 * The library first reads what another tab may have stored meanwhile. Only one tab works at a time, so that can be
	 * left out.
	 */
	override saveDatabase(name: string, copyDatabase: () => LokiDatabase, done: (error?: unknown) => void): void {
		if (!this.idb) {
			if (this.isStored) done(new Error('The database is closed'));
			else this.#create(name).then(() => this.saveDatabase(name, copyDatabase, done), done);
			return;
		}
		askToStay();
		const transaction = this.idb.transaction(['LokiIncrementalData'], 'readwrite');
		const { isLost } = this;
		transaction.oncomplete = () => {
			if (isLost) this.isLost = false;
			done();
		};
		transaction.onabort = () => done(transaction.error);
		const table = transaction.objectStore('LokiIncrementalData');
		this._putInChunks(table, withoutIndexes(copyDatabase()), !isLost, {});
		transaction.commit();
	}
}

let isAsked = false;

/** A browser that is short of room deletes all of a site at once, unless the site has asked it not to. */
function askToStay(): void {
	if (!isAsked) navigator.storage?.persist?.().catch(() => {});
	isAsked = true;
}

/** An index has an entry for each row, so it would be a large value. Opening the database builds it anew. */
function withoutIndexes(database: LokiDatabase): LokiDatabase {
	for (const collection of database.collections) {
		const names = Object.keys(collection.binaryIndices);
		collection.binaryIndices = Object.fromEntries(names.map(name => [name, { name, dirty: true, values: [] }]));
	}
	return database;
}
