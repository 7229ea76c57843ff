/**
 * Whom people can mention in an encrypted room. They are looked for on this device, as the workspace would learn from each
 * question what somebody is writing.
 */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import log from '@/lib/log';
import { getRoomMembers } from '@/server/calls/members';
import type { UserInfo } from '@/server/calls/users';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { keptFor } from '@/server/keptFor';

/** Workspaces give no more at once. */
const PAGE = 100;
const MOST = 1000;
/** In milliseconds. */
const FRESH = 60_000;

type Members = Promise<readonly UserInfo[]>;

/** By room. */
const knownIn = keptFor(() => new Map<string, Members>());

/** Nobody when they can't be had. */
export function membersOf(rid: string, workspace: ConnectedWorkspace): Members {
	const rooms = knownIn(workspace);
	const members = rooms.get(rid) ?? ask(rid, workspace);
	if (!rooms.has(rid)) {
		rooms.set(rid, members);
		workspace.later(FRESH, () => rooms.delete(rid));
	}
	return members;
}

async function ask(rid: string, workspace: ConnectedWorkspace): Members {
	try {
		const room = await getSubscriptionByRoomId(rid, workspace.database);
		const query = { rid, roomType: room?.t ?? 'p', type: 'all', allUsers: true, limit: PAGE } as const;
		const members: UserInfo[] = [];
		for (let isLast = false; !isLast; ) {
			const { items, total = 0 } = await getRoomMembers({ ...query, skip: members.length }, workspace);
			members.push(...items);
			isLast = !items.length || members.length >= Math.min(total, MOST);
		}
		return members;
	} catch (error) {
		log(error);
		return [];
	}
}
