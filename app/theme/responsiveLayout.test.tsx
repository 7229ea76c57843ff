/*
 * Checks the layout that the provider derives from text size and screen density: the limited
 * scale, the flag for large letters and the row heights, which must fall on whole device pixels.
 */
import { renderHook } from '@testing-library/react';
import { setTestDouble } from '@/platform/testDoubles';
import { ResponsiveLayoutProvider, useResponsiveLayout } from './responsiveLayout';

// At 1.31 and density 3, a row is 75 × 1.31 = 98.25, or 294.75 device pixels, rounded to 295 and
// divided by 3 again. A scale of exactly 1.3 is not yet large. Rows grow with the full scale, even
// where the limited one stops: 2 gives 150.
test.each([
	{ fontScale: 1, density: 1, limited: 1, large: false, row: 75, condensed: 60 },
	{ fontScale: 1.3, density: 2, limited: 1.3, large: false, row: 97.5, condensed: 78 },
	{ fontScale: 1.31, density: 3, limited: 1.3, large: true, row: 295 / 3, condensed: 236 / 3 },
	{ fontScale: 0.85, density: 2, limited: 0.85, large: false, row: 64, condensed: 51 },
	{ fontScale: 2, density: 1, limited: 1.3, large: true, row: 150, condensed: 120 }
])('text size $fontScale on a screen of density $density', ({ fontScale, density, limited, large, row, condensed }) => {
	setTestDouble('windowMetrics', { fontScale });
	window.devicePixelRatio = density;
	const { result } = renderHook(useResponsiveLayout, { wrapper: ResponsiveLayoutProvider });
	expect(result.current).toEqual({
		fontScale,
		width: window.innerWidth,
		height: window.innerHeight,
		fontScaleLimited: limited,
		isLargeFontScale: large,
		rowHeight: row,
		rowHeightCondensed: condensed
	});
});
