/** A person as the server describes them: to themselves, and to others. */
import type { Person } from './people';
import type { Records } from './records';

/**
 * Carries two statuses: the public one follows the connections, while statusDefault is what the
 * person chose. With all connections away, somebody who chose 'online' has status 'away' and
 * statusDefault 'online'.
 */
export function ownProfile(records: Records, person: Person) {
	return {
		...publicProfile(records, person),
		emails: person.emails,
		language: person.language,
		customFields: person.customFields,
		statusLivechat: person.statusLivechat,
		statusDefault: person.chosenStatus,
		requirePasswordChange: person.requirePasswordChange,
		settings: { preferences: person.preferences }
	};
}

export function publicProfile(records: Records, person: Person) {
	const { _id, username, name, roles, active, statusText, bio, nickname, avatarETag } = person;
	const status = records.presence.of(person);
	return { _id, username, name, roles, active, status, statusText, bio, nickname, avatarETag, type: 'user' };
}

/** Changes the account and tells everybody who shows it, the person's other devices among them. */
export function changeProfile(records: Records, person: Person, changes: Partial<Person>): void {
	// The update alters this same object, so the old values have to be copied first or no
	// comparison below would find a change.
	const before = { ...person };
	records.people.update(person, changes);

	// Compares by identity: a new array or date counts as changed even with equal content.
	const changed = Object.entries(changes).filter(([field, value]) => before[field as keyof Person] !== value);
	const diff = Object.fromEntries(changed.filter(([field, value]) => !SECRET.has(field) && value !== undefined));
	// JSON drops undefined values, so cleared fields are sent by name: { name: 'A', bio: undefined
	// } gives diff { name: 'A' } and unset { bio: 1 }.
	const unset = Object.fromEntries(changed.filter(([, value]) => value === undefined).map(([field]) => [field, 1]));
	records.streams.publishToPerson(person._id, 'userData', { type: 'updated', id: person._id, diff, unset });

	const { _id, username, name } = person;
	// Compares the person rather than the given changes, so passing the same name again announces
	// nothing.
	if (before.name !== name || before.username !== username) {
		records.streams.publish('stream-notify-logged', 'Users:NameChanged', { _id, name, username });
	}
	if (before.avatarETag !== person.avatarETag) {
		const etag = person.avatarETag ?? '';
		records.streams.publish('stream-notify-logged', 'updateAvatar', { username, etag });
	}
}

/**
 * Values of these fields stay out of the diff, even the one sent to the person's own devices. A
 * new field that clients must not receive belongs here too.
 */
const SECRET = new Set(['password', 'totpSecret', 'avatar']);
