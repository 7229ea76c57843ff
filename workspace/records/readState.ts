/** What each person has read: the counters beside a room, the unread threads, the time of the last look. */
import { Refusal } from '../server/refusal';
import { membership } from './access';
import { CONFERENCE, ENCRYPTED, isNews, type Message, standsInRoom } from './messages';
import type { Person } from './people';
import type { Records } from './records';
import type { Room, Subscription } from './rooms';

const NOTHING_UNREAD = { unread: 0, userMentions: 0, groupMentions: 0 };
const NO_UNREAD_THREADS = { tunread: [], tunreadUser: [], tunreadGroup: [] };

/** Give the thread's first message when the new one is a reply. */
export function countUnread(records: Records, room: Room, message: Message, parent?: Message): void {
	const { rooms, streams } = records;
	for (const person of rooms.membersOf(room)) {
		const subscription = membership(records, person, room);
		if (!subscription) continue;
		if (person._id === message.u._id) {
			// Writing counts as having seen what came before, on every device.
			if (subscription.alert || !subscription.open) markRead(records, room, person, { at: message.ts });
			continue;
		}
		const isNamed = isMentioned(records, person, message);
		const isFollower = !!parent?.replies?.includes(person._id);
		const changes = {
			...(standsInRoom(message) && countInRoom(subscription, message, isNamed)),
			...(parent && isFollower && countInThread(subscription, message, parent, isNamed))
		};
		if (!Object.keys(changes).length) continue;
		rooms.updateSubscription(subscription, changes);
		const isCalled = isForAll(message) && !subscription.muteGroupMentions;
		if (wantsToHear(person, subscription, isPersonal(room) || isNamed || isFollower || isCalled)) {
			streams.publishToPerson(person._id, 'notification', notification(room, message));
		}
	}
}

function wantsToHear({ preferences }: Person, subscription: Subscription, isAddressed: boolean): boolean {
	const choices = [subscription.desktopNotifications, preferences.desktopNotifications];
	const choice = choices.find(value => value && value !== 'default') ?? 'mentions';
	return !subscription.disableNotifications && (choice === 'all' || (choice === 'mentions' && isAddressed));
}

/** There is nothing left to read in the thread of this message. */
export function endThread(records: Records, room: Room, { _id }: Message): void {
	for (const person of records.rooms.membersOf(room)) markThreadRead(records, room, person, _id);
}

/** The message is gone, also for those who had yet to read it. */
export function forgetUnread(records: Records, room: Room, message: Message): void {
	endThread(records, room, message);
	for (const person of records.rooms.membersOf(room)) {
		const subscription = membership(records, person, room);
		const isUnread = subscription && subscription.unread > 0 && message.ts > subscription.ls;
		if (!isUnread || person._id === message.u._id || !standsInRoom(message) || !isNews(message)) continue;
		const { unread, userMentions, groupMentions, tunread } = subscription;
		records.rooms.updateSubscription(subscription, {
			unread: unread - 1,
			userMentions: userMentions - (isMentioned(records, person, message) ? 1 : 0),
			groupMentions: groupMentions - (isForAll(message) ? 1 : 0),
			alert: unread > 1 || tunread.length > 0
		});
	}
}

export function markRead(
	records: Records,
	room: Room,
	person: Person,
	// Of messages written in quick succession the last may stand a moment ahead of the clock.
	{ at = new Date(Math.max(Date.now(), Number(room.lm ?? 0))), withThreads = false } = {}
): void {
	const subscription = membership(records, person, room);
	if (!subscription) return;
	const hasUnreadThreads = !withThreads && subscription.tunread.length > 0;
	const showsReaders = records.settings.isOn('Message_Read_Receipt_Enabled');
	const before = showsReaders ? readByAll(records, room) : 0;
	records.rooms.updateSubscription(subscription, {
		...NOTHING_UNREAD,
		...(withThreads && NO_UNREAD_THREADS),
		open: true,
		alert: subscription.alert && hasUnreadThreads,
		ls: at
	});
	const until = showsReaders ? readByAll(records, room) : 0;
	if (until > before) {
		records.streams.publish('stream-notify-room', `${room._id}/messagesRead`, { until: new Date(until), tmid: null });
	}
}

/** The message as one person gets it: with their own star alone, and "unread" until every member has seen it. */
export function messageFor(records: Records, person: Person | null, message: Message) {
	const room = records.rooms.find(message.rid);
	const stars = records.messages.stars.get(message._id);
	const showsReaders = room && records.settings.isOn('Message_Read_Receipt_Enabled');
	return {
		...message,
		...(stars && { starred: person && stars.has(person._id) ? [{ _id: person._id }] : [] }),
		...(showsReaders && { unread: message.ts.getTime() > readByAll(records, room) })
	};
}

/** From the given message on, or from the last one that somebody else wrote. */
export function markUnread(records: Records, room: Room, person: Person, first?: Message): void {
	const subscription = membership(records, person, room);
	const isOwn = (message: Message) => message.u._id === person._id;
	const from = first ?? records.messages.of(room._id).findLast(message => !isOwn(message) && standsInRoom(message));
	if (!subscription || !from) {
		throw new Refusal('error-no-message-for-unread', 'There are no messages to mark unread');
	}
	if (isOwn(from)) throw new Refusal('error-action-not-allowed', 'Not allowed');
	const ls = new Date(from.ts.getTime() - 1);
	records.rooms.updateSubscription(subscription, { open: true, alert: true, ls });
}

export function markThreadRead(records: Records, room: Room, person: Person, tmid: string): void {
	const subscription = membership(records, person, room);
	if (!subscription?.tunread.includes(tmid)) return;
	const without = (ids: string[]) => ids.filter(id => id !== tmid);
	const tunread = without(subscription.tunread);
	records.rooms.updateSubscription(subscription, {
		tunread,
		tunreadUser: without(subscription.tunreadUser),
		tunreadGroup: without(subscription.tunreadGroup),
		alert: subscription.unread > 0 || tunread.length > 0
	});
}

/** Up to when every member has read the room, in milliseconds. */
function readByAll(records: Records, room: Room): number {
	const seen = records.rooms.membersOf(room).flatMap(person => membership(records, person, room)?.ls.getTime() ?? []);
	return Math.min(...seen);
}

function countInRoom(subscription: Subscription, message: Message, isNamed: boolean): Partial<Subscription> {
	const { unread, userMentions, groupMentions } = subscription;
	return {
		open: true,
		alert: true,
		unread: unread + 1,
		userMentions: userMentions + (isNamed ? 1 : 0),
		groupMentions: groupMentions + (isForAll(message) ? 1 : 0)
	};
}

function countInThread(
	subscription: Subscription,
	message: Message,
	{ _id }: Message,
	isNamed: boolean
): Partial<Subscription> {
	const { tunread, tunreadUser, tunreadGroup } = subscription;
	const withThread = (ids: string[]) => [...new Set([...ids, _id])];
	return {
		open: true,
		alert: true,
		// Brings the room up in the lists of those who follow the thread.
		lr: message.ts,
		tunread: withThread(tunread),
		tunreadUser: isNamed ? withThread(tunreadUser) : tunreadUser,
		tunreadGroup: isForAll(message) ? withThread(tunreadGroup) : tunreadGroup
	};
}

/** By name or as a member of a team. */
function isMentioned({ rooms }: Records, person: Person, message: Message): boolean {
	return message.mentions.some(({ _id, type }) => {
		const team = type === 'team' ? rooms.mainRoomOf(_id) : undefined;
		return _id === person._id || (team !== undefined && rooms.subscription(person, team._id) !== undefined);
	});
}

const isForAll = ({ mentions }: Message) => mentions.some(({ type }) => type === 'group');

/** Whatever is written there is meant for its few members. */
const isPersonal = ({ t }: Room) => t === 'd' || t === 'l';

/** What is said of those that have no words, or none that the workspace can read. */
const WORDLESS: Readonly<Record<string, string>> = { [ENCRYPTED]: 'Encrypted message', [CONFERENCE]: 'Call started' };

function notification(room: Room, { _id, rid, tmid, msg, t, u, content, file }: Message) {
	const words = msg || file?.name || WORDLESS[t ?? ''] || '';
	return {
		title: isPersonal(room) ? u.name : `#${room.name}`,
		text: isPersonal(room) ? words : `${u.username}: ${words}`,
		payload: { _id, rid, tmid, sender: u, type: room.t, name: room.name, message: { msg, t, content } }
	};
}
