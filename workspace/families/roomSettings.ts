/** A room's name, topic and rules, and its end. */
import { may, requireRight, visibleRoom } from '../records/access';
import { randomId } from '../records/ids';
import type { Person } from '../records/people';
import { postSystem } from '../records/posting';
import type { Records } from '../records/records';
import { listWaiting } from '../records/roomKeys';
import type { Room, RoomType } from '../records/rooms';
import { type Family, signedIn } from '../server/family';
import { flag, type Given, optionalText, recordOf, text, textList } from '../server/given';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';
import { fromDataUrl } from './profile';
import { forEachKind } from './roomCalls';
import { checkRoomName } from './roomCreation';

export const roomSettings: Family = {
	rest: {
		...forEachKind('POST', 'archive', ({ records, person, room }) => {
			requireRight(records, person, room, 'archive-room');
			// Posted before the flag is set, while unarchiving clears the flag before it posts.
			// Both notices thus go into a room that is not archived.
			postSystem(records, room, person, 'room-archived');
			records.rooms.update(room, { archived: true });
			return {};
		}),
		...forEachKind('POST', 'unarchive', ({ records, person, room }) => {
			requireRight(records, person, room, 'unarchive-room');
			records.rooms.update(room, { archived: false });
			postSystem(records, room, person, 'room-unarchived');
			return {};
		}),
		...forEachKind('POST', 'delete', ({ records, person, room }) => {
			// The right depends on the type of room: "delete-c", "delete-p" or "delete-d".
			requireRight(records, person, room, `delete-${room.t}`);
			// A team's main room cannot be deleted alone, even by those who hold the right.
			if (room.teamMain) throw new Refusal('error-cannot-delete-team-channel', 'This room belongs to a team');
			deleteRoom(records, room);
			return {};
		})
	},
	methods: {
		saveRoomSettings: signedIn(({ records, person, parameters: [rid, settings] }) => {
			// The bare parameter is wrapped so that text() can test it.
			const room = visibleRoom(records, person, text({ rid }, 'rid'));
			const wanted = recordOf(settings);
			const names = Object.keys(wanted);
			// hasOwn keeps inherited names such as "toString" from passing as settings. Unknown
			// names are refused before any right is tested.
			const unknown = names.find(name => !Object.hasOwn(SETTINGS, name));
			if (unknown) throw new Refusal('error-invalid-settings', `There is no room setting "${unknown}"`);
			// All or nothing: every change is tested before the first one is made.
			const changes = names.map(name => {
				// Settings without an entry in RIGHTS need "edit-room". The right is asked even
				// when the value turns out to be unchanged.
				if (!may(records, person, room, RIGHTS[name] ?? 'edit-room')) throw notAllowed();
				return SETTINGS[name]?.({ records, room, person, given: wanted });
			});
			// The changes run in the order in which the settings were sent. Undefined stands for a
			// setting that stays as it is.
			for (const change of changes) change?.();
			return { result: true, rid: room._id };
		})
	}
};

/**
 * Removing the room does not cover its messages here, so they are dropped in a second step, by the
 * room's id.
 */
export function deleteRoom({ rooms, messages }: Records, room: Room): void {
	rooms.remove(room);
	messages.removeRoom(room._id);
}

/** Anybody may come into a public channel and read it. */
const ENCRYPTABLE: ReadonlySet<RoomType> = new Set(['p', 'd']);

/**
 * What a setting gets to work with. "given" is the whole set of wanted settings, from which each
 * entry reads its own name.
 */
interface Change {
	records: Records;
	room: Room;
	person: Person;
	given: Given;
}

/**
 * Exceptions to "edit-room". A new setting that needs a right of its own has to be listed here as
 * well as in SETTINGS.
 */
const RIGHTS: Readonly<Record<string, string>> = {
	readOnly: 'set-readonly',
	reactWhenReadOnly: 'set-react-when-readonly',
	encrypted: 'toggle-room-e2e-encryption'
};

/** Each tests what was given and returns the change, or nothing when all stays as it is. */
const SETTINGS: Readonly<Record<string, (change: Change) => (() => void) | undefined>> = {
	roomName: ({ records, room, person, given }) => {
		const name = text(given, 'roomName');
		// Compared with the name that people see, so saving an unchanged form neither trips over
		// the room's own name as a duplicate nor posts a notice.
		if (name === (room.prid ? room.fname : room.name)) return undefined;
		// A discussion keeps its inner name and changes the one that people read.
		if (!room.prid) checkRoomName(records, name);
		return () => {
			// An ordinary room gets both names set to the same text.
			records.rooms.update(room, room.prid ? { fname: name } : { name, fname: name });
			postSystem(records, room, person, 'r', name);
		};
	},
	roomTopic: change => textChange(change, 'topic', 'roomTopic'),
	roomDescription: change => textChange(change, 'description', 'roomDescription'),
	roomAnnouncement: change => textChange(change, 'announcement', 'roomAnnouncement'),
	roomType: ({ records, room, person, given }) => {
		const t = text(given, 'roomType');
		if (t !== 'c' && t !== 'p') throw invalidParameter('"roomType" must be "c" or "p"');
		if (t === room.t) return undefined;
		// Changing the type needs the right to create a room of the new type, on top of the right
		// to edit this one.
		if (!records.permissions.holds(person.roles, `create-${t}`)) throw notAllowed();
		return () => {
			records.rooms.update(room, { t });
			postSystem(records, room, person, 'room_changed_privacy', t === 'c' ? 'public' : 'private');
		};
	},
	// The first notice is for switching on, the second for switching off.
	readOnly: change => switchChange(change, 'ro', 'readOnly', ['room-set-read-only', 'room-removed-read-only']),
	reactWhenReadOnly: change =>
		switchChange(change, 'reactWhenReadOnly', 'reactWhenReadOnly', [
			'room-allowed-reacting',
			'room-disallowed-reacting'
		]),
	encrypted: change => {
		const { records, room } = change;
		// Tested before the flag is read, so a channel is refused even when the call would switch
		// encryption off.
		if (!ENCRYPTABLE.has(room.t)) throw new Refusal('error-action-not-allowed', 'Only private rooms can be encrypted');
		const turn = switchChange(change, 'encrypted', 'encrypted', ['room_e2e_enabled', 'room_e2e_disabled']);
		return (
			turn &&
			(() => {
				// The flag is set first and the waiting list follows. When the flag already has
				// the wanted value, turn is undefined and neither happens.
				turn();
				listWaiting(records, room);
			})
		);
	},
	systemMessages: ({ records, room, given }) => {
		// The list replaces the old one whole, and is written even if nothing differs.
		const sysMes = textList(given, 'systemMessages');
		return () => records.rooms.update(room, { sysMes });
	},
	joinCode: ({ records, room, given }) => {
		// The code is kept apart from the room, which itself carries just whether one is needed.
		// Leaving the code out removes it.
		const code = optionalText(given, 'joinCode');
		return () => {
			if (code) records.rooms.joinCodes.set(room._id, code);
			else records.rooms.joinCodes.delete(room._id);
			records.rooms.update(room, { joinCodeRequired: Boolean(code) });
		};
	},
	/** A picture as a data address; nothing brings back the initials. */
	roomAvatar: ({ records, room, person, given }) => {
		const address = optionalText(given, 'roomAvatar');
		const avatar = address ? fromDataUrl(address) : null;
		// An address that cannot be read as a picture is refused, while a missing one takes the
		// picture away.
		if (address && !avatar) throw new Refusal('error-avatar-invalid-url', 'Invalid avatar');
		return () => {
			if (avatar) records.rooms.avatars.set(room._id, avatar);
			else records.rooms.avatars.delete(room._id);
			// The tag is renewed on removal too, so it differs after every change.
			records.rooms.update(room, { avatarETag: randomId() });
			postSystem(records, room, person, 'room_changed_avatar');
		};
	}
};

/**
 * Serves the three texts that differ only in their field. The notice is named after the field:
 * "topic" gives "room_changed_topic", with the new text in it.
 */
function textChange(
	{ records, room, person, given }: Change,
	field: 'topic' | 'description' | 'announcement',
	name: string
): (() => void) | undefined {
	// A missing text counts as empty on both sides, so clearing a topic that was never set changes
	// nothing and posts nothing.
	const value = optionalText(given, name) ?? '';
	if (value === (room[field] ?? '')) return undefined;
	return () => {
		records.rooms.update(room, { [field]: value });
		postSystem(records, room, person, `room_changed_${field}`, value);
	};
}

/**
 * Serves the on and off settings. "field" is the key on the room and "name" the one in the call,
 * which differ for "ro" and "readOnly".
 */
function switchChange(
	{ records, room, person, given }: Change,
	field: 'ro' | 'reactWhenReadOnly' | 'encrypted',
	name: string,
	[whenOn, whenOff]: readonly [string, string]
): (() => void) | undefined {
	const isOn = flag(given, name);
	// A flag the room has never had counts as off: sending false for it gives no change, sending
	// true gives one.
	if (isOn === (room[field] ?? false)) return undefined;
	return () => {
		records.rooms.update(room, { [field]: isOn });
		postSystem(records, room, person, isOn ? whenOn : whenOff);
	};
}
