/** The row whose actions were opened last: the screen reader goes back to it when they close. */
import { type RefObject, useRef, useState } from 'react';
import type { View } from 'react-native';
import { isSheetOpen } from '@/lib/navigation/openSheet';
import EventEmitter from '@/lib/signals/EventEmitter';
import { focusForScreenReader } from '@/platform/accessibility';
import { isFocusFree } from '@/platform/input/pageFocus';

type RowRef = RefObject<View | null>;

let lastFocused: RowRef | null = null;

const get = () => lastFocused;

const clear = () => {
	lastFocused = null;
};

/** What gives the focus back, `delay` milliseconds after it is called; nothing when there is no row to go back to. */
function restoreFocusOnClose(delay: number): (() => void) | undefined {
	const row = lastFocused;
	if (!row) return;
	return () => {
		clear();
		const giveBack = () => {
			if (isFocusFree()) focusForScreenReader(row.current);
		};
		setTimeout(() => {
			// One sheet may have followed another.
			if (isSheetOpen()) EventEmitter.once('sheetClosed', () => setTimeout(giveBack, delay));
			else giveBack();
		}, delay);
	};
}

export function useLastFocusedMessageRef() {
	const ref: RowRef = useRef(null);
	const [lastFocusedMessage] = useState(() => ({
		ref,
		markAsLastFocused() {
			lastFocused = ref;
		},
		get,
		clear,
		restoreFocusOnClose
	}));
	return lastFocusedMessage;
}
