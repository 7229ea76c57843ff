/** Who may see which room, and what somebody may do there. */
import { notAllowed, Refusal } from '../server/refusal';
import type { Message } from './messages';
import type { Person } from './people';
import type { Records } from './records';
import type { Room, Subscription } from './rooms';

/** An invitation that has not been answered gives no access yet. */
export function membership({ rooms }: Records, person: Person, room: Room): Subscription | undefined {
	const subscription = rooms.subscription(person, room._id);
	return subscription?.status === 'INVITED' ? undefined : subscription;
}

export function canSee(records: Records, person: Person | null, room: Room): boolean {
	if (!person) return false;
	if (membership(records, person, room)) return true;
	const { rooms, permissions } = records;
	if (room.t === 'l') return records.customers.isOffered(person, room);
	// Whoever sees the room in which a discussion began may follow it there.
	const parent = room.prid && rooms.find(room.prid);
	if (parent) return canSee(records, person, parent);
	if (room.t !== 'c' || !permissions.holds(person.roles, 'view-c-room')) return false;
	const team = room.teamId && !room.teamMain ? rooms.mainRoomOf(room.teamId) : undefined;
	return !team || canSee(records, person, team);
}

/** Counts the person's roles everywhere and those in the room. */
export function may(records: Records, person: Person, room: Room, permission: string): boolean {
	const roles = membership(records, person, room)?.roles ?? [];
	return records.permissions.holds([...person.roles, ...roles], permission);
}

/** Refuses a room that the person can't see exactly as one that doesn't exist. */
export function visibleRoom(records: Records, person: Person, rid: string): Room {
	const room = records.rooms.find(rid);
	if (room && canSee(records, person, room)) return room;
	throw new Refusal(
		'error-room-not-found',
		'The required "roomId" or "roomName" param provided does not match any room'
	);
}

/** A message of a room that the person may see. */
export function findMessage(records: Records, person: Person, id: string): { message: Message; room: Room } {
	const message = records.messages.find(id);
	const room = message && records.rooms.find(message.rid);
	if (!room || !canSee(records, person, room)) throw notAllowed();
	return { message, room };
}

export function requireRight(records: Records, person: Person, room: Room, ...permissions: string[]): void {
	if (!permissions.some(permission => may(records, person, room, permission))) throw notAllowed();
}

export function requireMembership(records: Records, person: Person, room: Room): Subscription {
	const subscription = membership(records, person, room);
	if (!subscription) throw notAllowed();
	return subscription;
}

/** Muted people, archived and read-only rooms, blocked conversations. */
export function requireVoice(records: Records, person: Person, room: Room): void {
	const { blocked, blocker } = requireMembership(records, person, room);
	const username = person.username ?? '';
	if (room.archived) throw new Refusal('error-room-archived', 'This room is archived');
	if (blocked || blocker) throw new Refusal('room_is_blocked', 'This room is blocked');
	if (room.muted?.includes(username)) throw new Refusal('error-not-allowed', 'You have been muted and cannot speak');
	const mayAnyway = may(records, person, room, 'post-readonly') || room.unmuted?.includes(username);
	if (room.ro && !mayAnyway) {
		throw new Refusal('error-not-allowed', "You can't send messages because the room is readonly.");
	}
}
