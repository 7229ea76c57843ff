/**
 * Each function begins the sign-in with one kind of outside service. The providers compare parts of the addresses text by
 * text, so the order of the parameters matters, and so does what is percent-encoded and what isn't.
 */
import { parseDeepLinking } from '@/lib/addresses/deepLinks';
import log, { events, logEvent } from '@/lib/log';
import { NavigationService } from '@/lib/navigation/navigationService';
import { random } from '@/lib/random';
import { signInWithApple } from '@/platform/appleSignIn';
import { authResult, authReturnAddress, openAuthBrowser } from '@/platform/authBrowser';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { store } from '@/store/holder';
import type { LoginService } from '@/store/types';
import { isLoginBegun, issueExternalLoginToken } from './externalLoginToken';
import { loginOAuthOrSso } from './login';

/**
 * What a press hands over. The functions named in the map above accept this whole object, and one
 * that needs less, such as the one for Twitter, takes only the fields it uses.
 */
interface Provider {
	service: LoginService;
	/** The workspace's address. */
	server: string;
}

/** The outside services that the app knows, by name: it offers no others. */
export const providers: ReadonlyMap<string, (press: Provider & { urlOption?: string }) => void> = new Map([
	['facebook', onPressFacebook],
	['github', onPressGithub],
	['gitlab', onPressGitlab],
	['google', onPressGoogle],
	['linkedin', onPressLinkedin],
	['meteor-developer', onPressMeteor],
	['twitter', onPressTwitter],
	['wordpress', onPressWordpress]
]);

export function onPressFacebook({ service, server }: Provider): void {
	logEvent(events.ENTER_WITH_FACEBOOK);
	const parameters = {
		client_id: service.clientId,
		redirect_uri: `${server}/_oauth/facebook?close`,
		scope: 'email',
		state: getOAuthState(server),
		display: 'touch'
	};
	void openOAuthSession(`https://m.facebook.com/v2.9/dialog/oauth${toQuery(parameters)}`);
}

export function onPressGithub({ service, server }: Provider): void {
	logEvent(events.ENTER_WITH_GITHUB);
	// GitHub's login page gets the address to go on to as a single parameter. That address has a
	// query of its own, so it is put together first and then percent-encoded as a whole; otherwise
	// its first & would end return_to, and redirect_uri, scope and state would count as parameters
	// of the login page.
	const authorize = toQuery({
		client_id: service.clientId,
		redirect_uri: `${server}/_oauth/github?close`,
		scope: 'user:email',
		state: getOAuthState(server)
	});
	const parameters = {
		client_id: service.clientId,
		return_to: encodeURIComponent(`/login/oauth/authorize${authorize}`)
	};
	void openOAuthSession(`https://github.com/login${toQuery(parameters)}`);
}

export function onPressGitlab({ service, server, urlOption }: Provider & { urlOption?: string }): void {
	logEvent(events.ENTER_WITH_GITLAB);
	const host = urlOption?.trim().replace(/\/+$/, '') || 'https://gitlab.com';
	const parameters = {
		client_id: service.clientId,
		redirect_uri: `${server}/_oauth/gitlab?close`,
		scope: 'read_user',
		state: getOAuthState(server),
		response_type: 'code'
	};
	void openOAuthSession(`${host}/oauth/authorize${toQuery(parameters)}`);
}

export function onPressGoogle({ service, server }: Provider): void {
	logEvent(events.ENTER_WITH_GOOGLE);
	// The scope is encoded here because toQuery encodes nothing: the space between the two words
	// has to arrive as %20, while redirect_uri stays as it is written.
	const parameters = {
		client_id: service.clientId,
		redirect_uri: `${server}/_oauth/google?close`,
		scope: encodeURIComponent('profile email'),
		state: getOAuthState(server),
		response_type: 'code',
		prompt: 'select_account'
	};
	void openOAuthSession(`https://accounts.google.com/o/oauth2/auth${toQuery(parameters)}`);
}

export function onPressLinkedin({ service, server }: Provider): void {
	logEvent(events.ENTER_WITH_LINKEDIN);
	const parameters = {
		client_id: service.clientId,
		redirect_uri: `${server}/_oauth/linkedin?close`,
		scope: 'r_liteprofile,r_emailaddress',
		state: getOAuthState(server),
		response_type: 'code'
	};
	void openOAuthSession(`https://www.linkedin.com/oauth/v2/authorization${toQuery(parameters)}`);
}

export function onPressMeteor({ service, server }: Provider): void {
	logEvent(events.ENTER_WITH_METEOR);
	// This return address has no ?close at its end, and no scope is sent.
	const parameters = {
		client_id: service.clientId,
		redirect_uri: `${server}/_oauth/meteor-developer`,
		state: getOAuthState(server),
		response_type: 'code'
	};
	void openOAuthSession(`https://www.meteor.com/oauth2/authorize${toQuery(parameters)}`);
}

export function onPressTwitter({ server }: Pick<Provider, 'server'>): void {
	logEvent(events.ENTER_WITH_TWITTER);
	// The workspace itself begins this login, so the address is one of its own and no client_id is
	// sent. The slash before the query belongs to the path.
	const parameters = { requestTokenAndRedirect: 'true', state: getOAuthState(server) };
	void openOAuthSession(`${server}/_oauth/twitter/${toQuery(parameters)}`);
}

export function onPressWordpress({ service, server }: Provider): void {
	logEvent(events.ENTER_WITH_WORDPRESS);
	const parameters = {
		client_id: service.clientId,
		redirect_uri: `${server}/_oauth/wordpress?close`,
		scope: 'openid',
		state: getOAuthState(server),
		response_type: 'code'
	};
	void openOAuthSession(`${service.serverURL}/oauth/authorize${toQuery(parameters)}`);
}

export function onPressCustomOAuth({ loginService, server }: { loginService: LoginService; server: string }): void {
	logEvent(events.ENTER_WITH_CUSTOM_OAUTH);
	// Here service is the name of the service, which ends the return address, whereas in the
	// functions above it is the whole record. The defaults keep the word "undefined" out of the
	// address.
	const { service, clientId, serverURL = '', authorizePath = '', scope = '' } = loginService;
	// Unlike for the known providers, the return address is percent-encoded, as is the scope: 'a
	// b' is sent as a%20b.
	const query = toQuery({
		client_id: clientId,
		redirect_uri: encodeURIComponent(`${server}/_oauth/${service}`),
		response_type: 'code',
		state: getOAuthState(server),
		scope: encodeURIComponent(scope)
	});
	// The path may bring a query of its own. Then the parameters must go on with &:
	// '/authorize?tenant=1' is followed by '&client_id=…'. Given a text, replace changes just the
	// first question mark, which is the one that toQuery begins with.
	const address = authorizePath + (authorizePath.includes('?') ? query.replace('?', '&') : query);
	void openOAuthSession(address.includes(serverURL) ? address : serverURL + address);
}

export function onPressSaml({ loginService, server }: { loginService: LoginService; server: string }): void {
	logEvent(events.ENTER_WITH_SAML);
	// Issuing the token also stores it together with the workspace's address. The same token has
	// to stand in the address and go to the page.
	const ssoToken = issueExternalLoginToken(17, server);
	const url = `${server}/_saml/authorize/${loginService.clientConfig?.provider}/${ssoToken}`;
	openSSOWebView({ url, authType: 'saml', ssoToken });
}

export function onPressCas({ casLoginUrl, server }: { casLoginUrl: string; server: string }): void {
	logEvent(events.ENTER_WITH_CAS);
	// One token serves twice: as the last part of the address that CAS is given as its service,
	// and as a parameter of the page.
	const ssoToken = random(17);
	openSSOWebView({ url: `${casLoginUrl}?service=${server}/_cas/${ssoToken}`, authType: 'cas', ssoToken });
}

/**
 * Needs no browser and no state: the platform returns the identity directly. A failure on the way,
 * be it in the platform's dialog or in the login, ends in an event and doesn't reach the caller.
 */
export async function onPressAppleLogin(): Promise<void> {
	logEvent(events.ENTER_WITH_APPLE);
	try {
		// Taken before the wait, so that the login goes to the workspace that was connected at the
		// press, even if another one is selected while the dialog is open.
		const workspace = connectedWorkspace();
		const { fullName, email, identityToken } = await signInWithApple();
		await loginOAuthOrSso({ fullName, email, identityToken }, workspace);
	} catch {
		logEvent(events.ENTER_WITH_APPLE_F);
	}
}

/**
 * Joins the parameters in the order in which they are written and encodes nothing, so a caller
 * must encode what needs it. A missing value leaves the name with nothing after it: an undefined
 * clientId gives 'client_id='.
 */
const toQuery = (parameters: Readonly<Record<string, string | undefined>>): string =>
	`?${Object.entries(parameters)
		.map(([name, value = '']) => `${name}=${value}`)
		.join('&')}`;

/** Comes back to the workspace with the user, and tells it under which token to keep the login and where to go then. */
function getOAuthState(server: string): string {
	// Each call issues and stores another token, and only the latest few are kept. So it is called
	// once for each login, and its result used for that login alone.
	const state = {
		loginStyle: 'redirect',
		credentialToken: issueExternalLoginToken(43, server),
		isCordova: true,
		redirectUrl: authReturnAddress
	};
	// Plain base64 uses +, / and =, which have meanings of their own in an address, and toQuery
	// wouldn't encode them. The variant for addresses has - and _ instead and goes without the
	// padding. btoa throws on characters beyond Latin-1, so the state must not take up free text.
	return btoa(JSON.stringify(state)).replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '');
}

const openOAuthSession = (url: string): Promise<void> => follow(() => openAuthBrowser(url));

/** For the start: a login may have been begun before it, and its pages may still be open. */
export function followBegunLogin(): void {
	// Without a stored token there is nothing to wait for, and authResult isn't called.
	if (isLoginBegun()) void follow(authResult);
}

/**
 * Waits for the address on which the pages end and passes it on as a deep link, so a login that
 * returns takes the same way as a link opened from elsewhere. If no link comes of it, nothing is
 * dispatched. Errors are logged here, because the callers don't wait for the promise.
 */
async function follow(pages: () => Promise<string | null>): Promise<void> {
	try {
		const link = parseDeepLinking(await pages());
		if (link) store.dispatch(deepLinkingOpen(link));
	} catch (error) {
		log(error);
	}
}

/**
 * SAML and CAS are shown on a page within the app's own navigation, so their outcome doesn't come
 * through follow.
 */
function openSSOWebView(parameters: { url: string; authType: 'saml' | 'cas'; ssoToken: string }): void {
	NavigationService.navigate('AuthenticationWebView', parameters);
}
