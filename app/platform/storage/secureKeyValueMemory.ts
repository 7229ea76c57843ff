import { sharedMembers, type Value } from './secureKeyValueShared';
import type { KeyValueStore } from './secureKeyValueTypes';

/**
 * A store that ends with the app. It stands in when there is no key to encrypt with: people then sign in again at the
 * next start, which is better than their tokens lying readable on the disk.
 */
export function createMemoryStore(): KeyValueStore {
	const entries = new Map<string, Value>();
	const { members, notify } = sharedMembers(key => entries.get(key));
	return {
		...members,
		set: (key, value) => {
			entries.set(key, value);
			notify(key);
		},
		remove: key => {
			if (entries.delete(key)) notify(key);
		},
		getAllKeys: () => [...entries.keys()],
		clearAll: () => {
			const keys = [...entries.keys()];
			entries.clear();
			keys.forEach(notify);
		}
	};
}
