/*
 * Tests logins by web pages on the mounted screen, whose web view is an iframe here: `show`
 * returns `comeTo`, which posts a page's address as that iframe would. The addresses belong to a
 * running test workspace or to foreign hosts, and only the final login call is mocked, so `given`
 * lists the credentials that got through. Fake timers step over the 3000 ms for which the hook
 * holds some logins back. The test with a server of its own needs real ones.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { endSession, startSession } from '@/server/testSession';
import { loginOAuthOrSso } from '@/services/session/login';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../../../workspace/startWorkspace';
import type { AuthenticationParams } from '../params';
import { AuthenticationWebView } from '.';

jest.mock('@/services/session/login', () => ({ loginOAuthOrSso: jest.fn(async () => {}) }));

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startSession();
});
afterAll(() => endSession(workspace));
beforeEach(() => {
	jest.clearAllMocks();
	jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

const Stack = createNativeStackNavigator();
const Login = () => null;

/** Shows the screen, and gives back what tells it an address as a page of its web view would. */
function show(params: Omit<AuthenticationParams, 'url'>) {
	// `LoginView` lies beneath, so that the screen has somewhere to go back to when a login is
	// over.
	const routes = [{ name: 'LoginView' }, { name: 'AuthenticationWebView', params: { url: workspace.url, ...params } }];
	const { unmount } = render(
		<Provider store={store}>
			<NavigationContainer initialState={{ routes }}>
				<Stack.Navigator>
					<Stack.Screen name='LoginView' component={Login} />
					<Stack.Screen name='AuthenticationWebView' component={AuthenticationWebView} />
				</Stack.Navigator>
			</NavigationContainer>
		</Provider>
	);
	const source = document.querySelector('iframe')?.contentWindow;
	const comeTo = (pageAddress: string) =>
		act(async () => {
			// The origin is taken from the address itself, as a browser would report it for a page
			// that stands there.
			const { origin } = new URL(pageAddress);
			window.dispatchEvent(new MessageEvent('message', { data: { pageAddress }, origin, source }));
		});
	return { comeTo, close: unmount };
}

const wait = (time: number) => act(async () => jest.advanceTimersByTime(time));
/**
 * Just the first argument of each call; the workspace and the abort signal are left out.
 */
const given = () => jest.mocked(loginOAuthOrSso).mock.calls.map(([credentials]) => credentials);
const isOpen = () => document.querySelector('iframe') !== null;
const inFragment = (value: object) => `/#${encodeURIComponent(JSON.stringify(value))}`;

test('a SAML login is over when a page of the workspace itself says so, once', async () => {
	const { comeTo } = show({ authType: 'saml', ssoToken: 'own' });
	const end = '/_saml/done?saml_idp_credentialToken=';
	await comeTo('https://idp.example/login');
	expect(screen.getByText('idp.example')).toBeTruthy();
	// The token is there, but the page's origin isn't the workspace's.
	await comeTo(`https://idp.example${end}stolen`);
	// Here the workspace's address is only the value of `return`, so the page itself has no
	// `saml_idp_credentialToken` parameter.
	await comeTo(`https://idp.example/?return=${encodeURIComponent(workspace.url + end)}stolen`);
	// An empty token counts as none.
	await comeTo(`${workspace.url}${end}`);
	expect(given()).toEqual([]);

	await comeTo(`${workspace.url}${end}a%20b`);
	// The first return has set `hasReturned`, so this second token isn't used.
	await comeTo(`${workspace.url}${end}later`);
	expect(given()).toEqual([{ saml: true, credentialToken: 'a b' }]);
	await waitFor(() => expect(isOpen()).toBe(false));
});

test("a CAS login goes on with the app's own token, once the workspace has had time to ask", async () => {
	// Rejects with nothing, as when the user gives no code; the screen has to close all the same.
	jest.mocked(loginOAuthOrSso).mockRejectedValueOnce(undefined);
	const { comeTo } = show({ authType: 'cas', ssoToken: 'own' });
	// An empty ticket is no return from the provider. Waiting 4000 ms, longer than the delay,
	// shows that no login was put off either.
	await comeTo(`${workspace.url}/_cas/own?ticket=`);
	await wait(4000);
	await comeTo(`${workspace.url}/_cas/own?ticket=ST-1`);
	// 2900 ms is just short of the delay of 3000, and the next 200 bring it to 3100.
	await wait(2900);
	expect(given()).toEqual([]);
	await wait(200);
	expect(given()).toEqual([{ cas: { credentialToken: 'own' } }]);
	// Also when nobody is signed in after all.
	await waitFor(() => expect(isOpen()).toBe(false));
});

test("only the workspace's own login page hands over a login, and the last one counts", async () => {
	const { comeTo } = show({ authType: 'iframe' });
	const event = 'login-with-token';
	await comeTo(`https://evil.example/?${workspace.url}${inFragment({ event, token: 'stolen' })}`);
	// What follows the "#" isn't JSON, so parsing fails and the page has told nothing.
	await comeTo(`${workspace.url}/#event,token`);
	await comeTo(workspace.url + inFragment({ event: 'other', token: 'x' }));
	await wait(4000);
	expect(given()).toEqual([]);

	await comeTo(workspace.url + inFragment({ event, token: 'first' }));
	// Comes within the delay and replaces the first token. Its "#" and "%" survive because the
	// whole fragment is encoded.
	await comeTo(workspace.url + inFragment({ event, loginToken: 'sec#nd%' }));
	await wait(3000);
	expect(given()).toEqual([{ resume: 'sec#nd%' }]);
});

test("the organisation's server may know the user already", async () => {
	jest.useRealTimers();
	const server = createServer((request, response) => {
		response.setHeader('Access-Control-Allow-Origin', '*');
		// `login` is empty, so the hook falls back to `loginToken`, which also shows that the
		// configured method was used.
		response.end(JSON.stringify({ login: '', loginToken: `by ${request.method}` }));
	});
	// Port 0 has the system pick a free one, which is read from the address afterwards.
	await new Promise<void>(resolve => server.listen(0, resolve));
	const { port } = server.address() as AddressInfo;
	store.dispatch(updateSettings('Accounts_Iframe_api_method', 'POST'));
	store.dispatch(updateSettings('Accounts_Iframe_api_url', `http://localhost:${port}`));
	const { comeTo } = show({ authType: 'iframe' });
	await comeTo(workspace.url + inFragment({ event: 'try-iframe-login' }));
	await waitFor(() => expect(given()).toEqual([{ resume: 'by POST' }]));
	server.close();
	// `close` only stops new connections; one kept alive could hold the server open.
	server.closeAllConnections();
});

test('who closes the page is not signed in later', async () => {
	const { comeTo, close } = show({ authType: 'cas', ssoToken: 'own' });
	await comeTo(`${workspace.url}/_cas/own?ticket=ST-1`);
	close();
	// Well past the 3000 ms after which the login would have gone out.
	await wait(5000);
	expect(given()).toEqual([]);
});
