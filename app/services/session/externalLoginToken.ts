/**
 * The token under which a workspace keeps the outcome of an external login until the app fetches it. Anybody can write
 * a link that ends such a login, and it would sign its reader in to the writer's account. So a login goes on only with
 * the token with which this device has begun it. The token is stored, because the system may end the app while the
 * browser is in front.
 */
import UserPreferences from '@/database/userPreferences';
import { random } from '@/lib/random';

const KEY = 'EXTERNAL_LOGIN_TOKEN';

/** Whoever presses twice has two windows, and may use either. */
const MOST_WINDOWS = 5;

const begun = (): readonly string[] => UserPreferences.getString(KEY)?.split('\n') ?? [];

export const isLoginBegun = (): boolean => begun().length > 0;

export function issueExternalLoginToken(length: number, server: string): string {
	const token = random(length);
	UserPreferences.setString(KEY, [...begun(), `${token} ${server}`].slice(-MOST_WINDOWS).join('\n'));
	return token;
}

/**
 * The address of the workspace for which a login was begun with this token. It counts once, and ends the others: a device
 * may deliver the same link twice.
 */
export function takeExternalLogin(token: string): string | null {
	const login = begun().find(one => one.startsWith(`${token} `));
	if (!login) return null;
	UserPreferences.removeItem(KEY);
	return login.slice(token.length + 1);
}
