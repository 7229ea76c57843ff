import { useIsFocused } from '@react-navigation/native';
import Bowser from 'bowser';
import { shallowEqual } from 'react-redux';
import { getUidDirectMessage } from '@/helpers/rooms';
import { getVisitorInfo } from '@/server/calls/livechat';
import { getRoomInfo, type ServerRoom } from '@/server/calls/rooms';
import { getUserInfo, type UserInfo } from '@/server/calls/users';
import type { ServerCalls } from '@/server/serverCalls';
import { useCaughtUp } from '@/server/useCaughtUp';
import { SubscriptionType } from '@/store/enums';
import { useAppSelector } from '@/store/useAppSelector';
import type { KnownRoom, RoomInfoViewParams } from '../params';
import { useStoredRoom } from '../useStoredRoom';

/** Whom or what the screen is about: a room, a person, or a customer's chat with the customer. */
export function useSubject(params: RoomInfoViewParams) {
	const { rid, t, fromRid, itsMe = false } = params;
	const isDirect = (params.room?.t ?? t) === SubscriptionType.DIRECT;
	const stored = useStoredRoom(rid);
	// A person picked from a message isn't a room; what the user does to them there counts for the message's room.
	const surrounding = useStoredRoom(isDirect && stored === null ? fromRid : undefined);
	const fetched = useForeignRoom(rid, !isDirect && stored === null);
	const room: ShownRoom = { t, ...params.room, ...fetched, ...stored, rid };
	const peerId = isDirect ? getUidDirectMessage({ ...room, itsMe }) : null;
	const user = useUser(peerId, params.member);
	const visitor = useVisitor(room.t === SubscriptionType.OMNICHANNEL ? room.visitor?._id : undefined);
	return {
		room,
		/** The user belongs to the room. */
		isStored: !!stored,
		roomFromRid: surrounding ?? undefined,
		isDirect,
		itsMe,
		user,
		userId: user._id ?? peerId ?? undefined,
		visitor
	};
}

export type Subject = ReturnType<typeof useSubject>;
export type VisitorInfo = NonNullable<ReturnType<typeof useVisitor>>;

interface ShownRoom extends KnownRoom, Pick<ServerRoom, 'facebook' | 'sms'> {
	readonly t: string;
}

/** What the workspace tells of a room that the user doesn't belong to. */
function useForeignRoom(rid: string, isNeeded: boolean): Partial<ShownRoom> | undefined {
	const { success, room } = useCaughtUp(workspace => isNeeded && getRoomInfo(rid, workspace), [rid, isNeeded]) ?? {};
	return success && room ? { ...(room as Partial<ShownRoom>), visitor: room.v } : undefined;
}

/** The person, with all roles that may be seen by what they are called. */
function useUser(id: string | null, member: Partial<UserInfo> = NOBODY): Partial<UserInfo> {
	const isNeeded = !member._id;
	const { success, user: fetched } =
		useCaughtUp(workspace => isNeeded && id && getUserInfo(id, workspace), [id, isNeeded]) ?? {};
	const user = { ...member, ...(success && fetched) };
	return { ...user, roles: useRoleNames(user) };
}

const NOBODY: Partial<UserInfo> = {};

function useRoleNames({ username, roles = [] }: Partial<UserInfo>): string[] {
	return useAppSelector(({ usersRoles, roles: names }) => {
		const shown = usersRoles.find(user => user.username === username)?.roles ?? [];
		// A role without a description has no name to show.
		return [...new Set([...shown, ...roles])].flatMap(id => names[id] || []);
	}, shallowEqual);
}

/** Asked for again whenever the user comes back, since they may have changed it. */
function useVisitor(id: string | undefined) {
	const isFocused = useIsFocused();
	return useCaughtUp(workspace => isFocused && id && loadVisitor(id, workspace), [id, isFocused]);
}

async function loadVisitor(id: string, workspace: ServerCalls) {
	const { success, visitor } = await getVisitorInfo(id, workspace);
	if (!success || !visitor) return undefined;
	if (!visitor.userAgent) return { ...visitor, os: undefined, browser: undefined };
	const { os, browser } = Bowser.parse(visitor.userAgent);
	return { ...visitor, os: withVersion(os), browser: withVersion(browser) };
}

const withVersion = ({ name, version }: { name?: string; version?: string }) =>
	[name, version].filter(Boolean).join(' ');
