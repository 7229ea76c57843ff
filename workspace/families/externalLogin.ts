/** Signing in with an identity provider: its page, and the pages of the workspace by which its people come back. */
import { providerOf, siteOf } from '../records/identityProvider';
import { isPasswordDigest, sha256 } from '../records/passwords';
import type { Records } from '../records/records';
import { type Family, RawReply } from '../server/family';
import { type Given, isRecord, optionalText, text } from '../server/given';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';

/**
 * Both sides of the sign-in are played here. The provider's login page issues a ticket for a name,
 * and the return pages for SAML, CAS and OAuth redeem it through vouch, which files the name under
 * the app's credential token. Without an address to return to, the login goes straight to the page
 * around the frame.
 */
export const externalLogin: Family = {
	rest: {
		'GET /identity/login': ({ records }) => page('Sign in', FORM, records),
		'POST /identity/login': ({ records, given }) => {
			const person = records.people.known(text(given, 'user'));
			// An unknown name, an account without a password and a wrong password all get the same
			// answer, so it doesn't tell which names exist.
			if (
				!person?.username ||
				!person.password ||
				!isPasswordDigest(person.password, sha256(text(given, 'password')))
			) {
				throw new Refusal('wrong-login', 'Wrong name or password', 401);
			}
			// The place is null when the request names no address to return to. Then a session is
			// started here, and the answer says to which site its token may be handed.
			const place = placeToReturn(records, given, person.username);
			// The workspace's own page shows this one inside itself, and is handed a login.
			return place ? { place } : { loginToken: records.sessions.start(person).token, site: siteOf(records) };
		},

		'GET /_saml/authorize/:provider/:token': ({ records, path: { token } }) =>
			redirect(
				`${providerOf(records)}/identity/login?${new URLSearchParams({ service: `${siteOf(records)}/_saml/validate/${token}` })}`
			),
		'GET /_saml/validate/:token': ({ records, given, path: { token = '' } }) => {
			// The ticket is redeemed before the redirect, so the last page is reached only after a
			// name has been filed under this token.
			vouch(records, token, text(given, 'ticket'));
			return redirect(`${siteOf(records)}/_saml/done?${new URLSearchParams({ saml_idp_credentialToken: token })}`);
		},
		'GET /_saml/done': ({ records }) => page('You are signed in', '', records),

		'GET /_cas/:token': ({ records, given, path: { token = '' } }) => {
			vouch(records, token, text(given, 'ticket'));
			return page('You are signed in', '', records);
		},

		'GET /_oauth/:service': ({ records, given }) => {
			// The state is read first, so an address that isn't allowed is refused before the code
			// is redeemed.
			const { credentialToken, redirectUrl } = readState(text(given, 'state'));
			vouch(records, credentialToken, text(given, 'code'));
			// The credential token serves as its own secret, so the app gets the same value in
			// both fields.
			const result = new URLSearchParams({ type: 'oauth', credentialToken, credentialSecret: credentialToken });
			return redirect(`${redirectUrl}?${result}`);
		},

		'GET /': ({ records }) => {
			// With the setting off, the start page doesn't exist, and the answer is the same 404
			// as for an unknown page.
			if (!records.settings.isOn('Accounts_iframe_enabled')) throw new Refusal('not-found', 'Not found', 404);
			// The frame's script calls 'tell' again once the login is in the address. That
			// function is defined by the script in 'page', which has to stay above the content.
			return page('Demo workspace', framed(providerOf(records)), records);
		}
	}
};

/**
 * The name comes from the ticket alone, never from the request. A ticket that yields no name stops
 * here, and nothing is filed.
 */
function vouch(records: Records, credentialToken: string, ticket: string): void {
	const name = records.tickets.redeem(ticket);
	if (!name) throw notAllowed();
	records.externalLogins.set(credentialToken, name);
}

/** Only the workspace gets to know who has signed in. */
function placeToReturn(records: Records, given: Given, username: string): string | null {
	// The two protocols differ in their parameter names: 'service' is answered with 'ticket',
	// 'redirect_uri' with 'code'. If both are given, 'service' wins.
	const service = optionalText(given, 'service');
	const address = service ?? optionalText(given, 'redirect_uri');
	if (!address) return null;
	const place = new URL(address);
	// Compares scheme, host and port together, so any path on the workspace's site will do, while
	// another port already counts as elsewhere.
	if (place.origin !== siteOf(records)) throw notAllowed();
	// Setting the parameter on the parsed address keeps a query that is already there and escapes
	// the new value.
	place.searchParams.set(service ? 'ticket' : 'code', records.tickets.issue(username));
	// The state goes back unchanged, because the OAuth return page reads the credential token and
	// the app's address from it.
	const state = optionalText(given, 'state');
	if (state) place.searchParams.set('state', state);
	return place.href;
}

/** What the app has sent around by way of the provider. A page elsewhere must not get the login. */
function readState(state: string): { credentialToken: string; redirectUrl: string } {
	const given: unknown = JSON.parse(Buffer.from(state, 'base64url').toString());
	if (!isRecord(given)) throw invalidParameter('The state must be an object');
	const redirectUrl = text(given, 'redirectUrl');
	// After 'localhost' there must be a colon or a slash. So localhost:3000 passes, and a longer
	// host name such as localhost.example doesn't.
	if (!/^(?:sorvel:|http:\/\/localhost[:/])/.test(redirectUrl)) throw notAllowed();
	return { credentialToken: text(given, 'credentialToken'), redirectUrl };
}

/**
 * The address is in the body as well as in the header, so a client that doesn't follow redirects
 * can still read it.
 */
const redirect = (place: string) => new RawReply('text/plain; charset=utf-8', place, 302, { Location: place });

/** An app in a browser can't see to which page its frame has come, so each page tells it. */
const page = (title: string, content: string, { client = '*' }: Records) =>
	new RawReply(
		'text/html; charset=utf-8',
		`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<meta name="color-scheme" content="light dark">
<title>${title}</title>
<style>
	body { font: 16px system-ui, sans-serif; margin: 24px auto; padding: 0 24px; max-width: 360px }
	input, button { box-sizing: border-box; font: inherit; width: 100%; margin: 4px 0 16px; padding: 10px }
	iframe { border: 0; width: 100%; height: 400px }
</style>
<h1>${title}</h1>
<script>
	const tell = () => {
		if (parent !== window) parent.postMessage({ pageAddress: location.href }, ${JSON.stringify(client)});
	};
	tell();
</script>
${content}
</html>
`
	);

/**
 * The script sends the page's own query along with the typed fields, and that is how 'service',
 * 'redirect_uri' and 'state' reach the login call. Typed fields come last and win over equal names
 * in the query. A place in the answer is opened; otherwise the login token goes to the surrounding
 * page, and only if that page belongs to the given site.
 */
const FORM = `<form>
	<label>User name <input name="user" autocomplete="username" required autofocus></label>
	<label>Password <input name="password" type="password" autocomplete="current-password" required></label>
	<button>Sign in</button>
	<p role="alert"></p>
</form>
<script>
	const form = document.querySelector('form');
	form.addEventListener('submit', async event => {
		event.preventDefault();
		const fields = { ...Object.fromEntries(new URLSearchParams(location.search)), ...Object.fromEntries(new FormData(form)) };
		const headers = { 'Content-Type': 'application/json' };
		const answer = await fetch('/identity/login', { method: 'POST', headers, body: JSON.stringify(fields) });
		const { place, loginToken, site, message } = await answer.json();
		if (!answer.ok) document.querySelector('[role=alert]').textContent = message;
		else if (place) location.assign(place);
		else parent.postMessage({ event: 'login-with-token', loginToken }, site);
	});
</script>`;

/** The workspace's own login, where the organisation's page does the asking. */
const framed = (provider: string) => `<iframe src="${provider}/identity/login" title="Sign in"></iframe>
<script>
	addEventListener('message', ({ origin, data }) => {
		if (origin !== ${JSON.stringify(provider)} || !data.event) return;
		location.hash = encodeURIComponent(JSON.stringify(data));
		tell();
	});
</script>`;
