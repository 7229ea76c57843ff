/** Ends the session with a workspace, there and on this device. */
import UserPreferences from '@/database/userPreferences';
import log from '@/lib/log';
import { LEAVING_KEY } from '@/lib/storageKeys';
import { withLimit } from '@/lib/withLimit';
import { getDeviceToken } from '@/platform/pushToken';
import { type ConnectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { createClient } from '@/server/createClient';
import { unsubscribeRooms } from '../rooms/userStream';
import { disconnect } from './connect';
import { stopListeningTo } from './otherWorkspaces';
import { forgetPushToken, removePushToken } from './push';
import { type Address, noteLeaving, removeEverything, removeRows } from './removeWorkspace';
import { forgetServer } from './serversHistory';
import { getStoredLogin } from './storedSession';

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
