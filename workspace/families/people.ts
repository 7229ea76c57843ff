/** Finding people. */
import type { Person } from '../records/people';
import { publicProfile } from '../records/profile';
import type { Records } from '../records/records';
import { type Family, signedIn } from '../server/family';
import { type Given, optionalRecord, optionalText, record, text, textList } from '../server/given';
import { personNamed, personWithId } from './knownPeople';

export const people: Family = {
	rest: {
		'GET users.info': signedIn(({ records, given }) => ({ user: publicProfile(records, findPerson(records, given)) })),
		'GET users.autocomplete': signedIn(({ records, given }) => {
			const selector = record(given, 'selector');
			// An empty term is part of every name, so it finds everybody who passes the other
			// tests.
			const term = (optionalText(selector, 'term') ?? '').toLowerCase();
			const exceptions = textList(selector, 'exceptions');
			const conditions = optionalRecord(selector, 'conditions') ?? {};
			// People who are inactive or have no username are left out, even when their name
			// matches.
			const found = records.people.all().filter(({ username, name, active }) => {
				const isWanted = username?.toLowerCase().includes(term) || name.toLowerCase().includes(term);
				return active && username && isWanted && !exceptions.includes(username);
			});
			// Conditions are tested on the public profile, not on the stored person. A field that
			// the profile lacks reads as undefined, so statusLivechat is added for conditions to
			// name.
			const items = found
				.map(person => ({ ...publicProfile(records, person), statusLivechat: person.statusLivechat }))
				.filter(person => meets(person, conditions));
			return { items };
		}),
		'POST moderation.reportUser': signedIn(({ records, given }) => {
			// Both calls serve as checks of the report; their results aren't used.
			personWithId(records, text(given, 'userId'));
			text(given, 'description');
			return {};
		})
	}
};

/**
 * The id wins when both are sent, and an empty id falls back to the username.
 */
function findPerson(records: Records, given: Given): Person {
	const id = optionalText(given, 'userId');
	return id ? personWithId(records, id) : personNamed(records, text(given, 'username'));
}

/** Understands the few conditions that pickers send: a wanted value, or one to leave out. */
function meets(person: Readonly<Record<string, unknown>>, conditions: Given): boolean {
	return Object.entries(conditions).every(([field, wanted]) => {
		// A plain value, null included, must be strictly equal.
		if (typeof wanted !== 'object' || wanted === null) return person[field] === wanted;
		// { _id: { $ne: 'u1' } } leaves out u1. An object without `$ne` restricts nothing.
		return !('$ne' in wanted) || person[field] !== wanted.$ne;
	});
}
