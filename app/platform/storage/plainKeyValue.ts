/** Small values that need no protection, kept across launches. */
import AsyncStorage from '@react-native-async-storage/async-storage';

/**
 * Resolves to null for a key that has no value.
 */
export function getItem(key: string): Promise<string | null> {
	return AsyncStorage.getItem(key);
}

export function setItem(key: string, value: string): Promise<void> {
	return AsyncStorage.setItem(key, value);
}

export function removeItem(key: string): Promise<void> {
	return AsyncStorage.removeItem(key);
}

/**
 * Hands all the keys over in one request, instead of calling `removeItem` for each.
 */
export function removeItems(keys: string[]): Promise<void> {
	return AsyncStorage.multiRemove(keys);
}
