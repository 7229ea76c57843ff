import IncrementalIndexedDBAdapter, { type LokiDatabase } from 'lokijs/src/incremental-indexeddb-adapter';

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
	 * The library first reads what another tab may have stored meanwhile. Only one tab works at a time, so that can be
	 * left out.
	 */
	override saveDatabase(_name: string, copyDatabase: () => LokiDatabase, done: (error?: unknown) => void): void {
		if (!this.idb) {
			done(new Error('The database is closed'));
			return;
		}
		const transaction = this.idb.transaction(['LokiIncrementalData'], 'readwrite');
		transaction.oncomplete = () => done();
		transaction.onabort = () => done(transaction.error);
		this._putInChunks(transaction.objectStore('LokiIncrementalData'), withoutIndexes(copyDatabase()), true);
		transaction.commit();
	}
}

/** An index has an entry for each row, so it would be a large value. Opening the database builds it anew. */
function withoutIndexes(database: LokiDatabase): LokiDatabase {
	for (const collection of database.collections) {
		const names = Object.keys(collection.binaryIndices);
		collection.binaryIndices = Object.fromEntries(names.map(name => [name, { name, dirty: true, values: [] }]));
	}
	return database;
}
