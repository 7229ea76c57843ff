import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { closeDialog } from './closeDialog.web';
import { takeEscape } from './dialogEscape.web';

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
	let leaveEscape = () => {};
	try {
		return await new Promise<Answer | undefined>((answer, fail) => {
			leaveEscape = takeEscape(dialog, () => answer(undefined));
			root.render(draw(answer, fail));
			dialog.showModal();
		});
	} finally {
		leaveEscape();
		root.unmount();
		closeDialog(dialog);
		dialog.remove();
	}
}
