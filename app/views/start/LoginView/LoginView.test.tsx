import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import { inviteLinksSetToken } from '@/store/actions/inviteLinks';
import { loginFailure, loginRequest } from '@/store/actions/login';
import { addSettings } from '@/store/actions/settings';
import { type AppStore, initStore } from '@/store/holder';
import type { PublicSettings } from '@/store/publicSettings';
import { rootReducer } from '@/store/rootReducer';
import type { LoginParams } from '../params';
import { LoginView } from '.';
import { handleLoginErrors } from './handleLoginErrors';

const Stack = createNativeStackNavigator();
const NextScreen = ({ route }: { route: { name: string; params?: object } }) => (
	<Text>{`${route.name} ${JSON.stringify(route.params)}`}</Text>
);
let store = createStore(rootReducer);

/**
 * The given settings come last and so override the defaults, as where a test turns the form off.
 */
function open(settings: PublicSettings = {}, params: LoginParams = {}) {
	store.dispatch(addSettings({ Accounts_ShowFormLogin: true, Site_Url: 'https://chat.example', ...settings }));
	return act(async () =>
		render(
			<Provider store={store}>
				<NavigationContainer>
					<Stack.Navigator>
						<Stack.Screen name='LoginView' component={LoginView} initialParams={params} />
						<Stack.Screen name='ForgotPasswordView' component={NextScreen} />
						<Stack.Screen name='RegisterView' component={NextScreen} />
						<Stack.Screen name='SendEmailConfirmationView' component={NextScreen} />
					</Stack.Navigator>
				</NavigationContainer>
			</Provider>
		)
	);
}

const fail = (error: string) => act(async () => void store.dispatch(loginFailure({ data: { error } })));

beforeEach(() => {
	store = createStore(rootReducer);
	// Without this, code that reads the store from its holder would go on with the one of the test
	// before.
	initStore(store as AppStore);
});

test('sends name and password as they were typed, once', async () => {
	// Spied on before rendering, so that a component that keeps `dispatch` keeps the spy.
	const dispatch = jest.spyOn(store, 'dispatch');
	await open({}, { username: 'ann@münchen' });
	// The name is filled in from the params, but there is no password yet.
	expect(screen.getByTestId('login-view-submit')).toHaveProperty('disabled', true);
	expect(screen.getByTestId('login-view-email').getAttribute('inputmode')).toBe('email');
	// Appended to the name from the params. An input of type `email` would trim the blank at the
	// end, which has to arrive as typed.
	await userEvent.type(screen.getByTestId('login-view-email'), '.example ');
	await userEvent.type(screen.getByTestId('login-view-password'), ' secret {Enter}');
	// The first request is still unanswered, so this second Enter must not send another.
	await userEvent.type(screen.getByTestId('login-view-password'), '{Enter}');
	const requests = dispatch.mock.calls.filter(([{ type }]) => type === 'LOGIN_REQUEST');
	expect(requests).toEqual([[loginRequest({ user: 'ann@münchen.example ', password: ' secret ' })]]);
});

test('a failure is told once and leaves what was typed', async () => {
	const { unmount } = await open();
	await userEvent.type(screen.getByTestId('login-view-email'), 'alice');
	await fail('user-not-found');
	expect(screen.getByText('User not found or incorrect password')).toBeTruthy();
	expect(screen.getByTestId('login-view-email')).toHaveProperty('value', 'alice');
	// Closes the alert, so that it doesn't stay on for what follows.
	await userEvent.click(screen.getByText('OK'));

	unmount();
	// Such as a stored session's, while the form wasn't there.
	await fail('error-login-blocked-for-ip');
	await open();
	// The failure is still in the store when the form opens, but it came before, so only the next
	// one is told.
	expect(screen.queryByText('Oops!')).toBeNull();
	await fail('user-not-found');
	expect(screen.getByText('User not found or incorrect password')).toBeTruthy();
	await userEvent.click(screen.getByText('OK'));
});

test('leaves the failure to the screen above it', async () => {
	await open({ Accounts_RegistrationForm: 'Public' });
	// The login screen stays mounted beneath the next one in the stack and still sees the failure.
	await userEvent.click(screen.getByTestId('login-view-register'));
	await fail('user-not-found');
	expect(screen.queryByText('Oops!')).toBeNull();
});

test.each([
	[new TypeError('Failed to fetch'), /can't be reached/],
	[{ status: 502, data: {} }, /can't be reached/],
	// The user has cancelled the prompt for a second factor.
	[undefined, /rejected/]
])('the failure %j reads as %s', async (failure, message) => {
	await open();
	await act(async () => void store.dispatch(loginFailure(failure)));
	expect(screen.getByText(message)).toBeTruthy();
	await userEvent.click(screen.getByText('OK'));
});

test('who has not confirmed their address gets to where they can', async () => {
	await open({}, { username: 'dora' });
	await fail('error-invalid-email');
	// The name goes along as `user`, so it needn't be typed again.
	expect(await screen.findByText('SendEmailConfirmationView {"user":"dora"}')).toBeTruthy();
});

// Codes are looked for inside longer text, with or without brackets. Where two occur, as in the
// third row, the unknown user wins although it stands second. The waiting time of 40 seconds is
// taken from the message, and whatever isn't a known code, even a number, gets the general text.
test.each([
	['error-user-is-not-activated', /^Before you can login/],
	['[error-login-blocked-for-user] later', /blocked for this user$/],
	['error-login-blocked-for-ip, user-not-found', /^User not found/],
	['my-error-invalid-email', /^Invalid email/],
	['Please slow down. You must wait 40 seconds. [error-too-many-requests]', /wait 40 seconds/],
	['something else', /rejected/],
	[undefined, /rejected/],
	[403, /rejected/]
])('the code %j reads as %s', (code, message) => {
	expect(handleLoginErrors(code)).toMatch(message);
});

// Without the form there is no password reset either, even if it is allowed. A secret address
// opens registration only to someone with an invitation, and a disabled one stays closed even
// then, with the replacement text in its place.
test.each<[PublicSettings, string, string[]]>([
	[{ Accounts_ShowFormLogin: false, Accounts_PasswordReset: true }, '', []],
	[
		{ Accounts_RegistrationForm: 'Public', Accounts_PasswordReset: true },
		'',
		['login-view-forgot-password', 'login-view-register']
	],
	[{ Accounts_RegistrationForm: 'Secret URL' }, '', ['Ask us']],
	[{ Accounts_RegistrationForm: 'Secret URL' }, 'invitation', ['login-view-register']],
	[{ Accounts_RegistrationForm: 'Disabled' }, 'invitation', ['Ask us']]
])('with %j and the invitation "%s" there are the ways %j', async (settings, invitation, ways) => {
	// Set before the screen opens, so its first render already knows of the invitation.
	store.dispatch(inviteLinksSetToken(invitation, 'https://a.example'));
	await open({ Accounts_RegistrationForm_LinkReplacementText: 'Ask us', ...settings });
	// A way is either a test id or, for the replacement text, what is shown.
	const isThere = (way: string) => !!(screen.queryByTestId(way) ?? screen.queryByText(way));
	// `filter` keeps the order of this list, so each row has to name its ways in the same order.
	expect(['login-view-forgot-password', 'login-view-register', 'Ask us'].filter(isThere)).toEqual(ways);
});
