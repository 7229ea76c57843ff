/*
 * Follows one button inside `OverDialogs` through the page as dialogs come and go: into an alert,
 * back out, into a second one, and lastly beside a window that hides the rest.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { alert } from './alert';
import { OverDialogs } from './OverDialogs';
import { TopWindow } from './TopWindow';

const answer = jest.fn();
const ring = () => screen.getByTestId('ring');

test('who rings can be answered beside whatever dialog is open, which stays usable, but not from behind a lock', async () => {
	const rings = (
		<OverDialogs>
			<button type='button' aria-label='Accept' data-testid='ring' onClick={answer} />
		</OverDialogs>
	);
	alert('Room removed');
	const { rerender, unmount } = render(rings);
	// The move follows from a `MutationObserver`, which reports only after the change, so the
	// place has to be waited for.
	const inDialog = (name: string) =>
		waitFor(() => expect(screen.getByRole('alertdialog', { name }).contains(ring())).toBe(true));
	const isOutside = () => waitFor(() => expect(ring().closest('dialog')).toBeNull());
	await inDialog('Room removed');
	await userEvent.click(screen.getByRole('button', { name: 'OK' }));
	await isOutside();

	alert('Delete message?', '', [{ text: 'Delete', onPress: () => {} }]);
	await inDialog('Delete message?');
	// Pressing it must leave the dialog open, or the Delete button below would be gone.
	await userEvent.click(ring());
	expect(answer).toHaveBeenCalledTimes(1);
	await userEvent.click(screen.getByRole('button', { name: 'Delete' }));
	await isOutside();

	const lock = (
		<TopWindow label='Locked' hidesRest>
			{null}
		</TopWindow>
	);
	rerender(
		<>
			{rings}
			{lock}
		</>
	);
	// The lock is an open dialog too, but `hidesRest` keeps the button from moving into it.
	await isOutside();
	unmount();
	expect(screen.queryByTestId('ring')).toBeNull();
});
