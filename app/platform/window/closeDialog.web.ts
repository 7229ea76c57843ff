/**
 * Closes a modal dialog, and gives the focus back to where it was. A field that gets it from the browser itself is only half
 * there: Ctrl+A selects nothing in it.
 */
export function closeDialog(dialog: HTMLDialogElement): void {
	dialog.close();
	const { activeElement: field } = document;
	if (!(field instanceof HTMLElement) || !field.matches('input, textarea')) return;
	field.blur();
	field.focus({ preventScroll: true });
}
