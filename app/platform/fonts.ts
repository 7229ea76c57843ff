import { loadAsync } from 'expo-font';
import type { TextStyle } from 'react-native';
import type { FontFile } from './fontTypes';

export type { FontFile } from './fontTypes';

/**
 * Resolves when the faces of the family are there, as a built app has them from its start: the system takes slanted faces
 * only from the build, and by their files' names.
 */
export const loadFamily = (family: string, files: readonly FontFile[]): Promise<void> =>
	loadAsync(Object.fromEntries(files.map(({ file, weight }) => [nameOf(family, weight), file])));

/** Devices know each face by a name of its own; with a weight beside it they would embolden it once more. */
export const faceOf = (family: string, weight: FontFile['weight']): TextStyle => ({
	fontFamily: nameOf(family, weight)
});

const nameOf = (family: string, weight: string) => `${family}-${weight}`;
