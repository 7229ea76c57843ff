/*
 * Puts one set of rooms through groupRooms under five choices and compares each result as a line
 * of text, with headers in brackets.
 */
import { groupRooms, isGroupHeader } from './groupRooms';

const room = (rid: string, t: string, more: object = {}) => ({ rid, t, ...more });
/**
 * Some rooms fit several groups, which tests their order: loud is unread and a favorite, and
 * Unread takes it when both are shown. The 4 unread messages of quiet don't count, because it
 * hides them.
 */
const rooms = [
	room('customer', 'l'),
	room('held', 'l', { onHold: true, alert: true }),
	room('quiet', 'c', { unread: 4, hideUnreadStatus: true }),
	room('loud', 'p', { alert: true, f: true }),
	room('dear', 'd', { f: true }),
	room('team', 'c', { teamMain: true }),
	room('aside', 'p', { prid: 'quiet' }),
	room('bob', 'd')
];
const none = { isAgent: false, showUnread: false, showFavorites: false, groupByType: false };

// In the last case no group takes customer, so it is left out.
test.each([
	[{}, 'customer held quiet loud dear team aside bob'],
	[{ showUnread: true }, '[Unread] held loud [Chats] customer quiet dear team aside bob'],
	[{ showFavorites: true }, '[Favorites] loud dear [Chats] customer held quiet team aside bob'],
	[{ isAgent: true }, '[Open_Livechats] customer [On_hold_Livechats] held [Chats] quiet loud dear team aside bob'],
	[
		{ groupByType: true, showUnread: true, showFavorites: true },
		'[Unread] held loud [Favorites] dear [Teams] team [Discussions] aside [Channels] quiet [Direct_Messages] bob'
	]
])('by %j: %s', (choice, expected) => {
	const list = groupRooms(rooms, { ...none, ...choice });
	expect(list.map(entry => (isGroupHeader(entry) ? `[${entry.rid}]` : entry.rid)).join(' ')).toBe(expected);
});
