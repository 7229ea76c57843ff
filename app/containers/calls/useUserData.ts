import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { getPersonTitle, getRoomAvatar, getRoomTitle, getUidDirectMessage } from '@/helpers/rooms';
import { useAnswer } from '@/lib/react/useAnswer';
import { getUserInfo } from '@/server/calls/users';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { useWorkspace } from '@/server/useWorkspace';
import { SubscriptionType } from '@/store/enums';

export interface UserData {
	/** The name to show. */
	readonly username: string;
	/** What the picture is drawn from. */
	readonly avatar: string;
	/** The other person's, in a direct message. */
	readonly uid: string;
	/** The letter of the room's type. */
	readonly type: string;
	readonly direct: boolean;
}

const NOBODY: UserData = { username: '', avatar: '', uid: '', type: '', direct: false };

/**
 * Who is on the other side of a room, as it was when the call's screen opened. Somebody may call before their room has
 * arrived here; then the workspace is asked about them.
 */
export function useUserData(id: string, userId = id): UserData {
	const workspace = useWorkspace();
	return useAnswer(() => dataOf(workspace, id, userId), [workspace, id, userId]) ?? NOBODY;
}

async function dataOf(workspace: ConnectedWorkspace, rid: string, userId: string): Promise<UserData> {
	const room = await getSubscriptionByRoomId(rid, workspace.database);
	if (room) {
		return {
			uid: getUidDirectMessage(room) ?? '',
			avatar: getRoomAvatar(room),
			username: getRoomTitle(room),
			type: room.t ?? '',
			direct: room.t === SubscriptionType.DIRECT
		};
	}
	const { user } = await getUserInfo(userId, workspace);
	if (!user) return NOBODY;
	return {
		uid: user._id,
		avatar: user.username ?? '',
		username: getPersonTitle({ name: user.username, fname: user.name }),
		type: SubscriptionType.DIRECT,
		direct: true
	};
}
