/** What covers the screen takes the attention of a screen reader, which finds a view only once that has come to rest. */
import { focusForScreenReader } from '../accessibility';
import { isWriting } from './moveFocus';

const TIME_TO_SETTLE = 550;

/** What `holdFocus` gives the focus back to. A device looks after that itself. */
export function getFocus(): unknown {
	return null;
}

/** A device tells only of the fields that are written in. */
export const isFocusFree = (): boolean => !isWriting();

export const isFocusUnused = isFocusFree;

/** Moves the focus to `first`, a part of what covers the screen, until the returned function is called. */
export function holdFocus(_cover: unknown, first: unknown, _before: unknown): () => void {
	const timer = setTimeout(() => focusForScreenReader(first), TIME_TO_SETTLE);
	return () => clearTimeout(timer);
}

/** What is covered is the cover's own affair. */
export const lendFocus = holdFocus;

/** A device takes no focus to what lies outside the screen. */
export function setReachable(_part: unknown, _isReachable: boolean): void {}
