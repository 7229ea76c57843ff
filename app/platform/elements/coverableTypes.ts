/*
 * Props of a wrapper that is told whether its children are covered.
 */
import type { ReactNode } from 'react';

export interface CoverableProps {
	readonly isCovered: boolean;
	readonly children: ReactNode;
}
