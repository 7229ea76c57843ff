/*
 * Checks how rooms and people are named and marked for a signed-in user, carol. The functions read
 * the settings and the user from the store at the moment they are called, so a test changes the
 * outcome by signing in again with other settings; rooms are passed as plain objects with just the
 * fields that matter.
 */
import { legacy_createStore as createStore } from 'redux';
import { loginSuccess } from '@/store/actions/login';
import { addSettings } from '@/store/actions/settings';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { themes } from '@/theme/colors';
import { getBadgeColor, getRoomAvatar, getRoomTitle, getSenderName, getUidDirectMessage, isRead } from './rooms';

/**
 * Each call replaces the whole store, so settings from an earlier sign-in don't linger.
 */
function signIn(settings: Record<string, boolean> = {}): void {
	initStore(createStore(rootReducer));
	store.dispatch(loginSuccess({ id: 'carolId', token: 'secret', username: 'carol' }));
	store.dispatch(addSettings(settings));
}

beforeEach(() => signIn());

const special = { UI_Allow_room_names_with_special_chars: true };
const realNames = { UI_Use_Real_Name: true };
const named = { name: 'name', fname: 'Full Name' };

// Special names count for rooms other than direct messages, real names for those too, and a
// discussion prefers its display name under any setting. An empty display name falls back to the
// name. In a nameless group chat carol is left out and the rest sorted: carol, bob, alice gives
// "alice, bob".
test.each([
	['a federated room', { ...named, federated: true }, {}, 'Full Name'],
	['a group chat without a name', { t: 'd', usernames: ['carol', 'bob', 'alice'] }, {}, 'alice, bob'],
	['a group chat with a name', { ...named, t: 'd', usernames: ['carol', 'bob', 'alice'] }, {}, 'name'],
	['a channel', { ...named, t: 'c' }, {}, 'name'],
	['a channel, special names allowed', { ...named, t: 'c' }, special, 'Full Name'],
	['a direct message, special names allowed', { ...named, t: 'd' }, special, 'name'],
	['a direct message, real names used', { ...named, t: 'd' }, realNames, 'Full Name'],
	['a discussion', { ...named, t: 'p', prid: 'parent' }, {}, 'Full Name'],
	['a channel without a display name', { t: 'c', name: 'name', fname: '' }, { ...special, ...realNames }, 'name']
])('title of %s', (_, room, settings, title) => {
	signIn(settings);
	expect(getRoomTitle(room)).toBe(title);
});

test('avatar of a room, name of a sender, name of a thread', () => {
	// More than two members make a group chat, whose key is the number of ids followed by the
	// joined usernames: 3 and a,b,c give "3a,b,c". Two members fall back to the room's name.
	expect(getRoomAvatar({ ...named, uids: ['1', '2', '3'], usernames: ['a', 'b', 'c'] })).toBe('3a,b,c');
	expect(getRoomAvatar({ ...named, uids: ['1', '2'], usernames: ['a', 'b'] })).toBe('name');
	expect(getRoomAvatar({ ...named, prid: 'parent' })).toBe('Full Name');
	expect(getSenderName({ name: 'Alice', username: 'alice' })).toBe('alice');
	signIn(realNames);
	expect(getSenderName({ name: 'Alice', username: 'alice' })).toBe('Alice');
});

// Without a list of ids the other person is cut out of the room id: "carolIdbobId" less "carolId"
// leaves "bobId". A list holding just the user's own id yields that id, and three ids are a group
// chat with no single other person.
test.each([
	[undefined, null],
	[{ itsMe: true }, 'carolId'],
	[{ t: 'd', rid: 'carolIdbobId' }, 'bobId'],
	[{ t: 'd', uids: ['carolId', 'bobId'] }, 'bobId'],
	[{ t: 'd', uids: ['carolId'] }, 'carolId'],
	[{ t: 'd', uids: ['carolId', 'bobId', 'aliceId'] }, null],
	[{ t: 'c', rid: 'GENERAL' }, null]
])('the other person of %j is %p', (room, id) => {
	expect(getUidDirectMessage(room)).toBe(id);
});

test('what counts as read', () => {
	expect(isRead({ open: true, unread: 1 })).toBe(false);
	expect(isRead({ open: true, alert: true })).toBe(false);
	// A closed or archived room counts as read whatever its unread number says.
	expect(isRead({ open: false, unread: 1 })).toBe(true);
	expect(isRead({ open: true, unread: 1, archived: true })).toBe(true);
});

test('the badge of a thread shows the strongest reason to look', () => {
	// The lists overlap on purpose: 'a' stands in three and 'b' in two, so the result shows which
	// list is consulted first. 'd' is in none and gets no colour.
	const subscription = { tunread: ['a', 'b', 'c'], tunreadGroup: ['a', 'b'], tunreadUser: ['a'] };
	const { badgeBackgroundLevel4, badgeBackgroundLevel3, fontInfo } = themes.dark;
	expect(['a', 'b', 'c', 'd'].map(messageId => getBadgeColor({ subscription, messageId, theme: 'dark' }))).toEqual([
		badgeBackgroundLevel4,
		badgeBackgroundLevel3,
		fontInfo,
		undefined
	]);
});
