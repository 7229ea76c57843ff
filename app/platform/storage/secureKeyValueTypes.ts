/** Entries that nobody else may read: logins, keys, preferences. A value keeps its type, and is read by it. */
export interface KeyValueStore {
	getString(key: string): string | undefined;
	getBoolean(key: string): boolean | undefined;
	getNumber(key: string): number | undefined;
	set(key: string, value: string | boolean | number): void;
	remove(key: string): void;
	getAllKeys(): string[];
	contains(key: string): boolean;
	clearAll(): void;
	/** Told of every entry that is written or removed, in whichever process or tab. Returns its own remover. */
	addOnValueChangedListener(listener: (key: string) => void): () => void;
}
