import type { KeyboardEvent } from 'react';

/**
 * Props for a view whose parts are reached by the arrow keys, `columns` in each row. One of the parts has the tab index 0
 * and is the way in; the others have -1.
 */
export const movesByArrowKeys = (columns: number): object => ({
	onKeyDown(event: KeyboardEvent<HTMLElement>) {
		const { key, currentTarget: view } = event;
		const step = stepOf(key, getComputedStyle(view).direction === 'rtl' ? -1 : 1, columns);
		const parts = [...view.querySelectorAll<HTMLElement>('[tabindex]')];
		const place = parts.indexOf(event.target as HTMLElement);
		if (!step || place < 0) return;
		event.preventDefault();
		parts[Math.min(Math.max(place + step, 0), parts.length - 1)]?.focus();
	}
});

function stepOf(key: string, onwards: 1 | -1, columns: number): number {
	if (key === 'ArrowRight') return onwards;
	if (key === 'ArrowLeft') return -onwards;
	if (key === 'ArrowDown' && columns > 1) return columns;
	if (key === 'ArrowUp' && columns > 1) return -columns;
	return 0;
}
