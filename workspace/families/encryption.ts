/** The keys of end-to-end encryption: everybody's own pair, and those of the rooms on their way from member to member. */
import { requireMembership, requireRight, visibleRoom } from '../records/access';
import type { Records } from '../records/records';
import { forgetKeys, listWaiting, membersWithoutKey, type OldRoomKey, replaceRoomKey } from '../records/roomKeys';
import type { Room } from '../records/rooms';
import { signOutElsewhere } from '../records/signOut';
import { type Family, signedIn } from '../server/family';
import { isRecord, optionalFlag, record, recordOf, text, textList } from '../server/given';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';
import { type RoomCall, withRoom } from './roomCalls';

/**
 * A room key takes one of two ways to a member: updateGroupKey writes it at once, while
 * provideUsersSuggestedGroupKeys leaves an offer that the member accepts or rejects. The calls
 * that change who lacks a key run listWaiting after the change, so that the room's list of waiting
 * members keeps up.
 */
export const encryption: Family = {
	rest: {
		'GET e2e.fetchMyKeys': signedIn(({ records, person }) => {
			// Somebody without a pair gets a success with neither key in it, not an error.
			const { publicKey, privateKey } = records.keyPairs.get(person._id) ?? {};
			return { public_key: publicKey, private_key: privateKey };
		}),
		/** Two devices may begin at the same time. The first pair stays, and the second device asks for its password. */
		'POST e2e.setUserPublicAndPrivateKeys': signedIn(({ records, person, given }) => {
			const pair = { publicKey: text(given, 'public_key'), privateKey: text(given, 'private_key') };
			// Both checks run before the look at the existing pair, so a malformed key is refused
			// even when it wouldn't have been stored.
			checkPublicKey(pair.publicKey);
			checkProtected(pair.privateKey);
			if (records.keyPairs.has(person._id) && !optionalFlag(given, 'force')) return {};
			records.keyPairs.set(person._id, pair);
			// Others need a member's public key to encrypt a room key for them, so a new pair
			// affects the waiting list in all of the person's rooms.
			for (const room of records.rooms.of(person)) listWaiting(records, room);
			return {};
		}),
		'GET e2e.getUsersOfRoomWithoutKey': withRoom(call => {
			const { records, room } = encrypted(call);
			return {
				users: membersWithoutKey(records, room).map(({ _id }) => ({
					_id,
					e2e: { public_key: records.keyPairs.get(_id)?.publicKey }
				}))
			};
		}, 'rid'),
		'POST e2e.setRoomKeyID': withRoom(call => {
			const { records, room, given } = encrypted(call);
			const e2eKeyId = text(given, 'keyID');
			// Whoever sets the id first wins. A second client gets this refusal and has to obtain
			// the existing key from a member.
			if (room.e2eKeyId) throw new Refusal('error-room-e2e-key-already-exists', 'The room has a key already');
			records.rooms.update(room, { e2eKeyId });
			listWaiting(records, room);
			return {};
		}, 'rid'),
		/** The only way before 7.0.0: the member isn't asked. */
		'POST e2e.updateGroupKey': withRoom(call => {
			const { records, room, given } = encrypted(call);
			const member = records.people.byIdOrNone(text(given, 'uid'));
			const subscription = member && records.rooms.subscription(member, room._id);
			if (!subscription) throw notAllowed();
			// Writes the key in use, not an offer, so there is nothing left for the member to
			// accept.
			records.rooms.updateSubscription(subscription, { E2EKey: encryptedKey(text(given, 'key')) });
			listWaiting(records, room);
			return {};
		}, 'rid'),
		'POST e2e.provideUsersSuggestedGroupKeys': signedIn(({ records, person, given }) => {
			// All offers are read and checked before the first is stored. A bad entry for the
			// second room therefore leaves the first room untouched.
			const offers = Object.entries(record(given, 'usersSuggestedGroupKeys')).map(([rid, entries]) => {
				const room = visibleRoom(records, person, rid);
				requireMembership(records, person, room);
				if (!Array.isArray(entries)) throw invalidParameter('a room needs a list of keys');
				return { room, keys: entries.map(readOffer) };
			});
			for (const { room, keys } of offers) {
				// Offers for people who aren't waiting are skipped without an error, as another
				// member may have been quicker. The set isn't changed in the loop, so if one call
				// names a member twice, the later key stays.
				const waiting = new Set(membersWithoutKey(records, room).map(({ _id }) => _id));
				for (const { _id, key, oldKeys } of keys) {
					const member = waiting.has(_id) && records.people.byIdOrNone(_id);
					const subscription = member && records.rooms.subscription(member, room._id);
					if (!subscription) continue;
					records.rooms.updateSubscription(subscription, { E2ESuggestedKey: key, suggestedOldRoomKeys: oldKeys });
				}
				listWaiting(records, room);
			}
			return {};
		}),
		'POST e2e.acceptSuggestedGroupKey': withRoom(call => {
			const { records, subscription, room } = withOffer(call);
			const { E2ESuggestedKey, suggestedOldRoomKeys, oldRoomKeys } = subscription;
			// The offer becomes the key in use, and its fields are cleared so that it can't be
			// accepted twice. Old keys in the offer replace the member's own list; without them
			// that list stays.
			records.rooms.updateSubscription(subscription, {
				E2EKey: E2ESuggestedKey,
				oldRoomKeys: suggestedOldRoomKeys ?? oldRoomKeys,
				E2ESuggestedKey: undefined,
				suggestedOldRoomKeys: undefined
			});
			listWaiting(records, room);
			return {};
		}, 'rid'),
		'POST e2e.rejectSuggestedGroupKey': withRoom(call => {
			const { records, subscription, room } = withOffer(call);
			records.rooms.updateSubscription(subscription, { E2ESuggestedKey: undefined, suggestedOldRoomKeys: undefined });
			listWaiting(records, room);
			return {};
		}, 'rid'),
		'GET e2e.fetchUsersWaitingForGroupKey': signedIn(({ records, person, given }) => {
			const rooms = textList(given, 'roomIds').map(rid => visibleRoom(records, person, rid));
			// Rooms where nobody waits are left out of the answer. One room in which the caller
			// isn't a member makes the whole call fail.
			const waiting = rooms.flatMap(room => {
				requireMembership(records, person, room);
				const people = room.usersWaitingForE2EKeys ?? [];
				return people.length
					? [[room._id, people.map(({ userId: _id }) => ({ _id, public_key: records.keyPairs.get(_id)?.publicKey }))]]
					: [];
			});
			return { usersWaitingForE2EKeys: Object.fromEntries(waiting) };
		}),
		'POST e2e.resetRoomKey': withRoom(call => {
			const { records, person, room, given } = encrypted(call);
			requireRight(records, person, room, 'toggle-room-e2e-encryption');
			replaceRoomKey(records, room, person, {
				id: text(given, 'e2eKeyId'),
				own: encryptedKey(text(given, 'e2eKey'))
			});
			return {};
		}, 'rid'),
		/** The other devices still have the old pair, so they have to begin anew as well. */
		'POST users.resetE2EKey': signedIn(({ records, person, session, factor }) => {
			// The second factor comes first, so that a refusal leaves the keys and the other
			// sessions as they were.
			records.secondFactor.checkLogin(person, factor);
			forgetKeys(records, person);
			signOutElsewhere(records, person, session);
			return {};
		})
	},
	methods: {
		'e2e.requestSubscriptionKeys': signedIn(({ records, person }) => {
			for (const room of records.rooms.of(person)) {
				// Asks only about rooms that have a key which this person lacks. A room without a
				// key id has nothing to hand out yet.
				if (room.e2eKeyId && !records.rooms.subscription(person, room._id)?.E2EKey) askMembers(records, room);
			}
			return true;
		}),
		'stream-notify-room-users': signedIn(({ records, person, parameters: [key, rid, keyId] }) => {
			// The key joins room and event: 'P/e2ekeyRequest' gives the id 'P' and the event
			// 'e2ekeyRequest'.
			const [id = '', event = ''] = text({ key }, 'key').split('/');
			const room = visibleRoom(records, person, id);
			requireMembership(records, person, room);
			// This is the one event that clients may send to a room, and the room in the arguments
			// must be the one whose membership was just checked.
			if (event !== 'e2ekeyRequest' || rid !== id) throw notAllowed();
			askMembers(records, room, text({ keyId }, 'keyId'));
		})
	}
};

/**
 * Goes to each member on their own stream, the one who asks included. Without a key id from the
 * caller it names the room's current key.
 */
function askMembers({ rooms, streams }: Records, room: Room, keyId = room.e2eKeyId): void {
	for (const { _id } of rooms.membersOf(room)) streams.publishToPerson(_id, 'e2ekeyRequest', room._id, keyId);
}

/** The call of a member about a room that is encrypted. */
function encrypted(call: RoomCall): RoomCall {
	const { records, person, room } = call;
	requireMembership(records, person, room);
	if (!room.encrypted) throw new Refusal('error-room-not-encrypted', 'The room is not encrypted');
	return call;
}

/**
 * Accepting and rejecting both start here, so they can count on a subscription that holds an
 * offer.
 */
function withOffer(call: RoomCall) {
	const { records, person, room } = call;
	const subscription = requireMembership(records, person, room);
	if (!subscription.E2ESuggestedKey) {
		throw new Refusal('error-no-suggested-key-available', 'Nobody has offered a key');
	}
	return { records, room, subscription };
}

function readOffer(entry: unknown) {
	const given = recordOf(entry);
	const { oldKeys } = given;
	if (oldKeys !== undefined && !Array.isArray(oldKeys)) throw invalidParameter("'oldKeys' must be a list");
	return {
		_id: text(given, '_id'),
		key: encryptedKey(text(given, 'key')),
		oldKeys: oldKeys?.map((old): OldRoomKey => {
			const fields = recordOf(old);
			// Further fields of an old key are kept as they came. The two checked ones stand last,
			// so they win over the raw values.
			return { ...fields, e2eKeyId: text(fields, 'e2eKeyId'), E2EKey: encryptedKey(text(fields, 'E2EKey')) };
		})
	};
}

/** An id, then what 256 encrypted bytes look like. */
function encryptedKey(key: string): string {
	// In base64, 256 bytes are 85 groups of 3 and 1 byte over: 85 × 4 + 2 = 342 characters, then
	// '=='. The id before them may have 12 to 36 characters.
	if (!/^[\w+/=-]{12,36}[A-Za-z0-9+/]{342}==$/.test(key)) throw invalidParameter('This is no encrypted key');
	return key;
}

function checkPublicKey(key: string): void {
	const fields = parse(key);
	// In a JSON Web Key for RSA, 'n' is the public modulus and 'd' the private exponent. A key
	// with 'd' would give the private half away to all who fetch it.
	if (fields.kty !== 'RSA' || !fields.n || fields.d) throw invalidParameter('This is no public key');
}

/** Nobody's private key may reach the workspace in the clear. */
function checkProtected(key: string): void {
	// Either of the two sealed forms will do, but an open 'd' is refused even beside a ciphertext.
	const { $binary, ciphertext, d } = parse(key);
	if (d || !($binary || ciphertext)) throw invalidParameter('The private key must be encrypted');
}

/**
 * Broken JSON and valid JSON that is no record, such as 7, end in the same refusal, so callers can
 * read fields without checking further.
 */
function parse(key: string): Record<string, unknown> {
	try {
		const fields: unknown = JSON.parse(key);
		if (isRecord(fields)) return fields;
	} catch {
		// Refused below.
	}
	throw invalidParameter('A key must be a JSON object');
}
