import { Activity } from 'react';
import type { DrawnAheadProps } from './drawnAheadTypes';

/** Content that is ready before it is shown, so that it comes into sight at once. Its effects begin when it does. */
export const DrawnAhead = ({ isShown, children }: DrawnAheadProps) => (
	<Activity mode={isShown ? 'visible' : 'hidden'}>{children}</Activity>
);

/** Whether it has come into sight, for what should be up to date by then. */
export const useIsInSight = () => true;
