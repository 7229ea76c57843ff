import { type ReactNode, useLayoutEffect, useState } from 'react';
import { TopWindow } from './TopWindow';

interface OverDialogsProps {
	/** What a screen reader calls the window that it then has. */
	label: string;
	children: ReactNode;
}

/**
 * For what can't wait until somebody has closed a dialog: the browser lets nobody press what lies beside an open one. What
 * hides the whole app, as the screen lock does, hides this too.
 */
export function OverDialogs({ label, children }: OverDialogsProps): ReactNode {
	const [isCovered] = useState(
		() => document.querySelector('dialog[open]') !== null && !document.querySelector('.hides-rest[open]')
	);
	useLayoutEffect(() => {
		// Whoever is typing in the dialog presses no button unread.
		if (isCovered) document.activeElement?.closest('dialog')?.focus();
	}, [isCovered]);

	return isCovered ? (
		<TopWindow label={label} hidesRest={false}>
			{children}
		</TopWindow>
	) : (
		children
	);
}
