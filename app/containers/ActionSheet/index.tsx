import type { ReactNode } from 'react';

/** Holds the sheet of actions that rises from the bottom. Switched off: it shows the app alone. */
export function ActionSheetProvider({ children }: { children: ReactNode }) {
	return children;
}
