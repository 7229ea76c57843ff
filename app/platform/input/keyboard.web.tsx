/**
 * Browsers don't tell whether the on-screen keyboard is open. It covers the lower part of the page, which shows
 * as the difference between the page's height and its visible part.
 */
import { type PropsWithChildren, useSyncExternalStore } from 'react';

interface KeyboardState {
	isVisible: boolean;
	height: number;
}

// Less than this is a browser bar that moves in or out.
const SMALLEST_KEYBOARD = 120;
const closed: KeyboardState = { isVisible: false, height: 0 };

let latest = closed;

// A browser lays the page out to answer, which costs most while a new screen comes up: so it's asked after changes alone.
window.visualViewport?.addEventListener('resize', measure);

export function KeyboardProvider({ children }: PropsWithChildren) {
	return children;
}

export function useKeyboardState(): KeyboardState {
	return useSyncExternalStore(onViewportChange, () => latest);
}

/** Reports when the keyboard has opened or closed. */
export function onKeyboardChange(listener: (state: KeyboardState) => void): () => void {
	let reported = latest;
	return onViewportChange(() => {
		if (latest === reported) return;
		reported = latest;
		listener(latest);
	});
}

export function dismissKeyboard(): void {
	const focused = document.activeElement;
	// Anything else keeps the focus: somebody may have gone there with the Tab key.
	if (focused instanceof HTMLElement && focused.matches('input, textarea, [contenteditable]')) focused.blur();
}

/** A browser's keyboard follows the input mode of the field that has the focus: with "none" it goes away. */
export function hideKeyboard(): void {}
export function showKeyboard(): void {}

/** Leaves the same object as long as nothing has changed. */
function measure(): void {
	const viewport = window.visualViewport;
	const covered = viewport ? Math.round(window.innerHeight - viewport.height * viewport.scale) : 0;
	if (covered < SMALLEST_KEYBOARD) latest = closed;
	else if (covered !== latest.height) latest = { isVisible: true, height: covered };
}

function onViewportChange(listener: () => void): () => void {
	window.visualViewport?.addEventListener('resize', listener);
	return () => window.visualViewport?.removeEventListener('resize', listener);
}
