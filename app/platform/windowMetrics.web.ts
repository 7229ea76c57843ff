/**
 * The font scale of a page is the text size that the reader has set in the browser: the root font size
 * against the 16 pixels that every browser starts from.
 */
import { useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
import { getTestDouble } from './testDoubles';

interface WindowMetrics {
	width: number;
	height: number;
	fontScale: number;
}

const USUAL_ROOT_FONT_SIZE = 16;

// Browsers may round thinner lines away.
export const hairlineWidth = StyleSheet.hairlineWidth;

let latest: WindowMetrics = { width: 0, height: 0, fontScale: 1 };

/** The same object as long as nothing has changed. */
export function getWindowMetrics(): WindowMetrics {
	const { innerWidth: width, innerHeight: height } = window;
	const fontScale = getFontScale();
	if (width !== latest.width || height !== latest.height || fontScale !== latest.fontScale)
		latest = { width, height, fontScale };
	return latest;
}

export function useWindowMetrics(): WindowMetrics {
	return useSyncExternalStore(onResize, getWindowMetrics);
}

export function roundToPixel(layoutSize: number): number {
	const density = pixelDensity();
	return Math.round(layoutSize * density) / density;
}

/** Device pixels for each unit of the layout. */
export function pixelDensity(): number {
	return window.devicePixelRatio || 1;
}

function onResize(listener: () => void): () => void {
	window.addEventListener('resize', listener);
	return () => window.removeEventListener('resize', listener);
}

function getFontScale(): number {
	const set = getTestDouble<WindowMetrics>('windowMetrics')?.fontScale;
	if (set) return set;
	const rootFontSize = Number.parseFloat(window.getComputedStyle(document.documentElement).fontSize);
	return rootFontSize > 0 ? rootFontSize / USUAL_ROOT_FONT_SIZE : 1;
}
