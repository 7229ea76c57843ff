/** How the app introduces itself to servers, and the credentials of workspaces that stand behind a password. */
import UserPreferences from '@/database/userPreferences';
import { appVersion, buildNumber, systemVersion } from '@/platform/device';
import { userAgentHeaders } from '@/platform/userAgentHeaders';
import type { LoginUser } from '@/store/types';
import { ask, type Question, WITH_LOGIN } from './sdk/ask';
import { type HeaderFields, requestHeaders, settings } from './sdk/settings';

/** With a workspace's address: the Base64 text of the name and password that its address was typed with. */
export const BASIC_AUTH_KEY = 'BASIC_AUTH_KEY';

/** All that a download says about the app. */
export const headers = userAgentHeaders(`VQ Mobile; android ${systemVersion}; v${appVersion} (${buildNumber})`);

settings.customHeaders = headers;
settings.headersFor = authorization;

/** Every request to the workspace carries the credentials from now on, and no request to any other server does. */
export function setBasicAuth(server: string, credentials: string): void {
	UserPreferences.setString(`${BASIC_AUTH_KEY}-${server}`, credentials);
}

/** For requests outside a client's session. It adds no login. */
const fetchWithHeaders = <Answer>(
	address: string,
	{ headers: own, ...question }: Question,
	read: (response: Response) => Answer | Promise<Answer>
): Promise<Answer> => ask(address, { ...question, headers: { ...own, ...requestHeaders(address) } }, read);

export default fetchWithHeaders;

/** The same in the name of a user. */
export const fetchAs = <Answer>(
	user: Partial<LoginUser>,
	address: string,
	{ headers: own, ...question }: Question,
	read: (response: Response) => Answer | Promise<Answer>
): Promise<Answer> =>
	fetchWithHeaders(address, { ...question, ...WITH_LOGIN, headers: { ...own, ...loginHeaders(user) } }, read);

/** The part of a question that brings a record along. */
export const withRecord = (record: object) => ({
	method: 'POST',
	headers: { 'Content-Type': 'application/json' },
	body: JSON.stringify(record)
});

/** A user's login, for requests that no client sends. */
export const loginHeaders = ({ token = '', id = '' }: Partial<LoginUser>): HeaderFields => ({
	'X-Auth-Token': token,
	'X-User-Id': id
});

function authorization(address: string): HeaderFields {
	const credentials = credentialsFor(address);
	return credentials ? { Authorization: `Basic ${credentials}` } : {};
}

/** A workspace may live in a folder of its host, so the nearest folder above the address with credentials counts. */
function credentialsFor(address: string): string | null {
	const place = address.replace(/^ws/, 'http').replace(/[?#].*/s, '');
	for (let end = place.length; end > 'http://'.length; end = place.lastIndexOf('/', end - 1)) {
		const credentials = UserPreferences.getString(`${BASIC_AUTH_KEY}-${place.slice(0, end)}`);
		if (credentials) return credentials;
	}
	return null;
}
