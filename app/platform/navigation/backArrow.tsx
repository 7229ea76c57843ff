import type { ReactElement } from 'react';
import type { ColorValue } from 'react-native';

/** Draws the arrow of a header's back button. Without it that has the navigation library's picture. */
export const backArrow: ((props: { tintColor?: ColorValue }) => ReactElement) | undefined = undefined;
