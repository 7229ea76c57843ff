import { FontDisplay, loadAsync } from 'expo-font';
import log from '@/lib/log';
import { type FontFile, loadFamily } from '@/platform/fonts';

export const TEXT_FAMILY = 'Inter';

/**
 * The text faces. Their files hold Latin, Greek and Cyrillic; the system draws what they lack. Digits of equal width leave
 * all other signs as they are, which the family's own files don't.
 */
const FACES: readonly FontFile[] = [
	{ weight: '400', file: require('./fonts/Inter-400.ttf') },
	{ weight: '500', file: require('./fonts/Inter-500.ttf') },
	{ weight: '600', file: require('./fonts/Inter-600.ttf') },
	{ weight: '700', file: require('./fonts/Inter-700.ttf') }
];

/**
 * Texts show in the system's font until theirs is there, and keep it should loading fail. Icons show nothing
 * meanwhile, as no other font has their glyphs.
 */
export async function loadFonts(): Promise<void> {
	const icons = { uri: require('./fonts/custom.ttf'), display: FontDisplay.BLOCK };
	await Promise.all([loadFamily(TEXT_FAMILY, FACES).catch(log), loadAsync({ custom: icons }).catch(log)]);
}
