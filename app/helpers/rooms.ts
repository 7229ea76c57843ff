/** How a room and its people show everywhere in the app: their names, avatars and marks. */

import type { RoomFields } from '@/database/models/workspace/Subscription';
import { joinTexts } from '@/i18n/joinTexts';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import { type ThemeName, themes } from '@/theme/colors';

type RoomNames = RoomFields<'t' | 'name' | 'fname' | 'prid' | 'federated' | 'uids' | 'usernames'>;

interface DirectMessage extends RoomFields<'rid' | 't' | 'uids' | 'usernames'> {
	/** The user's notes to themselves. */
	itsMe?: boolean;
}

const settings = () => store.getState().settings;
const signedInUser = () => getUserSelector(store.getState());

export const isGroupChat = ({ uids, usernames }: RoomFields<'uids' | 'usernames'>): boolean =>
	(uids?.length ?? 0) > 2 || (usernames?.length ?? 0) > 2;

/** People of other workspaces take part. */
export const isRoomFederated = ({ federated }: RoomFields<'federated'>): boolean => federated === true;

/** The workspace itself speaks with the others, with no bridge in between. */
export const isRoomNativeFederated = (room: RoomFields<'federated' | 'federation'>): boolean =>
	isRoomFederated(room) && !!room.federation;

/** The name under which a room shows everywhere. Whoever may rename a room chooses it, so no more of it is drawn than fits. */
export const getRoomTitle = (room: RoomNames): string => beginningOf(titleOf(room), LONGEST_LINE);

function titleOf(room: RoomNames): string {
	const { name, fname, usernames } = room;
	if (isRoomFederated(room)) return fname ?? '';
	if (!name && usernames && isGroupChat(room)) {
		const own = signedInUser()?.username;
		const others = usernames.filter(username => username !== own).sort((a, b) => a.localeCompare(b));
		return joinTexts('list', ...others);
	}
	const { UI_Allow_room_names_with_special_chars: allowsSpecialNames, UI_Use_Real_Name: usesRealNames } = settings();
	const prefersDisplayName =
		(allowsSpecialNames && room.t !== SubscriptionType.DIRECT) || Boolean(room.prid) || usesRealNames;
	return (prefersDisplayName && fname) || name || '';
}

/** People are called as in the direct messages with them, whatever the workspace says of the names of rooms. */
export const getPersonTitle = (person: Pick<RoomNames, 'name' | 'fname'>): string =>
	getRoomTitle({ name: person.name, fname: person.fname, t: SubscriptionType.DIRECT });

/** The text from which the room's avatar is drawn; for a group chat the server's key of its shared avatar. */
export function getRoomAvatar(room: RoomNames): string {
	const { uids, usernames } = room;
	if (uids && usernames && isGroupChat(room)) return `${uids.length}${usernames.join()}`;
	return (room.prid ? room.fname : room.name) ?? '';
}

export const getSenderName = (user: { name?: string | null; username?: string }): string =>
	(settings().UI_Use_Real_Name ? user.name : user.username) ?? '';

/** The id of the other person of a direct message, which is the user's own id in their notes to themselves. */
export function getUidDirectMessage(
	room: DirectMessage | null | undefined,
	ownId: string | undefined = signedInUser()?.id
): string | null {
	if (!room) return null;
	if (room.itsMe) return ownId ?? null;
	if (!room.uids && room.rid && room.t === SubscriptionType.DIRECT && ownId) return otherUserId(room.rid, ownId);
	if (!room.uids || isGroupChat(room)) return null;
	return room.uids.find(id => id !== ownId) ?? ownId ?? null;
}

/** The id of a direct message is made of its two members' ids. */
export function otherUserId(rid: string, ownId: string): string {
	const ids = rid.trim();
	if (ids.startsWith(ownId)) return ids.slice(ownId.length).trim();
	return ids.endsWith(ownId) ? ids.slice(0, -ownId.length).trim() : ids;
}

/** The types of system messages that a room hides: its own choice, or else the workspace's. */
export function hiddenSystemMessages(
	room: RoomFields<'sysMes'> | null | undefined,
	general: readonly string[] | undefined
): readonly string[] {
	return [room?.sysMes, general].find(choice => Array.isArray(choice)) ?? NONE;
}

/** Always the same one, so that nobody takes it for a change. */
const NONE: readonly string[] = [];

export const isRead = (subscription: RoomFields<'archived' | 'open' | 'unread' | 'alert'>): boolean =>
	Boolean(subscription.archived) || !subscription.open || !((subscription.unread ?? 0) > 0 || subscription.alert);

/** The user was invited into the room and has yet to answer. */
export const isInviteSubscription = (room: RoomFields<'status' | 'inviter'> | null | undefined): boolean =>
	room?.status === 'INVITED' && !!room.inviter;

export const isTeamRoom = (room: RoomFields<'teamId'> & { joined?: boolean }): boolean =>
	Boolean(room.teamId && room.joined);

/** The colour of a thread's badge: a mention of the user before one of a group, before any other reply. */
export function getBadgeColor({
	subscription,
	messageId,
	theme
}: {
	subscription: RoomFields<'tunread' | 'tunreadUser' | 'tunreadGroup'>;
	messageId: string;
	theme: ThemeName;
}): string | undefined {
	const colors = themes[theme];
	if (subscription.tunreadUser?.includes(messageId)) return colors.badgeBackgroundLevel4;
	if (subscription.tunreadGroup?.includes(messageId)) return colors.badgeBackgroundLevel3;
	if (subscription.tunread?.includes(messageId)) return colors.fontInfo;
	return undefined;
}
