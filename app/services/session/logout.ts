/** Ends the session with a workspace, there and on this device. */
import UserPreferences from '@/database/userPreferences';
import log from '@/lib/log';
import { LEAVING_KEY } from '@/lib/storageKeys';
import { withLimit } from '@/lib/waits/withLimit';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import { type ConnectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { unsubscribeRooms } from '../rooms/userStream';
import { disconnect } from './connect';
import { repeatFarewells, sayFarewell } from './farewells';
import { stopListeningTo } from './otherWorkspaces';
import { type Address, noteLeaving, removeEverything, removeRows } from './removeWorkspace';
import { forgetServer } from './serversHistory';
import { getStoredLogin } from './storedSession';
import { forgetUnsentWork } from './unsentWork';

/** How long the user waits for a workspace to hear that they leave. Then it hears it in the background, if at all. */
const FAREWELL_LIMIT = 5000;
const LAST_WORDS_LIMIT = 1000;

/** Signs out of the workspace in use. Whatever the network does, nothing of the workspace stays on the device. */
export async function logout({ server }: Address): Promise<void> {
	noteLeaving(server);
	const workspace = currentWorkspace();
	unsubscribeRooms();
	// After the farewell the workspace passes on no word to whoever is in a call with the user.
	await withLimit(mediaSessionInstance.reset(), LAST_WORDS_LIMIT);
	await withLimit(sayFarewell(server, loginOf(server, workspace)), FAREWELL_LIMIT);
	// What is still being fetched must not be stored after all has been removed.
	workspace?.client.abort();
	// The user may have gone on to another workspace meanwhile.
	if (workspace?.isCurrent()) disconnect().catch(log);
	await removeEverything({ server });
}

/** One that wasn't through, as somebody lacked a user name, is stored nowhere. */
function loginOf(server: string, workspace: ConnectedWorkspace | null): ReturnType<typeof getStoredLogin> {
	const { userId, authToken } = workspace?.client.currentLogin ?? { userId: null, authToken: null };
	const stored = getStoredLogin(server);
	return stored.token ? stored : { id: userId, token: authToken };
}

/** Does the same for a workspace that isn't in use, and forgets its address. */
export async function removeServer({ server }: Address): Promise<void> {
	noteLeaving(server);
	const login = getStoredLogin(server);
	stopListeningTo(server);
	// Nobody may enter it any more, however long the workspace takes to hear of it.
	await forgetServer(server);
	await forgetUnsentWork(server);
	await removeRows(server);
	await withLimit(sayFarewell(server, login), FAREWELL_LIMIT);
	// The user may have signed in there anew meanwhile.
	if (UserPreferences.contains(`${LEAVING_KEY}-${server}`)) await removeEverything({ server });
}

/**
 * Many close the page right after they have signed out, while a slow workspace still hears of it. The next launch calls
 * this first: whoever sits there then must find nothing of them.
 */
export async function finishLeaving(): Promise<void> {
	repeatFarewells();
	const prefix = `${LEAVING_KEY}-`;
	for (const key of UserPreferences.getAllKeys().filter(name => name.startsWith(prefix))) {
		const server = key.slice(prefix.length);
		void sayFarewell(server, getStoredLogin(server));
		await removeEverything({ server }).catch(log);
	}
}
