import type { ResponsiveLayout } from '@/theme/responsiveLayout';
import { BASE_ROW_HEIGHT, BASE_ROW_HEIGHT_CONDENSED } from '@/theme/sizes';

/** A layout that doesn't follow the window, for `ResponsiveLayoutContext`. */
export const fixedLayout = (fontScale: number, width: number, height: number): ResponsiveLayout => ({
	fontScale,
	fontScaleLimited: fontScale,
	isLargeFontScale: fontScale > 1,
	rowHeight: BASE_ROW_HEIGHT * fontScale,
	rowHeightCondensed: BASE_ROW_HEIGHT_CONDENSED * fontScale,
	width,
	height
});
