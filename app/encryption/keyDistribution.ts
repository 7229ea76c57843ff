/**
 * Members who lack a room's key get it from whoever is online. Every client looks now and then for those whom it can help,
 * in a few rooms at a time.
 */
import { Q } from '@nozbe/watermelondb';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import {
	fetchUsersWaitingForGroupKey,
	provideUsersSuggestedGroupKeys,
	type SuggestedKey,
	type WaitingMember
} from '@/server/calls/encryption';
import type { EncryptionRoom } from './EncryptionRoom';
import type { KeySession } from './KeySession';

/**
 * In milliseconds. The wait begins when a round has ended, so a slow round delays the next one and
 * they don't overlap.
 */
const INTERVAL = 10_000;
const SAMPLE_SIZE = 10;
const DRAWS = 3;

type GetRoom = (rid: string) => Promise<EncryptionRoom | null>;

/** At once, and from then on until the user leaves. */
export function initiateKeyDistribution(session: KeySession, getRoom: GetRoom): void {
	// A failed round is logged and doesn't end the chain. The session is asked again after the
	// round, since the user may have left meanwhile.
	const run = async () => {
		if (session.isOn) await distributeKeys(session, getRoom).catch(log);
		if (session.isOn) session.workspace.later(INTERVAL, run);
	};
	void run();
}

async function distributeKeys(session: KeySession, getRoom: GetRoom): Promise<void> {
	const { workspace, userId } = session;
	const listed = await workspace.database
		.get(SUBSCRIPTIONS_TABLE)
		.query(Q.where('users_waiting_for_e2e_keys', Q.notEq(null)))
		.fetch();
	// Where this user waits too, there is no key to give. Rooms with an empty list or none drop
	// out as well.
	const rids = listed
		.filter(({ usersWaitingForE2EKeys: waiting }) => waiting?.length && !waiting.some(one => one.userId === userId))
		.map(({ id }) => id);
	const sample = await getSample(rids, getRoom);
	if (!sample.length || !session.isOn) return;
	const { success, usersWaitingForE2EKeys: waiting } = await fetchUsersWaitingForGroupKey(sample, workspace);
	if (!success || !waiting) return;
	const keys = await getSuggestedE2EEKeys(waiting, getRoom);
	if (Object.keys(keys).length && session.isOn) await provideUsersSuggestedGroupKeys(keys, workspace);
}

/** Some of the rooms whose key is at hand. */
export async function getSample(rids: readonly string[], getRoom: GetRoom, draws = DRAWS): Promise<readonly string[]> {
	if (!draws) return [];
	const found: string[] = [];
	for (const rid of drawFrom(rids)) if ((await getRoom(rid))?.hasSessionKey()) found.push(rid);
	// Each further draw starts from all rooms again and may repeat some. With 25 rooms and no key
	// that makes 10 + 10 + 10 = 30 looks. Three rooms or fewer were all seen in the first draw, so
	// they get no second.
	return found.length || rids.length <= draws ? found : getSample(rids, getRoom, draws - 1);
}

function drawFrom(rids: readonly string[]): readonly string[] {
	const left = [...rids];
	const count = Math.min(SAMPLE_SIZE, left.length);
	// What is picked leaves the copy, so no room comes twice in one draw. The count is taken
	// beforehand because the copy shrinks.
	return Array.from({ length: count }, () => left.splice(Math.floor(Math.random() * left.length), 1)).flat();
}

async function getSuggestedE2EEKeys(
	waiting: Readonly<Record<string, readonly WaitingMember[]>>,
	getRoom: GetRoom
): Promise<Readonly<Record<string, readonly SuggestedKey[]>>> {
	const entries = await Promise.all(
		Object.entries(waiting).map(async ([rid, users]) => {
			const room = await getRoom(rid);
			const keys = await room?.encryptGroupKeyForParticipantsWaitingForTheKeys(users);
			// Rooms without a key to offer leave no entry, so an empty result means that nothing
			// is sent.
			return keys?.length ? [[rid, keys] as const] : [];
		})
	);
	return Object.fromEntries(entries.flat());
}
