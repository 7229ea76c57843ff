import { getItem, setItem } from 'expo-secure-store';
import { createMMKV, deleteMMKV, existsMMKV } from 'react-native-mmkv';
import { randomBytes } from '../random';
import { createMemoryStore } from './secureKeyValueMemory';
import type { KeyValueStore } from './secureKeyValueTypes';

export type { KeyValueStore } from './secureKeyValueTypes';

const STORE_ID = 'default';
const ENCRYPTION_KEY = 'keyValueStoreKey';

let store: KeyValueStore | undefined;

/** Devices have nothing to wait for: their secure storage answers at once. */
export async function unlockKeyValueStore(): Promise<void> {}

export function openKeyValueStore(): KeyValueStore {
	store ??= openStore();
	return store;
}

function openStore(): KeyValueStore {
	try {
		return openEncryptedStore(getItem(ENCRYPTION_KEY) || startAnew());
	} catch (error) {
		// The secure storage may answer again next time, so its key and the encrypted file stay as they are.
		console.warn(`The key-value store "${STORE_ID}" stays in memory:`, error);
		return createMemoryStore();
	}
}

/** Without its key, which is gone for good when the secure storage has none, an old file can only be misread. */
function startAnew(): string {
	const key = makeEncryptionKey();
	setItem(ENCRYPTION_KEY, key);
	if (existsMMKV(STORE_ID)) deleteMMKV(STORE_ID);
	return key;
}

/** The library takes 32 bytes of text: 32 characters out of 64, or 192 random bits. */
function makeEncryptionKey(): string {
	const alphabet = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_';
	return Array.from(randomBytes(32), byte => alphabet.charAt(byte % 64)).join('');
}

function openEncryptedStore(encryptionKey: string): KeyValueStore {
	const entries = createMMKV({ id: STORE_ID, mode: 'multi-process', encryptionKey, encryptionType: 'AES-256' });
	return {
		getString: key => entries.getString(key),
		getBoolean: key => entries.getBoolean(key),
		getNumber: key => entries.getNumber(key),
		set: (key, value) => entries.set(key, value),
		remove: key => void entries.remove(key),
		getAllKeys: () => entries.getAllKeys(),
		contains: key => entries.contains(key),
		clearAll: () => entries.clearAll(),
		addOnValueChangedListener: listener => {
			const registration = entries.addOnValueChangedListener(listener);
			return () => registration.remove();
		}
	};
}
