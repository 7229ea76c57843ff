import { createEncryptedStore } from './secureKeyValueEncrypted.web';
import { createMemoryStore } from './secureKeyValueMemory';
import { loadStoreSecret } from './secureKeyValueSecret.web';
import type { KeyValueStore } from './secureKeyValueTypes';

export type { KeyValueStore } from './secureKeyValueTypes';

let store: KeyValueStore | undefined;
let unlocking: Promise<void> | undefined;

/** Browsers hand out keys only after a while. The store is opened once this has ended, and answers at once from then on. */
export function unlockKeyValueStore(): Promise<void> {
	unlocking ??= unlock();
	return unlocking;
}

/** Without an unlocked store, as in most tests, entries last as long as the page. */
export function openKeyValueStore(): KeyValueStore {
	store ??= createMemoryStore();
	return store;
}

async function unlock(): Promise<void> {
	if (store) {
		console.warn('The key-value store was opened before it was unlocked: it stays in memory.');
		return;
	}
	try {
		store = createEncryptedStore(await loadStoreSecret());
	} catch (error) {
		// The reason may pass, so the stored secret and the entries stay as they are.
		console.warn('The key-value store stays in memory:', error);
	}
}
