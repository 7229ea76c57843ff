import type { ReactNode } from 'react';
import type { SharedValue } from 'react-native-reanimated';

export interface SlidRow {
	/** It was left out of its place. */
	isOpen(): boolean;
	close(): void;
}

/** Offsets and distances count to the right, whichever way the page is read. */
export interface SlidingRowProps {
	enabled: boolean;
	/** The farthest that the row goes. */
	limit: number;
	/** The row has been let go so far from where it rested. Tells at which offset it stays. Give always the same function. */
	onRelease: (rest: number, distance: number) => number;
	/** What comes to light behind the row. Most rows are never moved, so they do without. */
	behind: (offset: SharedValue<number>, row: SlidRow) => ReactNode;
	children: (row: SlidRow) => ReactNode;
}
