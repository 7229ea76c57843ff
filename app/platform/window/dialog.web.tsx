import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { closeDialog } from './closeDialog.web';

interface Dialog<Answer> {
	className: string;
	/** What a screen reader calls it. */
	label: string;
	/** Undefined when the user gives up, as they also do with Escape. */
	draw(answer: (answer?: Answer) => void, fail: (reason: unknown) => void): ReactNode;
}

/** Shows something above all that the page holds, until the user has answered it. */
export async function askInDialog<Answer>({ className, label, draw }: Dialog<Answer>): Promise<Answer | undefined> {
	const dialog = document.createElement('dialog');
	dialog.className = className;
	dialog.setAttribute('aria-label', label);
	document.body.append(dialog);
	const root = createRoot(dialog);
	const closing = new AbortController();
	try {
		return await new Promise<Answer | undefined>((answer, fail) => {
			// Before anybody else in the page, so that the screen below doesn't close along with the dialog.
			const closeOnEscape = (event: KeyboardEvent) => {
				if (event.key !== 'Escape') return;
				event.preventDefault();
				event.stopImmediatePropagation();
				if (event.type === 'keyup') answer(undefined);
			};
			const listening = { capture: true, signal: closing.signal };
			window.addEventListener('keydown', closeOnEscape, listening);
			window.addEventListener('keyup', closeOnEscape, listening);
			root.render(draw(answer, fail));
			dialog.showModal();
		});
	} finally {
		closing.abort();
		root.unmount();
		closeDialog(dialog);
		dialog.remove();
	}
}
