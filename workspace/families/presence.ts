/** Who is online, away or busy, and the streams that tell it. */
import { STATUSES, type Status } from '../records/people';
import { publicProfile } from '../records/profile';
import { type Family, type MethodCall, signedIn } from '../server/family';
import { isRecord, optionalDate, optionalText, text, textList } from '../server/given';
import { invalidParameter, Refusal } from '../server/refusal';
import { isAtLeast } from '../server/version';
import { personWithId } from './knownPeople';

export const presence: Family = {
	rest: {
		'GET users.presence': signedIn(({ records, given }) => {
			// Before 3.0.0 the answer held everybody who is online.
			const ids = isAtLeast(records.version, '3.0.0') ? textList(given, 'ids') : null;
			// Named people are listed even when offline; without ids, those who are offline drop
			// out.
			const people = records.people.all().filter(person => {
				return ids ? ids.includes(person._id) : records.presence.of(person) !== 'offline';
			});
			// `full` tells the client whether it got everybody who is online or just the people it
			// named.
			return {
				users: people.map(person => {
					const { _id, username, name, status, statusText, avatarETag } = publicProfile(records, person);
					return { _id, username, name, status, statusText, statusExpiresAt: person.statusExpiresAt, avatarETag };
				}),
				full: !ids
			};
		}),
		'GET users.getStatus': signedIn(({ records, person, given }) => {
			// Without a userId, people ask about themselves.
			const other = personWithId(records, optionalText(given, 'userId') ?? person._id);
			return { _id: other._id, status: records.presence.of(other), message: other.statusText };
		}),
		'POST users.setStatus': signedIn(({ records, person, given }) => {
			// A status that isn't sent keeps the chosen one, so a message can be changed alone.
			const status = given.status === undefined ? person.chosenStatus : readStatus(text(given, 'status'));
			// This also holds for a kept status: someone who had chosen 'offline' is refused while
			// the setting is off, even when sending just a message.
			if (status === 'offline' && !records.settings.value('Accounts_AllowInvisibleStatusOption')) {
				throw new Refusal('error-status-not-allowed', 'Invisible status is disabled');
			}
			// Compared with the present message, so a client that sends the old text along with a
			// new status passes although messages are locked.
			const message = optionalText(given, 'message') ?? person.statusText;
			if (message !== person.statusText && !records.settings.isOn('Accounts_AllowUserStatusMessageChange')) {
				throw new Refusal('error-not-allowed', 'Change status message is not allowed');
			}
			const expiresAt = optionalDate(given, 'expiresAt');
			if (expiresAt && expiresAt.getTime() <= Date.now()) throw invalidParameter("'expiresAt' must be in the future");
			// The one write comes after all checks, so a refused call changes nothing.
			records.presence.choose(person, status, message, expiresAt);
			return {};
		})
	},
	methods: {
		'UserPresence:away': signedIn(call => setAway(call, true)),
		'UserPresence:online': signedIn(call => setAway(call, false))
	},
	streams: {
		'stream-notify-logged': { allows: (_key, person) => person !== null },
		'stream-user-presence': {
			allows: (_key, person) => person !== null,
			// Changes the set of people that this connection follows. Removals go first, so an id
			// in both lists is still handed to `follow`.
			subscribed: (connection, [wanted], { presence: known }) => {
				if (!isRecord(wanted)) return;
				for (const id of textList(wanted, 'removed')) connection.followed.delete(id);
				known.follow(connection, textList(wanted, 'added'));
			}
		},
		/** The feed of workspaces before 1.1.0. */
		activeUsers: {
			allows: (_key, person) => person !== null,
			subscribed: (connection, _further, records) => {
				// Sends a new subscriber one 'added' document for each person who isn't offline,
				// which fills the client's users collection. Later changes don't come from here.
				for (const person of records.people.all()) {
					const status = records.presence.of(person);
					if (status === 'offline') continue;
					const fields = { username: person.username, name: person.name, status, statusText: person.statusText };
					connection.send({ msg: 'added', collection: 'users', id: person._id, fields });
				}
			}
		}
	}
};

/**
 * Being away belongs to the connection, not to the person, who may have several open. The flag has
 * to be set before the refresh, so that the refresh can take it into account. A call without a
 * connection just refreshes.
 */
function setAway({ records, person, connection }: MethodCall, away: boolean): void {
	if (connection) connection.away = away;
	if (person) records.presence.refresh(person);
}

/**
 * Returns the entry found in STATUSES, which gives the text its type without a cast. 'disabled' is
 * a status too, but not one to choose.
 */
function readStatus(value: string): Status {
	const status = STATUSES.find(one => one === value);
	if (!status || status === 'disabled')
		throw new Refusal('error-invalid-status', 'Valid status types include online, away, offline, and busy.');
	return status;
}
