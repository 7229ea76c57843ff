/** Finding people, and the way in for new ones. */
import { randomId } from '../records/ids';
import type { Person } from '../records/people';
import { publicProfile } from '../records/profile';
import type { Records } from '../records/records';
import { type Family, type RestCall, signedIn } from '../server/family';
import { type Given, optionalRecord, optionalText, record, text, textList } from '../server/given';
import { Refusal } from '../server/refusal';
import { personNamed, personWithId } from './knownPeople';
import { isUsername, suggestUsername } from './usernames';

export const people: Family = {
	rest: {
		'GET users.info': signedIn(({ records, given }) => ({ user: publicProfile(records, findPerson(records, given)) })),
		'GET users.autocomplete': signedIn(({ records, given }) => {
			const selector = record(given, 'selector');
			const term = (optionalText(selector, 'term') ?? '').toLowerCase();
			const exceptions = textList(selector, 'exceptions');
			const conditions = optionalRecord(selector, 'conditions') ?? {};
			const found = records.people.all().filter(({ username, name, active }) => {
				const isWanted = username?.toLowerCase().includes(term) || name.toLowerCase().includes(term);
				return active && username && isWanted && !exceptions.includes(username);
			});
			const items = found
				.map(person => ({ ...publicProfile(records, person), statusLivechat: person.statusLivechat }))
				.filter(person => meets(person, conditions));
			return { items };
		}),
		'POST users.register': register,
		'POST users.forgotPassword': ({ records, given }) => {
			if (!records.settings.isOn('Accounts_PasswordReset'))
				throw new Refusal('error-not-allowed', 'Password reset is off');
			// The answer is the same for an unknown address, or it would tell who has an account.
			const person = records.people.withEmail(text(given, 'email'));
			if (person) sendLetter(records, person, 'Reset your password');
			return {};
		},
		'POST users.sendConfirmationEmail': ({ records, given }) => {
			sendConfirmation(records, text(given, 'email'));
			return {};
		},
		'GET users.getUsernameSuggestion': signedIn(({ records, person }) => ({
			result: suggestUsername(records, person)
		})),
		'POST moderation.reportUser': signedIn(({ records, given }) => {
			personWithId(records, text(given, 'userId'));
			text(given, 'description');
			return {};
		})
	},
	methods: {
		sendConfirmationEmail: ({ records, parameters }) => {
			sendConfirmation(records, text({ email: parameters[0] }, 'email'));
			return true;
		}
	}
};

function findPerson(records: Records, given: Given): Person {
	const id = optionalText(given, 'userId');
	return id ? personWithId(records, id) : personNamed(records, text(given, 'username'));
}

/** Understands the few conditions that pickers send: a wanted value, or one to leave out. */
function meets(person: Readonly<Record<string, unknown>>, conditions: Given): boolean {
	return Object.entries(conditions).every(([field, wanted]) => {
		if (typeof wanted !== 'object' || wanted === null) return person[field] === wanted;
		return !('$ne' in wanted) || person[field] !== wanted.$ne;
	});
}

function register({ records, given }: RestCall): Record<string, unknown> {
	const { settings, people: known } = records;
	const [name, email, password] = [text(given, 'name'), text(given, 'email'), text(given, 'pass')];
	const username = text(given, 'username');
	if (settings.value('Accounts_RegistrationForm') !== 'Public') {
		throw new Refusal('error-user-registration-disabled', 'User registration is disabled');
	}
	if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) throw new Refusal('error-invalid-email', `Invalid email ${email}`);
	if (known.withEmail(email)) throw new Refusal('', 'Email already exists.');
	if (known.named(username)) throw new Refusal('', 'Username is already in use');

	const mustVerify = settings.isOn('Accounts_EmailVerification');
	const person = known.add({
		_id: randomId(),
		username: isUsername(records, username) ? username : undefined,
		name,
		email,
		password,
		emailVerified: false,
		active: !settings.isOn('Accounts_ManuallyApproveNewUsers')
	});
	const general = records.rooms.find('GENERAL');
	if (general) records.rooms.join(general, person);
	if (mustVerify) sendConfirmation(records, email);
	// The account exists, but its owner has yet to choose a name that the workspace takes.
	if (!person.username) throw new Refusal('username-invalid', `${username} is not a valid username`);
	return { user: publicProfile(records, person) };
}

function sendConfirmation(records: Records, email: string): void {
	const person = records.people.withEmail(email);
	if (person) sendLetter(records, person, 'Confirm your address');
}

function sendLetter({ letters }: Records, { emails, name }: Person, subject: string): void {
	for (const { address } of emails) letters.send({ to: address, subject, text: `for ${name}` });
}
