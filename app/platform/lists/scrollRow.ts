import type { ScrollView } from 'react-native';
import { isLayoutRTL } from '../window/layoutDirection';
import type { RowPlace } from './rowPlace';

/** Devices count from the left, also where a row begins at the right. */
export function scrollRowTo(row: ScrollView | null, { start, length, shown }: RowPlace): void {
	row?.scrollTo({ x: Math.max(0, isLayoutRTL() ? length - shown - start : start) });
}

export function scrollRowToEnd(row: ScrollView | null): void {
	if (isLayoutRTL()) row?.scrollTo({ x: 0 });
	else row?.scrollToEnd();
}
