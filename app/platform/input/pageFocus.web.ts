/**
 * A page lets the keyboard reach what lies under an overlay. `holdFocus` keeps it inside the overlay. It looks
 * only at the Tab key, so that another overlay on top can hold the focus in its turn.
 */
import { focusQuietly } from './focusQuietly.web';

const FOCUSABLE = 'a[href], button, input, select, textarea, [tabindex]';

/** What `holdFocus` gives the focus back to; to be asked before the overlay or anything else takes the focus. */
export function getFocus(): unknown {
	return document.activeElement;
}

/** Whoever takes the focus unasked takes it from nobody. */
export const isFocusFree = (): boolean => !document.activeElement || document.activeElement === document.body;

/**
 * Moves the focus to `first`, a part of `cover`, unless something in there has it already. The returned function
 * gives it back to `before`, unless it has gone elsewhere meanwhile.
 */
export function lendFocus(cover: unknown, first: unknown, before: unknown): () => void {
	if (!(cover instanceof HTMLElement)) return () => {};
	if (first instanceof HTMLElement && !cover.contains(document.activeElement)) focusQuietly(first);
	return () => {
		if (before instanceof HTMLElement && isFree(cover)) focusQuietly(before);
	};
}

/** The same, and meanwhile the Tab key leads round within `cover`: what lies under it still shows. */
export function holdFocus(cover: unknown, first: unknown, before: unknown): () => void {
	if (!(cover instanceof HTMLElement)) return () => {};
	const giveBack = lendFocus(cover, first, before);

	function keepInside(event: KeyboardEvent): void {
		if (event.key !== 'Tab' || !(cover instanceof HTMLElement) || !isFree(cover)) return;
		// The browser itself keeps the focus in a modal dialog, and nothing below can take it.
		if (document.querySelector('dialog[open]')) return;
		const stops = [...cover.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(isStop);
		const [next, edge] = event.shiftKey ? [stops.at(-1), stops[0]] : [stops[0], stops.at(-1)];
		if (cover.contains(document.activeElement) && document.activeElement !== edge) return;
		event.preventDefault();
		next?.focus();
	}
	document.addEventListener('keydown', keepInside);

	return () => {
		document.removeEventListener('keydown', keepInside);
		giveBack();
	};
}

/** Whether the keyboard and a screen reader reach a part of the page. One that has slid out is still there for them. */
export function setReachable(part: unknown, isReachable: boolean): void {
	if (part instanceof HTMLElement) part.inert = !isReachable;
}

/** Nothing outside the overlay has the focus. */
function isFree(cover: HTMLElement): boolean {
	return isFocusFree() || cover.contains(document.activeElement);
}

/** The screens below the one in front are still there, but they are hidden and take no focus. */
function isStop(element: HTMLElement): boolean {
	const isShown = element.checkVisibility?.({ visibilityProperty: true }) ?? true;
	return (
		element.tabIndex >= 0 &&
		isShown &&
		!element.matches(':disabled, [aria-disabled="true"]') &&
		!element.closest('[inert]')
	);
}
