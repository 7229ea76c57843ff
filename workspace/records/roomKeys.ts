/**
 * Who holds the keys of encrypted rooms. People exchange these among themselves, each encrypted for its receiver; the
 * workspace keeps what it is given, passes it on and can read none of it.
 */
import type { Person } from './people';
import type { Records } from './records';
import type { Room, Subscription } from './rooms';

export interface KeyPair {
	publicKey: string;
	/** Protected with the person's encryption password. */
	privateKey: string;
}

export interface OldRoomKey {
	e2eKeyId: string;
	E2EKey: string;
	ts?: Date;
	[field: string]: unknown;
}

const NO_KEYS = {
	E2EKey: undefined,
	E2ESuggestedKey: undefined,
	oldRoomKeys: undefined,
	suggestedOldRoomKeys: undefined
};

/** Whoever has no pair yet can't be given a key. */
export function membersWithoutKey({ rooms, keyPairs }: Records, room: Room): Person[] {
	return rooms.membersOf(room).filter(person => {
		const own = rooms.subscription(person, room._id);
		return keyPairs.has(person._id) && own && own.status !== 'INVITED' && !own.E2EKey && !own.E2ESuggestedKey;
	});
}

/** To be called whenever somebody comes, goes, gets a key or loses one: the members look here for those they can help. */
export function listWaiting(records: Records, room: Room): void {
	const known = room.usersWaitingForE2EKeys ?? [];
	const waiting = room.encrypted && room.e2eKeyId ? membersWithoutKey(records, room) : [];
	const isSame = waiting.length === known.length && waiting.every(({ _id }, index) => known[index]?.userId === _id);
	if (isSame) return;
	const now = new Date();
	const list = waiting.map(({ _id }) => known.find(({ userId }) => userId === _id) ?? { userId: _id, ts: now });
	records.rooms.update(room, { usersWaitingForE2EKeys: list.length ? list : undefined });
}

/** Every member loses the old key except for reading what was written with it; only the caller has the new one. */
export function replaceRoomKey(records: Records, room: Room, person: Person, key: { id: string; own: string }): void {
	const { rooms } = records;
	const replaced = room.e2eKeyId;
	rooms.update(room, { e2eKeyId: key.id });
	for (const member of rooms.membersOf(room)) {
		const subscription = rooms.subscription(member, room._id);
		if (!subscription) continue;
		const { E2EKey, oldRoomKeys = [] } = subscription;
		rooms.updateSubscription(subscription, {
			E2EKey: member === person ? key.own : undefined,
			E2ESuggestedKey: undefined,
			suggestedOldRoomKeys: undefined,
			oldRoomKeys: E2EKey && replaced ? [...oldRoomKeys, { e2eKeyId: replaced, E2EKey, ts: new Date() }] : oldRoomKeys
		});
	}
	listWaiting(records, room);
}

/** The person begins anew: nothing that was encrypted for the old pair can be read any more. */
export function forgetKeys(records: Records, person: Person): void {
	const { rooms, keyPairs } = records;
	keyPairs.delete(person._id);
	for (const room of rooms.of(person)) {
		const subscription = rooms.subscription(person, room._id);
		if (subscription && holdsAny(subscription)) rooms.updateSubscription(subscription, NO_KEYS);
		listWaiting(records, room);
	}
}

const holdsAny = ({ E2EKey, E2ESuggestedKey, oldRoomKeys }: Subscription): boolean =>
	Boolean(E2EKey || E2ESuggestedKey || oldRoomKeys?.length);
