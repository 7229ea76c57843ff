/**
 * Texts of a page have sizes in pixels, which the browser's own text size leaves alone. Readers make a page larger as a
 * whole, and that shrinks the window. So the font scale is 1, except in tests.
 */
import { useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
import { getTestDouble } from '../testDoubles';

interface WindowMetrics {
	width: number;
	height: number;
	fontScale: number;
}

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
	return getTestDouble<WindowMetrics>('windowMetrics')?.fontScale ?? 1;
}
