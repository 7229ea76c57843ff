/*
 * Checks the arithmetic of the sheet's heights: detents for lists and custom content, the reading
 * of snaps, and the growth of rows with the text size.
 */
import { renderHook } from '@testing-library/react';
import { setTestDouble } from '@/platform/testDoubles';
import { normalizeSnapsToDetents, useActionSheetDetents, useActionSheetItemHeight } from './detents';

// Two rows and Cancel make 2 × 48 + 48 + 28 = 172, and 172 / 800 = 0.215. Nine rows are estimated
// at 464.5, below the limit of 480; ten come to 513 and scroll.
test.each([
	['rows and Cancel', { optionsLength: 2, hasCancel: true }, [0.215], false],
	['the longest list that stands still', { optionsLength: 9 }, [0.575], false],
	['one row more scrolls', { optionsLength: 10 }, [0.5, 0.75], true],
	['rows under a header', { optionsLength: 6, headerHeight: 100 }, [0.52], false],
	['Cancel without rows counts nothing', { optionsLength: 0, hasCancel: true }, [0.15], false],
	['measured content', { contentHeight: 300 }, [0.41], false],
	['little content', { contentHeight: 20 }, [0.15], false],
	['much content', { contentHeight: 700 }, [0.75], false],
	['snaps go before everything else', { optionsLength: 30, hasCancel: true, snaps: ['60%'] }, [0.6], false]
])('in a window 800 high: %s', (_, measures, detents, scrollEnabled) => {
	const { result } = renderHook(() =>
		useActionSheetDetents({ windowHeight: 800, itemHeight: 48, contentHeight: 0, ...measures })
	);
	expect(result.current).toEqual({ detents, scrollEnabled, maxHeight: 600 });
});

test('snaps are fractions or percentages, three at most', () => {
	// The fourth snap is cut off before sorting, so 0.3 is missing although it would be the second
	// smallest.
	expect(normalizeSnapsToDetents([0, 'half', 2, 0.3])).toEqual([0.1, 0.5, 1]);
	// The number 0.05 is kept as a valid fraction, whereas percentages are raised to at least 0.1.
	expect(normalizeSnapsToDetents(['150%', '12.5 %', 0.05])).toEqual([0.05, 0.125, 1]);
	expect(normalizeSnapsToDetents(['50'])).toEqual([0.5]);
});

test('rows grow with the whole text size of the user and end on a device pixel', () => {
	setTestDouble('windowMetrics', { fontScale: 1.3 });
	const density = jest.replaceProperty(window, 'devicePixelRatio', 3);
	// 48 × 1.3 is 62.4, or 187.2 device pixels at density 3, rounded to 187.
	expect(renderHook(useActionSheetItemHeight).result.current).toBeCloseTo(187 / 3);
	density.restore();
	setTestDouble('windowMetrics', undefined);
});
