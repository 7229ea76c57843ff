import { isKeyboardInUse } from './externalKeyboard';

/**
 * Browsers ring whatever takes the focus over from a text field. Somebody who has just pressed elsewhere needs no ring until
 * they reach for the keyboard.
 */
export function focusQuietly(element: HTMLElement): void {
	element.focus({ preventScroll: true });
	// A field shows by it where the text goes.
	if (isKeyboardInUse() || element.matches('input, textarea')) return;
	element.style.outline = 'none';
	const showRing = () => {
		element.style.removeProperty('outline');
		window.removeEventListener('keydown', showRing, true);
	};
	element.addEventListener('blur', showRing, { once: true });
	window.addEventListener('keydown', showRing, true);
}
