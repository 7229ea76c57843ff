/** The rooms that a person belongs to, their own stream of changes, and what is known about a single room. */
import { canSee, membership, visibleRoom } from '../records/access';
import type { Records } from '../records/records';
import type { Room } from '../records/rooms';
import { type Family, signedIn } from '../server/family';
import { optionalDate, text } from '../server/given';
import { Refusal } from '../server/refusal';
import { forEachKind, withRoom } from './roomCalls';

/**
 * For a caller who passes updatedSince, the two sync calls here narrow their answer to what
 * changed later. The other calls look at one room and go through the access checks before they
 * answer.
 */
export const rooms: Family = {
	rest: {
		'GET subscriptions.get': signedIn(({ records, person, given }) => {
			// Without updatedSince the client gets its full list and no removals, as it has
			// nothing to remove yet. The comparison is strict, so a subscription changed exactly
			// at that moment is left out.
			const since = optionalDate(given, 'updatedSince');
			return {
				update: records.rooms.subscriptionsOf(person).filter(one => !since || one._updatedAt > since),
				remove: since ? records.rooms.removedSince(person, since) : []
			};
		}),
		'GET rooms.get': signedIn(({ records, person, given }) => {
			const since = optionalDate(given, 'updatedSince');
			const own = records.rooms.of(person).filter(room => canSee(records, person, room));
			// Removals stay empty here even with updatedSince; a client learns of them from
			// subscriptions.get.
			return { update: own.filter(room => !since || room._updatedAt > since), remove: [] };
		}),
		'GET rooms.info': withRoom(({ records, room }) => ({ room, ...(room.teamId && { team: teamOf(records, room) }) })),
		'GET chat.getRoomIdByNameOrId': signedIn(({ records, person, given }) => {
			const name = text(given, 'name');
			// A name wins over an id: the text is taken as an id when no room has that name.
			const { _id: roomId } = visibleRoom(records, person, records.rooms.named(name)?._id ?? name);
			return { roomId };
		}),
		'GET channels.info': withRoom(({ room }) => ({ channel: room })),
		...forEachKind('GET', 'counters', ({ records, person, room }) => {
			// Someone who can see the room without belonging to it has no subscription, hence the
			// zeros and nulls below.
			const own = membership(records, person, room);
			return {
				joined: own !== undefined,
				members: room.usersCount,
				unreads: own?.unread ?? 0,
				unreadsFrom: own?.ls ?? null,
				msgs: room.msgs,
				latest: room.lm ?? null,
				userMentions: own?.userMentions ?? 0
			};
		})
	},
	methods: {
		getRoomByTypeAndName: signedIn(({ records, person, parameters: [type, name] }) => {
			const wanted = text({ name }, 'name');
			const room = records.rooms.find(wanted) ?? records.rooms.named(wanted);
			// A wrong type and a room the person can't see end in the same refusal as an unknown
			// one, so the answer doesn't reveal that a hidden room exists.
			if (room && room.t === type && canSee(records, person, room)) return room;
			throw new Refusal('error-invalid-room', 'Invalid room');
		})
	},
	streams: {
		'stream-notify-user': { allows: (key, person) => person !== null && key.startsWith(`${person._id}/`) }
	}
};

function teamOf({ rooms: known }: Records, { teamId = '' }: Room) {
	const main = known.mainRoomOf(teamId);
	return main && { _id: teamId, name: main.name, roomId: main._id, type: main.t === 'p' ? 1 : 0 };
}
