/** For rows of a list that are one button to a screen reader and hold further buttons. */
import type { MouseEvent } from 'react';
import type { AccessibilityActionInfo, AccessibilityRole } from 'react-native';
import { isLayoutRTL } from '@/platform/window/layoutDirection';

/**
 * The plain role would make the row a `<button>` element, which may hold no other. Browsers take the first role of a
 * list that they know.
 */
export const rowButtonRole = 'button group' as AccessibilityRole;

const RIGHT_BUTTON = 2;

/**
 * Browsers know no such actions. The first one is there for the menu key, which reaches the row as the request for a
 * context menu; the mouse keeps the browser's own menu.
 */
export const rowActions = (
	actions: AccessibilityActionInfo[] | undefined,
	onAction: (name: string) => void
): object => ({
	onContextMenu(event: MouseEvent) {
		const [action] = actions ?? [];
		const isByKey = event.target === event.currentTarget && event.button !== RIGHT_BUTTON;
		if (!action || !isByKey || event.defaultPrevented) return;
		event.preventDefault();
		onAction(action.name);
	}
});

/** Has a text spoken as one of the given language. */
export const spokenIn = (language: string | undefined): object => ({
	lang: language,
	// By itself the language would also turn the layout round.
	dir: isLayoutRTL() ? 'rtl' : 'ltr'
});
