/**
 * A page lets the keyboard reach what lies under an overlay. `holdFocus` keeps it inside the overlay. It looks
 * only at the Tab key, so that another overlay on top can hold the focus in its turn. Whoever calls doesn't wait until the
 * overlay has gone, so what asks for an answer above it is part of the round.
 */
import { isKeyboardInUse } from './externalKeyboard.web';
import { focusQuietly } from './focusQuietly.web';
import { placesOfFocus } from './focusTrail.web';

const FOCUSABLE = 'a[href], button, input, select, textarea, [tabindex]';
const URGENT = '[role="alertdialog"]';

/** Those that hold the focus, the one on top last. */
let covers: readonly HTMLElement[] = [];

/** What `holdFocus` gives the focus back to; to be asked before the overlay or anything else takes the focus. */
export function getFocus(): unknown {
	// A button that waits for an answer can't keep the focus.
	return isFocusFree() && isKeyboardInUse() ? placesOfFocus()[0] : document.activeElement;
}

/** Whoever takes the focus unasked takes it from nobody. */
export const isFocusFree = (): boolean => !document.activeElement || document.activeElement === document.body;

/** Nobody misses the focus where it is. A window takes it itself until something within does. */
export const isFocusUnused = (): boolean => isFocusFree() || !!document.activeElement?.matches('[role="dialog"]');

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
		if (event.key !== 'Tab' || !(cover instanceof HTMLElement) || covers.at(-1) !== cover) return;
		// The browser itself keeps the focus in a modal dialog, and nothing below can take it.
		if (document.querySelector('dialog[open]')) return;
		const parts = [cover, ...document.querySelectorAll<HTMLElement>(URGENT)];
		if (event.shiftKey) parts.reverse();
		const place = parts.findIndex(part => part.contains(document.activeElement));
		if (place < 0 && !isFocusFree()) return;
		// Within a part the browser itself moves it.
		if (stopsIn(parts[place]).some(stop => isAhead(stop, event.shiftKey))) return;
		event.preventDefault();
		const next = [...parts.slice(place + 1), ...parts.slice(0, place + 1)].map(stopsIn).find(stops => stops.length);
		next?.at(event.shiftKey ? -1 : 0)?.focus();
	}
	covers = [...covers, cover];
	document.addEventListener('keydown', keepInside);

	return () => {
		covers = covers.filter(other => other !== cover);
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

const stopsIn = (part: HTMLElement | undefined): HTMLElement[] =>
	[...(part?.querySelectorAll<HTMLElement>(FOCUSABLE) ?? [])].filter(isStop);

/** The Tab key comes to it from where the focus is. */
function isAhead(stop: HTMLElement, isBackwards: boolean): boolean {
	const position = document.activeElement?.compareDocumentPosition(stop) ?? 0;
	return (position & (isBackwards ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING)) > 0;
}

/** The screens below the one in front are still there, but they are hidden and take no focus. */
export const isShown = (element: Element): boolean => element.checkVisibility?.({ visibilityProperty: true }) ?? true;

export function isStop(element: HTMLElement): boolean {
	return (
		element.isConnected &&
		element.tabIndex >= 0 &&
		isShown(element) &&
		!element.matches(':disabled, [aria-disabled="true"]') &&
		!element.closest('[inert]')
	);
}
