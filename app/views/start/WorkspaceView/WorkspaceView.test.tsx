/*
 * Checks which ways in the workspace's screen offers for given settings, and where its buttons
 * lead. Each case builds its own store and a small navigator in which the real screen comes first
 * and simple ones stand behind it. The first table compares what is offered, the second what the
 * next screen receives.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { legacy_createStore } from 'redux';
import { inviteLinksSetToken } from '@/store/actions/inviteLinks';
import { addSettings } from '@/store/actions/settings';
import { rootReducer } from '@/store/rootReducer';
import { WorkspaceView } from '.';

const Stack = createNativeStackNavigator();
/**
 * Prints the route's name and params as one string, so a single comparison covers both the target
 * and what was passed to it.
 */
const NextScreen = ({ route }: { route: { name: string; params?: object } }) => (
	<Text testID='next'>{`${route.name} ${JSON.stringify(route.params)}`}</Text>
);

/**
 * Without a second argument there is no invitation. The given settings are spread last and can
 * replace the address.
 */
function show(settings: object, inviteToken = '') {
	const store = legacy_createStore(rootReducer);
	store.dispatch(addSettings({ Site_Url: 'https://chat.example.com/team', ...settings }));
	store.dispatch(inviteLinksSetToken(inviteToken, 'https://chat.example.com'));
	render(
		<Provider store={store}>
			<NavigationContainer>
				<Stack.Navigator>
					<Stack.Screen name='WorkspaceView' component={WorkspaceView} />
					<Stack.Screen name='LoginView' component={NextScreen} />
					<Stack.Screen name='RegisterView' component={NextScreen} />
					<Stack.Screen name='AuthenticationWebView' component={NextScreen} />
				</Stack.Navigator>
			</NavigationContainer>
		</Provider>
	);
}

/**
 * Names no kind of registration at all; `byInvitation` adds the one that needs a token.
 */
const closed = { Accounts_RegistrationForm_LinkReplacementText: 'Ask us' };
const byInvitation = { ...closed, Accounts_RegistrationForm: 'Secret URL' };
const open = { Accounts_RegistrationForm: 'Public', Accounts_ShowFormLogin: true };

// In the last case registration is 'Public' and a replacement text is set, yet only the login is
// offered, because the iframe login rules out both.
test.each([
	['everybody', open, '', ['login', 'register']],
	['nobody, by any way', closed, '', ['Ask us']],
	['those invited, without an invitation', byInvitation, '', ['Ask us']],
	['those invited, with one', byInvitation, 'token', ['register']],
	['those with an account on its own page', { ...closed, ...open, Accounts_iframe_enabled: true }, '', ['login']]
])('a workspace that lets in %s', (_, settings, inviteToken, ways) => {
	show(settings, inviteToken);
	// A missing element gives null, which the filter drops. The order is fixed here, so the
	// expected lists have to follow it: login, register, text.
	const offered = [
		screen.queryByTestId('workspace-view-login') && 'login',
		screen.queryByTestId('workspace-view-register') && 'register',
		screen.queryByText('Ask us') && 'Ask us'
	];
	expect(offered.filter(Boolean)).toEqual(ways);
});

test.each([
	['login', open, 'LoginView {"title":"chat.example.com"}'],
	['register', open, 'RegisterView {"title":"chat.example.com"}'],
	['login', { Accounts_iframe_enabled: true }, 'AuthenticationWebView {"url":"","authType":"iframe"}']
])('the button "%s" of %j leads on', async (button, settings, next) => {
	show(settings);
	fireEvent.click(screen.getByTestId(`workspace-view-${button}`));
	// Navigation takes a moment, so the next screen is waited for.
	expect((await screen.findByTestId('next')).textContent).toBe(next);
});
