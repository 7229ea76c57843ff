/** Writes, changes and deletes messages, and tells everybody who has the room open or in their list. */
import { notAllowed, Refusal } from '../server/refusal';
import { randomId } from './ids';
import { isNews, type Message, standsInRoom } from './messages';
import type { Person } from './people';
import { translationsFor } from './phrasebook';
import { countUnread, endThread, forgetUnread, messageFor } from './readState';
import type { Records } from './records';
import { referencesOf } from './references';
import { authorOf, type Room } from './rooms';

export const MY_MESSAGES = '__my_messages__';

export type Draft = Pick<Message, 'msg'> & Partial<Message>;

export function post(records: Records, room: Room, person: Person, { ts: given, ...draft }: Draft): Message {
	const { messages, rooms } = records;
	const parent = draft.tmid ? firstOfThread(records, room, draft.tmid) : undefined;
	const { quotes, ...references } = referencesOf(records, person, room, openTextOf(draft));
	// As with imported messages, several may be of the same millisecond, but none older than the one before it.
	const ts = given
		? new Date(Math.max(given.getTime(), messages.timeOfNewest(room._id)))
		: messages.timeForNext(room._id);
	const message: Message = {
		_id: randomId(),
		rid: room._id,
		u: authorOf(person),
		...references,
		translations: translationsFor(records, room, draft.msg),
		// The time of writing even for a message of yesterday, or a client that catches up would miss it.
		_updatedAt: new Date(),
		...draft,
		attachments: [...quotes, ...(draft.attachments ?? [])],
		ts
	};
	messages.add(message);
	publish(records, message);
	if (parent) addReply(records, parent, message);
	const isNewest = standsInRoom(message) && isNews(message);
	rooms.update(room, {
		msgs: room.msgs + 1,
		...(isNewest && { lastMessage: messageFor(records, null, message), lm: ts })
	});
	if (isNews(message)) countUnread(records, room, message, parent);
	countInParent(records, room);
	return message;
}

/** A line that the workspace itself writes into the room: who joined, what was renamed. */
export function postSystem(records: Records, room: Room, person: Person, t: string, msg = '', more = {}): Message {
	return post(records, room, person, { ...more, t, msg, groupable: false });
}

export function change(records: Records, message: Message, changes: Partial<Message>): void {
	Object.assign(message, changes, { _updatedAt: new Date() });
	publish(records, message);
	const room = records.rooms.find(message.rid);
	if (room?.lastMessage?._id === message._id)
		records.rooms.update(room, { lastMessage: messageFor(records, null, message) });
}

export function edit(
	records: Records,
	room: Room,
	person: Person,
	message: Message,
	msg: string,
	encrypted: Partial<Message> = {}
): void {
	const { quotes, ...references } = referencesOf(records, person, room, openTextOf({ msg, ...encrypted }));
	const others = message.attachments?.filter(attachment => !attachment.message_link) ?? [];
	const { _id, username } = person;
	change(records, message, {
		...references,
		// An open text takes the place of an encrypted one, too.
		t: undefined,
		e2e: undefined,
		content: undefined,
		...encrypted,
		msg,
		translations: translationsFor(records, room, msg),
		attachments: [...quotes, ...others],
		editedAt: new Date(),
		editedBy: { _id, username }
	});
}

export function remove(records: Records, room: Room, message: Message): void {
	const { messages, rooms, streams } = records;
	messages.remove(message);
	streams.publish('stream-notify-room', `${room._id}/deleteMessage`, { _id: message._id });
	forgetUnread(records, room, message);
	const parent = message.tmid ? messages.find(message.tmid) : undefined;
	if (parent) {
		const replies = messages.repliesTo(parent);
		// Zero and null, not nothing: clients keep the old value of a field that is missing.
		change(records, parent, { tcount: replies.length, tlm: replies.at(-1)?.ts ?? null });
		if (!replies.length) endThread(records, room, parent);
	}
	const newest = messages.of(room._id).findLast(one => standsInRoom(one) && isNews(one));
	const lastMessage = newest && messageFor(records, null, newest);
	rooms.update(room, { msgs: room.msgs - 1, lastMessage, lm: newest?.ts });
	countInParent(records, room);
}

/** Of an encrypted message the workspace knows only whom it mentions. */
function openTextOf({ msg, e2eMentions }: Draft): string {
	const { e2eUserMentions = [], e2eChannelMentions = [] } = e2eMentions ?? {};
	return [msg, ...e2eUserMentions, ...e2eChannelMentions].join(' ');
}

function publish(records: Records, message: Message): void {
	records.streams.publishFor('stream-room-messages', message.rid, person => [messageFor(records, person, message)]);
	publishToMembers(records, message);
}

/** Unattended clients listen to all their rooms at once. */
function publishToMembers(records: Records, message: Message): void {
	for (const connection of records.streams.connections) {
		const { person } = connection;
		if (!person || !records.rooms.subscription(person, message.rid)) continue;
		if (!connection.listensTo('stream-room-messages', MY_MESSAGES)) continue;
		connection.sendEvent('stream-room-messages', {
			eventName: MY_MESSAGES,
			args: [messageFor(records, person, message)]
		});
	}
}

function firstOfThread({ messages }: Records, room: Room, tmid: string): Message {
	const parent = messages.find(tmid);
	if (!parent || parent.tmid) throw new Refusal('error-invalid-message', 'There is no thread to reply to');
	if (parent.rid !== room._id) throw notAllowed();
	return parent;
}

/** The author of the first message and everybody who replies or is mentioned follow the thread from then on. */
function addReply(records: Records, parent: Message, { u, ts, mentions }: Message): void {
	const mentioned = mentions.filter(({ type }) => type === 'user').map(({ _id }) => _id);
	change(records, parent, {
		tcount: (parent.tcount ?? 0) + 1,
		tlm: ts,
		replies: [...new Set([...(parent.replies ?? [parent.u._id]), u._id, ...mentioned])]
	});
}

/** The message that opened a discussion shows how much has been written there. */
function countInParent(records: Records, { _id, prid, msgs, lm }: Room): void {
	if (!prid) return;
	const opening = records.messages.of(prid).find(({ drid }) => drid === _id);
	if (opening) change(records, opening, { dcount: msgs, dlm: lm });
}
