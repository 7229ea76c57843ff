/*
 * Runs the screens for registering, resetting a password, confirming an address and choosing a
 * user name against a test workspace. Each test starts a session, shows one screen and works it
 * through its fields. The outcome is read from three places: the login requests dispatched to the
 * store, the calls the workspace received, and the texts on screen. Answers can be held back, cut
 * off or stopped altogether, which lets the tests fix the order of events.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { endSession, signIn, startSession } from '@/server/testSession';
import { findRegisteredFields, forgetRegisteredFields } from '@/services/session/registeredFields';
import { loginFailure, loginRequest } from '@/store/actions/login';
import { addSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { Nothing, showScreen } from '@/views/testScreen';
import type { Workspace, WorkspaceOptions } from '../../../workspace/startWorkspace';
import { ForgotPasswordView } from './ForgotPasswordView';
import { RegisterView } from './RegisterView';
import { SendEmailConfirmationView } from './SendEmailConfirmationView';
import { SetUsernameView } from './SetUsernameView';

let workspace: Workspace;
let dispatch: jest.SpyInstance;
afterEach(() => endSession(workspace));

async function start(options: WorkspaceOptions = {}): Promise<void> {
	// Refusals are logged.
	workspace = await startSession(options);
	// The records become pairs of id and value, and these one object: `{ _id: 'a', value: 1 }`
	// ends up as `{ a: 1 }`.
	const settings = workspace.records.settings.all().map(({ _id, value }) => [_id, value]);
	store.dispatch(addSettings(Object.fromEntries(settings)));
	// Set up last, so the dispatch of the settings isn't recorded. The spy still calls the real
	// `dispatch`, so the store works as usual.
	dispatch = jest.spyOn(store, 'dispatch');
}

const field = (testID: string) => screen.getByTestId(testID) as HTMLInputElement;
/**
 * The asynchronous `act` lets the updates that follow a change settle before the next step.
 */
const write = (testID: string, value: string) =>
	act(async () => void fireEvent.change(field(testID), { target: { value } }));
const pressEnter = (testID: string) => fireEvent.keyDown(field(testID), { key: 'Enter' });
/**
 * Keeps login requests alone, since the screens and the session dispatch other actions too.
 */
const logins = () => dispatch.mock.calls.map(([action]) => action).filter(({ type }) => type === 'LOGIN_REQUEST');
const closeAlert = () => fireEvent.click(screen.getByRole('button', { name: 'OK' }));

describe('an account', () => {
	const dan = {
		name: 'Dan',
		username: 'dan',
		email: 'dan@example.com',
		password: 'dan-demo',
		'confirm-password': 'dan-demo'
	};
	const credentials = { user: dan.email, password: dan.password };
	const custom = { Accounts_CustomFields: JSON.stringify({ Desk: { required: true, minLength: 3 } }) };
	const submit = () => field('register-view-submit');
	// The button may show that it is disabled in either of two ways, and one is enough.
	const isOff = () => submit().getAttribute('aria-disabled') === 'true' || submit().hasAttribute('disabled');

	// Fills in a complete and valid form by default; a test passes only the settings and fields in
	// which it differs.
	async function fillIn(
		settings: Readonly<Record<string, unknown>> = {},
		changes: Partial<typeof dan> = {}
	): Promise<void> {
		await start({ settings });
		await showScreen('RegisterView', RegisterView, {}, { SendEmailConfirmationView: Nothing });
		for (const [name, value] of Object.entries({ ...dan, ...changes })) await write(`register-view-${name}`, value);
	}

	test('can be sent once all that the workspace demands is there, and is sent once', async () => {
		// 'dan-demo' has 8 characters, one fewer than the policy asks for, so the form starts out
		// with a password that is too short.
		await fillIn({ ...custom, Accounts_Password_Policy_Enabled: true, Accounts_Password_Policy_MinLength: 9 });
		await write('custom-field-Desk', '   ');
		expect(isOff()).toBe(true);
		// This satisfies the field's minimum of 3, so the password is what still holds the form
		// back.
		await write('custom-field-Desk', '12b');
		expect(isOff()).toBe(true);
		// The confirmation still holds the old password, so the two differ until the next write.
		await write('register-view-password', 'dan-demo-1');
		screen.getByText('Passwords do not match');
		await write('register-view-confirm-password', 'dan-demo-1');
		expect(screen.queryByText('Passwords do not match')).toBeNull();
		expect(isOff()).toBe(false);

		// The second Enter comes before any answer to the first, and must add neither a call nor a
		// login.
		pressEnter('custom-field-Desk');
		pressEnter('custom-field-Desk');
		await waitFor(() => expect(logins()).toHaveLength(1));
		expect(logins()).toEqual([loginRequest({ ...credentials, password: 'dan-demo-1' }, { Desk: '12b' })]);
		expect(workspace.traffic.named('users.register')).toHaveLength(1);
		// For the next login, should this one be refused.
		const owner = { id: 'id', token: 'token', emails: [{ address: dan.email }] };
		expect(findRegisteredFields(workspace.url, owner)).toEqual({ Desk: '12b' });
		// Removed again, as other tests register with the same address.
		forgetRegisteredFields(workspace.url, owner);
	});

	// The second row has a user name with spaces in it: even then the person is told to wait for
	// the e-mail.
	test.each([
		['Accounts_EmailVerification', /^We have sent you an email/, 'dan'],
		['Accounts_EmailVerification', /^We have sent you an email/, 'dan the man'],
		['Accounts_ManuallyApproveNewUsers', /^Before you can login/, 'dan']
	])(
		'with %s it has to wait, and what was written into the fields waits with it',
		async (setting, message, username) => {
			await fillIn({ ...custom, [setting]: true }, { username });
			await write('custom-field-Desk', '12b');
			fireEvent.click(submit());
			await screen.findByText(message);
			closeAlert();
			// The account exists by now, but asking for a login would be too early.
			expect(logins()).toEqual([]);
			const owner = { id: 'id', token: 'token', emails: [{ address: dan.email }] };
			expect(findRegisteredFields(workspace.url, owner)).toEqual({ Desk: '12b' });
			forgetRegisteredFields(workspace.url, owner);
		}
	);

	test('starts with the defaults of fields that the workspace tells of late', async () => {
		await fillIn();
		const late = { City: { type: 'text', required: true, defaultValue: 'Oslo' } };
		// The settings arrive when the form is already filled in, so the default has to reach a
		// field that wasn't there at first.
		act(() => void store.dispatch(addSettings({ Accounts_CustomFields: JSON.stringify(late) })));
		expect(field('custom-field-City').value).toBe('Oslo');
		fireEvent.click(submit());
		await waitFor(() => expect(logins()).toEqual([loginRequest(credentials, { City: 'Oslo' })]));
	});

	test('leaves alone who has signed in before the answer', async () => {
		await fillIn();
		// Has to be arranged before the press, or the answer would already be through. Calling
		// `answer` lets it go.
		const answer = workspace.traffic.holdNext('users.register');
		fireEvent.click(submit());
		await waitFor(() => expect(workspace.traffic.named('users.register')).toHaveLength(1));
		// Somebody else's session begins while the registration is still unanswered.
		await act(() => signIn('alice'));
		answer();
		// Nothing is expected to happen, so there is nothing to wait for; the late answer gets 100
		// ms to do its harm.
		await act(() => new Promise(resolve => setTimeout(resolve, 100)));
		expect(logins()).toEqual([]);
	});

	test('says which name is taken, and lets who has an impossible one choose another later', async () => {
		await fillIn({}, { username: 'bob' });
		fireEvent.click(submit());
		await screen.findByText('Username is already in use.');
		// The refusal has to reach screen readers too, and the focus moves to the field that needs
		// changing.
		expect(document.getElementById('announcements')?.textContent).toContain('Username is already in use.');
		expect(document.activeElement).toBe(field('register-view-username'));
		await write('register-view-username', 'dan the man');
		fireEvent.click(submit());
		// A name with spaces doesn't stop the login from being asked for.
		await waitFor(() => expect(logins()).toEqual([loginRequest(credentials)]));
		// Dispatched by hand, to see that this screen tells of a refused login as well.
		act(() => void store.dispatch(loginFailure({ status: 401, data: { error: 'user-not-found' } })));
		await screen.findByText('User not found or incorrect password');
		closeAlert();
	});

	test('is signed in to by the second press when the answer to the first was lost', async () => {
		await fillIn();
		// The registration's answer is lost, so the app can't know whether the account was made.
		workspace.traffic.cutOffNext('users.register');
		fireEvent.click(submit());
		await screen.findByText('Oops!');
		closeAlert();
		// A press while the first attempt is still winding up would be ignored.
		await waitFor(() => expect(isOff()).toBe(false));
		fireEvent.click(submit());
		// The second attempt ends in a login instead of a complaint that the address is taken.
		await waitFor(() => expect(logins()).toEqual([loginRequest(credentials, {})]));
	});

	test('a failure is told, and everything stays as typed', async () => {
		await fillIn({}, { email: 'bob@example.com' });
		fireEvent.click(submit());
		await screen.findByText('Email already exists.');
		closeAlert();
		// From here on the workspace doesn't answer, so a refusal and a silence are both tried on
		// the same form.
		await workspace.pause();
		await waitFor(() => expect(isOff()).toBe(false));
		fireEvent.click(submit());
		await screen.findByText('Oops!');
		closeAlert();
		expect(field('register-view-name').value).toBe('Dan');
	});
});

// Both screens ask for an address and send one call, so they share these tests. A row gives the
// screen's test ID, the call, and the start of the message on success and on failure.
describe.each([
	['forgot-password-view', 'users.forgotPassword', /^If this email is registered/, /while resetting password/],
	[
		'send-email-confirmation-view',
		'users.sendConfirmationEmail',
		/^We have sent you/,
		/while sending email confirmation/
	]
])('%s', (screenID, call, message, failure) => {
	const input = `${screenID}-email`;

	beforeEach(async () => {
		await start();
		if (screenID === 'forgot-password-view') await showScreen('ForgotPasswordView', ForgotPasswordView, {});
		else await showScreen('SendEmailConfirmationView', SendEmailConfirmationView, { user: 'alice' });
	});

	// The first Enter comes with a name instead of an address and the last repeats the one before,
	// so three presses may lead to one call.
	test('writes only to an address, and once', async () => {
		await write(input, 'alice');
		pressEnter(input);
		await write(input, 'alice@example.com');
		pressEnter(input);
		pressEnter(input);
		await screen.findByText(message);
		closeAlert();
		// With an array, `toMatchObject` compares the length too, so a second call would fail
		// here.
		expect(workspace.traffic.named(call)).toMatchObject([{ given: { email: 'alice@example.com' } }]);
		expect(workspace.records.letters.sent).toHaveLength(1);
	});

	test('says that nobody has answered', async () => {
		await write(input, 'alice@example.com');
		await workspace.pause();
		pressEnter(input);
		await screen.findByText(failure);
		closeAlert();
	});
});

test('a user name: proposed, typed over, refused, and then the login begins anew', async () => {
	// Bob's name is there to be refused. The second person has no user name, which is what brings
	// an account to this screen.
	await start({ people: [{ username: 'bob' }, { name: 'Dan Dee', email: 'dan@example.com', password: 'dan-demo' }] });
	await signIn('dan@example.com', 'dan-demo');
	// Kept from before the save, because the new login has to resume with this same token.
	const { token } = store.getState().login.user;
	// Holds the proposal back until the other field has been written in.
	const release = workspace.traffic.holdNext('users.getUsernameSuggestion');
	await showScreen('SetUsernameView', SetUsernameView, undefined);
	await write('set-name-view-input', 'Dan');
	release();
	// The late proposal still fills the user name, as nobody has touched that field.
	await waitFor(() => expect(field('set-username-view-input').value).toBe('dan.dee'));
	await write('set-username-view-input', 'bob');
	pressEnter('set-username-view-input');
	await screen.findByText('Username not available');
	closeAlert();
	expect(logins()).toEqual([]);
	await write('set-username-view-input', 'dan');
	// Sent from the name field this time, since Enter submits from either.
	pressEnter('set-name-view-input');
	await waitFor(() => expect(logins()).toEqual([loginRequest({ resume: token })]));
	// What was typed has replaced 'Dan Dee', the name the account began with.
	expect(workspace.records.people.named('dan')).toMatchObject({ name: 'Dan' });
});
