/*
 * Checks that an icon's font size and line height follow the limited font scale from the layout
 * context, and that `hasIcon` accepts exact glyph names only.
 */
import { render, screen } from '@testing-library/react';
import { type ResponsiveLayout, ResponsiveLayoutContext } from '@/theme/responsiveLayout';
import { CustomIcon, hasIcon } from '.';

// 24 times 0.85 is 20.4; the comparison is approximate because of floating point.
test.each([
	[1, 24],
	[0.85, 20.4],
	[1.3, 31.2]
])('an icon grows with the limited font scale %d', (fontScaleLimited, size) => {
	render(
		<ResponsiveLayoutContext.Provider value={{ fontScaleLimited } as ResponsiveLayout}>
			<CustomIcon name='star' size={24} testID='icon' />
		</ResponsiveLayoutContext.Provider>
	);
	const { style, textContent } = screen.getByTestId('icon');
	expect(Number.parseFloat(style.fontSize)).toBeCloseTo(size);
	expect(style.lineHeight).toBe(style.fontSize);
	expect(textContent).toMatch(/^[\uE900-\uF8FF]$/);
});

// `Mic` fails by its case, and `toString` because a `Map` lookup finds no inherited names.
test('only the names of the font itself count as icons', () => {
	expect(['status-online', 'mic', 'Mic', '', 'toString', 'status-loading'].filter(hasIcon)).toEqual([
		'status-online',
		'mic'
	]);
});
