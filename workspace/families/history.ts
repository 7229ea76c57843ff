/** What was written in a room before, page by page, and what has changed since the last look. */
import { findMessage, visibleRoom } from '../records/access';
import { type DeletedMessage, type Message, standsInRoom } from '../records/messages';
import type { Person } from '../records/people';
import { messageFor } from '../records/readState';
import type { Records } from '../records/records';
import { type Family, signedIn } from '../server/family';
import { optionalDate, optionalFlag, optionalNumber, recordOf, text } from '../server/given';
import { pageOf } from '../server/page';
import { invalidParameter } from '../server/refusal';
import { forEachKind, type RoomCall, withRoom } from './roomCalls';

/**
 * Stands in wherever a caller names no size: pageSize gives it to the two load methods,
 * changesFrom to its count.
 */
const USUAL_PAGE = 50;

export const history: Family = {
	rest: {
		...forEachKind('GET', 'history', ({ records, person, room, given }) => {
			// A missing bound becomes an infinity, so the comparisons below need no separate case
			// for it: every time is below the one and above the other.
			const latest = optionalDate(given, 'latest')?.getTime() ?? Number.POSITIVE_INFINITY;
			const oldest = optionalDate(given, 'oldest')?.getTime() ?? Number.NEGATIVE_INFINITY;
			const inclusive = optionalFlag(given, 'inclusive') ?? false;
			const withReplies = optionalFlag(given, 'showThreadMessages') ?? true;
			const wanted = records.messages.of(room._id).filter(message => {
				const time = message.ts.getTime();
				// Both ends are left out unless the caller asks for them. With oldest at 1000, a
				// message of exactly 1000 passes only when inclusive is set, one of 1001 passes
				// either way.
				const isInside = time > oldest && time < latest;
				return (
					(isInside || (inclusive && (time === oldest || time === latest))) && (withReplies || standsInRoom(message))
				);
			});
			// The filter has already made a new array, so reversing it in place leaves the order
			// in the records alone.
			return { messages: forPerson(records, person, pageOf(wanted.reverse(), given, 20).page) };
		}),
		'GET chat.syncMessages': withRoom(call => ({
			result: 'lastUpdate' in call.given ? changesSince(call) : changesFrom(call)
		}))
	},
	methods: {
		loadNextMessages: signedIn(({ records, person, parameters: [rid, after, limit] }) => {
			const room = visibleRoom(records, person, text({ rid }, 'rid'));
			const from = optionalDate({ after }, 'after') ?? new Date(0);
			// Strictly later, so a client that passes the time of its last message doesn't get
			// that one again.
			const newer = records.messages.of(room._id).filter(({ ts }) => ts > from);
			return { messages: forPerson(records, person, newer.slice(0, pageSize(limit))) };
		}),
		loadSurroundingMessages: signedIn(({ records, person, parameters: [target, limit] }) => {
			const { message, room } = findMessage(records, person, text(recordOf(target), '_id'));
			const all = records.messages.of(room._id);
			// indexOf compares by identity, so findMessage has to hand out the very object that
			// stands in this list, not a copy.
			const place = all.indexOf(message);
			// The message itself takes one place and the rest is split evenly. A limit of 50 gives
			// floor(49 / 2) = 24 on each side, 49 messages in all.
			const half = Math.floor((pageSize(limit) - 1) / 2);
			// A negative start would make slice count from the end of the list, hence the floor of
			// 0. For place 3 and half 24 the range is 0 to 28.
			const [start, end] = [Math.max(0, place - half), place + half + 1];
			return {
				messages: forPerson(records, person, all.slice(start, end)),
				moreBefore: start > 0,
				moreAfter: end < all.length
			};
		}),
		getThreadMessages: signedIn(({ records, person, parameters: [thread] }) => {
			const { message } = findMessage(records, person, text(recordOf(thread), 'tmid'));
			return forPerson(records, person, records.messages.repliesTo(message));
		})
	}
};

export const forPerson = (records: Records, person: Person, messages: readonly Message[]) =>
	messages.map(message => messageFor(records, person, message));

/**
 * Parameters of methods come by position, so the bare value is wrapped under a name for the reader
 * that looks fields up by name.
 */
const pageSize = (limit: unknown) => optionalNumber({ limit }, 'limit') ?? USUAL_PAGE;

/** The call of workspaces before 7.1.0, which gives everything at once. */
function changesSince({ records, person, room, given }: RoomCall) {
	// The route comes here as soon as the key is present, whatever it holds, so the value still
	// has to be checked.
	const since = optionalDate(given, 'lastUpdate');
	if (!since) throw invalidParameter('The required "lastUpdate" query param is missing.');
	return {
		updated: forPerson(
			records,
			person,
			records.messages.of(room._id).filter(({ _updatedAt }) => _updatedAt > since)
		),
		deleted: records.messages.deletedIn(room._id).filter(({ _deletedAt }) => _deletedAt > since)
	};
}

/** The changed or the deleted messages, page by page, from a cursor on. */
function changesFrom({ records, person, room, given }: RoomCall) {
	const next = text(given, 'next');
	const type = text(given, 'type');
	const count = optionalNumber(given, 'count') ?? USUAL_PAGE;
	if (type === 'UPDATED') {
		// Messages are prepared for the reader through forPerson, while the records of deleted
		// ones below go out as they are.
		const { page, cursor } = pageFrom(records.messages.of(room._id), ({ _updatedAt }) => _updatedAt, next, count);
		return { updated: forPerson(records, person, page), cursor };
	}
	if (type !== 'DELETED') throw invalidParameter('The "type" parameter must be "UPDATED" or "DELETED".');
	const { page, cursor } = pageFrom(records.messages.deletedIn(room._id), deletedAt, next, count);
	return { deleted: page, cursor };
}

const deletedAt = ({ _deletedAt }: DeletedMessage) => _deletedAt;

/** A cursor is the time of the last record and its id, because many can change in the same millisecond. */
function pageFrom<Entry extends { _id: string }>(
	entries: readonly Entry[],
	timeOf: (entry: Entry) => Date,
	cursor: string,
	count: number
) {
	// Digits, an underscore, then the rest as the id, which may hold underscores itself. "0_"
	// starts from the beginning; a cursor without the underscore matches nothing, leaves time
	// undefined and is refused.
	const [, time, id = ''] = /^(\d+)_(.*)$/.exec(cursor) ?? [];
	if (!time) throw invalidParameter('The "next" parameter must be a cursor.');
	const since = Number(time);
	// The filter and the sort must agree on time first and id second, or pages would skip or
	// repeat records. If A, B and C all changed at 1000 and count is 2, the cursor becomes
	// "1000_B" and the next call finds only C.
	const wanted = entries
		.map(entry => ({ entry, at: timeOf(entry).getTime() }))
		.filter(({ entry, at }) => at > since || (at === since && entry._id > id))
		.sort((one, other) => one.at - other.at || (one.entry._id < other.entry._id ? -1 : 1));
	const page = wanted.slice(0, count);
	const last = page.at(-1);
	// Nothing is left when the page is empty or holds all that was wanted. Two of five records
	// give a cursor, five of five give null.
	const isEnd = !last || page.length === wanted.length;
	return {
		page: page.map(({ entry }) => entry),
		cursor: { next: isEnd ? null : `${last.at}_${last.entry._id}`, previous: null }
	};
}
