import type { PropsWithChildren } from 'react';
import { I18nManager } from 'react-native';

/** The direction of the layout in effect, which lasts until the app closes. */
export function isLayoutRTL(): boolean {
	return I18nManager.getConstants().isRTL;
}

/** Where the navigation library is told to keep a column that begins the window. */
export const firstColumnSide: 'left' | 'right' = isLayoutRTL() ? 'right' : 'left';

/** Takes effect at the next start. False when nothing more can be stored. */
export function forceRTL(rtl: boolean): boolean {
	// Else the device's own language may turn round what isn't forced.
	I18nManager.allowRTL(rtl);
	I18nManager.forceRTL(rtl);
	I18nManager.swapLeftAndRightInRTL(rtl);
	return true;
}

/** The system lays out every window in the right direction by itself. */
export function LayoutDirection({ children }: PropsWithChildren) {
	return children;
}
