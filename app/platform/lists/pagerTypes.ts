import type { ReactElement, Ref } from 'react';

export interface PagerHandle {
	show(index: number): void;
}

export interface PagerProps {
	ref?: Ref<PagerHandle>;
	/** Each needs a key. */
	pages: readonly ReactElement[];
	/** Of the page in sight. */
	index: number;
	/** The user has swiped to another page. */
	onIndexChange(index: number): void;
}
