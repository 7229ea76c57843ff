import { FontDisplay, loadAsync } from 'expo-font';
import log from '@/lib/log';

/** The text faces. Their files hold Latin, Greek and Cyrillic; the system draws what they lack. */
const faces = {
	'Inter-Regular': require('./fonts/Inter-Regular.ttf'),
	'Inter-Medium': require('./fonts/Inter-Medium.ttf'),
	'Inter-SemiBold': require('./fonts/Inter-SemiBold.ttf'),
	'Inter-Bold': require('./fonts/Inter-Bold.ttf')
};

export type FontFace = keyof typeof faces;

/**
 * Texts show in the system's font until theirs is there, and keep it should loading fail. Icons show nothing
 * meanwhile, as no other font has their glyphs.
 */
export async function loadFonts(): Promise<void> {
	const sources = Object.entries(faces).map(([name, uri]) => [name, { uri, display: FontDisplay.SWAP }]);
	const icons = { uri: require('./fonts/custom.ttf'), display: FontDisplay.BLOCK };
	await loadAsync({ ...Object.fromEntries(sources), custom: icons }).catch(log);
}
