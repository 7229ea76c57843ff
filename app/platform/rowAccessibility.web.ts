/** For rows of a list that are one button to a screen reader and hold further buttons. */
import type { MouseEvent } from 'react';
import type { AccessibilityActionInfo, AccessibilityRole, GestureResponderEvent } from 'react-native';

/**
 * The plain role would make the row a `<button>` element, which may hold no other. Browsers take the first role of a
 * list that they know.
 */
export const rowButtonRole = 'button group' as AccessibilityRole;

/**
 * Browsers know no such actions. The first one is there for the menu key and the right mouse button, which both ask for a
 * context menu.
 */
export const rowActions = (
	actions: AccessibilityActionInfo[] | undefined,
	onAction: (name: string) => void
): object => ({
	onContextMenu(event: MouseEvent) {
		const [action] = actions ?? [];
		if (!action || event.defaultPrevented || needsBrowserMenu(event)) return;
		event.preventDefault();
		onAction(action.name);
	}
});

/** For a link, for selected text, and for whoever holds the Shift key. */
function needsBrowserMenu({ target, shiftKey }: MouseEvent): boolean {
	// On some systems the right button itself selects the word under it.
	const isTextSelected = /\S\s+\S/.test(getSelection()?.toString() ?? '');
	return shiftKey || isTextSelected || (target instanceof Element && !!target.closest('a[href]'));
}

/** A press without a pointer. Nobody can press long that way. */
export function isKeyPress(event: GestureResponderEvent): boolean {
	const pressed = (event.nativeEvent ?? event) as unknown as UIEvent;
	return pressed.type === 'keyup' || pressed.detail === 0;
}

/**
 * Has a text spoken as one of the given language. As a property of the view, the language would also turn the layout within
 * it round.
 */
export const spokenIn = (language = ''): object => ({
	ref: (element: HTMLElement | null) => {
		if (element) element.lang = language;
	}
});
