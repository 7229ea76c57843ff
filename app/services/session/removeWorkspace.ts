/** Takes a workspace off this device, with all that is stored of its user. */
import { getLoggedUserById, getServerById } from '@/database/lookups/servers';
import database, { getDatabase } from '@/database/manager';
import UserPreferences from '@/database/userPreferences';
import { writeChanges } from '@/database/writeChanges';
import log from '@/lib/log';
import EventEmitter from '@/lib/signals/EventEmitter';
import {
	CURRENT_SERVER,
	HEARD_KEY,
	LEAVING_KEY,
	NO_PUSH_KEY,
	PUSH_TOKEN_KEY,
	SESSION_KEY,
	TOKEN_KEY
} from '@/lib/storageKeys';
import { BASIC_AUTH_KEY } from '@/server/httpIdentity';
import { serverFinishAdd, serverInitAdd } from '@/store/actions/server';
import { store } from '@/store/holder';
import { deleteMediaFiles } from '../media/mediaCache';
import { forgetBegun } from '../messages/sending/begun';
import { abandonUploads } from '../uploads/sendFileMessage';
import { forgetPasscode } from './localAuthentication';
import {
	findOtherAddress,
	findSignedInServer,
	getSignedInServers,
	getStoredLogin,
	isSignedInElsewhere,
	ownerOf,
	removeEncryptionKeys
} from './storedSession';

export interface Address {
	readonly server: string;
}

declare module '@/lib/signals/EventEmitter' {
	interface AppEvents {
		/** The address of a workspace whose user is no longer signed in here. */
		WORKSPACE_LEFT: [string];
	}
}

/**
 * Until all of it is gone. The next launch goes on with what this one doesn't live to see. Nothing leads back there from
 * now on.
 */
export function noteLeaving(server: string): void {
	forgetBegun(server);
	EventEmitter.emit('WORKSPACE_LEFT', server);
	try {
		UserPreferences.setBool(`${LEAVING_KEY}-${server}`, true);
	} catch (error) {
		// The store may be full. Nobody has to stay for that.
		log(error);
	}
	turnWayBack(server).catch(log);
}

/** Whoever is adding another workspace meanwhile goes back to the next one where they are signed in. */
async function turnWayBack(server: string): Promise<void> {
	const leadsThere = () => store?.getState().server.previousServer === server;
	if (!leadsThere()) return;
	const next = (await getSignedInServers()).find(({ id }) => id !== server);
	if (leadsThere()) store.dispatch(next ? serverInitAdd(next.id) : serverFinishAdd());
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
	for (const key of [SESSION_KEY, TOKEN_KEY, BASIC_AUTH_KEY, PUSH_TOKEN_KEY, NO_PUSH_KEY, HEARD_KEY])
		UserPreferences.removeItem(`${key}-${server}`);
	removeEncryptionKeys(server);
	try {
		await removeRows(server, userId);
		// Whoever signs in next must not need this person's passcode.
		if (!(await findSignedInServer())) await forgetPasscode();
	} catch (error) {
		log(error);
	}
}

export function removeRows(server: string, userId: string | null = getStoredLogin(server).id): Promise<void> {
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
		await deleteMediaFiles(server);
		const owner = await ownerOf(workspace);
		if (owner && findOtherAddress(owner, server)) return;
		await abandonUploads(workspace);
		await workspace.write(() => workspace.unsafeResetDatabase());
	} catch (error) {
		log(error);
	}
}
