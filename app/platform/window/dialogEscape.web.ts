/**
 * Has the Escape key, and the browser's back button, ask a modal dialog alone, until the returned function is called: nothing
 * below may close along with it. Of several dialogs the latest is asked.
 */
export function takeEscape(dialog: HTMLDialogElement, onEscape: () => void): () => void {
	function take(event: KeyboardEvent): void {
		if (event.key !== 'Escape' || [...document.querySelectorAll('dialog[open]')].at(-1) !== dialog) return;
		event.preventDefault();
		event.stopImmediatePropagation();
		// An input method closes its own list with the same key.
		if (event.type === 'keyup' && !event.isComposing) onEscape();
	}
	// Before anybody else in the page.
	window.addEventListener('keydown', take, true);
	window.addEventListener('keyup', take, true);
	return () => {
		window.removeEventListener('keydown', take, true);
		window.removeEventListener('keyup', take, true);
	};
}
