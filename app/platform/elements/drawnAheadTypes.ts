import type { ReactNode } from 'react';

export interface DrawnAheadProps {
	isShown: boolean;
	/** Of the content, once it is shown. */
	height: number;
	children: ReactNode;
}
