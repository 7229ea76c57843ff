/**
 * What the app keeps outside its databases: the login of each workspace, certificates and keys, and how this device is
 * set up. There is one store for all workspaces; what belongs to one carries its address in the key.
 */
import type { GenericSchema } from 'valibot';
import { type Checked, check } from '@/lib/schema';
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

	/** An earlier version of the app may have written something else than this one does. */
	getMap: <Schema extends GenericSchema>(key: string, schema: Schema): Checked<Schema> | null =>
		read(() => {
			const text = initializeStorage.getString(key);
			return text ? check(schema, tryParseJson(text), `Stored ${key}`) : null;
		}),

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
