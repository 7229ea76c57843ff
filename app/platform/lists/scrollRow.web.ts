import type { ScrollView } from 'react-native';
import { isLayoutRTL } from '../window/layoutDirection';
import type { RowPlace } from './rowPlace';

/** A page counts from the row's start: upwards to the right, downwards to the left. */
export function scrollRowTo(row: ScrollView | null, { start }: RowPlace): void {
	row?.scrollTo({ x: isLayoutRTL() ? -start : start });
}

export function scrollRowToEnd(row: ScrollView | null): void {
	const element: unknown = row?.getScrollableNode();
	if (!(element instanceof HTMLElement)) return;
	const { scrollWidth: length, clientWidth: shown } = element;
	scrollRowTo(row, { start: length - shown, length, shown });
}
