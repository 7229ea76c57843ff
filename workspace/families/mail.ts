/** The mailbox of everybody who tries the workspace out, and the pages to which the links in it lead. */
import type { Letter } from '../records/letters';
import type { MailedLink } from '../records/mailedLinks';
import { hashPassword } from '../records/passwords';
import type { Person } from '../records/people';
import { changeProfile } from '../records/profile';
import type { Records } from '../records/records';
import { signOutElsewhere } from '../records/signOut';
import type { Family, RestCall } from '../server/family';
import { optionalText } from '../server/given';
import { html, webPage } from '../server/markup';
import { Refusal } from '../server/refusal';
import { checkPasswordPolicy } from './passwordPolicy';

export const mail: Family = {
	rest: {
		'GET /mailbox': ({ records }) => {
			// The newest letter comes first. toReversed makes a copy, so the list of sent letters
			// keeps its order.
			const letters = records.letters.sent.toReversed().map(showLetter);
			return webPage('Mailbox', letters.length ? html`${letters}` : html`<p>Nobody has got an e-mail yet.</p>`);
		},
		'GET /verify-email/:token': ({ records, path: { token = '' } }) => {
			// A link that isn't found and one whose owner is gone lead to the same page.
			const found = findOwner(records, records.mailedLinks.find('verify-email', token));
			if (!found) return deadLink();
			changeProfile(records, found.person, { emails: withVerified(found) });
			return webPage('Your address is confirmed', html`<p>Go back to the app and sign in.</p>`);
		},
		'GET /reset-password/:token': ({ records, path: { token = '' } }) =>
			records.mailedLinks.find('reset-password', token) ? passwordForm() : deadLink(),
		'POST /reset-password/:token': setNewPassword
	}
};

function setNewPassword({ records, given, path: { token = '' } }: RestCall) {
	// Looked up again although the form was shown for it, because the link may have ended in the
	// meantime.
	const found = findOwner(records, records.mailedLinks.find('reset-password', token));
	if (!found) return deadLink();
	const password = optionalText(given, 'password') ?? '';
	// Each fault up to the policy check shows the form again and leaves the link alive, so the
	// person can simply try once more.
	if (!password) return passwordForm('Write a new password first.');
	if (password !== given.confirmation) return passwordForm('The two passwords differ.');
	try {
		checkPasswordPolicy(records, password);
	} catch (error) {
		// A broken policy is the visitor's to mend and its message goes into the form. Any other
		// error isn't and goes on up.
		if (error instanceof Refusal) return passwordForm(error.message);
		throw error;
	}
	// Ended only now that the password has passed every check; from here on the same link leads to
	// the dead page.
	records.mailedLinks.end('reset-password', token);
	// The address that got the letter counts as confirmed as well. If the person has changed it
	// since, no entry matches and the others stay as they are.
	changeProfile(records, found.person, {
		password: hashPassword(password),
		requirePasswordChange: false,
		emails: withVerified(found)
	});
	// Whoever knew the old password may still be signed in.
	signOutElsewhere(records, found.person);
	return webPage('You have a new password', html`<p>Go back to the app and sign in.</p>`);
}

function findOwner({ people }: Records, link: MailedLink | null): { person: Person; address: string } | null {
	// Null for a missing link passes straight through, and a person who no longer exists gives
	// null below, so callers have one case to handle.
	const person = link && people.byIdOrNone(link.personId);
	return person ? { person, address: link.address } : null;
}

/** Only who reads the mail of an address can follow its link. */
const withVerified = ({ person, address }: { person: Person; address: string }) =>
	person.emails.map(email => (email.address === address ? { ...email, verified: true } : email));

const showLetter = ({ to, subject, text, link, sentAt }: Letter) => html`<article>
	<h2>${subject}</h2>
	<small>To ${to}, ${sentAt.toLocaleTimeString('en-GB')}</small>
	<p>${text}</p>
	${link ? html`<a href="${link.url}">${link.label}</a>` : ''}
</article>`;

/**
 * The form names no action, so the browser posts it to the address it came from, which holds the
 * token. With a fault the page answers 400 and shows the reason, without one 200.
 */
const passwordForm = (fault = '') =>
	webPage(
		'Choose a new password',
		html`<form method="post" enctype="multipart/form-data">
	${fault ? html`<p role="alert">${fault}</p>` : ''}
	<label>New password <input type="password" name="password" autocomplete="new-password" required autofocus></label>
	<label>Once more <input type="password" name="confirmation" autocomplete="new-password" required></label>
	<button>Save</button>
</form>`,
		fault ? 400 : 200
	);

/**
 * The answer is the same for a link that was used, grew too old or never existed, so it doesn't
 * tell which of them it was.
 */
const deadLink = () =>
	webPage(
		'This link no longer works',
		html`<p>It has been used, or it is too old. Ask for a new one in the app.</p>`,
		404
	);
