/*
 * Gives the window's size, font scale and pixel density as React Native reports them:
 * `getWindowMetrics` reads them once, `useWindowMetrics` renders its component again when they
 * change. Both build a new object for each call, so compare fields, not objects.
 */
import { Dimensions, PixelRatio, StyleSheet, useWindowDimensions } from 'react-native';

interface WindowMetrics {
	width: number;
	height: number;
	fontScale: number;
}

export const hairlineWidth = StyleSheet.hairlineWidth;

export function getWindowMetrics(): WindowMetrics {
	const { width, height, fontScale } = Dimensions.get('window');
	return { width, height, fontScale };
}

export function useWindowMetrics(): WindowMetrics {
	const { width, height, fontScale } = useWindowDimensions();
	return { width, height, fontScale };
}

export function roundToPixel(layoutSize: number): number {
	return PixelRatio.roundToNearestPixel(layoutSize);
}

/** Device pixels for each unit of the layout. */
export function pixelDensity(): number {
	return PixelRatio.get();
}
