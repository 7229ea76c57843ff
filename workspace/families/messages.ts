/** Writing, changing, deleting and marking single messages. */
import {
	findMessage,
	may,
	membership,
	requireMembership,
	requireRight,
	requireVoice,
	visibleRoom
} from '../records/access';
import { ENCRYPTED, isWritten, type Message } from '../records/messages';
import type { Person } from '../records/people';
import { change, type Draft, edit, post, postSystem, remove } from '../records/posting';
import { messageFor } from '../records/readState';
import type { Records } from '../records/records';
import { quoteOf } from '../records/references';
import { authorOf, type Room } from '../records/rooms';
import { type Family, type RestCall, type SignedIn, signedIn } from '../server/family';
import { type Given, optionalFlag, optionalRecord, optionalText, record, text, textList } from '../server/given';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';
import { withRoom } from './roomCalls';

/**
 * Handles requests about single messages: sending, editing, deleting, reacting, starring,
 * following, pinning and read receipts. A handler first finds the room or message with a check
 * that the person may reach it, then checks settings and rights, and only then changes the
 * records. Sending and editing share textOf, which decides between open and encrypted text.
 * Messages go back through messageFor, which shapes them for the person asking.
 */
const EMOJI = /^:[^:\s]+:$/;

export const messages: Family = {
	rest: {
		'POST chat.sendMessage': signedIn(({ records, person, given }) => {
			const sent = record(given, 'message');
			const room = visibleRoom(records, person, text(sent, 'rid'));
			return { message: messageFor(records, person, send(records, room, person, sent)) };
		}),
		'POST chat.postMessage': withRoom(({ records, person, room, given }) => {
			// Only the text and the thread are passed on, so an id in the request has no effect
			// and a repeated call writes a second message.
			const message = send(records, room, person, { msg: text(given, 'text'), tmid: given.tmid });
			return { ts: message.ts.getTime(), channel: room._id, message: messageFor(records, person, message) };
		}),
		'GET chat.getMessage': signedIn(({ records, person, given }) => {
			const { message } = findMessage(records, person, text(given, 'msgId'));
			return { message: messageFor(records, person, message) };
		}),
		'POST chat.update': withRoom(({ records, person, room, given }) => {
			const message = messageOf(records, room, text(given, 'msgId'));
			if (!isWritten(message) || !mayChange(records, room, person, message, 'edit')) throw editingRefused();
			// The request calls the new text "text", while textOf reads "msg". The rest that it
			// returns holds the encrypted fields, and is empty for open text.
			const { msg, ...encrypted } = textOf(records, room, { ...given, msg: given.text });
			edit(records, room, person, message, msg, encrypted);
			// The same object is returned after edit, so this relies on edit changing the message
			// in place.
			return { message: messageFor(records, person, message) };
		}),
		'POST chat.delete': withRoom(({ records, person, room, given }) => {
			const message = messageOf(records, room, text(given, 'msgId'));
			if (!mayChange(records, room, person, message, 'delete')) {
				throw new Refusal('error-action-not-allowed', 'Not allowed', 400, { action: 'Delete_message' });
			}
			remove(records, room, message);
			return { _id: message._id, ts: Date.now(), message: { _id: message._id, rid: room._id, u: message.u } };
		}),
		'POST chat.react': signedIn(call => {
			const { message, room } = writable(call, 'messageId');
			const emoji = optionalText(call.given, 'emoji') ?? text(call.given, 'reaction');
			// "smile" becomes ":smile:". A leading colon counts as a finished code, so ":smile"
			// stays as it is and fails the pattern for want of the closing one.
			const code = emoji.startsWith(':') ? emoji : `:${emoji}:`;
			if (!EMOJI.test(code)) throw new Refusal('error-not-allowed', 'Invalid emoji provided.');
			// In a read-only room a reaction needs the same voice as writing, unless the room
			// allows reactions there.
			if (room.ro && !room.reactWhenReadOnly) requireVoice(call.records, call.person, room);
			react(call.records, message, call.person, code, optionalFlag(call.given, 'shouldReact'));
			return {};
		}),
		'POST chat.starMessage': signedIn(call => star(call, true)),
		'POST chat.unStarMessage': signedIn(call => star(call, false)),
		'POST chat.followMessage': signedIn(call => follow(call, true)),
		'POST chat.unfollowMessage': signedIn(call => follow(call, false)),
		'POST chat.pinMessage': signedIn(call => {
			const { records, person } = call;
			const { message, room } = pinnable(call);
			// Pinning a pinned message changes nothing and posts no second notice, but still
			// answers with the message.
			if (!message.pinned) {
				change(records, message, { pinned: true, pinnedAt: new Date(), pinnedBy: authorOf(person) });
				const quote = { ...quoteOf(message), attachments: message.attachments };
				postSystem(records, room, person, 'message_pinned', '', { attachments: [quote] });
			}
			return { message: messageFor(records, person, message) };
		}),
		'POST chat.unPinMessage': signedIn(call => {
			const { message } = pinnable(call);
			if (message.pinned) change(call.records, message, { pinned: false });
			return {};
		}),
		'POST chat.reportMessage': signedIn(({ records, person, given }) => {
			findMessage(records, person, text(given, 'messageId'));
			text(given, 'description');
			return {};
		}),
		'GET chat.getMessageReadReceipts': signedIn(({ records, person, given }) => {
			if (!records.settings.isOn('Message_Read_Receipt_Enabled')) throw notAllowed();
			const { message, room } = findMessage(records, person, text(given, 'messageId'));
			// Receipts aren't stored but worked out from when each member last read the room. A
			// member whose ls equals the message's time counts as a reader; an earlier or missing
			// ls gives no entry. The id joins message and member, so it stays the same from one
			// request to the next.
			const receipts = records.rooms.membersOf(room).flatMap(user => {
				const ls = membership(records, user, room)?.ls;
				if (!ls || ls < message.ts) return [];
				return {
					_id: `${message._id}${user._id}`,
					messageId: message._id,
					roomId: room._id,
					ts: ls,
					user: { username: user.username, name: user.name }
				};
			});
			return { receipts };
		})
	}
};

/**
 * A client that never heard the answer sends the message again with the same id, and gets the one that is
 * there already.
 */
function send(records: Records, room: Room, person: Person, given: Given): Message {
	const id = optionalText(given, '_id');
	// The id is looked up across rooms, hence the check of room and author below. This comes
	// before requireVoice, so a repeated message is still answered when its author has lost their
	// voice meanwhile.
	const known = id ? records.messages.find(id) : undefined;
	if (known) {
		if (known.rid !== room._id || known.u._id !== person._id) throw notAllowed();
		return known;
	}
	requireVoice(records, person, room);
	const tmid = optionalText(given, 'tmid');
	// An absent or empty id or thread adds no field. tshow is taken only together with a thread.
	const draft: Draft = {
		...textOf(records, room, given),
		...(id && { _id: id }),
		...(tmid && { tmid, tshow: optionalFlag(given, 'tshow') })
	};
	// A text of mere spaces is refused. An encrypted message has an empty msg by rule and passes
	// because of its content.
	if (!draft.content && !draft.msg.trim()) throw invalidParameter('A message needs a text');
	return post(records, room, person, draft);
}

/** What is written in an encrypted room mustn't come in the clear, not even by a client's mistake. */
function textOf({ settings }: Records, room: Room, given: Given): Draft {
	const msg = optionalText(given, 'msg') ?? '';
	const content = optionalRecord(given, 'content');
	if (!content) {
		// Open text is refused only when the room is encrypted and the workspace has encryption
		// switched on.
		if (room.encrypted && settings.isOn('E2E_Enable')) {
			throw new Refusal('error-not-allowed', 'Not allowed to send un-encrypted messages in an encrypted room');
		}
		return { msg };
	}
	if (!room.encrypted || msg) throw invalidParameter('An encrypted message needs an encrypted room and no open text');
	// Both calls serve as checks; the content itself is stored as it was given.
	text(content, 'algorithm');
	text(content, 'ciphertext');
	// Mentions can't be read out of the ciphertext, so the client sends them beside it.
	const mentions = optionalRecord(given, 'e2eMentions');
	return {
		msg,
		t: ENCRYPTED,
		e2e: 'pending',
		content,
		...(mentions && {
			e2eMentions: {
				e2eUserMentions: textList(mentions, 'e2eUserMentions'),
				e2eChannelMentions: textList(mentions, 'e2eChannelMentions')
			}
		})
	};
}

/**
 * A message from another room is treated like an unknown one, so the room's checks can't be
 * applied to a foreign message.
 */
function messageOf({ messages: known }: Records, room: Room, id: string): Message {
	const message = known.find(id);
	if (message?.rid === room._id) return message;
	throw new Refusal('', 'The room id provided does not match where the message is from.');
}

/** The own message for a while, when the workspace allows it; any message with the right to do so. */
function mayChange(records: Records, room: Room, person: Person, message: Message, what: 'edit' | 'delete'): boolean {
	// The general right comes first and outweighs authorship, time limit and setting.
	if (may(records, person, room, `${what}-message`)) return true;
	if (what === 'delete' && may(records, person, room, 'force-delete-message')) return true;
	const { settings } = records;
	const setting = what === 'edit' ? 'Message_AllowEditing' : 'Message_AllowDeleting';
	// Builds a name such as Message_AllowEditing_BlockEditInMinutes.
	const minutes = Number(settings.value(`${setting}_Block${what === 'edit' ? 'Edit' : 'Delete'}InMinutes`));
	const isOwn = message.u._id === person._id && membership(records, person, room) !== undefined;
	// Zero, or a value that is no number, means no limit. With 10 minutes the limit is 600,000 ms:
	// an age of 599,999 passes and 600,000 doesn't.
	const isInTime = !minutes || Date.now() - message.ts.getTime() < minutes * 60_000;
	// Deleting one's own message needs a right of its own; editing doesn't.
	const holds = what === 'edit' || may(records, person, room, 'delete-own-message');
	return isOwn && isInTime && holds && settings.isOn(setting);
}

const editingRefused = () => new Refusal('error-action-not-allowed', 'Message editing not allowed');

/** A message in a room to which the person belongs. */
function writable({ records, person, given }: SignedIn<RestCall>, field: string) {
	const found = findMessage(records, person, text(given, field));
	// Finding a message doesn't require membership, as chat.getMessage shows, so marking one must
	// ask for it separately.
	requireMembership(records, person, found.room);
	return found;
}

/**
 * Adds the setting and the right to what writable checks.
 */
function pinnable(call: SignedIn<RestCall>) {
	const found = writable(call, 'messageId');
	if (!call.records.settings.isOn('Message_AllowPinning')) throw notAllowed();
	requireRight(call.records, call.person, found.room, 'pin-message');
	return found;
}

/**
 * Sets or toggles one person's reaction. The comparison binds as wanted === (place >= 0): true
 * with a reaction in place returns early, while undefined equals neither and so toggles.
 */
function react(records: Records, message: Message, { username = '', name }: Person, code: string, wanted?: boolean) {
	const { [code]: current = { usernames: [], names: [] }, ...others } = message.reactions ?? {};
	const place = current.usernames.indexOf(username);
	if (wanted === place >= 0) return;
	// usernames and names run in parallel, so both are cut at the same index. Filtering names by
	// value could remove a namesake.
	const without = (list: string[]) => list.filter((_, index) => index !== place);
	const next =
		place < 0
			? { usernames: [...current.usernames, username], names: [...current.names, name] }
			: { usernames: without(current.usernames), names: without(current.names) };
	// When the last person withdraws, the emoji's key goes too, instead of staying with empty
	// lists.
	change(records, message, { reactions: next.usernames.length ? { ...message.reactions, [code]: next } : others });
}

function star(call: SignedIn<RestCall>, isStarred: boolean): Record<string, never> {
	const { records, person } = call;
	if (!records.settings.isOn('Message_AllowStarring')) throw notAllowed();
	const { message } = writable(call, 'messageId');
	// Stars are kept beside the messages, as a set of person ids for each message. A first star
	// needs a new set, which is then stored.
	const stars = records.messages.stars.get(message._id) ?? new Set();
	if (isStarred) stars.add(person._id);
	else stars.delete(person._id);
	records.messages.stars.set(message._id, stars);
	// No field differs, yet change is still called, because the star itself lies outside the
	// message.
	change(records, message, {});
	return {};
}

function follow(call: SignedIn<RestCall>, isFollowing: boolean): Record<string, never> {
	const { records, person } = call;
	if (!records.settings.isOn('Threads_enabled')) throw notAllowed();
	const { message } = writable(call, 'mid');
	// The person is taken out first, so following twice leaves one entry, moved to the end.
	const others = (message.replies ?? []).filter(id => id !== person._id);
	change(records, message, { replies: isFollowing ? [...others, person._id] : others });
	return {};
}
