/**
 * The token under which a workspace keeps the outcome of an external login until the app fetches it. Anybody can write
 * a link that ends such a login, and it would sign its reader in to the writer's account. So a login goes on only with
 * the token with which this device has begun it. The token is stored, because the system may end the app while the
 * browser is in front.
 */
import UserPreferences from '@/database/userPreferences';
import { random } from '@/lib/random';
import { currentWorkspace } from '@/server/connectedWorkspace';

const KEY = 'EXTERNAL_LOGIN_TOKEN';

export function issueExternalLoginToken(length: number): string {
	const token = random(length);
	UserPreferences.setString(KEY, inWorkspace(token));
	return token;
}

/**
 * Whether the latest login was begun with this token, and for the workspace in use. It counts once: a device may deliver
 * the same link twice.
 */
export function takeExternalLoginToken(token: string): boolean {
	if (UserPreferences.getString(KEY) !== inWorkspace(token)) return false;
	UserPreferences.removeItem(KEY);
	return true;
}

/** Another workspace must not get what this one's login has brought. */
const inWorkspace = (token: string): string => `${currentWorkspace()?.server} ${token}`;
