/** What this device remembers of the workspaces where the user is signed in. */
import { changeRow, changeServer } from '@/database/changeRow';
import { getLoggedUserById } from '@/database/lookups/servers';
import database, { getDatabase } from '@/database/manager';
import type { Server } from '@/database/models/servers/Server';
import { storeRecords } from '@/database/storeRecords';
import { LOGGED_USERS_TABLE, SERVERS_TABLE } from '@/database/tables';
import UserPreferences from '@/database/userPreferences';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { normalizeDeepLinkingServerHost, withoutEndSlashes, withPlainHost } from '@/lib/addresses/addresses';
import {
	CURRENT_SERVER,
	E2E_PRIVATE_KEY,
	E2E_PUBLIC_KEY,
	E2E_RANDOM_PASSWORD_KEY,
	LEAVING_KEY,
	SESSION_KEY,
	TOKEN_KEY
} from '@/lib/storageKeys';
import type { LoginUser } from '@/store/types';

/** Whoever is leaving can't go back in, although the workspace may still have to hear of it. */
export const isSignedInTo = (server: string): boolean =>
	UserPreferences.contains(`${TOKEN_KEY}-${server}`) && !UserPreferences.contains(`${LEAVING_KEY}-${server}`);

/** Who is signed in to the workspace, by their id there. */
export const signedInPerson = (server: string): string | null =>
	isSignedInTo(server) ? UserPreferences.getString(`${TOKEN_KEY}-${server}`) : null;

export function signedInAddresses(): string[] {
	const prefix = `${TOKEN_KEY}-`;
	const keys = UserPreferences.getAllKeys().filter(key => key.startsWith(prefix));
	// Earlier versions of the app kept a user's token under the same name, with the user's id.
	return keys.map(key => key.slice(prefix.length)).filter(name => name.includes('://') && isSignedInTo(name));
}

/** The same workspace as the user has once typed its address, capitals included, if they are signed in there. */
export function findSignedInAddress(address: string): string | undefined {
	const known = signedInAddresses();
	return known.includes(address) ? address : known.find(one => withPlainHost(one) === withPlainHost(address));
}

/**
 * The address of the workspace that a link or a notification names. What is reached without encryption counts only when
 * the user has signed in there that way, as in a company's own network.
 */
export function findNamedServer(host: string | undefined): string {
	const address = withoutEndSlashes(host ?? '');
	const secure = normalizeDeepLinkingServerHost(host);
	const isUnencrypted = /^http:/i.test(address);
	return (isUnencrypted && findSignedInAddress(address)) || (findSignedInAddress(secure) ?? secure);
}

export async function findSignedInServer(): Promise<Server | null> {
	const [server] = await getSignedInServers();
	return server ?? null;
}

/** The workspace last in use, or another one where the user is signed in, if they have left that one. */
export async function findLastServer(): Promise<string | null> {
	const last = UserPreferences.getString(CURRENT_SERVER);
	if (last && isSignedInTo(last)) return last;
	return (await findSignedInServer())?.id ?? null;
}

export async function getSignedInServers(): Promise<Server[]> {
	const servers = await database.servers.get(SERVERS_TABLE).query().fetch();
	return servers.filter(({ id }) => isSignedInTo(id));
}

/** Who is signed in to the workspace, and by which token. */
export function getStoredLogin(server: string): { readonly id: string | null; readonly token: string | null } {
	const id = UserPreferences.getString(`${TOKEN_KEY}-${server}`);
	if (id) moveOldToken(server, `${TOKEN_KEY}-${id}`);
	return { id, token: id && UserPreferences.getString(`${SESSION_KEY}-${server}`) };
}

/** Tokens used to be kept by user id, which two workspaces may share. */
function moveOldToken(server: string, oldKey: string): void {
	const token = UserPreferences.getString(oldKey);
	if (!token || UserPreferences.contains(`${SESSION_KEY}-${server}`)) return;
	UserPreferences.setString(`${SESSION_KEY}-${server}`, token);
	UserPreferences.removeItem(oldKey);
}

/** A copy of a workspace knows its users by the same ids. */
export const isSignedInElsewhere = (userId: string, server: string): boolean =>
	UserPreferences.getAllKeys().some(
		key =>
			key.startsWith(`${TOKEN_KEY}-`) && key !== `${TOKEN_KEY}-${server}` && UserPreferences.getString(key) === userId
	);

/** The user of a workspace as the last login left them; null when nobody could go on without signing in. */
export async function getStoredUser(server: string): Promise<Partial<LoginUser> | null> {
	const { id, token } = getStoredLogin(server);
	if (!id || !token || !isSignedInTo(server)) return null;
	const user = await getLoggedUserById(id);
	if (!user) return { id, token };
	return {
		id,
		token,
		username: user.username ?? undefined,
		name: user.name ?? undefined,
		language: user.language ?? undefined,
		status: user.status ?? undefined,
		statusText: user.statusText ?? undefined,
		roles: user.roles ?? undefined,
		avatarETag: user.avatarETag ?? undefined,
		bio: user.bio ?? undefined,
		nickname: user.nickname ?? undefined,
		requirePasswordChange: user.requirePasswordChange ?? undefined
	};
}

export async function storeSession(server: string, user: LoginUser): Promise<void> {
	// The keys come first, because a logout finds the user's row by them.
	UserPreferences.setString(`${SESSION_KEY}-${server}`, user.token);
	UserPreferences.setString(`${TOKEN_KEY}-${server}`, user.id);
	// Who left the workspace a moment ago may be back already.
	UserPreferences.removeItem(`${LEAVING_KEY}-${server}`);
	UserPreferences.setString(CURRENT_SERVER, server);
	await storeRecords(database.servers.get(LOGGED_USERS_TABLE), { records: [user], idOf: ({ id }) => id });
}

/** Where else they know the same workspace, such as by "http:" beside "https:". Both addresses share a database. */
export const findOtherAddress = (userId: string | null, server: string): string | undefined =>
	signedInAddresses().find(
		other => other !== server && getDatabase(other) === getDatabase(server) && signedInPerson(other) === userId
	);

export const OWNER_KEY = 'owner';

export const ownerOf = async (database: WorkspaceDatabase): Promise<string | undefined> =>
	database.localStorage.get<string>(OWNER_KEY);

/** Those with which the last user has read encrypted rooms. */
export function removeEncryptionKeys(server: string): void {
	for (const key of [E2E_PUBLIC_KEY, E2E_PRIVATE_KEY, E2E_RANDOM_PASSWORD_KEY]) {
		UserPreferences.removeItem(`${server}-${key}`);
	}
}

/** Notes what has changed of the signed-in user and is shown before the next login. */
export async function updateStoredUser(id: string, fields: Partial<LoginUser>): Promise<void> {
	await changeRow(database.servers.get(LOGGED_USERS_TABLE), id, fields);
}

/** From the next login on all rooms are fetched, and not only those that have changed. */
export async function forgetRoomsSync(server: string): Promise<void> {
	await changeServer(server, { roomsUpdatedAt: null });
}
