import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { impact } from '@/platform/haptics';
import { ignoreClickOfPress } from '@/platform/input/dragClick';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { getFocus } from '@/platform/input/pageFocus';
import type { ActionSheetOptions } from './options';

/** How long the sheet takes to close. Whatever opens after it has to wait this long. */
export const ACTION_SHEET_ANIMATION_DURATION = 250;

type Phase = 'closed' | 'open' | 'closing';

/** What the sheet shows, and whether it is there. Requests can follow each other faster than the sheet moves. */
export function usePresentation() {
	const [options, setOptions] = useState<ActionSheetOptions>({ name: '' });
	const [phase, setPhase] = useState<Phase>('closed');
	/** Counts the openings: a sheet that follows another within one drawing still begins anew, and takes the focus. */
	const [opening, setOpening] = useState(0);
	const latestPhase = useRef<Phase>('closed');
	const pendingOnClose = useRef<() => void>(undefined);
	const closingTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
	const focusBefore = useRef<unknown>(null);
	// One sheet may follow another. What had the focus before the first gets it back from the last.
	useLayoutEffect(() => {
		if (phase === 'closed') focusBefore.current = null;
	}, [phase]);

	const actions = useMemo(() => {
		function enter(next: Phase): void {
			latestPhase.current = next;
			setPhase(next);
		}

		function show(next: ActionSheetOptions): void {
			// The end of a sheet on its way out must not close this one.
			clearTimeout(closingTimer.current);
			if (latestPhase.current !== 'open') setOpening(count => count + 1);
			focusBefore.current ??= getFocus();
			ignoreClickOfPress();
			setOptions(next);
			enter('open');
			dismissKeyboard();
			impact();
			pendingOnClose.current = next.onClose;
		}

		function dismiss(): void {
			if (latestPhase.current !== 'open') return;
			enter('closing');
			// Not the animation's own end, which a page in the background never reaches.
			closingTimer.current = setTimeout(() => {
				enter('closed');
				const onClose = pendingOnClose.current;
				pendingOnClose.current = undefined;
				onClose?.();
			}, ACTION_SHEET_ANIMATION_DURATION);
		}

		function hide(): void {
			if (latestPhase.current !== 'open') return;
			dismiss();
			dismissKeyboard();
			impact();
		}

		return { show, hide, dismiss };
	}, []);

	return { options, phase, opening, focusBefore, ...actions };
}
