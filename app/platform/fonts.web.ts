import { Asset } from 'expo-asset';
import type { TextStyle } from 'react-native';
import type { FontFile } from './fontTypes';

export type { FontFile } from './fontTypes';

/**
 * Without it some systems take emoji from a text font that has them in black and white. Digits stay outside: emoji fonts
 * have those, too.
 */
const emojiFace = () =>
	new FontFace('Emoji', 'local("Noto Color Emoji"), local("Apple Color Emoji"), local("Segoe UI Emoji")', {
		unicodeRange:
			'U+200D, U+20E3, U+231A-231B, U+23E9-23F3, U+2600-27BF, U+2B1B-2B55, U+FE0F, U+1F000-1FAFF, U+E0020-E007F'
	});

/** Resolves when the faces of the family are there. Texts show in the system's font until then. */
export async function loadFamily(family: string, files: readonly FontFile[]): Promise<void> {
	const faces = files.map(
		({ file, weight }) => new FontFace(family, `url("${Asset.fromModule(file).uri}")`, { weight, display: 'swap' })
	);
	const emoji = emojiFace();
	for (const face of [emoji, ...faces]) document.fonts.add(face);
	// Loaded only with the first emoji in sight, it would change how wide that text is, and with it where its lines end.
	emoji.load().catch(() => {});
	await Promise.all(faces.map(face => face.load()));
}

/** The weight holds for every script, also for those that the family lacks. */
export const faceOf = (family: string, weight: FontFile['weight']): TextStyle => ({
	fontFamily: `${family}, Emoji, system-ui, sans-serif`,
	fontWeight: weight
});
