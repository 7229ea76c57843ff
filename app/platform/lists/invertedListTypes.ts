import type { ReactElement, Ref } from 'react';

/** Whoever is no farther from the newest end than that, in points, is still there: a touch leaves it easily. */
export const AT_NEWEST = 60;

export interface InvertedListHandle {
	scrollToNewest(): void;
	/** Brings a row to the middle of the list, or no farther than into sight. */
	scrollToRow(id: string, place?: 'center' | 'nearest'): void;
}

export interface InvertedListProps<Row extends { readonly id: string }> {
	ref?: Ref<InvertedListHandle>;
	/** The newest first; it stands at the bottom. */
	rows: readonly Row[];
	/** The row that comes before the oldest of them, if there is one; it isn't shown. */
	before?: Row;
	/** Gets the next older row too. Rows are drawn again when one of the two, or this function, is another one. */
	renderRow: (row: Row, older?: Row) => ReactElement;
	/** No more than the row's height will be. The first picture of a list holds the rows that fill the window by it. */
	leastHeightOf: (row: Row) => number;
	/**
	 * Whoever is at the newest end sees new rows at once. False while newer rows exist that aren't in the list: the reader
	 * then stays where they are.
	 */
	followsNewest: boolean;
	/** False while the rows are replaced by others, so that the list doesn't look for the old ones. */
	keepsPosition: boolean;
	/** The end of the list is near, and more rows may follow there. Called once for each end. */
	onOldestReached: () => void;
	onNewestReached: () => void;
	/** How far the newest end is away, whenever that changes. */
	onScroll: (distance: number) => void;
	/** A screen reader passes the list over. */
	isHidden?: boolean;
	/** By this id the list finds the element to which the keyboard's focus goes after it. */
	exitFocusId: string;
	accessibilityLabel?: string;
	testID?: string;
}
