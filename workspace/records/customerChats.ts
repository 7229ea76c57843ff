/** What becomes of a customer's chat: it waits, is taken, handed on, put on hold and closed. */
import { Refusal } from '../server/refusal';
import { type Customer, type Inquiry, queueOf } from './customers';
import { randomId } from './ids';
import type { Message } from './messages';
import type { Person } from './people';
import { post, postSystem } from './posting';
import type { Records } from './records';
import { authorOf, type Room } from './rooms';

export const QUEUE_STREAM = 'stream-livechat-inquiry-queue-observer';

interface FirstWords {
	name: string;
	email?: string;
	departmentId?: string;
	text: string;
}

/** The chat waits in the queue until an agent takes it. */
export function openChat(records: Records, { name, email, departmentId, text }: FirstWords): Customer {
	const { customers, rooms } = records;
	const customer = customers.add(name, email);
	const { person, visitor } = customer;
	const source = { type: 'widget' };
	// The room starts without members. An agent becomes one only in serve, and until then sees the
	// chat through isOffered.
	const room = rooms.add([], { t: 'l', fname: name, v: visitor, departmentId, source, u: authorOf(person) });
	// Must be set before write, which finds the room by it; a new customer starts with an empty
	// rid.
	customer.rid = room._id;
	postSystem(records, room, person, 'livechat-started');
	const lastMessage = write(records, customer, text);
	const now = new Date();
	const inquiry: Inquiry = {
		_id: randomId(),
		rid: room._id,
		t: 'l',
		name,
		fname: name,
		message: text,
		lastMessage,
		status: 'queued',
		department: departmentId,
		v: visitor,
		source,
		ts: now,
		_updatedAt: now
	};
	// Kept only after the first words are posted, so write finds no inquiry yet and the chat is
	// announced once, complete with its last message.
	customers.keep(inquiry);
	announce(records, inquiry);
	return customer;
}

/** What the customer writes also wakes a chat that is on hold. */
export function write(records: Records, { rid, person, visitor: { token } }: Customer, text: string): Message {
	const room = records.rooms.find(rid);
	if (!room || room.closedAt) throw new Refusal('error-room-closed', 'This chat is closed');
	// Resumed before posting, so the line about it stands above the customer's words.
	if (room.onHold) resume(records, room, person);
	const lastMessage = post(records, room, person, { msg: text, token });
	const inquiry = records.customers.inquiryOf(rid);
	// Only a waiting chat needs its preview renewed in the queue. Once taken, the inquiry keeps
	// its old lastMessage, and putBack fetches the newer one from the room.
	if (inquiry?.status === 'queued') {
		inquiry.lastMessage = lastMessage;
		announce(records, inquiry);
	}
	return lastMessage;
}

/**
 * The id is that of the inquiry, not of the room. The object returned already says "taken",
 * because endWaiting changes the kept inquiry in place.
 */
export function take(records: Records, person: Person, id: string): Inquiry {
	const { customers, rooms } = records;
	const inquiry = customers.inquiry(id);
	const room = inquiry && rooms.find(inquiry.rid);
	if (!room || inquiry.status !== 'queued') {
		throw new Refusal('error-inquiry-taken', 'Somebody else has already taken this chat');
	}
	if (!customers.isOffered(person, room)) throw new Refusal('error-not-allowed', 'Not allowed', 403);
	if (!isOnDuty(person)) throw new Refusal('error-agent-status-service-offline', 'Switch Omnichannel on first');
	serve(records, room, person);
	return inquiry;
}

/** Resolves to whether somebody could take over. */
export function forward(
	records: Records,
	room: Room,
	by: Person,
	to: { userId?: string; departmentId?: string }
): boolean {
	const { customers, people, rooms } = records;
	const agent = to.userId ? people.byIdOrNone(to.userId) : undefined;
	const department = customers.departments.find(({ _id }) => _id === to.departmentId);
	// A named agent must be on duty and somebody other than who forwards; a department needs at
	// least one agent on duty. If the userId is unknown, the department decides.
	const isReady = agent
		? isOnDuty(agent) && agent !== by
		: department?.agents.some(username => isOnDuty(people.named(username)));
	// Nothing has been posted or changed up to here, so the chat stays with its agent.
	if (!isReady) return false;
	postSystem(records, room, by, 'livechat_transfer_history', '', { comment: agent?.name ?? department?.name });
	if (agent) serve(records, room, agent);
	else {
		// Has to precede putBack, which reads the department from the room to choose the queue.
		rooms.update(room, { departmentId: department?._id });
		putBack(records, room);
	}
	return true;
}

/** Into the queue of the chat's department. */
export function putBack(records: Records, room: Room): void {
	const { customers } = records;
	dismissAgents(records, room);
	const inquiry = customers.inquiryOf(room._id);
	if (!inquiry) return;
	const { departmentId: department, lastMessage = inquiry.lastMessage } = room;
	// The copy keeps the original ts, by which queuedFor sorts: a chat begun at 10:00 and put back
	// at 11:00 stands ahead of one begun at 10:30.
	const waiting: Inquiry = { ...inquiry, status: 'queued', department, lastMessage, _updatedAt: new Date() };
	customers.keep(waiting);
	announce(records, waiting);
}

export function close(records: Records, room: Room, by: Person, comment: string, tags: string[] = []): void {
	const { customers, rooms } = records;
	const department = customers.departments.find(({ _id }) => _id === room.departmentId);
	// Tags given earlier count too, and duplicates fall away: "a" with "a" and "b" gives "a" and
	// "b". A department that demands tags is satisfied by either source, and its refusal comes
	// before anything changes.
	const allTags = [...new Set([...(room.tags ?? []), ...tags])];
	if (department?.requestTagBeforeClosingChat && !allTags.length) {
		throw new Refusal(
			'error-tags-must-be-assigned-before-closing-chat',
			'Tag(s) must be assigned before closing the chat'
		);
	}
	postSystem(records, room, by, 'livechat-close', comment);
	rooms.update(room, { tags: allTags, closedAt: new Date(), onHold: false });
	dismissAgents(records, room);
	// A chat may be closed straight from the queue; this takes it out of the agents' lists.
	endWaiting(records, room);
}

export function hold(records: Records, room: Room, by: Person): void {
	setOnHold(records, room, true);
	postSystem(records, room, by, 'omnichannel_placed_chat_on_hold', '', { comment: `by ${by.name}` });
}

export function resume(records: Records, room: Room, by: Person): void {
	if (!room.onHold) throw new Refusal('error-room-not-on-hold', 'This chat is not on hold');
	setOnHold(records, room, false);
	postSystem(records, room, by, 'omnichannel_on_hold_chat_resumed', '', { comment: `by ${by.name}` });
}

/**
 * Nobody counts as off duty, so the result of a failed lookup can be passed in directly.
 */
export const isOnDuty = (person: Person | undefined): boolean => person?.statusLivechat === 'available';

/**
 * The flag is held twice, on the room and on each member's subscription, and both must change
 * together.
 */
function setOnHold({ rooms }: Records, room: Room, onHold: boolean): void {
	rooms.update(room, { onHold });
	for (const person of rooms.membersOf(room)) {
		const subscription = rooms.subscription(person, room._id);
		if (subscription) rooms.updateSubscription(subscription, { onHold });
	}
}

/**
 * The order matters: dismissAgents removes all members and clears servedBy, so it would undo the
 * new agent's entry if it came later.
 */
function serve(records: Records, room: Room, person: Person): void {
	dismissAgents(records, room);
	Object.assign(room, { servedBy: authorOf(person) });
	records.rooms.join(room, person);
	endWaiting(records, room);
}

function dismissAgents({ rooms }: Records, room: Room): void {
	for (const person of rooms.membersOf(room)) rooms.leave(room, person);
	Object.assign(room, { servedBy: undefined });
}

/**
 * A chat handed from one agent to another is no longer queued, so nothing is announced for it.
 */
function endWaiting(records: Records, room: Room): void {
	const inquiry = records.customers.inquiryOf(room._id);
	if (inquiry?.status !== 'queued') return;
	inquiry.status = 'taken';
	announce(records, inquiry);
}

/** Clients pass over "added". */
const announce = ({ streams }: Records, inquiry: Inquiry): void =>
	streams.publish(QUEUE_STREAM, queueOf(inquiry.department), { ...inquiry, type: 'changed' });
