import type { KeyValueStore } from './secureKeyValueTypes';

/**
 * A store that ends with the app. It stands in when there is no key to encrypt with: people then sign in again at the
 * next start, which is better than their tokens lying readable on the disk.
 */
export function createMemoryStore(): KeyValueStore {
	const entries = new Map<string, string | boolean | number>();
	const listeners = new Set<(key: string) => void>();
	const notify = (key: string) => {
		for (const listener of [...listeners]) listener(key);
	};

	return {
		getString: key => {
			const value = entries.get(key);
			return typeof value === 'string' ? value : undefined;
		},
		getBoolean: key => {
			const value = entries.get(key);
			return typeof value === 'boolean' ? value : undefined;
		},
		getNumber: key => {
			const value = entries.get(key);
			return typeof value === 'number' ? value : undefined;
		},
		set: (key, value) => {
			entries.set(key, value);
			notify(key);
		},
		remove: key => {
			if (entries.delete(key)) notify(key);
		},
		getAllKeys: () => [...entries.keys()],
		contains: key => entries.has(key),
		clearAll: () => {
			const keys = [...entries.keys()];
			entries.clear();
			keys.forEach(notify);
		},
		addOnValueChangedListener: listener => {
			listeners.add(listener);
			return () => void listeners.delete(listener);
		}
	};
}
