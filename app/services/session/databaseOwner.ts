/**
 * Whose data a workspace's database holds. A stored login may vanish without a logout, as where the browser lets a page
 * keep no secrets; then somebody else may sign in. And two addresses may share a database.
 */
import { hasNoRooms } from '@/database/lookups/subscriptions';
import { getDatabase } from '@/database/manager';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { fewAtATime } from '@/lib/waits/fewAtATime';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { deleteMediaFiles } from '../media/mediaCache';
import { forgetBegun } from '../messages/sending/begun';
import { abandonUploads } from '../uploads/sendFileMessage';
import { getSettings } from '../workspace/publicSettings';
import {
	findOtherAddress,
	forgetRoomsSync,
	getStoredLogin,
	OWNER_KEY,
	ownerOf,
	removeEncryptionKeys
} from './storedSession';
import { giveBackUnsentWork, keepUnsentWork } from './unsentWork';

/** Who comes second must not empty what was stored for the first. */
const inTurn = fewAtATime(1, 'oldest');

/** Makes the database this user's, and empties it first if it was another one's. */
export const claimDatabase = (server: string, userId: string): Promise<void> =>
	inTurn(async () => {
		await handOver(server, userId);
		await giveBackUnsentWork(server, userId);
	});

async function handOver(server: string, userId: string): Promise<void> {
	const database = getDatabase(server);
	const owner = await ownerOf(database);
	if (owner === userId) return;
	// A database from before owners were noted may be new, too.
	const isKnown = getStoredLogin(server).id === userId;
	const isOwn = owner === undefined && (isKnown || (await hasNoRooms(database)));
	// Who uses another address for another account has their words back there.
	const ownerAddress = owner && findOtherAddress(owner, server);
	if (ownerAddress) await keepUnsentWork(ownerAddress);
	if (!isOwn && !isKnown) removeEncryptionKeys(server);
	if (!isOwn) await empty(server, database);
	await database.localStorage.set(OWNER_KEY, userId);
}

async function empty(server: string, database: WorkspaceDatabase): Promise<void> {
	forgetBegun(server);
	// First of all: if the app ends in between, the next user still gets all rooms.
	await forgetRoomsSync(server);
	await abandonUploads(database);
	await deleteMediaFiles(server);
	await database.write(() => database.unsafeResetDatabase());
	// They were in there too, and are fetched only once for each connection.
	if (currentWorkspace()?.database === database) void getSettings();
}
