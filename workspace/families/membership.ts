/** Who belongs to a room and with which role: joining, leaving, adding, removing, muting, inviting. */
import { membership as membershipOf, requireRight, visibleRoom } from '../records/access';
import { add, checkMayAdd, checkOwnerStays, enter, expel, leave } from '../records/belonging';
import type { Person } from '../records/people';
import { postSystem } from '../records/posting';
import { publicProfile } from '../records/profile';
import type { Records } from '../records/records';
import type { Room, Subscription } from '../records/rooms';
import { type Family, type MethodCall, type RestHandler, type SignedIn, signedIn } from '../server/family';
import { type Given, optionalNumber, optionalRecord, optionalText, recordOf, text, textList } from '../server/given';
import { pageOf } from '../server/page';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';
import { personNamed } from './knownPeople';
import { forEachKind, type RoomCall, withRoom } from './roomCalls';

/**
 * Serves the REST endpoints and method calls that change or list who belongs to a room. Handlers
 * built with withRoom or forEachKind receive the room along with the person and the given fields,
 * while the method calls look it up themselves with visibleRoom. Both ways then meet in the same
 * helpers, such as enterWithCode, membersOf and mute, so a rule changed there holds for REST and
 * method callers alike. Checks run before the records are touched, and a failed one throws, which
 * leaves the membership as it was.
 */
export const membership: Family = {
	rest: {
		'POST channels.join': withRoom(({ records, person, room, given }) => {
			enterWithCode(records, room, person, given.joinCode);
			return { channel: room };
		}),
		...forEachKind('POST', 'leave', leaveRoom),
		/** For any kind of room; unattended clients use it. */
		'POST rooms.leave': withRoom(leaveRoom, 'rid'),
		...forEachKind('POST', 'kick', call => {
			const { records, person, room } = call;
			// The right is checked before the member is looked up, so a caller without it learns
			// nothing about whether the given person is in the room.
			requireRight(records, person, room, 'remove-user');
			expel(records, room, memberOf(call).person, person);
			return {};
		}),
		...forEachKind('GET', 'members', ({ records, person, room, given }) => {
			// Filtering and sorting come before paging, so a page is cut from the matches and not
			// from the whole membership.
			const wanted = membersOf(records, room, person, textList(given, 'status'), optionalText(given, 'filter'));
			const { page, place } = pageOf(wanted, given);
			return { members: page, ...place };
		}),
		...forEachKind('GET', 'roles', ({ records, room }) => ({
			roles: records.rooms.membersOf(room).flatMap(person => {
				// A member without a subscription falls back to an empty object and one without
				// roles gives an empty list, which flatMap drops. Of three members with the roles
				// ["owner"], [] and undefined, one entry is left.
				const { _id, rid, u, roles } = records.rooms.subscription(person, room._id) ?? {};
				return roles?.length ? { _id, rid, u, roles } : [];
			})
		})),
		...roleCalls('owner'),
		...roleCalls('leader'),
		...roleCalls('moderator'),
		'POST rooms.muteUser': withRoom(call => mute(call, memberOf(call).person, true)),
		'POST rooms.unmuteUser': withRoom(call => mute(call, memberOf(call).person, false)),
		/** The answer to an invitation; the room stays unseen until it is accepted. */
		'POST rooms.invite': signedIn(({ records, person, given }) => {
			const room = records.rooms.find(text(given, 'roomId'));
			const invitation = room && records.rooms.subscription(person, room._id);
			// An unknown room, a missing subscription and one in another state get the same
			// refusal, so the answer doesn't tell them apart.
			if (!room || invitation?.status !== 'INVITED') throw notAllowed();
			const action = text(given, 'action');
			// Accepting calls enter directly, without the join code that enterWithCode would ask
			// for.
			if (action === 'accept') enter(records, room, person);
			else if (action === 'reject') records.rooms.leave(room, person);
			else throw invalidParameter('"action" must be "accept" or "reject"');
			return {};
		})
	},
	methods: {
		/** Private rooms; who may see one without belonging to it comes from the room it began in. */
		joinRoom: signedIn(({ records, person, parameters: [rid, joinCode] }) => {
			// text reads a named field, so the bare parameter is wrapped in an object first. The
			// join code is passed on unchecked, as it is merely compared.
			enterWithCode(records, visibleRoom(records, person, text({ rid }, 'rid')), person, joinCode);
			return true;
		}),
		addUsersToRoom: signedIn(({ records, person, parameters }) => {
			const given = recordOf(parameters[0]);
			const room = visibleRoom(records, person, text(given, 'rid'));
			checkMayAdd(records, room, person);
			// The names are turned into people before the first one is added, so a name that makes
			// personNamed throw leaves nobody half added.
			const people = textList(given, 'users').map(username => personNamed(records, username));
			for (const one of people) add(records, room, one, person);
			return true;
		}),
		getUsersOfRoom: signedIn(({ records, person, parameters: [rid, allUsers, page] }) => {
			const room = visibleRoom(records, person, text({ rid }, 'rid'));
			// An empty list means no restriction by status. Without allUsers the status must be
			// exactly "online".
			const wanted = membersOf(records, room, person, allUsers ? [] : ['online']);
			const paging = optionalRecord({ page }, 'page') ?? {};
			const skip = optionalNumber(paging, 'skip') ?? 0;
			// total counts the matches before the cut. With 120 matches, a skip of 100 and no
			// limit, slice(100, 150) gives the last 20 and total stays 120. A limit of 0 is kept
			// and gives an empty list.
			return { total: wanted.length, records: wanted.slice(skip, skip + (optionalNumber(paging, 'limit') ?? 50)) };
		}),
		muteUserInRoom: signedIn(call => muteByName(call, true)),
		unmuteUserInRoom: signedIn(call => muteByName(call, false))
	}
};

/**
 * Asks for the code when the room has one and the person isn't a member yet. The comparison is
 * strict, so a missing or non-text code fails it. A member passes without a code and still reaches
 * enter.
 */
function enterWithCode(records: Records, room: Room, person: Person, joinCode: unknown): void {
	const code = records.rooms.joinCodes.get(room._id);
	const isMember = membershipOf(records, person, room) !== undefined;
	if (code && !isMember && joinCode !== code) throw new Refusal('error-code-invalid', 'Invalid Join Code');
	enter(records, room, person);
}

function leaveRoom({ records, person, room }: RoomCall) {
	if (!membershipOf(records, person, room)) throw new Refusal('error-user-not-in-room', 'You are not in this room');
	leave(records, room, person);
	return { channel: room };
}

/**
 * Lists public profiles sorted by username. Status and filter narrow the list together, and an
 * empty filter matches everybody.
 */
function membersOf(records: Records, room: Room, person: Person, statuses: readonly string[], filter = '') {
	if (room.broadcast) requireRight(records, person, room, 'view-broadcast-member-list');
	const wanted = filter.toLowerCase();
	// Username and name are joined by a line break so that a match can't run across both: "nbo"
	// doesn't find username "ann" with name "Bob".
	return records.rooms
		.membersOf(room)
		.map(member => publicProfile(records, member))
		.filter(({ status }) => !statuses.length || statuses.includes(status))
		.filter(({ username = '', name }) => `${username}\n${name}`.toLowerCase().includes(wanted))
		.sort((one, other) => (one.username ?? '').localeCompare(other.username ?? ''));
}

/** The member whom the call is about. */
function memberOf({ records, room, given }: RoomCall): { person: Person; subscription: Subscription } {
	// An unknown id and a person outside the room end in the same refusal. The subscription is
	// returned too, which spares roleCalls a second lookup.
	const person = records.people.byIdOrNone(text(given, 'userId'));
	const subscription = person && records.rooms.subscription(person, room._id);
	if (!person || !subscription) throw new Refusal('error-user-not-in-room', 'User is not in this room');
	return { person, subscription };
}

/** "channels.addOwner", "groups.removeModerator" and so on. */
function roleCalls(role: 'owner' | 'leader' | 'moderator'): Record<string, RestHandler> {
	const operation = `${role[0]?.toUpperCase()}${role.slice(1)}`;
	const set = (call: RoomCall, isGiven: boolean) => {
		const { records, person, room } = call;
		requireRight(records, person, room, `set-${role}`);
		const { person: member, subscription } = memberOf(call);
		// Refuses when the state is already the wanted one: adding a role that is held, or
		// removing one that isn't.
		if (subscription.roles.includes(role) === isGiven)
			throw new Refusal(`error-user-already-${role}`, 'Nothing to change');
		// Must run before the update, while the roles still stand as they were.
		if (role === 'owner' && !isGiven) checkOwnerStays(records, room, member);
		const others = subscription.roles.filter(one => one !== role);
		records.rooms.updateSubscription(subscription, { roles: isGiven ? [...others, role] : others });
		const type = isGiven ? 'subscription-role-added' : 'subscription-role-removed';
		postSystem(records, room, person, type, member.username, { role });
		return {};
	};
	return {
		...forEachKind('POST', `add${operation}`, call => set(call, true)),
		...forEachKind('POST', `remove${operation}`, call => set(call, false))
	};
}

/**
 * The little that mute needs, so that a whole RoomCall fits as well as the object muteByName puts
 * together.
 */
type Muting = { records: Records; person: Person; room: Room };

/**
 * Both lists hold usernames. The name is taken out before it is appended, so muting twice leaves
 * one entry. In a read-only room, muting "bob" moves him from unmuted to muted, and unmuting moves
 * him back.
 */
function mute({ records, person, room }: Muting, { username = '' }: Person, isMuted: boolean): Record<string, never> {
	requireRight(records, person, room, 'mute-user');
	const without = (list: string[] = []) => list.filter(one => one !== username);
	records.rooms.update(room, {
		muted: isMuted ? [...without(room.muted), username] : without(room.muted),
		// In a read-only room this gives somebody a voice.
		unmuted: !isMuted && room.ro ? [...without(room.unmuted), username] : without(room.unmuted)
	});
	postSystem(records, room, person, isMuted ? 'user-muted' : 'user-unmuted', username);
	return {};
}

function muteByName({ records, person, parameters }: SignedIn<MethodCall>, isMuted: boolean): boolean {
	const given: Given = recordOf(parameters[0]);
	const room = visibleRoom(records, person, text(given, 'rid'));
	mute({ records, person, room }, personNamed(records, text(given, 'username')), isMuted);
	return true;
}
