/*
 * Presses each sign-in button's function under a mocked window.open and compares the address that
 * the opened page is sent to, character by character. The state in it holds a random token, so it
 * is cut out and decoded separately. The tests share one page object, which therefore shows the
 * address of the latest press. The others play the returning page over a broadcast channel, try a
 * script in place of an address, and look at what SAML and CAS hand to the navigation.
 */
import { BroadcastChannel } from 'node:worker_threads';
import { waitFor } from '@testing-library/react';
import { createStore } from 'redux';
import { NavigationService } from '@/lib/navigation/navigationService';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import type { LoginService } from '@/store/types';
import * as externalLogin from './externalLogin';
import { takeExternalLogin } from './externalLoginToken';

const server = 'https://chat.example';
const service: LoginService = { name: 'any', service: 'idp', authType: 'oauth', clientId: 'id', scope: 'a b' };
const custom = (fields: Partial<LoginService>) => ({ loginService: { ...service, ...fields }, server });

/**
 * The opener starts out as a real window, so that it can only be null once the code under test has
 * cut the tie.
 */
const page = { opener: window as Window | null, location: { href: '' } };
const open = jest.spyOn(window, 'open').mockImplementation(() => page as Window);

/** What pages of one origin tell each other by. jsdom has none. */
class Channel extends BroadcastChannel {
	constructor(name: string) {
		super(name);
		// An open channel would otherwise keep the Node process of the tests running.
		this.unref();
	}
}
// The imports above have been evaluated by now, so this reaches only code that looks the class up
// when it opens a channel.
Object.assign(globalThis, { BroadcastChannel: Channel });

const openedAddress = () => page.location.href;

/**
 * Gives back the state as it stands in the address, along with the fields decoded from it.
 */
function openedState() {
	// In GitHub's address the state lies within an encoded parameter, hence %3D as well as the
	// equals sign. The characters allowed are those of base64 for addresses, so the match ends at
	// the following & or at the end.
	const [, state = ''] = /state(?:=|%3D)([\w-]+)/.exec(openedAddress()) ?? [];
	// Undoes the replacements of getOAuthState. The padding needn't be restored, since atob does
	// without it.
	return { state, ...JSON.parse(atob(state.replaceAll('-', '+').replaceAll('_', '/'))) };
}

beforeEach(() => initStore(createStore(rootReducer)));

test.each<[string, () => void, string]>([
	[
		'facebook',
		() => externalLogin.onPressFacebook({ service, server }),
		'https://m.facebook.com/v2.9/dialog/oauth?client_id=id&redirect_uri=https://chat.example/_oauth/facebook?close&scope=email&state=STATE&display=touch'
	],
	[
		'github',
		() => externalLogin.onPressGithub({ service, server }),
		'https://github.com/login?client_id=id&return_to=%2Flogin%2Foauth%2Fauthorize%3Fclient_id%3Did%26redirect_uri%3Dhttps%3A%2F%2Fchat.example%2F_oauth%2Fgithub%3Fclose%26scope%3Duser%3Aemail%26state%3DSTATE'
	],
	[
		'gitlab',
		() => externalLogin.onPressGitlab({ service, server }),
		'https://gitlab.com/oauth/authorize?client_id=id&redirect_uri=https://chat.example/_oauth/gitlab?close&scope=read_user&state=STATE&response_type=code'
	],
	[
		'gitlab at home',
		() =>
			externalLogin.onPressGitlab({
				service: { ...service, clientId: '' },
				server,
				urlOption: ' https://git.example// '
			}),
		'https://git.example/oauth/authorize?client_id=&redirect_uri=https://chat.example/_oauth/gitlab?close&scope=read_user&state=STATE&response_type=code'
	],
	[
		'google',
		() => externalLogin.onPressGoogle({ service, server }),
		'https://accounts.google.com/o/oauth2/auth?client_id=id&redirect_uri=https://chat.example/_oauth/google?close&scope=profile%20email&state=STATE&response_type=code&prompt=select_account'
	],
	[
		'linkedin',
		() => externalLogin.onPressLinkedin({ service, server }),
		'https://www.linkedin.com/oauth/v2/authorization?client_id=id&redirect_uri=https://chat.example/_oauth/linkedin?close&scope=r_liteprofile,r_emailaddress&state=STATE&response_type=code'
	],
	[
		'meteor',
		() => externalLogin.onPressMeteor({ service, server }),
		'https://www.meteor.com/oauth2/authorize?client_id=id&redirect_uri=https://chat.example/_oauth/meteor-developer&state=STATE&response_type=code'
	],
	[
		'twitter',
		() => externalLogin.onPressTwitter({ server }),
		'https://chat.example/_oauth/twitter/?requestTokenAndRedirect=true&state=STATE'
	],
	[
		'wordpress',
		() => externalLogin.onPressWordpress({ service: { ...service, serverURL: 'https://wp.example' }, server }),
		'https://wp.example/oauth/authorize?client_id=id&redirect_uri=https://chat.example/_oauth/wordpress?close&scope=openid&state=STATE&response_type=code'
	],
	[
		'a service of the workspace',
		() => externalLogin.onPressCustomOAuth(custom({ serverURL: 'https://id.example', authorizePath: '/authorize' })),
		'https://id.example/authorize?client_id=id&redirect_uri=https%3A%2F%2Fchat.example%2F_oauth%2Fidp&response_type=code&state=STATE&scope=a%20b'
	],
	[
		'one with a whole address that has a query',
		() => {
			// Takes both special cases at once: the server must not be put before the path a
			// second time, and the parameters must go on with & after tenant=1.
			const authorizePath = 'https://id.example/authorize?tenant=1';
			externalLogin.onPressCustomOAuth(custom({ serverURL: 'https://id.example', authorizePath }));
		},
		'https://id.example/authorize?tenant=1&client_id=id&redirect_uri=https%3A%2F%2Fchat.example%2F_oauth%2Fidp&response_type=code&state=STATE&scope=a%20b'
	]
])('the address of %s', (_, press, address) => {
	press();
	const { state, ...content } = openedState();
	// The state differs at each press, so a fixed word takes its place before the comparison. What
	// it contains is checked below.
	expect(openedAddress().replace(state, 'STATE')).toBe(address);
	expect(page.opener).toBeNull();
	expect(content).toEqual({
		loginStyle: 'redirect',
		credentialToken: expect.stringMatching(/^[A-Za-z0-9]{43}$/),
		isCordova: true,
		redirectUrl: 'http://localhost/signed-in.html#auth'
	});
});

test('the page that a login ends on hands its outcome to the deep links, and its token counts once', async () => {
	const dispatch = jest.spyOn(store, 'dispatch');
	externalLogin.onPressTwitter({ server });
	const { credentialToken, redirectUrl } = openedState();
	// What follows the # in the return address is the beginning of the message that the last page
	// sends, here 'auth'.
	const [, end] = redirectUrl.split('#');
	// A second channel of the same name plays the last page. A channel doesn't receive its own
	// messages, so what is heard on it comes from the app.
	const returned = new Channel('external-login');
	// Listens before anything is posted, as the answer could otherwise come too early to be
	// noticed.
	const heard = new Promise(resolve => returned.addEventListener('message', resolve));
	returned.postMessage(`${end}?credentialToken=${credentialToken}&credentialSecret=s&type=oauth`);
	const link = { kind: 'login', credentialToken, credentialSecret: 's', type: 'oauth' };
	// Compares the whole list of calls, so a second dispatch would fail the test too.
	await waitFor(() => expect(dispatch.mock.calls).toEqual([[{ type: 'DEEP_LINKING_OPEN', link }]]));
	await heard;

	// The order matters: an unknown token yields null and leaves the stored ones alone, the right
	// one yields its workspace, and the same one again yields null because the first use removed
	// it.
	expect(['made up', credentialToken, credentialToken].map(takeExternalLogin)).toEqual([null, server, null]);
});

test('a workspace cannot have its scripts run as an address', () => {
	// The presses in the tests before have called the same mock.
	open.mockClear();
	// The path doesn't contain the server, so the two are joined to
	// 'javascript:alert(1)///?client_id=id…'. The // turns all that follows into a comment, which
	// leaves a script that could run.
	externalLogin.onPressCustomOAuth(custom({ serverURL: 'javascript:alert(1)//', authorizePath: '/' }));
	expect(open).not.toHaveBeenCalled();
});

test('SAML and CAS open the page for them with a token of their own', () => {
	// Nothing is really navigated to; the calls are only recorded.
	const navigate = jest.spyOn(NavigationService, 'navigate').mockImplementation();
	externalLogin.onPressSaml(custom({ clientConfig: { provider: 'staff' } }));
	externalLogin.onPressCas({ casLoginUrl: 'https://cas.example/login', server });
	// Lays the route and its parameters side by side in one object for the comparison.
	const pages = navigate.mock.calls.map(([route, params]) => ({ route, ...params }));
	expect(pages).toEqual([
		{
			route: 'AuthenticationWebView',
			authType: 'saml',
			ssoToken: expect.stringMatching(/^\w{17}$/),
			url: expect.stringMatching(/^https:\/\/chat\.example\/_saml\/authorize\/staff\/\w{17}$/)
		},
		{
			route: 'AuthenticationWebView',
			authType: 'cas',
			ssoToken: expect.stringMatching(/^\w{17}$/),
			url: expect.stringMatching(/^https:\/\/cas\.example\/login\?service=https:\/\/chat\.example\/_cas\/\w{17}$/)
		}
	]);
});
