/*
 * Checks the leave guard from outside, with a form that is unsaved from the start and a link to a
 * room that would replace it. Both answers to the question are tried: one lets the held navigation
 * go on, the other keeps the form.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { go, shown, showTablet } from '@/lib/navigation/testNavigation';
import { endSession, signIn, startSession } from '@/server/testSession';
import { navigateToRoom } from '@/services/rooms/goRoom';
import type { Workspace } from '../../../../workspace/startWorkspace';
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
	await act(async () => navigateToRoom({ item: { rid: 'linked', t: 'c', name: 'linked' }, isMasterDetail: true }));
	// Until there is an answer, the form has to stay in place.
	expect(shown()).toBe('NewMessageView');
	await act(async () => fireEvent.click(screen.getByRole('button', { name: answer })));
	expect(shown()).toBe(place);
});
