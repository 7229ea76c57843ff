/** For rows of a list that are one button to a screen reader and hold further buttons. */
import type { MouseEvent, PointerEvent } from 'react';
import type { AccessibilityActionInfo, AccessibilityRole, GestureResponderEvent } from 'react-native';
import { forgetLastPress } from './input/firstMoment';

/**
 * The plain role would make the row a `<button>` element, which may hold no other. Browsers take the first role of a
 * list that they know.
 */
export const rowButtonRole = 'button group' as AccessibilityRole;

/** The row under the pointer as it went down, and what the menu does there. */
let pressed: { readonly target: EventTarget; readonly open: () => void } | undefined;
/** What the pointer went down on, also where there is no menu; nothing for the menu key. */
let pressedOn: EventTarget | null = null;
// Captured, so before the rows hear of it.
for (const type of ['pointerdown', 'click', 'keydown'])
	addEventListener(
		type,
		({ target }) => {
			pressed = undefined;
			pressedOn = type === 'pointerdown' ? target : null;
		},
		true
	);

/**
 * Browsers know no such actions. The first one is there for the menu key and the right mouse button, which both ask for a
 * context menu. The browser asks the row that is under the pointer by then: it may be another one, as the press takes the
 * focus from the composer, which shrinks.
 */
export function rowActions(actions: AccessibilityActionInfo[] | undefined, onAction: (name: string) => void): object {
	const [action] = actions ?? [];
	if (!action) return {};
	const open = () => onAction(action.name);
	return {
		onPointerDown({ target }: PointerEvent) {
			pressed ??= { target, open };
		},
		onContextMenu(event: MouseEvent) {
			const row = pressed ?? { target: event.target, open };
			const isOther = !pressed && pressedOn instanceof Node && !event.currentTarget.contains(pressedOn);
			if (isOther || event.defaultPrevented || event.shiftKey || needsBrowserMenu(row.target)) return;
			event.preventDefault();
			forgetLastPress();
			row.open();
		}
	};
}

/** For a link and for selected text. Whoever holds the Shift key gets it everywhere. */
function needsBrowserMenu(target: EventTarget): boolean {
	// On some systems the right button itself selects the word under it.
	const isTextSelected = /\S\s+\S/.test(getSelection()?.toString() ?? '');
	return isTextSelected || (target instanceof Element && !!target.closest('a[href]'));
}

/** The row whose content shows beside the list. */
export const shownBeside = (isShown: boolean): object => ({ 'aria-current': isShown || undefined });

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
