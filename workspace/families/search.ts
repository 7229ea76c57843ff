/** Finding rooms, people and messages. */
import { canSee } from '../records/access';
import type { Person } from '../records/people';
import { publicProfile } from '../records/profile';
import type { Records } from '../records/records';
import type { Room } from '../records/rooms';
import { type Family, signedIn } from '../server/family';
import { type Given, optionalRecord, optionalText, text, textList } from '../server/given';
import { pageOf } from '../server/page';
import { invalidParameter } from '../server/refusal';
import { isAtLeast } from '../server/version';
import { forPerson } from './history';
import { withRoom } from './roomCalls';

/**
 * Caps people and rooms separately, so one spotlight answer holds up to five of each.
 */
const SPOTLIGHT = 5;

export const search: Family = {
	rest: {
		'GET directory': signedIn(({ records, person, given }) => {
			// Before 7.0.0 these came inside a query.
			const asked = isAtLeast(records.version, '7.0.0') ? given : (optionalRecord(given, 'query') ?? {});
			const found = listed(records, person, text(asked, 'type'), optionalText(asked, 'text') ?? '');
			// Sorting comes before paging, so that successive pages continue one order. The sort
			// is read from the call itself in either version, not from the older query.
			const { page, place } = pageOf(inOrder(found, given), given);
			return { result: page, ...place };
		}),
		'GET chat.search': withRoom(({ records, person, room, given }) => {
			const wanted = text(given, 'searchText').toLowerCase();
			// Messages with a "t" are skipped, so the search covers what has no such mark. The
			// filter also makes a new array, which lets reverse() below work in place without
			// disturbing the stored order.
			const found = records.messages.of(room._id).filter(({ t, msg }) => !t && msg.toLowerCase().includes(wanted));
			return { messages: forPerson(records, person, pageOf(found.reverse(), given, 20).page) };
		})
	},
	methods: {
		/** People, those of the given room first, and the public channels that the person hasn't joined. */
		spotlight: signedIn(({ records, person, parameters: [sought, leftOut, kinds, rid] }) => {
			const isWanted = holding((optionalText({ sought }, 'sought') ?? '').replace(/^[@#]/, ''));
			const without = new Set(textList({ leftOut }, 'leftOut'));
			// Both kinds are on unless the caller switches one off.
			const { users = true, rooms = true } = optionalRecord({ kinds }, 'kinds') ?? {};
			// Without a room id nobody counts as outside, and the people keep their stored order.
			const isOutside = (one: Person) => typeof rid === 'string' && !records.rooms.subscription(one, rid);
			const people = records.people.all().filter(({ active, username = '', name }) => {
				// Inactive people and those without a username are dropped before the cut, so they
				// take up none of the five places.
				return active && username && !without.has(username) && isWanted(username, name);
			});
			const members = people.filter(one => !isOutside(one));
			// Members must come first before the cut: with three matching members and four others,
			// the answer holds the three members and two of the others.
			const found = [...members, ...people.filter(isOutside)].slice(0, SPOTLIGHT);
			const channels = records.rooms.all().filter(room => {
				const isNew = room.t === 'c' && !records.rooms.subscription(person, room._id);
				return isNew && isWanted(room.name, room.fname) && canSee(records, person, room);
			});
			const shown = channels.slice(0, SPOTLIGHT);
			return {
				users: users ? found.map(one => ({ ...publicProfile(records, one), outside: isOutside(one) })) : [],
				rooms: rooms ? shown.map(({ _id, t, name, fname, lastMessage }) => ({ _id, t, name, fname, lastMessage })) : []
			};
		})
	}
};

/**
 * Gives the whole unpaged list for one kind of entry. An unknown type is refused rather than
 * answered with an empty list.
 */
function listed(records: Records, person: Person, type: string, sought: string) {
	const isWanted = holding(sought);
	if (type === 'users') {
		const people = records.people.all().filter(({ active, username, name }) => active && isWanted(username, name));
		return people.map(one => ({ ...publicProfile(records, one), createdAt: one.createdAt }));
	}
	if (type !== 'channels' && type !== 'teams') {
		throw invalidParameter('"type" must be "channels", "users" or "teams"');
	}
	const rooms = records.rooms.all().filter(({ t, teamMain, prid }) => {
		// A team's main room is listed under "teams" whatever its "t", and never under "channels".
		// Rooms with a "prid" are kept out of the channels too.
		return type === 'teams' ? teamMain : t === 'c' && !teamMain && !prid;
	});
	const visible = rooms.filter(room => isWanted(room.name, room.fname) && canSee(records, person, room));
	return visible.map(room => withTeam(records, room));
}

/**
 * Builds a test that ignores case and passes when at least one of the names contains the text. A
 * missing name doesn't match, even when the text is empty; an empty text matches any name that is
 * present.
 */
function holding(sought: string): (...names: (string | undefined)[]) => boolean {
	const wanted = sought.toLowerCase();
	return (...names) => names.some(name => name?.toLowerCase().includes(wanted));
}

function withTeam({ rooms }: Records, room: Room) {
	const { _id, name, fname, t, topic, description, usersCount, ts, lastMessage, teamId, teamMain } = room;
	// The main room is the team itself, so only the team's other rooms say which team they belong
	// to.
	const team = teamId && !teamMain ? rooms.mainRoomOf(teamId) : undefined;
	// Counts the team's rooms without the main one, including those the asker may not be able to
	// see.
	const roomsCount = teamMain ? rooms.all().filter(one => one.teamId === teamId && !one.teamMain).length : undefined;
	return {
		...{ _id, name, fname, t, topic, description, usersCount, ts, lastMessage, teamId, teamMain, roomsCount },
		...(team && { belongsTo: team.name })
	};
}

/** The order comes as a field and a direction: {"usersCount": -1}. */
function inOrder(entries: readonly Readonly<Record<string, unknown>>[], given: Given) {
	// Only the first field of the sort counts; without a sort it is the name, ascending.
	const [[field, direction] = ['name', 1]] = Object.entries(optionalRecord(given, 'sort') ?? {});
	// Values are compared as text, so the numeric option is what puts 9 before 10 in a field such
	// as usersCount. A direction of -1 then turns the result round.
	const collator = new Intl.Collator('en', { numeric: true });
	return [...entries].sort(
		(one, other) => collator.compare(String(one[field] ?? ''), String(other[field] ?? '')) * Number(direction)
	);
}
