/** The lists of a room: threads, discussions, and what is pinned, starred or mentions somebody. */
import type { Message } from '../records/messages';
import type { Family } from '../server/family';
import { type Given, optionalDate, optionalFlag, optionalRecord, optionalText, textList } from '../server/given';
import { pageOf } from '../server/page';
import { invalidParameter } from '../server/refusal';
import { isAtLeast } from '../server/version';
import { forPerson } from './history';
import { forEachKind, type RoomCall, withRoom } from './roomCalls';

/**
 * Answers requests for lists of one room's messages. Most endpoints differ just in the test they
 * pass to newestFirst, which filters, orders, cuts a page and then prepares that page for the
 * person asking. The sync of threads goes its own way: it returns what was changed or deleted
 * after a given time, without paging.
 */
export const messageLists: Family = {
	rest: {
		...forEachKind('GET', 'messages', call => {
			const { records, given } = call;
			// Both forms of the request end in the same Filters. The conditions below must hold
			// together, and an empty list or a false pinned lets every message through.
			const { mentions, stars, pinned } = isAtLeast(records.version, '7.0.0') ? filters(given) : filtersOfQuery(given);
			return newestFirst(call, message => {
				const starredBy = records.messages.stars.get(message._id);
				return (
					(!mentions.length || message.mentions.some(({ _id }) => mentions.includes(_id))) &&
					(!stars.length || stars.some(id => starredBy?.has(id))) &&
					(!pinned || message.pinned === true)
				);
			});
		}),
		'GET chat.getPinnedMessages': withRoom(call => newestFirst(call, ({ pinned }) => pinned === true)),
		'GET chat.getDiscussions': withRoom(call => newestFirst(call, ({ drid }) => drid !== undefined)),
		'GET chat.getThreadsList': withRoom(call => {
			// The latest reply comes first: the later tlm gives a negative result and so moves
			// ahead.
			const byLastReply = (one: Message, other: Message) => Number(other.tlm) - Number(one.tlm);
			const { messages, ...page } = newestFirst(call, isThread, byLastReply);
			return { threads: messages, ...page };
		}, 'rid'),
		'GET chat.syncThreadsList': withRoom(({ records, person, room, given }) => {
			const since = optionalDate(given, 'updatedSince');
			if (!since) throw invalidParameter('The required "updatedSince" query param is missing.');
			// The comparison is strict, so a thread updated exactly at the given time is left out.
			const changed = records.messages.of(room._id).filter(message => isThread(message) && message._updatedAt > since);
			const remove = records.messages.deletedIn(room._id).filter(({ _deletedAt }) => _deletedAt > since);
			return { threads: { update: forPerson(records, person, changed), remove } };
		}, 'rid')
	}
};

/**
 * A missing count and a count of 0 both mean that the message is no thread.
 */
const isThread = ({ tcount }: Message) => Boolean(tcount);

/** One page of the room's messages of that sort, by the text too when one is sought. */
function newestFirst(
	{ records, person, room, given }: RoomCall,
	isWanted: (message: Message) => boolean,
	order?: (one: Message, other: Message) => number
) {
	const sought = (optionalText(given, 'text') ?? '').toLowerCase();
	// filter makes a new array, so sorting or reversing it in place leaves the room's own list
	// untouched. Reversing gives the newest first because that list runs from old to new.
	const found = records.messages
		.of(room._id)
		.filter(message => isWanted(message) && message.msg.toLowerCase().includes(sought));
	const { page, place } = pageOf(order ? found.sort(order) : found.reverse(), given);
	return { messages: forPerson(records, person, page), ...place };
}

/**
 * What both ways of asking are brought down to.
 */
interface Filters {
	/** The ids of the people who must be mentioned, or have starred the message. */
	mentions: string[];
	stars: string[];
	/**
	 * False means no restriction, not "unpinned ones".
	 */
	pinned: boolean;
}

function filters(given: Given): Filters {
	if ('query' in given) throw invalidParameter("The 'query' parameter is no longer supported");
	return {
		mentions: textList(given, 'mentionIds'),
		stars: textList(given, 'starredIds'),
		pinned: optionalFlag(given, 'pinned') ?? false
	};
}

/** Before 7.0.0 the filters came as a query on the records. */
function filtersOfQuery(given: Given): Filters {
	const query = optionalRecord(given, 'query') ?? {};
	// The dotted name is one literal key, not a path: {"mentions._id": {"$in": ["a"]}} gives
	// ["a"], and a missing field gives an empty list.
	const idsIn = (field: string) => textList(optionalRecord(query, field) ?? {}, '$in');
	return {
		mentions: idsIn('mentions._id'),
		stars: idsIn('starred._id'),
		pinned: optionalFlag(query, 'pinned') ?? false
	};
}
