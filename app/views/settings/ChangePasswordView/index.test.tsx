/*
 * Runs the password screen against a test workspace, once for a demanded password and once for a
 * change begun at the profile. Both tests go through a lost answer: the workspace has stored the
 * new password while the screen only sees a failure, and the next attempt must still succeed. The
 * helpers fill fields by test ID, wait until the button is on, and read what was last sent.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Text } from 'react-native';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { endSession } from '@/server/testSession';
import { setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import { showScreen } from '@/views/testScreen';
import { sha256 } from '../../../../workspace/records/passwords';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { startAccount } from '../testAccount';
import { ChangePasswordView } from '.';

let workspace: Workspace;
afterEach(() => endSession(workspace));

const write = (field: string, value: string) =>
	fireEvent.change(screen.getByTestId(`change-password-view-${field}`), { target: { value } });
const submit = () => screen.getByTestId('change-password-view-set-new-password-button');
const isOff = () => submit().getAttribute('aria-disabled') === 'true';
const save = async () => {
	// A failure is told a moment before the form can be sent again.
	await waitFor(() => expect(isOff()).toBe(false));
	fireEvent.click(submit());
};
/**
 * Looks at the latest such call only, so it has to be read before a further attempt replaces it;
 * undefined if there was none.
 */
const sent = () => workspace.traffic.named('users.updateOwnBasicInfo').at(-1)?.given;

function Profile() {
	const navigation = useAppNavigation();
	return <Text onPress={() => navigation.navigate('ChangePasswordView')}>Change it</Text>;
}

test('a password that the workspace demands is set without the old one', async () => {
	const settings = { Accounts_Password_Policy_Enabled: true, Accounts_Password_Policy_AtLeastOneNumber: true };
	const account = await startAccount({ settings });
	workspace = account.workspace;
	// The demand is set in the workspace's record as well as in the store, whose flag must have
	// turned false by the end.
	workspace.records.people.update(account.person, { requirePasswordChange: true });
	store.dispatch(setUser({ requirePasswordChange: true }));
	await showScreen('ChangePasswordView', ChangePasswordView, undefined);
	expect(screen.queryByTestId('change-password-view-current-password')).toBeNull();

	// Both fields agree here, so it is the missing digit alone that keeps the button off.
	write('new-password', 'brand-new');
	write('confirm-new-password', 'brand-new');
	expect(isOff()).toBe(true);
	write('new-password', 'brand-new-1');
	// Enter reaches submit without the button. The fields now hold "brand-new-1" and "brand-new",
	// which brings up the message.
	fireEvent.keyDown(screen.getByTestId('change-password-view-new-password'), { key: 'Enter' });
	await screen.findByText('Passwords must match');
	write('confirm-new-password', 'brand-new-1');
	// The workspace has it by then, and its answer is lost.
	workspace.traffic.cutOffNext('users.updateOwnBasicInfo');
	await save();
	fireEvent.click(await screen.findByRole('button', { name: 'OK' }));
	// The second attempt finds that no new password is demanded any more and counts as done.
	await save();
	await waitFor(() => expect(store.getState().login.user.requirePasswordChange).toBe(false));
	expect(sent()).toEqual({ data: { newPassword: 'brand-new-1' } });
});

test('whoever comes from their profile gives the old one, which travels as its digest', async () => {
	({ workspace } = await startAccount({ settings: { Accounts_RequirePasswordConfirmation: false } }));
	// The profile lies beneath the password screen in the stack, which is what makes the field for
	// the current password appear.
	await showScreen('ProfileView', Profile, undefined, { ChangePasswordView });
	fireEvent.click(screen.getByText('Change it'));
	write('new-password', '');
	expect(isOff()).toBe(true);
	write('new-password', 'brand-new-1');
	write('current-password', 'wrong');
	await save();
	await screen.findByText('Invalid password');
	fireEvent.click(screen.getByRole('button', { name: 'OK' }));
	const refusal = new Refusal('error-password-in-history', 'This was your password last year');
	workspace.traffic.refuseNext('users.updateOwnBasicInfo', refusal);
	// Each failure empties the current password, so it is written again before every attempt.
	write('current-password', 'alice-demo');
	await save();
	await screen.findByText('This was your password last year');
	fireEvent.click(screen.getByRole('button', { name: 'OK' }));
	// The workspace has it by then, and its answer is lost.
	workspace.traffic.cutOffNext('users.updateOwnBasicInfo');
	write('current-password', 'alice-demo');
	await save();
	fireEvent.click(await screen.findByRole('button', { name: 'OK' }));
	// Checked before the last attempt, which first sends the digest of "brand-new-1" as the
	// current password, as the workspace has already stored it.
	expect(sent()).toMatchObject({ data: { newPassword: 'brand-new-1', currentPassword: sha256('alice-demo') } });
	write('current-password', 'alice-demo');
	await save();
	await waitFor(() => expect(screen.queryByTestId('change-password-view')).toBeNull());
});
