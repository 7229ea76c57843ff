import { createContext, type ReactNode, useContext, useMemo } from 'react';
import { roundToPixel, useWindowMetrics } from '@/platform/window/windowMetrics';
import { BASE_ROW_HEIGHT, BASE_ROW_HEIGHT_CONDENSED, FONT_SCALE_LIMIT, NARROW_WINDOW } from './sizes';

export interface ResponsiveLayout {
	/** The user's text size; 1 is the system's usual one. */
	fontScale: number;
	width: number;
	height: number;
	/** Letters are so large, or the window is so narrow, that a line has no room for a second text. */
	isLargeFontScale: boolean;
	/** For icons and whatever else must not outgrow its place. */
	fontScaleLimited: number;
	/** Lists give every row this height, so that they needn't measure any. */
	rowHeight: number;
	rowHeightCondensed: number;
}

// Empty, as the provider encloses every screen.
export const ResponsiveLayoutContext = createContext({} as ResponsiveLayout);

export const useResponsiveLayout = (): ResponsiveLayout => useContext(ResponsiveLayoutContext);

export function ResponsiveLayoutProvider({ children }: { children: ReactNode }) {
	const { width, height, fontScale } = useWindowMetrics();
	const layout = useMemo(
		() => ({
			fontScale,
			width,
			height,
			isLargeFontScale: fontScale > FONT_SCALE_LIMIT || width < NARROW_WINDOW,
			fontScaleLimited: Math.min(fontScale, FONT_SCALE_LIMIT),
			rowHeight: roundToPixel(BASE_ROW_HEIGHT * fontScale),
			rowHeightCondensed: roundToPixel(BASE_ROW_HEIGHT_CONDENSED * fontScale)
		}),
		[width, height, fontScale]
	);
	return <ResponsiveLayoutContext.Provider value={layout}>{children}</ResponsiveLayoutContext.Provider>;
}
