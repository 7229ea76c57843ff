import { useCallback } from 'react';
import { DisplayMode } from '@/store/enums';
import { useAppSelector } from '@/store/useAppSelector';
import { useResponsiveLayout } from '@/theme/responsiveLayout';

/** That of all rooms' rows, so that none has to be measured. */
export function useRowHeight(): number {
	const isCondensed = useAppSelector(state => state.sortPreferences.displayMode === DisplayMode.Condensed);
	const { rowHeight, rowHeightCondensed } = useResponsiveLayout();
	return isCondensed ? rowHeightCondensed : rowHeight;
}

/** For a list of nothing else. */
export function useGetItemLayout() {
	const length = useRowHeight();
	return useCallback((_: unknown, index: number) => ({ index, length, offset: index * length }), [length]);
}
