/**
 * The token under which a workspace keeps the outcome of an external login until the app fetches it. Anybody can write
 * a link that ends such a login, and it would sign its reader in to the writer's account. So a login goes on only with
 * the token with which this device has begun it. The token is stored, because the system may end the app while the
 * browser is in front.
 */
import UserPreferences from '@/database/userPreferences';
import { random } from '@/lib/random';

const KEY = 'EXTERNAL_LOGIN_TOKEN';

export function issueExternalLoginToken(length: number, server: string): string {
	const token = random(length);
	UserPreferences.setString(KEY, `${token} ${server}`);
	return token;
}

/**
 * The address of the workspace for which the latest login was begun, if that was with this token. It counts once: a device
 * may deliver the same link twice.
 */
export function takeExternalLogin(token: string): string | null {
	const [issued, server = null] = UserPreferences.getString(KEY)?.split(' ') ?? [];
	if (issued !== token) return null;
	UserPreferences.removeItem(KEY);
	return server;
}
