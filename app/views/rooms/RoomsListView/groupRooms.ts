/** Divides the rooms into the groups that the user wants to see. */
import type { ListedRoom } from '@/containers/RoomItem';
import type { MessageKey } from '@/i18n';
import { SubscriptionType } from '@/store/enums';

interface Grouping {
	/** The user answers customers, whose chats come first. */
	isAgent: boolean;
	showUnread: boolean;
	showFavorites: boolean;
	groupByType: boolean;
}

/** Stands above a group. */
export interface GroupHeader {
	/** Its title, in the place of a room's id in the list. */
	readonly rid: MessageKey;
	readonly separator: true;
}

export type RoomsListEntry<Room extends ListedRoom = ListedRoom> = Room | GroupHeader;

export const isGroupHeader = (entry: object): entry is GroupHeader => 'separator' in entry;

/** A room belongs to the first group that takes it. Within the groups the rooms keep their order. */
export function groupRooms<Room extends ListedRoom>(
	rooms: readonly Room[],
	{ isAgent, showUnread, showFavorites, groupByType }: Grouping
): readonly RoomsListEntry<Room>[] {
	if (!isAgent && !showUnread && !showFavorites && !groupByType) return rooms;

	const groups: [key: MessageKey, takes: (room: Room) => unknown][] = [
		...(isAgent ? AGENT_GROUPS : []),
		...(showUnread ? [UNREAD] : []),
		...(showFavorites ? [FAVORITES] : []),
		...(groupByType ? TYPE_GROUPS : [CHATS])
	];
	const members = new Map(groups.map(([key]) => [key, [] as Room[]]));
	for (const room of rooms) {
		const group = groups.find(([, takes]) => takes(room));
		if (group) members.get(group[0])?.push(room);
	}
	return [...members].flatMap(([rid, taken]) => (taken.length ? [{ rid, separator: true } as const, ...taken] : []));
}

type Group = [key: MessageKey, takes: (room: ListedRoom) => unknown];

const AGENT_GROUPS: Group[] = [
	['Open_Livechats', ({ t, onHold }) => t === SubscriptionType.OMNICHANNEL && !onHold],
	['On_hold_Livechats', ({ t }) => t === SubscriptionType.OMNICHANNEL]
];

const UNREAD: Group = ['Unread', ({ alert, unread, hideUnreadStatus }) => (alert || unread) && !hideUnreadStatus];

const FAVORITES: Group = ['Favorites', ({ f }) => f];

const TYPE_GROUPS: Group[] = [
	['Teams', ({ teamMain }) => teamMain],
	['Discussions', ({ prid }) => prid],
	['Channels', ({ t }) => t === SubscriptionType.CHANNEL || t === SubscriptionType.GROUP],
	['Direct_Messages', ({ t }) => t === SubscriptionType.DIRECT]
];

const CHATS: Group = ['Chats', () => true];
