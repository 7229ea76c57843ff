/** Finds the room to which a link leads. */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { isGroupChat } from '@/helpers/rooms';
import log from '@/lib/log';
import { getRoomByTypeAndName, getRoomInfo, openGroup } from '@/server/calls/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { toCallFailure } from '@/store/callFailure';
import { SubscriptionType } from '@/store/enums';
import { createDirectMessage } from './directMessages';
import type { RoomItem } from './goRoom';

export interface LinkedRoom {
	readonly rid?: string;
	/** "channel/name", "group/name", "direct/name" or "channels/name"; what follows doesn't matter here. */
	readonly path?: string;
}

/** Other parts of the app name the types by other words. */
const TYPES: Readonly<Record<string, SubscriptionType | undefined>> = {
	channel: SubscriptionType.CHANNEL,
	group: SubscriptionType.GROUP,
	direct: SubscriptionType.DIRECT,
	channels: SubscriptionType.OMNICHANNEL
};

/** Null when there is no such room for the user. Rejects when the workspace can't tell. */
export async function canOpenRoom({ rid, path }: LinkedRoom, workspace: ConnectedWorkspace): Promise<RoomItem | null> {
	try {
		const stored = rid && (await getSubscriptionByRoomId(rid, workspace.database));
		if (stored) return stored;
		const [word = '', name = ''] = path?.split('/') ?? [];
		const t = TYPES[word];
		if (!t || (!rid && t === SubscriptionType.OMNICHANNEL)) return null;
		if (!rid && t === SubscriptionType.DIRECT) {
			const { success, room } = await createDirectMessage(name, workspace);
			return success && room?._id ? { ...room, rid: room._id, t, name } : null;
		}
		const room = rid ? (await getRoomInfo(rid, workspace)).room : await getRoomByTypeAndName(t, name, workspace);
		if (!room?._id) return null;
		if (room.t === SubscriptionType.GROUP) await reopen(room._id, workspace);
		return { ...room, rid: room._id, name: room.name ?? partnerIn(room, workspace) };
	} catch (error) {
		const { status, error: code } = toCallFailure(error);
		const isRefusal = Number(status) < 500 || Boolean(code);
		if (!isRefusal) throw error;
		log(error);
		return null;
	}
}

/** A conversation of two has no name of its own: each of them sees the other one's. */
function partnerIn(room: Omit<RoomItem, 'rid'>, { user }: ConnectedWorkspace): string | undefined {
	if (room.t !== SubscriptionType.DIRECT || isGroupChat(room)) return undefined;
	return room.usernames?.find(username => username !== user.username) ?? user.username;
}

/** The user may have hidden the room from their list. */
async function reopen(roomId: string, workspace: ConnectedWorkspace): Promise<void> {
	try {
		await openGroup(roomId, workspace);
	} catch (error) {
		if (!String(toCallFailure(error).data?.error).includes('is already open')) throw error;
	}
}
