/**
 * Types the part of LokiJS's IndexedDB adapter that the two `ClosingPageStorage` classes override
 * or call, since an override is checked against its base class.
 */
declare module 'lokijs/src/incremental-indexeddb-adapter' {
	export interface LokiDatabase {
		collections: {
			name: string;
			/** Gives the rows as they were stored. */
			getData?: () => { key: string; value: string }[];
			binaryIndices: Record<string, { name: string; dirty: boolean; values: number[] }>;
		}[];
	}

	/** The parts that our own way of saving needs. */
	export default class IncrementalIndexedDBAdapter {
		chunkSize: number;
		/**
		 * Null while no database is open: `saveDatabase` looks at it before it starts a
		 * transaction, and gets by without one.
		 */
		idb: IDBDatabase | null;
		deleteDatabase(name: string, done: (result: { success: boolean }) => void): void;
		loadDatabase(name: string, done: (database: unknown) => void): void;
		saveDatabase(name: string, copyDatabase: () => LokiDatabase, done: (error?: unknown) => void): void;
		_initializeIDB(name: string, onError: (error: unknown) => void, onSuccess: () => void): void;
		_putInChunks(store: IDBObjectStore, database: LokiDatabase, onlyChanges: boolean, lastChunks: object): void;
	}
}
