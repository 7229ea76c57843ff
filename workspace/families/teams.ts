/** Teams: a main room whose members share further rooms. */
import { canSee, may, requireRight } from '../records/access';
import { checkOwnerStays, expel, isLastOwner, leave } from '../records/belonging';
import { randomId } from '../records/ids';
import type { Person } from '../records/people';
import { postSystem } from '../records/posting';
import type { Records } from '../records/records';
import type { Room } from '../records/rooms';
import { type Family, type RestCall, type RestHandler, type SignedIn, signedIn } from '../server/family';
import { flag, optionalNumber, optionalRecord, optionalText, text, textList } from '../server/given';
import { pageOf } from '../server/page';
import { invalidParameter, Refusal } from '../server/refusal';
import { personNamed, personWithId } from './knownPeople';
import { withRoom } from './roomCalls';
import { checkRoomName, extraOf } from './roomCreation';
import { deleteRoom } from './roomSettings';

/**
 * What a team handler receives: the signed-in call, with the team given as its main room.
 */
type TeamCall = SignedIn<RestCall> & { team: Room };

/**
 * A team is kept as fields on rooms: they share a teamId, and the main one is marked teamMain. The
 * handlers find the main room first, check rights against it, and reach the others through
 * roomsOf.
 */
export const teams: Family = {
	rest: {
		'POST teams.create': signedIn(({ records, person, given }) => {
			const name = text(given, 'name');
			checkRoomName(records, name);
			const type = optionalNumber(given, 'type');
			// The type has no default, so leaving it out is refused as well.
			if (type !== 0 && type !== 1) throw invalidParameter('"type" must be 0 (public) or 1 (private)');
			const members = textList(given, 'members').map(username => personNamed(records, username));
			const { broadcast, ro, encrypted } = extraOf(optionalRecord(given, 'room') ?? {});
			const teamId = randomId();
			// The set keeps each person object once, with the creator in front, so a creator also
			// listed among the members isn't added twice.
			const room = records.rooms.add([...new Set([person, ...members])], {
				...{ t: type ? 'p' : 'c', name, broadcast, ro, encrypted, teamId, teamMain: true }
			});
			return { team: { _id: teamId, name, type, roomId: room._id, createdBy: room.u } };
		}, 'create-team'),
		'POST channels.convertToTeam': withRoom(call => convertToTeam(call), 'channelId'),
		'POST groups.convertToTeam': withRoom(call => convertToTeam(call)),
		'POST teams.convertToChannel': withTeam(({ records, person, team, given }) => {
			requireRight(records, person, team, 'convert-team');
			// Deleting has to come before releasing: a released room has lost its teamId, and
			// roomsOf would no longer find it for deletion. Ids from outside the team are passed
			// over.
			for (const room of roomsOf(records, team, textList(given, 'roomsToRemove'))) deleteRoom(records, room);
			for (const room of roomsOf(records, team)) releaseRoom(records, room);
			// The main room gives up its teamId last, as roomsOf needs it to find the others.
			records.rooms.update(team, { teamId: undefined, teamMain: undefined });
			postSystem(records, team, person, 'user-converted-to-channel', team.name);
			return {};
		}),
		'POST teams.addRooms': withTeam(({ records, person, team, given }) => {
			requireRight(records, person, team, 'add-team-channel');
			const rooms = textList(given, 'rooms').map(rid => records.rooms.find(rid));
			// Drops rooms that are unknown, already in a team or not the person's to move. The
			// count below then notices any loss: with three asked for and one already in a team,
			// two remain, and the request is refused before a single room has moved.
			const own = rooms.flatMap(room =>
				room && !room.teamId && may(records, person, room, 'move-room-to-team') ? room : []
			);
			if (own.length < rooms.length)
				throw new Refusal('error-no-owner-channel', 'Only owners can add this channel to the team');
			for (const room of own) {
				records.rooms.update(room, { teamId: team.teamId });
				postSystem(records, team, person, 'user-added-room-to-team', room.name);
			}
			return { rooms: own };
		}),
		'POST teams.removeRoom': withTeam(({ records, person, team, given }) => {
			requireRight(records, person, team, 'remove-team-channel');
			// Going through roomsOf makes sure that the room belongs to this team and isn't its
			// main room, which can't be removed from itself.
			const [room] = roomsOf(records, team, [text(given, 'roomId')]);
			if (!room) throw new Refusal('error-invalid-room', 'Invalid room');
			releaseRoom(records, room);
			postSystem(records, team, person, 'user-removed-room-from-team', room.name);
			return { room };
		}),
		'POST teams.updateRoom': withRoom(({ records, person, room, given }) => {
			// The team is found from the room, since the caller names no team. The right is then
			// checked on the team's main room, not on the room being changed.
			const team = room.teamId ? records.rooms.mainRoomOf(room.teamId) : undefined;
			if (!team || room.teamMain) throw new Refusal('error-invalid-room', 'Invalid room');
			requireRight(records, person, team, 'edit-team-channel');
			records.rooms.update(room, { teamDefault: flag(given, 'isDefault') });
			return { room };
		}),
		'GET teams.listRooms': withTeam(({ records, person, team, given }) => {
			const sought = (optionalText(given, 'filter') ?? '').toLowerCase();
			// Just "autoJoin" narrows the list to the default rooms; any other type is passed
			// over.
			const isAsked = ({ teamDefault }: Room) => given.type !== 'autoJoin' || teamDefault;
			const all = roomsOf(records, team).filter(room => canSee(records, person, room) && isAsked(room));
			const found = all.filter(({ name = '' }) => name.toLowerCase().includes(sought));
			const { page, place } = pageOf(found, given);
			return { rooms: page, ...place };
		}),
		'GET teams.listRoomsOfUser': withTeam(({ records, person, team, given }) => {
			const user = personWithId(records, text(given, 'userId'));
			// People may ask about themselves freely; asking about somebody else takes a right on
			// the team.
			if (user !== person) requireRight(records, person, team, 'view-all-team-channels', 'remove-user');
			const rooms = roomsOf(records, team).flatMap(room => {
				const isMember = records.rooms.subscription(user, room._id) !== undefined;
				// A copy, so that isLastOwner goes into the answer without being written onto the
				// stored room.
				return isMember ? { ...room, isLastOwner: isLastOwner(records, room, user) } : [];
			});
			// These come all at once, so the count and the total are the same.
			return { rooms, count: rooms.length, offset: 0, total: rooms.length };
		}),
		'POST teams.leave': withTeam(({ records, person, team, given }) => {
			const rooms = roomsOf(records, team, textList(given, 'rooms'));
			// Every room is checked before the first is left. Checking along the way could refuse
			// halfway, with the person already gone from some rooms.
			for (const room of [team, ...rooms]) checkOwnerStays(records, room, person);
			// Rooms of the team that weren't named are untouched, so the person stays a member
			// there.
			for (const room of [...rooms, team]) leave(records, room, person);
			return {};
		}),
		'POST teams.removeMember': withTeam(({ records, person, team, given }) => {
			requireRight(records, person, team, 'edit-team-member');
			const user = personWithId(records, text(given, 'userId'));
			const rooms = roomsOf(records, team, textList(given, 'rooms'));
			// As with leaving, the check covers the main room and the named ones before anybody is
			// expelled. Here it concerns the person being removed, not the one asking.
			for (const room of [team, ...rooms]) checkOwnerStays(records, room, user);
			for (const room of [...rooms, team]) expel(records, room, user, person);
			return {};
		}),
		'POST teams.delete': withTeam(({ records, person, team, given }) => {
			requireRight(records, person, team, 'delete-team');
			for (const room of roomsOf(records, team, textList(given, 'roomsToRemove'))) deleteRoom(records, room);
			// What wasn't named for deletion outlives the team as ordinary rooms. The main room
			// goes after them, once no other room refers to the team.
			for (const room of roomsOf(records, team)) releaseRoom(records, room);
			deleteRoom(records, team);
			return {};
		})
	}
};

/**
 * Wraps a handler so that it gets the main room for the given teamId. A team the person can't see
 * is refused just like one that doesn't exist. Rights beyond seeing it are left to the handler.
 */
function withTeam(handler: (call: TeamCall) => Record<string, unknown>): RestHandler {
	return signedIn(call => {
		const team = call.records.rooms.mainRoomOf(text(call.given, 'teamId'));
		if (!team || !canSee(call.records, call.person, team))
			throw new Refusal('team-does-not-exist', 'There is no such team');
		return handler({ ...call, team });
	});
}

function convertToTeam({ records, person, room }: { records: Records; person: Person; room: Room }) {
	requireRight(records, person, room, 'edit-room');
	// A room already in a team can't become one, which also covers the main room of an existing
	// team.
	if (room.teamId || room.t === 'd') throw new Refusal('error-invalid-room', 'Invalid room');
	const teamId = randomId();
	// The room itself becomes the main room and keeps its id, members and messages; no second room
	// is made.
	records.rooms.update(room, { teamId, teamMain: true });
	postSystem(records, room, person, 'user-converted-to-team', room.name);
	return { team: { _id: teamId, name: room.name, type: room.t === 'p' ? 1 : 0, roomId: room._id } };
}

/** Without its main room; only those named when ids are given. */
function roomsOf({ rooms }: Records, { teamId }: Room, ids?: readonly string[]): Room[] {
	// An empty list of ids gives no rooms, while leaving the ids out gives all of them. Callers
	// that delete rooms depend on this difference.
	return rooms.all().filter(room => room.teamId === teamId && !room.teamMain && (!ids || ids.includes(room._id)));
}

/** The room goes on without a team. */
function releaseRoom({ rooms }: Records, room: Room): void {
	// The default mark means something only within a team, so it goes along with the teamId and
	// can't carry over to a later team.
	rooms.update(room, { teamId: undefined, teamDefault: undefined });
}
