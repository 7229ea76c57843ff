/** A person's own view of a room: read or not, favourite, hidden, what to be told about, whom not to hear. */
import { findMessage, requireMembership, visibleRoom } from '../records/access';
import { markRead, markThreadRead, markUnread } from '../records/readState';
import type { Subscription } from '../records/rooms';
import { type Family, type MethodCall, signedIn } from '../server/family';
import { flag, optionalFlag, optionalRecord, record, recordOf, text } from '../server/given';
import { invalidParameter, Refusal } from '../server/refusal';
import { forEachKind, withRoom } from './roomCalls';

/** These come as "1" or "0". */
const SWITCHES = new Set(['disableNotifications', 'hideUnreadStatus', 'hideMentionStatus', 'muteGroupMentions']);
/**
 * These keep the text they are given, unlike the switches above, which become true or false.
 */
const CHOICES = new Set([
	'desktopNotifications',
	'mobilePushNotifications',
	'emailNotifications',
	'audioNotificationValue'
]);

/**
 * These handlers change the person's subscription and leave the room itself alone. Most need a
 * membership first, since without one there is nothing to change.
 */
export const subscriptions: Family = {
	rest: {
		'POST subscriptions.read': withRoom(({ records, person, room, given }) => {
			markRead(records, room, person, { withThreads: optionalFlag(given, 'readThreads') });
			return {};
		}, 'rid'),
		'POST subscriptions.unread': signedIn(({ records, person, given }) => {
			// With a first unread message, the room is found through that message and roomId isn't
			// read. Otherwise roomId is required and the room is marked without a starting point.
			const first = optionalRecord(given, 'firstUnreadMessage');
			if (first) {
				const { message, room } = findMessage(records, person, text(first, '_id'));
				markUnread(records, room, person, message);
			} else markUnread(records, visibleRoom(records, person, text(given, 'roomId')), person);
			return {};
		}),
		'POST rooms.favorite': withRoom(({ records, person, room, given }) => {
			records.rooms.updateSubscription(requireMembership(records, person, room), { f: flag(given, 'favorite') });
			return {};
		}),
		...forEachKind('POST', 'close', ({ records, person, room }) => {
			const own = requireMembership(records, person, room);
			// Closing twice is refused instead of passing silently. Closing only clears the open
			// flag, so the person remains a member and can open the room again.
			if (!own.open) throw new Refusal('', `The channel, ${room.name}, is already closed to the sender`);
			records.rooms.updateSubscription(own, { open: false });
			return {};
		}),
		'POST groups.open': withRoom(({ records, person, room }) => {
			const own = requireMembership(records, person, room);
			if (own.open) throw new Refusal('', `The private group, ${room.name}, is already open for the sender`);
			records.rooms.updateSubscription(own, { open: true });
			return {};
		}),
		'POST rooms.saveNotification': withRoom(({ records, person, room, given }) => {
			const wanted = Object.entries(record(given, 'notifications'));
			// The changes are collected before anything is stored, so a single unknown name
			// refuses the whole request and leaves the subscription as it was.
			const changes = wanted.map(([name, value]) => {
				// Only the text "1" switches on; any other value, even a real true, counts as off.
				if (SWITCHES.has(name)) return [name, value === '1'];
				if (CHOICES.has(name) && typeof value === 'string') return [name, value];
				throw invalidParameter(`There is no notification setting "${name}"`);
			});
			records.rooms.updateSubscription(requireMembership(records, person, room), Object.fromEntries(changes));
			return {};
		}),
		'GET chat.ignoreUser': withRoom(({ records, person, room, given }) => {
			const own = requireMembership(records, person, room);
			const other = text(given, 'userId');
			// The other person is taken out first and added again only when ignoring, so an id
			// never appears twice. With ["a", "b"], ignoring "a" gives ["b", "a"], and no longer
			// ignoring it gives ["b"].
			const others = (own.ignored ?? []).filter(id => id !== other);
			records.rooms.updateSubscription(own, { ignored: flag(given, 'ignore') ? [...others, other] : others });
			return {};
		}, 'rid')
	},
	methods: {
		readThreads: signedIn(({ records, person, parameters: [tmid] }) => {
			// The caller sends just the thread's id, so its message is looked up to learn the
			// room.
			const { room } = findMessage(records, person, text({ tmid }, 'tmid'));
			markThreadRead(records, room, person, text({ tmid }, 'tmid'));
		}),
		blockUser: signedIn(call => setBlocked(call, true)),
		unblockUser: signedIn(call => setBlocked(call, false))
	}
};

/**
 * Blocking is recorded on both subscriptions of a direct room, and unblocking clears the same two
 * fields. If two people block each other, each pair of fields is separate, so one of them giving
 * way leaves the other's block in place.
 */
function setBlocked({ records, person, parameters }: MethodCall, isBlocked: boolean): boolean {
	const given = recordOf(parameters[0]);
	const room = records.rooms.find(text(given, 'rid'));
	const other = records.people.byIdOrNone(text(given, 'blocked'));
	// Anything but a direct room gives false here, and so ends in the refusal below, as do an
	// unknown room and an unknown person.
	const own = person && room?.t === 'd' && records.rooms.subscription(person, room._id);
	const theirs = room && other && records.rooms.subscription(other, room._id);
	// Both subscriptions must be there before either is changed, otherwise a block could be
	// recorded on one side alone.
	if (!own || !theirs) throw new Refusal('error-invalid-room', 'Invalid room');
	const set = (subscription: Subscription, field: 'blocker' | 'blocked') =>
		records.rooms.updateSubscription(subscription, { [field]: isBlocked });
	set(own, 'blocker');
	set(theirs, 'blocked');
	return true;
}
