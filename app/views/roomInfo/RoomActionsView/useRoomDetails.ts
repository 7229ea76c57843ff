import { useEffect, useRef, useState } from 'react';
import { hasE2EEWarning } from '@/encryption/roomWarnings';
import { getUidDirectMessage, isGroupChat } from '@/helpers/rooms';
import log from '@/lib/log';
import { getChannelInfo, getRoomCounters } from '@/server/calls/rooms';
import { Sdk } from '@/server/service';
import { useCaughtUp } from '@/server/useCaughtUp';
import { useWorkspace } from '@/server/useWorkspace';
import { updateUsersCount } from '@/services/rooms/updateUsersCount';
import { usePermissions } from '@/services/workspace/usePermissions';
import { SubscriptionType } from '@/store/enums';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import type { KnownRoom, RoomActionsViewParams } from '../params';
import { useStoredRoom } from '../useStoredRoom';

/** The room of the screen, as it is at the moment, and how the user stands to it. */
export function useRoomDetails({ rid, t, room: known, joined: wasJoined }: RoomActionsViewParams) {
	const stored = useStoredRoom(rid);
	const fetched = useUnjoinedRoom(rid, stored === null && t !== SubscriptionType.OMNICHANNEL);
	const room: KnownRoom & { readonly t: string } = { t, ...known, ...fetched, ...stored, rid };
	const encryptionEnabled = useAppSelector(({ encryption }) => encryption.enabled);
	const ownId = useAppSelector(state => getUserSelector(state).id);
	const [mayViewBroadcast] = usePermissions(BROADCAST, rid);

	const canViewMembers = COUNTED.has(room.t) && (!room.broadcast || (!!stored && !!mayViewBroadcast));
	const counters = useMembersCount(room, canViewMembers);
	const isGroup = isGroupChat(room);
	const peerId = room.t === SubscriptionType.DIRECT && !isGroup ? getUidDirectMessage(room, ownId) : null;
	return {
		room,
		/** Somebody who doesn't belong to the room holds no right in it. */
		isStored: !!stored,
		joined: !!stored || !!counters?.joined,
		membersCount: counters?.members ?? 0,
		canViewMembers,
		isGroup,
		/** The other person of a direct message. */
		peerId,
		itsMe: !!ownId && peerId === ownId,
		isWarned: hasE2EEWarning({ encryptionEnabled, roomEncrypted: room.encrypted, E2EKey: room.E2EKey }, Sdk),
		/** An agent looks at a customer's chat that nobody has taken yet. */
		isOmnichannelPreview: room.t === SubscriptionType.OMNICHANNEL && room.status === 'queued' && !wasJoined
	};
}

export type RoomDetails = ReturnType<typeof useRoomDetails>;

const BROADCAST = ['view-broadcast-member-list'] as const;
const COUNTED: ReadonlySet<string> = new Set([
	SubscriptionType.CHANNEL,
	SubscriptionType.GROUP,
	SubscriptionType.DIRECT
]);

/** What the workspace tells of a room that the user doesn't belong to. */
function useUnjoinedRoom(rid: string, isNeeded: boolean): KnownRoom | undefined {
	const { success, channel } =
		useCaughtUp(workspace => isNeeded && getChannelInfo(rid, workspace), [rid, isNeeded]) ?? {};
	return success && channel ? { ...(channel as Partial<KnownRoom>), rid: channel._id } : undefined;
}

/** Counts again when the room's row tells of another number than was counted last. */
function useMembersCount({ rid, t, usersCount }: KnownRoom & { readonly t: string }, isWanted: boolean) {
	const { database } = useWorkspace();
	const [counters, setCounters] = useState<{ readonly members: number; readonly joined: boolean }>();
	const seen = useRef<readonly (number | null | undefined)[]>([]);
	useEffect(() => {
		// What was counted is written into that row, which is no reason to count once more. Nor is it one that the room's
		// record, which may tell of another number, brings the old one back with each message.
		if (!isWanted || seen.current.includes(usersCount)) return;
		let isGone = false;
		getRoomCounters(rid, t, Sdk)
			.then(({ success, members = 0, joined = false }) => {
				if (!success || isGone) return;
				seen.current = [usersCount, members];
				setCounters({ members, joined });
				return updateUsersCount(rid, members, database);
			})
			.catch(log);
		return () => {
			isGone = true;
		};
	}, [database, rid, t, usersCount, isWanted]);
	return counters;
}
