/*
 * Reads the width of a view's DOM element, 0 for null.
 */
import type { View } from 'react-native';

export const widthOf = (view: View | null): number => (view as unknown as HTMLElement | null)?.offsetWidth ?? 0;
