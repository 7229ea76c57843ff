import type { PropsWithChildren } from 'react';
import { I18nManager, StyleSheet, View } from 'react-native';

const KEY = 'layoutDirection';

// At the first start nothing has been kept, and the app speaks the browser's language. Of those that it knows, one is
// written from right to left.
const usual = /^ar\b/.test(navigator.language) ? 'rtl' : 'ltr';
const isRTL = (window.localStorage.getItem(KEY) ?? usual) === 'rtl';
document.documentElement.dir = isRTL ? 'rtl' : 'ltr';
// Navigation and gestures ask here; the answer in a page is otherwise always "left to right".
Object.assign(I18nManager, { isRTL, getConstants: () => ({ isRTL, doLeftAndRightSwapInRTL: false }) });

/** The direction of the layout in effect, which lasts until the page is loaded anew. */
export function isLayoutRTL(): boolean {
	return isRTL;
}

/** Where the navigation library is told to keep a column that begins the window. Here the row mirrors itself. */
export const firstColumnSide: 'left' | 'right' = 'left';

/** Takes effect at the next start. False when nothing more can be stored. */
export function forceRTL(rtl: boolean): boolean {
	try {
		window.localStorage.setItem(KEY, rtl ? 'rtl' : 'ltr');
		return true;
	} catch {
		return false;
	}
}

/**
 * Wraps the whole app. The page's own direction turns rows and texts round; styles that speak of start and end
 * follow only the direction of a view above them. Styles that speak of left and right stay as they are.
 */
export function LayoutDirection({ children }: PropsWithChildren) {
	const direction: object = { dir: isRTL ? 'rtl' : 'ltr' };
	return (
		<View {...direction} style={styles.whole}>
			{children}
		</View>
	);
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
