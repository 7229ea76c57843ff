import { type PropsWithChildren, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { closeDialog } from './closeDialog.web';
import { takeEscape } from './dialogEscape.web';

interface TopWindowProps {
	/** What a screen reader calls the window. */
	label: string;
	/** Whether everything behind the window is out of sight, also for a screen reader. */
	hidesRest: boolean;
	/** The Escape key, or the browser's back button. */
	onBack?: () => void;
}

/**
 * A window of its own above the whole app, overlays included, for as long as it is mounted. Neither Escape nor the
 * browser's back button closes it by itself.
 *
 * A modal `<dialog>` lies in the browser's top layer, above every z-index, and keeps the focus. The text behind it
 * would still be found by a search in the page or by an extension, which is why that is hidden as well.
 */
export function TopWindow({ label, hidesRest, onBack, children }: PropsWithChildren<TopWindowProps>) {
	const ref = useRef<HTMLDialogElement>(null);
	const goBack = useEffectEvent(() => onBack?.());

	useLayoutEffect(() => {
		const dialog = ref.current;
		if (!dialog) return;
		const leaveEscape = takeEscape(dialog, () => goBack());
		dialog.showModal();
		// Where there is nothing to press or to fill in, the browser takes whatever could have the focus at all.
		const { activeElement } = document;
		if (activeElement instanceof HTMLElement && activeElement.tabIndex < 0) dialog.focus();
		return () => {
			leaveEscape();
			closeDialog(dialog);
		};
	}, []);

	return createPortal(
		<dialog
			ref={ref}
			className={hidesRest ? 'top-window hides-rest' : 'top-window'}
			aria-label={label}
			tabIndex={-1}
			closedby='none'
			onCancel={event => event.preventDefault()}
			// A browser may close a dialog against our will when its user insists.
			onClose={({ currentTarget }) => currentTarget.isConnected && currentTarget.showModal()}
		>
			<style>{hidesRest ? windowStyle + hidingStyle : windowStyle}</style>
			{children}
		</dialog>,
		document.body
	);
}

const windowStyle = `
.top-window {
	box-sizing: border-box;
	width: 100%;
	max-width: none;
	height: 100%;
	max-height: none;
	padding: 0;
	border: 0;
	outline: none;
	overflow: hidden;
	background: transparent;
}
.top-window[open] { display: flex; }
.top-window::backdrop { background: transparent; }
`;

/** Dialogs opened later lie in front of the window, and those opened before lie behind it. */
const hidingStyle = `
body > :not(dialog), body > :not(dialog) *,
body > dialog:has(~ .hides-rest), body > dialog:has(~ .hides-rest) * { visibility: hidden !important; }
`;
