/*
 * Checks that a screen with unsaved input stays put until the user has answered, in a signed-in
 * session with the tablet navigation tree. The form here draws nothing and counts as unsaved from
 * its first render, so whatever would close it meets the guard. A press on a button of the dialog
 * then settles whether the held-back action runs.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { mayLeaveForms } from '@/helpers/unsavedForms';
import { NavigationService } from '@/lib/navigation/navigationService';
import { go, shown, showTablet } from '@/lib/navigation/testNavigation';
import { endSession, signIn, startSession } from '@/server/testSession';
import { navigateToRoom } from '@/services/rooms/goRoom';
import type { Workspace } from '../../workspace/startWorkspace';
import { useLeaveGuard } from './useLeaveGuard';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession();
	await signIn('alice');
});
afterEach(() => endSession(workspace));

function UnsavedForm() {
	useLeaveGuard(true);
	return null;
}

test.each([
	['Discard', 'RoomView linked'],
	['Cancel', 'NewMessageView']
])('a link past an unsaved form asks first; "%s" leads to %s', async (answer, place) => {
	showTablet(UnsavedForm);
	await go('ModalStackNavigator');
	await act(async () => navigateToRoom({ item: { rid: 'linked', t: 'c', name: 'linked' } }));
	expect(shown()).toBe('NewMessageView');
	await act(async () => fireEvent.click(screen.getByRole('button', { name: answer })));
	expect(shown()).toBe(place);
});

test('what takes all screens away waits for a question that is open, and asks nothing when the form has gone', async () => {
	showTablet(UnsavedForm);
	await go('ModalStackNavigator');
	act(() => NavigationService.back());
	// Going back has already opened the question, and this call has to share its answer. It can't
	// be awaited here, because the press that settles it comes only on the next line.
	const asked = mayLeaveForms();
	await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Discard' })));
	expect(await asked).toBe(true);
	expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('what takes all screens away asks once, and whoever would rather stay is asked again the next time', async () => {
	showTablet(UnsavedForm);
	// No form is mounted before the modal stack opens, so the answer is yes without a dialog.
	expect(await mayLeaveForms()).toBe(true);
	await go('ModalStackNavigator');
	// Cancel comes first, so that the second round shows that a refusal isn't remembered.
	for (const [answer, isAllowed] of [
		['Cancel', false],
		['Discard', true]
	] as const) {
		// Both callers share one dialog: findByRole would fail on two buttons of the same name.
		const asked = [mayLeaveForms(), mayLeaveForms()];
		fireEvent.click(await screen.findByRole('button', { name: answer }));
		expect(await Promise.all(asked)).toEqual([isAllowed, isAllowed]);
		expect(screen.queryByRole('alertdialog')).toBeNull();
	}
});
