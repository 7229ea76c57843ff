/** The way in for new people, and back in for those who have forgotten their password. */
import { randomId } from '../records/ids';
import type { Person } from '../records/people';
import { publicProfile } from '../records/profile';
import type { Records } from '../records/records';
import { type Family, type RestCall, signedIn } from '../server/family';
import { text } from '../server/given';
import { Refusal } from '../server/refusal';
import { checkPasswordPolicy } from './passwordPolicy';
import { isUsername, suggestUsername } from './usernames';

/**
 * Apart from the suggestion of a user name, these calls need no session, since their callers
 * cannot sign in yet.
 */
export const registration: Family = {
	rest: {
		'POST users.register': register,
		'POST users.forgotPassword': ({ records, given }) => {
			if (!records.settings.isOn('Accounts_PasswordReset'))
				throw new Refusal('error-not-allowed', 'Password reset is off');
			// The answer is the same for an unknown address, or it would tell who has an account.
			const person = records.people.withEmail(text(given, 'email'));
			// One letter goes to each address of the person, not just to the one that was typed.
			if (person) offerNewPassword(records, person);
			return {};
		},
		'POST users.sendConfirmationEmail': ({ records, given }) => {
			sendConfirmation(records, text(given, 'email'));
			return {};
		},
		'GET users.getUsernameSuggestion': signedIn(({ records, person }) => ({
			result: suggestUsername(records, person)
		}))
	},
	methods: {
		// The address is wrapped in a record so that text() tests it as it does a REST field.
		sendConfirmationEmail: ({ records, parameters }) => {
			sendConfirmation(records, text({ email: parameters[0] }, 'email'));
			return true;
		}
	}
};

/**
 * Tests the form, then adds the person, then joins the general room and sends the letter. The
 * order of the tests decides which error comes back when several things are wrong: a taken user
 * name is reported before a weak password.
 */
function register({ records, given }: RestCall): Record<string, unknown> {
	const { settings, people } = records;
	const [name, email, password] = [text(given, 'name'), text(given, 'email'), text(given, 'pass')];
	const username = text(given, 'username');
	// Whether somebody has been invited, only their client knows.
	if (!['Public', 'Secret URL'].includes(String(settings.value('Accounts_RegistrationForm')))) {
		throw new Refusal('error-user-registration-disabled', 'User registration is disabled');
	}
	if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) throw new Refusal('error-invalid-email', `Invalid email ${email}`);
	if (people.withEmail(email)) throw new Refusal('', 'Email already exists.');
	if (people.named(username)) throw new Refusal('', 'Username is already in use');
	checkPasswordPolicy(records, password);

	// The refusals above come before the account exists. An invalid user name is left undefined
	// rather than stored, and refused at the end.
	const person = people.add({
		_id: randomId(),
		username: isUsername(records, username) ? username : undefined,
		name,
		email,
		password,
		emailVerified: false,
		active: !settings.isOn('Accounts_ManuallyApproveNewUsers')
	});
	// A workspace without this room still takes new people.
	const general = records.rooms.find('GENERAL');
	if (general) records.rooms.join(general, person);
	if (settings.isOn('Accounts_EmailVerification')) sendConfirmation(records, email);
	// The account exists, but its owner has yet to choose a name that the workspace takes.
	if (!person.username) throw new Refusal('username-invalid', `${username} is not a valid username`);
	return { user: publicProfile(records, person) };
}

function sendConfirmation(records: Records, address: string): void {
	const person = records.people.withEmail(address);
	// Silent for an unknown address, so neither the REST call nor the method tells whether there
	// is an account.
	if (!person) return;
	sendLink(records, 'verify-email', person, address, {
		subject: 'Confirm your address',
		text: `Welcome, ${person.name}! Confirm that this address is yours, then you can sign in.`,
		label: 'Confirm my address'
	});
}

/**
 * Every address gets a link of its own, made for that address.
 */
function offerNewPassword(records: Records, person: Person): void {
	for (const { address } of person.emails) {
		sendLink(records, 'reset-password', person, address, {
			subject: 'Reset your password',
			text: `Somebody, most likely you, has asked for a new password for ${person.name}.`,
			label: 'Choose a new password'
		});
	}
}

function sendLink(
	{ letters, mailedLinks, settings }: Records,
	purpose: 'verify-email' | 'reset-password',
	person: Person,
	address: string,
	{ label, ...letter }: { subject: string; text: string; label: string }
): void {
	// What create returns is appended directly to the address of the site, so it has to bring its
	// own leading slash.
	const url = `${settings.value('Site_Url')}${mailedLinks.create(purpose, person, address)}`;
	// The label belongs to the link; the subject and the text, left over in "letter", go to the
	// letter itself.
	letters.send({ to: address, ...letter, link: { label, url } });
}
