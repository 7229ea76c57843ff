/** Ends the session with a workspace, there and on this device. */
import UserPreferences from '@/database/userPreferences';
import log from '@/lib/log';
import { LEAVING_KEY } from '@/lib/storageKeys';
import { withLimit } from '@/lib/withLimit';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import { getDeviceToken } from '@/platform/pushToken';
import { type ConnectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { unsubscribeRooms } from '../rooms/userStream';
import { callAside } from './callAside';
import { disconnect } from './connect';
import { stopListeningTo } from './otherWorkspaces';
import { forgetPushToken, removePushToken } from './push';
import { type Address, noteLeaving, removeEverything, removeRows } from './removeWorkspace';
import { forgetServer } from './serversHistory';
import { getStoredLogin, isSignedInOtherwise } from './storedSession';

/** How long the user waits for a workspace to hear that they leave. Then it hears it in the background, if at all. */
const FAREWELL_LIMIT = 5000;

/** Signs out of the workspace in use. Whatever the network does, nothing of the workspace stays on the device. */
export async function logout({ server }: Address): Promise<void> {
	noteLeaving(server);
	const workspace = currentWorkspace();
	unsubscribeRooms();
	mediaSessionInstance.reset();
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
	const login = getStoredLogin(server);
	forgetPushToken(server);
	stopListeningTo(server);
	// Nobody may enter it any more, however long the workspace takes to hear of it.
	await forgetServer(server);
	await removeRows(server);
	if (login.token) await withLimit(signOutFrom(server, login).catch(log), FAREWELL_LIMIT);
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
		const login = getStoredLogin(server);
		if (login.token) signOutFrom(server, login).catch(log);
		await removeEverything({ server }).catch(log);
	}
}

/** Never rejects: the user leaves all the same. */
async function sayFarewell(workspace: ConnectedWorkspace | null): Promise<void> {
	await removePushToken().catch(log);
	await workspace?.client.logout().catch(log);
}

const signOutFrom = (server: string, login: ReturnType<typeof getStoredLogin>): Promise<void> =>
	callAside(
		server,
		async client => {
			const token = getDeviceToken();
			if (token && !isSignedInOtherwise(login.id, server)) await client.del('push.token', { token });
			await client.logout();
		},
		login
	);
