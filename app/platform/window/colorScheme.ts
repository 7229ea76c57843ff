/*
 * Reports the device's scheme, with null for anything but light or dark; listeners get no value
 * and must ask again.
 */
import { Appearance } from 'react-native';

export function getColorScheme(): 'light' | 'dark' | null {
	const scheme = Appearance.getColorScheme();
	return scheme === 'light' || scheme === 'dark' ? scheme : null;
}

export function onColorSchemeChange(listener: () => void): () => void {
	const subscription = Appearance.addChangeListener(() => listener());
	return () => subscription.remove();
}
