/**
 * What the app keeps outside its databases: the login of each workspace, certificates and keys, and how this device is
 * set up. There is one store for all workspaces; what belongs to one carries its address in the key.
 */
import { openKeyValueStore } from '@/platform/storage/secureKeyValue';

export const initializeStorage = openKeyValueStore();

/** Getters never fail: what can't be read counts as absent. Writing lets a failure reach the caller. */
const UserPreferences = {
	getString: (key: string): string | null => read(() => initializeStorage.getString(key)) || null,

	setString: (key: string, value: string): void => initializeStorage.set(key, value),

	/** Screens write booleans as JSON text, services write them as they are. */
	getBool: (key: string): boolean | null =>
		read(() => {
			const text = initializeStorage.getString(key);
			if (!text) return initializeStorage.getBoolean(key);
			const value = tryParseJson(text);
			return typeof value === 'boolean' ? value : null;
		}),

	setBool: (key: string, value: boolean): void => initializeStorage.set(key, value),

	/** The value has the type with which the app has written it. */
	getMap: <Value = unknown>(key: string): Value | null =>
		read(() => tryParseJson(initializeStorage.getString(key) ?? '') as Value | undefined),

	setMap: (key: string, value: object): void => initializeStorage.set(key, JSON.stringify(value)),

	getNumber: (key: string): number | null => read(() => initializeStorage.getNumber(key)),

	setNumber: (key: string, value: number): void => initializeStorage.set(key, value),

	removeItem: (key: string): void => initializeStorage.remove(key),

	getAllKeys: (): string[] => initializeStorage.getAllKeys(),

	contains: (key: string): boolean => initializeStorage.contains(key),

	clearAll: (): void => initializeStorage.clearAll(),

	tryParseJson
};

export default UserPreferences;

function read<Value>(get: () => Value | null | undefined): Value | null {
	try {
		return get() ?? null;
	} catch {
		return null;
	}
}

function tryParseJson(text: string): unknown {
	try {
		return JSON.parse(text);
	} catch {
		return undefined;
	}
}
