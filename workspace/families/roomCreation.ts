/** New channels, private groups, direct messages and discussions. */
import { findMessage, may, requireRight, visibleRoom } from '../records/access';
import { randomId } from '../records/ids';
import type { Person } from '../records/people';
import { post, postSystem } from '../records/posting';
import type { Records } from '../records/records';
import { quoteOf } from '../records/references';
import type { Room } from '../records/rooms';
import { type Family, type RestCall, type SignedIn, signedIn } from '../server/family';
import { type Given, optionalFlag, optionalRecord, optionalText, text, textList } from '../server/given';
import { Refusal } from '../server/refusal';
import { personNamed } from './knownPeople';
import { isUsername } from './usernames';

/**
 * Named rooms go through createNamed and differ only in type and in the right asked for. Direct
 * messages have no right here, because directWith asks for it when a new room is needed.
 */
export const roomCreation: Family = {
	rest: {
		'POST channels.create': signedIn(call => ({ channel: createNamed(call, 'c') }), 'create-c'),
		'POST groups.create': signedIn(call => ({ group: createNamed(call, 'p') }), 'create-p'),
		'POST im.create': signedIn(({ records, person, given }) => {
			const usernames = 'usernames' in given ? textList(given, 'usernames') : [text(given, 'username')];
			// The caller comes first, since directWith tests the right of the first person. The
			// set drops people named twice, and callers who name themselves, as long as
			// personNamed returns the same object for the same person.
			const people = [...new Set([person, ...usernames.map(username => personNamed(records, username))])];
			const room = directWith(records, people);
			const own = records.rooms.subscription(person, room._id);
			// A conversation that the caller had closed is shown again.
			if (own && !own.open) records.rooms.updateSubscription(own, { open: true });
			return { room: { ...room, rid: room._id } };
		}),
		'POST rooms.createDiscussion': signedIn(({ records, person, given }) => {
			const room = createDiscussion(records, person, given);
			return { discussion: { ...room, rid: room._id } };
		})
	}
};

/** Unless the workspace allows more, the rule is that of user names. */
export function checkRoomName(records: Records, name: string): void {
	const { rooms, settings } = records;
	// With the setting on, any name that is not blank will do.
	const isAllowed = settings.isOn('UI_Allow_room_names_with_special_chars')
		? name.trim() !== ''
		: isUsername(records, name);
	if (!isAllowed)
		throw new Refusal('error-invalid-room-name', `${name} is not a valid room name`, 400, { channel_name: name });
	// Room names are unique across the workspace, which is why discussions get a random inner
	// name.
	if (rooms.named(name)) {
		throw new Refusal('error-duplicate-channel-name', `A channel with name '${name}' exists`, 400, {
			channel_name: name
		});
	}
}

/**
 * Makes a channel or a private group, in a team if "extraData" names one. The name, the team and
 * the members are all tested before the room is added.
 */
function createNamed({ records, person, given }: SignedIn<RestCall>, t: 'c' | 'p'): Room {
	const name = text(given, 'name');
	checkRoomName(records, name);
	// teamId is taken out of the flags so that a room without a team gets no such key.
	const { teamId, ...flags } = extraOf(given);
	const team = teamId ? records.rooms.mainRoomOf(teamId) : undefined;
	if (teamId && !team) throw new Refusal('invalid-team', 'There is no such team');
	// Inside a team, a right in the team's main room is needed on top of the one for the call.
	if (team) requireRight(records, person, team, t === 'c' ? 'create-team-channel' : 'create-team-group');
	const members = textList(given, 'members').map(username => personNamed(records, username));
	return records.rooms.add([...new Set([person, ...members])], { t, name, ...flags, ...(teamId && { teamId }) });
}

/** What the forms for rooms and for teams have in common. */
export function extraOf(given: Given) {
	// Missing extra data is read as an empty record, so the defaults below apply.
	const extra = optionalRecord(given, 'extraData') ?? {};
	const broadcast = optionalFlag(extra, 'broadcast') ?? false;
	return {
		broadcast,
		// In a broadcast only some write, and everybody else answers them in private.
		ro: broadcast || (optionalFlag(given, 'readOnly') ?? false),
		encrypted: optionalFlag(extra, 'encrypted') ?? false,
		teamId: optionalText(extra, 'teamId')
	};
}

/** The conversation of exactly these people; the first one opens it when there is none yet. */
export function directWith(records: Records, people: readonly Person[]): Room {
	// Looked up before the right and the limit, so people can go on with an existing conversation
	// even when they could not start it now.
	const known = records.rooms.direct(people.map(({ _id }) => _id));
	if (known) return known;
	const [person] = people;
	const most = Number(records.settings.value('DirectMesssage_maxUsers'));
	if (!person || !records.permissions.holds(person.roles, 'create-d'))
		throw new Refusal('error-not-allowed', 'Not allowed', 400, { method: 'createDirectMessage' });
	if (people.length > most) {
		throw new Refusal(
			'error-direct-message-max-user-exceeded',
			`You cannot add more than ${most} users to a direct message`
		);
	}
	// Clients read the other person's id out of it.
	const pair = people.length <= 2 && {
		_id: people
			.map(({ _id }) => _id)
			.sort()
			.join('')
	};
	// For one or two people the id is their sorted ids joined: "b2" and "a1" give "a1b2", whoever
	// begins. For more, pair is false, spreads to nothing and sets no id.
	return records.rooms.add(people, { t: 'd', ...pair });
}

function createDiscussion(records: Records, person: Person, given: Given): Room {
	// Throws unless the person may see the parent room.
	const parent = visibleRoom(records, person, text(given, 'prid'));
	const id = optionalText(given, 'pmid');
	const begun = id ? findMessage(records, person, id).message : undefined;
	// What begins within a discussion belongs to the room of that discussion.
	const place = begun && records.rooms.find(begun.rid);
	// A message lying in a discussion counts for its parent: with prid "P" it passes when the
	// parent is "P", and is refused when the discussion itself is named.
	if (place && (place.prid ?? place._id) !== parent._id) {
		throw new Refusal('error-invalid-message', 'The message is from another room');
	}
	// Starting from no message counts as starting from one's own.
	const isOwn = !begun || begun.u._id === person._id;
	if (!may(records, person, parent, isOwn ? 'start-discussion' : 'start-discussion-other-user')) {
		throw new Refusal('error-action-not-allowed', 'You are not allowed to create a discussion');
	}
	if (parent.prid) throw new Refusal('error-nested-discussion', 'Cannot create nested discussions');
	const fname = text(given, 't_name');
	// Comes before anything is added or posted, so a repeated request gets the first room back
	// without a second notice or reply.
	const known = justBegun(records, person, parent, fname);
	if (known) return known;
	const invited = textList(given, 'users').map(username => personNamed(records, username));
	// The author of the message is brought in too, unless the account is gone.
	const author = begun && records.people.byIdOrNone(begun.u._id);
	// A discussion in a channel is public, and one in any other type of room is private. People
	// read fname; the name is a random id that cannot clash.
	const discussion = records.rooms.add([...new Set([person, ...(author ? [author] : []), ...invited])], {
		t: parent.t === 'c' ? 'c' : 'p',
		name: randomId(),
		fname,
		prid: parent._id,
		encrypted: optionalFlag(given, 'encrypted') ?? false
	});
	// This notice carries the title as its text and the id of the discussion, by which justBegun
	// recognises a repeated request.
	postSystem(records, parent, person, 'discussion-created', fname, {
		drid: discussion._id,
		...(begun && { attachments: [quoteOf(begun)] })
	});
	const reply = optionalText(given, 'reply');
	if (reply) post(records, discussion, person, { msg: reply });
	return discussion;
}

/** Within this time, in milliseconds, nobody means a second one of the same name. */
const REPETITION = 5000;

/** A client that never heard the answer asks again. */
function justBegun({ messages, rooms }: Records, person: Person, parent: Room, fname: string): Room | undefined {
	// The same title from the same person 3 seconds later finds the first discussion; after 6
	// seconds it begins a new one.
	const begun = messages
		.of(parent._id)
		.find(
			({ drid, msg, ts, u }) => drid && msg === fname && u._id === person._id && Date.now() - ts.getTime() < REPETITION
		);
	// Undefined when the discussion has been deleted meanwhile, and then a new one is made.
	return begun?.drid ? rooms.find(begun.drid) : undefined;
}
