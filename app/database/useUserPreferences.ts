import { useCallback, useMemo, useSyncExternalStore } from 'react';
import UserPreferences, { initializeStorage } from './userPreferences';

type Preference<Value> = readonly [value: Value, setValue: (value: Value | undefined) => void];

/**
 * One entry of the key-value store, as it is now, and how to write it; writing nothing removes it. Texts are stored as
 * they are, everything else as JSON; the default tells which of the two a stored text is.
 */
export function useUserPreferences(key: string): Preference<string | undefined>;
export function useUserPreferences<Value>(key: string, defaultValue: Value): Preference<Value>;
export function useUserPreferences<Value>(key: string, defaultValue?: Value): Preference<Value | undefined> {
	const subscribe = useCallback(
		(onChange: () => void) =>
			initializeStorage.addOnValueChangedListener(changed => {
				if (changed === key) onChange();
			}),
		[key]
	);
	const text = useSyncExternalStore(subscribe, () => initializeStorage.getString(key));

	const isText = defaultValue === undefined || typeof defaultValue === 'string';
	const stored = useMemo(
		() => (text === undefined || isText ? text : UserPreferences.tryParseJson(text)),
		[text, isText]
	);
	const isOfType =
		isText || (typeof stored === typeof defaultValue && Array.isArray(stored) === Array.isArray(defaultValue));
	const value = stored === undefined || !isOfType ? defaultValue : (stored as Value);

	const setValue = useCallback(
		(next: Value | undefined) => {
			if (next === undefined) initializeStorage.remove(key);
			else initializeStorage.set(key, typeof next === 'string' ? next : JSON.stringify(next));
		},
		[key]
	);

	return useMemo(() => [value, setValue], [value, setValue]);
}
