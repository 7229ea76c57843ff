/** People come into rooms and go, and a line in the room says so. */
import { Refusal } from '../server/refusal';
import { may } from './access';
import type { Person } from './people';
import { postSystem } from './posting';
import type { Records } from './records';
import { listWaiting } from './roomKeys';
import type { Room } from './rooms';

/**
 * Lets people in by their own act, which includes accepting an invitation. Whoever is already in
 * returns before the check for an archived room, so a repeated call neither fails nor posts a
 * second line.
 */
export function enter(records: Records, room: Room, person: Person): void {
	const { rooms } = records;
	const known = rooms.subscription(person, room._id);
	if (known && known.status !== 'INVITED') return;
	if (room.archived) throw new Refusal('error-room-archived', 'This room is archived');
	// An invited person already has a subscription, so it is updated instead of joined anew.
	// Clearing the status is what makes membership() count it.
	if (known) rooms.updateSubscription(known, { status: undefined, inviter: undefined });
	else rooms.join(room, person);
	listWaiting(records, room);
	postSystem(records, room, person, joinedType(room), person.username);
	if (room.teamMain) joinTeamRooms(records, room, person);
}

/**
 * Any subscription ends this early, even an unanswered invitation: adding somebody does not accept
 * it for them. The line in the room is posted in the name of who added them.
 */
export function add(records: Records, room: Room, person: Person, by: Person): void {
	const { rooms } = records;
	if (rooms.subscription(person, room._id)) return;
	rooms.join(room, person);
	listWaiting(records, room);
	postSystem(records, room, by, room.teamMain ? 'added-user-to-team' : 'au', person.username);
	if (room.teamMain) joinTeamRooms(records, room, person);
}

/**
 * takeOut may refuse, so it comes first: a refused departure leaves no line in the room.
 */
export function leave(records: Records, room: Room, person: Person): void {
	takeOut(records, room, person);
	postSystem(records, room, person, room.teamMain ? 'ult' : 'ul', person.username);
}

export function expel(records: Records, room: Room, person: Person, by: Person): void {
	takeOut(records, room, person);
	postSystem(records, room, by, room.teamMain ? 'removed-user-from-team' : 'ru', person.username);
}

/**
 * The check must come before the removal. Afterwards the person would have no owner role in the
 * room any more, and the last owner would pass.
 */
function takeOut(records: Records, room: Room, person: Person): void {
	checkOwnerStays(records, room, person);
	records.rooms.leave(room, person);
	listWaiting(records, room);
}

/** A room never loses its last owner. */
export function checkOwnerStays(records: Records, room: Room, person: Person): void {
	if (room.t === 'd') throw new Refusal('error-invalid-room', 'Nobody leaves a direct message');
	if (isLastOwner(records, room, person)) {
		throw new Refusal(
			'error-you-are-last-owner',
			'You are the last owner. Please set new owner before leaving the room.'
		);
	}
}

/**
 * With owners Ann and Ben, neither is the last; once Ben has gone, Ann is. Somebody without a
 * subscription gives undefined, hence the comparison with true.
 */
export function isLastOwner({ rooms }: Records, room: Room, person: Person): boolean {
	const isOwner = (one: Person) => rooms.subscription(one, room._id)?.roles.includes('owner');
	return isOwner(person) === true && rooms.membersOf(room).filter(isOwner).length === 1;
}

/**
 * The first right may come from a role in the room, the second only from the person's roles
 * everywhere, by room type, as in "add-user-to-any-c-room". A direct message is refused whatever
 * the rights.
 */
export function checkMayAdd(records: Records, room: Room, person: Person): void {
	const isMember = records.rooms.subscription(person, room._id) !== undefined;
	const allowed =
		(isMember && may(records, person, room, 'add-user-to-joined-room')) ||
		records.permissions.holds(person.roles, `add-user-to-any-${room.t}-room`);
	if (!allowed || room.t === 'd') throw new Refusal('error-not-allowed', 'Not allowed', 403);
}

function joinedType({ teamMain, prid }: Room): string {
	if (teamMain) return 'ujt';
	return prid ? 'ut' : 'uj';
}

/**
 * Only the team's rooms marked as default are joined, and without a line in each.
 */
function joinTeamRooms(records: Records, { teamId }: Room, person: Person): void {
	const { rooms } = records;
	for (const room of rooms.all()) {
		if (room.teamId !== teamId || !room.teamDefault) continue;
		rooms.join(room, person);
		listWaiting(records, room);
	}
}
