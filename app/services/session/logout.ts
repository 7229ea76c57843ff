/** Ends the session with a workspace, there and on this device. */
import { getLoggedUserById, getServerById } from '@/database/lookups/servers';
import database, { getDatabase } from '@/database/manager';
import UserPreferences from '@/database/userPreferences';
import { writeChanges } from '@/database/writeChanges';
import log from '@/lib/log';
import { CURRENT_SERVER, LEAVING_KEY, SESSION_KEY, TOKEN_KEY } from '@/lib/storageKeys';
import { withLimit } from '@/lib/withLimit';
import { getDeviceToken } from '@/platform/pushToken';
import { type ConnectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { createClient } from '@/server/createClient';
import { BASIC_AUTH_KEY } from '@/server/httpIdentity';
import { deleteMediaFiles } from '../media/mediaCache';
import { unsubscribeRooms } from '../rooms/userStream';
import { abandonUploads } from '../uploads/sendFileMessage';
import { disconnect } from './connect';
import { forgetPasscode } from './localAuthentication';
import { stopListeningTo } from './otherWorkspaces';
import { forgetPushToken, removePushToken } from './push';
import { forgetServer } from './serversHistory';
import { findSignedInServer, getStoredLogin, isSignedInElsewhere, removeEncryptionKeys } from './storedSession';

interface Address {
	readonly server: string;
}

/** How long the user waits for a workspace to hear that they leave. Then it hears it in the background, if at all. */
const FAREWELL_LIMIT = 5000;

/** Signs out of the workspace in use. Whatever the network does, nothing of the workspace stays on the device. */
export async function logout({ server }: Address): Promise<void> {
	noteLeaving(server);
	const workspace = currentWorkspace();
	unsubscribeRooms();
	await withLimit(sayFarewell(workspace), FAREWELL_LIMIT);
	// What is still being fetched must not be stored after all has been removed.
	workspace?.client.abort();
	// The user may have gone on to another workspace meanwhile.
	if (workspace?.isCurrent()) disconnect().catch(log);
	await removeEverything({ server });
}

/** Does the same for a workspace that isn't in use, and forgets its address. */
export async function removeServer({ server }: Address): Promise<void> {
	noteLeaving(server);
	const { token } = getStoredLogin(server);
	forgetPushToken(server);
	stopListeningTo(server);
	// Nobody may enter it any more, however long the workspace takes to hear of it.
	await forgetServer(server);
	await removeRows(server);
	if (token) await withLimit(signOutFrom(server, token).catch(log), FAREWELL_LIMIT);
	// The user may have signed in there anew meanwhile.
	if (UserPreferences.contains(`${LEAVING_KEY}-${server}`)) await removeEverything({ server });
}

/**
 * Many close the page right after they have signed out, while a slow workspace still hears of it. The next launch calls
 * this first: whoever sits there then must find nothing of them.
 */
export async function finishLeaving(): Promise<void> {
	const prefix = `${LEAVING_KEY}-`;
	for (const key of UserPreferences.getAllKeys().filter(name => name.startsWith(prefix))) {
		const server = key.slice(prefix.length);
		const { token } = getStoredLogin(server);
		if (token) signOutFrom(server, token).catch(log);
		await removeEverything({ server });
	}
}

function noteLeaving(server: string): void {
	try {
		UserPreferences.setBool(`${LEAVING_KEY}-${server}`, true);
	} catch (error) {
		// The store may be full. Nobody has to stay for that.
		log(error);
	}
}

/** All that this device has stored of the workspace and its user. */
export async function removeEverything({ server }: Address): Promise<void> {
	noteLeaving(server);
	if (UserPreferences.getString(CURRENT_SERVER) === server) UserPreferences.removeItem(CURRENT_SERVER);
	await removeServerData({ server });
	await removeServerDatabase({ server });
	UserPreferences.removeItem(`${LEAVING_KEY}-${server}`);
}

/**
 * Removes the keys, and the workspace and its user from the list of workspaces; with the last one goes the passcode. A
 * client certificate stays.
 */
export async function removeServerData({ server }: Address): Promise<void> {
	const { id: userId } = getStoredLogin(server);
	for (const key of [SESSION_KEY, TOKEN_KEY, BASIC_AUTH_KEY]) UserPreferences.removeItem(`${key}-${server}`);
	removeEncryptionKeys(server);
	try {
		await removeRows(server, userId);
		// Whoever signs in next must not need this person's passcode.
		if (!(await findSignedInServer())) await forgetPasscode();
	} catch (error) {
		log(error);
	}
}

function removeRows(server: string, userId: string | null = getStoredLogin(server).id): Promise<void> {
	return writeChanges(database.servers, async () => {
		const isLast = userId && !isSignedInElsewhere(userId, server);
		const rows = [isLast ? await getLoggedUserById(userId) : null, await getServerById(server)];
		return changes => {
			for (const row of rows) if (row) changes.delete(row);
		};
	});
}

/** And the files that belong to it. */
export async function removeServerDatabase({ server }: Address): Promise<void> {
	try {
		const workspace = getDatabase(server);
		await abandonUploads(server, workspace);
		await deleteMediaFiles(server);
		await workspace.write(() => workspace.unsafeResetDatabase());
	} catch (error) {
		log(error);
	}
}

/** Never rejects: the user leaves all the same. */
async function sayFarewell(workspace: ConnectedWorkspace | null): Promise<void> {
	await removePushToken().catch(log);
	await workspace?.client.logout().catch(log);
}

async function signOutFrom(server: string, token: string): Promise<void> {
	const client = createClient(server);
	try {
		await client.login({ resume: token });
		const deviceToken = getDeviceToken();
		if (deviceToken) await client.del('push.token', { token: deviceToken });
		await client.logout();
	} finally {
		void client.disconnect();
	}
}
