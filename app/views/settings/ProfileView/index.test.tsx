/*
 * Runs the profile screen against a test workspace that records the calls it gets, and checks what
 * is sent, what stays in the fields and what is shown. Every test begins with show, which sets
 * workspace and person anew and renders the screen with the hosts of the second factor and the
 * toasts. The small helpers then write into fields, press buttons and read the recorded calls
 * back. After each test the session is ended, so nothing may rely on an earlier one.
 */
import { createHash } from 'node:crypto';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { Toast } from '@/containers/Toast';
import { TwoFactor } from '@/containers/TwoFactor';
import { endSession } from '@/server/testSession';
import { announceRemoval, onRoomGone } from '@/services/rooms/announceRemoval';
import { setUser } from '@/store/actions/login';
import { DELETE_ACCOUNT } from '@/store/actionTypes';
import { store } from '@/store/holder';
import { Nothing, showScreen } from '@/views/testScreen';
import type { Person } from '../../../../workspace/records/people';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace, WorkspaceOptions } from '../../../../workspace/startWorkspace';
import { startAccount } from '../testAccount';
import { ProfileView } from '.';

let workspace: Workspace;
let person: Person;
afterEach(() => endSession(workspace));

/** With what the whole app has above every screen. */
const WithHosts = () => (
	<>
		<ProfileView />
		<TwoFactor />
		<Toast />
	</>
);

async function show(options?: WorkspaceOptions): Promise<void> {
	// The parentheses make this an assignment to the outer variables; without them the brace would
	// open a block.
	({ workspace, person } = await startAccount(options));
	await showScreen('ProfileView', WithHosts, undefined, { UserPreferencesView: Nothing });
}

const write = (field: string, value: string) => fireEvent.change(screen.getByTestId(field), { target: { value } });
const press = (testID: string) => fireEvent.click(screen.getByTestId(testID));
/**
 * Only the text 'true' counts as disabled, so a button without the attribute can be saved with.
 */
const canSave = () => screen.getByTestId('profile-view-submit').getAttribute('aria-disabled') !== 'true';
const save = () => press('profile-view-submit');
const value = (field: string) => (screen.getByTestId(field) as HTMLInputElement).value;
/**
 * The arguments of the recorded calls, oldest first: sent()[1] is the second save.
 */
const sent = (call = 'users.updateOwnBasicInfo') => workspace.traffic.named(call).map(({ given }) => given);
/**
 * Worked out with Node's own crypto, so that the expected digest doesn't come from the code under
 * test.
 */
const digestOf = (password: string) => createHash('sha256').update(password).digest('hex');

test('sends a changed field alone, over whatever has changed elsewhere meanwhile', async () => {
	await show({ settings: { Accounts_CustomFields: '{"team":{}}' } });
	write('profile-view-nickname', 'Al');
	// Stands for a change from another device that arrives while the nickname is being edited.
	act(() => void store.dispatch(setUser({ bio: 'From my other phone', customFields: { team: 'red' } })));
	expect([value('profile-view-nickname'), value('profile-view-bio')]).toEqual(['Al', 'From my other phone']);
	save();
	await screen.findByText('Profile saved successfully!');
	// The bio is missing although it changed in the store: only what was written in this form is
	// sent.
	expect(sent()).toEqual([{ data: { nickname: 'Al' } }]);

	write('custom-field-team', 'blue');
	save();
	// Custom fields travel beside data, which is sent as an empty object when no other field has
	// changed. The nickname was settled by the first save and doesn't come again.
	await waitFor(() => expect(sent()[1]).toEqual({ data: {}, customFields: { team: 'blue' } }));
	await waitFor(() =>
		expect(store.getState().login.user).toMatchObject({ nickname: 'Al', customFields: { team: 'blue' } })
	);
	// The store now holds what the form shows, so there is nothing left to save.
	expect(canSave()).toBe(false);
});

test('what is written while a change is being saved stays', async () => {
	await show();
	// Holds the answer back, so that the edit of the bio falls between the request and its reply.
	const release = workspace.traffic.holdNextAnswer('users.updateOwnBasicInfo');
	write('profile-view-nickname', 'Al');
	save();
	write('profile-view-bio', 'Rides at night');
	release();
	await screen.findByText('Profile saved successfully!');
	// Had the finished save cleared the whole form, the bio would be lost and the button would
	// stay disabled.
	await waitFor(() => expect(canSave()).toBe(true));
	expect([value('profile-view-nickname'), value('profile-view-bio')]).toEqual(['Al', 'Rides at night']);
	save();
	await waitFor(() => expect(sent()[1]).toEqual({ data: { bio: 'Rides at night' } }));
});

test('another address needs the current password, and a wrong one says so', async () => {
	await show();
	const confirm = async (password: string) => {
		// The second time round, the save with the wrong password has to be over before the button
		// can be used again.
		await waitFor(() => expect(canSave()).toBe(true));
		save();
		fireEvent.change(await screen.findByTestId('profile-view-enter-password-sheet-input'), {
			target: { value: password }
		});
		// Somebody who presses twice saves once.
		press('profile-view-enter-password-sheet-confirm');
		press('profile-view-enter-password-sheet-confirm');
	};
	// Refused by the form itself: the message appears before anybody presses save.
	write('profile-view-email', 'alice@new');
	await screen.findByText('Email must be a valid email');
	write('profile-view-email', 'alice@new.example');
	await confirm('wrong');
	await screen.findByText('Invalid password');
	fireEvent.click(await screen.findByRole('button', { name: 'OK' }));
	// The refused address stays, so the user only has to give the password again.
	expect(value('profile-view-email')).toBe('alice@new.example');

	await confirm('alice-demo');
	await screen.findByText('Profile saved successfully!');
	// Index 1 also checks the double press: had the first confirmation been sent twice, the second
	// call would still carry the digest of the wrong password.
	expect(sent()[1]).toEqual({ data: { email: 'alice@new.example', currentPassword: digestOf('alice-demo') } });
	expect(store.getState().login.user.emails).toEqual([{ address: 'alice@new.example', verified: false }]);
});

test.each([
	['error-could-not-save-identity', '', 'Username not available'],
	['error-field-unavailable', 'alice@example.com is already in use', 'Email associated with another user']
])('a refusal with %s stands at its field', async (code, words, message) => {
	await show();
	workspace.traffic.refuseNext('users.updateOwnBasicInfo', new Refusal(code, words));
	// Both cases write the username, though the second refusal is about the address; the message
	// expected follows the refusal and not the edited field.
	write('profile-view-username', 'bob');
	save();
	await screen.findByText(message);
	fireEvent.click(await screen.findByRole('button', { name: 'OK' }));
	expect(value('profile-view-username')).toBe('bob');
});

describe('deleting the account', () => {
	// Opens the sheet, types the password and confirms. The spy is set before the first press, so
	// it sees whatever the deletion dispatches, and it still lets the actions through to the
	// store.
	async function open(password = 'alice-demo'): Promise<jest.SpyInstance> {
		const dispatch = jest.spyOn(store, 'dispatch');
		press('profile-view-delete-my-account');
		fireEvent.change(await screen.findByTestId('profile-view-delete-account-sheet-input'), {
			target: { value: password }
		});
		press('profile-view-delete-account-sheet-confirm');
		return dispatch;
	}
	const isDeleted = (dispatch: jest.SpyInstance) =>
		dispatch.mock.calls.some(([action]) => action.type === DELETE_ACCOUNT);

	test('asks once more when rooms lose their last owner', async () => {
		await show();
		const dispatch = await open();
		await screen.findByText('A new owner will be assigned automatically to 3 rooms.');
		// The workspace has refused so far and the account still exists, so nothing may have been
		// dispatched yet.
		expect(isDeleted(dispatch)).toBe(false);
		press('profile-view-confirm-delete-account-sheet-confirm');
		await waitFor(() => expect(isDeleted(dispatch)).toBe(true));
		// Two calls with the same digest: the first doesn't give up the rooms, the second does.
		expect(sent('users.deleteOwnAccount')).toEqual(
			[false, true].map(confirmRelinquish => ({ password: digestOf('alice-demo'), confirmRelinquish }))
		);
		expect(workspace.records.people.named('alice')).toBeUndefined();

		// requestDeletion has setGoingAlong('all') in force only while it runs. This removal comes
		// afterwards, and the listener must get true with it.
		const heard = jest.fn();
		const stop = onRoomGone(heard);
		announceRemoval('one of theirs');
		expect(heard).toHaveBeenCalledWith('one of theirs', true);
		stop();
	});

	test('asks nothing more of somebody who has closed the sheet meanwhile', async () => {
		await show();
		const release = workspace.traffic.holdNext('users.deleteOwnAccount');
		await open();
		press('profile-view-delete-account-sheet-cancel');
		// The sheet has to be gone before the request is let through, or its answer would still
		// find it open.
		await waitFor(() => expect(screen.queryByTestId('action-sheet')).toBeNull());
		release();
		// The second sheet would open only after a delay, so real time has to pass; a look right
		// away would prove nothing.
		await act(() => new Promise(resolve => setTimeout(resolve, 600)));
		await waitFor(() => expect(screen.queryByTestId('action-sheet')).toBeNull());
	});

	test('keeps everything when the password is wrong or the second factor is not given', async () => {
		await show();
		const dispatch = await open('wrong');
		await screen.findByText('Invalid password');
		// Only now does the person get a second factor, so the first try fails by its password and
		// the next one gets as far as the code.
		workspace.records.people.update(person, { totpSecret: 'JBSWY3DPEHPK3PXPJBSWY3DPEHPK3PXP' });
		write('profile-view-delete-account-sheet-input', 'alice-demo');
		press('profile-view-delete-account-sheet-confirm');
		await screen.findByTestId('two-factor-input');
		// Searched within the dialog, because the sheet below has a Cancel button too.
		fireEvent.click(within(screen.getByTestId('two-factor')).getByRole('button', { name: 'Cancel' }));
		await waitFor(() => expect(screen.queryByTestId('two-factor')).toBeNull());
		// Lets pending promises settle, so that a dispatch that shouldn't happen would be seen
		// below.
		await act(async () => {});
		expect(screen.getByTestId('profile-view-delete-account-sheet-input')).toBeTruthy();
		expect(isDeleted(dispatch)).toBe(false);
	});
});
