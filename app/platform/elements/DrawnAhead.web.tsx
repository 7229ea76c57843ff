import { createContext, useContext, useDeferredValue } from 'react';
import { Box } from './Box';
import type { DrawnAheadProps } from './drawnAheadTypes';

const InSight = createContext(true);

/**
 * An activity that is hidden has no layout in a browser, and giving it one takes longer than all else when it is shown.
 * Here the content has its place and its size, and only can't be seen: whatever is around it has to clip it.
 */
export function DrawnAhead({ isShown, height, children }: DrawnAheadProps) {
	const hasTime = useDeferredValue(true, false);
	return (
		<Box style={isShown ? fill : [{ height }, unseen]}>
			<InSight value={isShown}>{(isShown || hasTime) && children}</InSight>
		</Box>
	);
}

export const useIsInSight = () => useContext(InSight);

const fill = { flex: 1 };

/** React Native knows no such style. It also keeps keys and screen readers out. */
const unseen: object = { visibility: 'hidden' };
