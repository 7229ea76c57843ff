/** Signing in and out, over REST and on a realtime connection. */
import { isPasswordDigest, sha256 } from '../records/passwords';
import type { Person } from '../records/people';
import { ownProfile } from '../records/profile';
import type { Records } from '../records/records';
import type { Session } from '../records/sessions';
import { forceSignOut, signOut, signOutElsewhere } from '../records/signOut';
import { type Factor, type Family, signedIn } from '../server/family';
import { type Given, isRecord, optionalText, recordOf, text } from '../server/given';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';
import { personWithId } from './knownPeople';

/**
 * What signIn gives to both ways in. REST passes on the person and the token; the realtime method
 * also binds the session to its connection and reports the type.
 */
interface Login {
	person: Person;
	session: Session;
	token: string;
	type: 'resume' | 'password' | 'external';
}

export const login: Family = {
	rest: {
		'POST login': ({ records, given, factor }) => {
			const { person, token } = signInOverRest(records, given, factor);
			return { status: 'success', data: { userId: person._id, authToken: token, me: ownProfile(records, person) } };
		},
		'POST logout': signedIn(({ records, session }) => {
			signOut(records, session);
			return { status: 'success', data: { message: "You've been logged out!" } };
		}),
		'GET me': signedIn(({ records, person }) => ownProfile(records, person)),
		'POST users.2fa.sendEmailCode': ({ records, given }) => {
			const person = records.people.known(text(given, 'emailOrUsername'));
			if (!person) throw new Refusal('error-invalid-user', 'Invalid user');
			// Needs no login, since it serves people who are stuck halfway through one.
			records.secondFactor.sendCode(person);
			return {};
		},
		'POST users.removeOtherTokens': signedIn(({ records, person, session }) => {
			signOutElsewhere(records, person, session);
			return {};
		}),
		'POST users.logout': signedIn(({ records, given, person }) => {
			const other = personWithId(records, optionalText(given, 'userId') ?? person._id);
			const isOwn = other._id === person._id;
			// Without a userId the call concerns the caller, who needs no special right. Only
			// signing out somebody else asks for one.
			if (!isOwn && !records.permissions.holds(person.roles, 'logout-other-user')) throw notAllowed();
			forceSignOut(records, other);
			return {};
		})
	},
	methods: {
		login: ({ records, parameters, factor, connection }) => {
			// This login lives on the connection it was made on, so a call that comes without one
			// has nothing to bind to.
			if (!connection) throw notAllowed();
			const { person, session, token, type } = signIn(records, recordOf(parameters[0]), factor);
			// Person and session are set before anything is sent, and only once signIn has
			// returned, so a failed login leaves the connection as it was.
			connection.person = person;
			connection.session = session;
			const { _id, username, name, emails } = person;
			connection.send({ msg: 'added', collection: 'users', id: _id, fields: { username, name, emails } });
			records.presence.refresh(person);
			return { id: _id, token, tokenExpires: new Date(session.expiresAt), type };
		},
		logout: ({ records, session }) => {
			// Signing out without a session does nothing and is no error.
			if (session) signOut(records, session);
		}
	},
	streams: {
		'stream-force_logout': { allows: (key, person) => key === person?._id }
	}
};

/** Whatever is wrong with the credentials, a REST login answers 401 with the reason. */
function signInOverRest(records: Records, given: Given, factor: Factor | null): Login {
	try {
		return signIn(records, given, factor);
	} catch (error) {
		// Malformed parameters and unexpected errors keep their own status. All other refusals are
		// rebuilt with 401, such as the one for a directory that is off, and keep their details,
		// from which the client learns the method of the second factor.
		if (!(error instanceof Refusal) || error.code === 'invalid-params') throw error;
		throw new Refusal(error.code, error.message, 401, error.details);
	}
}

/**
 * A token skips the password and the second factor, as both were settled when its session began.
 * Otherwise the order matters: find the person, check the account, check the factor, and only then
 * start a session, so that no refused attempt leaves one behind.
 */
function signIn(records: Records, given: Given, factor: Factor | null): Login {
	const resume = optionalText(given, 'resume');
	if (resume) return { ...resumeSession(records, resume), token: resume, type: 'resume' };

	const { credentials, code } = unwrap(given);
	const external = externalToken(credentials);
	const person = external ? vouchedFor(records, external) : withPassword(records, credentials);
	checkAccount(records, person);
	// A code in the body goes before a factor that came with the call.
	records.secondFactor.checkLogin(person, code ? { code } : factor);
	// It counts once, but the code may come with a second attempt.
	if (external) records.externalLogins.delete(external);
	return { person, ...records.sessions.start(person), type: external ? 'external' : 'password' };
}

function resumeSession(records: Records, token: string): { person: Person; session: Session } {
	const session = records.sessions.resume(token);
	const person = records.people.byIdOrNone(session.personId);
	if (!person) throw new Refusal('user-not-found', 'User not found', 401);
	// Checked again on every resume, because the account may have been deactivated since the
	// session began.
	checkAccount(records, person);
	return { person, session };
}

/** A code comes beside the password or around any other credentials, once more for each wrong one. */
function unwrap(given: Given): { credentials: Given; code?: string } {
	let credentials = given;
	// The first code found is kept while the loop goes inwards, so the outermost wins. In { totp:
	// { login: { totp: { login, code: '000' } }, code: '123456' } } the code is '123456' and the
	// credentials are the innermost login.
	let code = optionalText(given, 'code');
	while (isRecord(credentials.totp)) {
		code ??= optionalText(credentials.totp, 'code');
		credentials = recordOf(credentials.totp.login);
	}
	return { credentials, code };
}

function externalToken(credentials: Given): string | undefined {
	// OAuth and CAS carry the token in an object of their own, whereas with SAML it lies beside
	// the flag. The result is undefined if none of the three is there, and signIn goes on to the
	// password.
	const holder = [credentials.oauth, credentials.cas].find(isRecord) ?? (credentials.saml ? credentials : undefined);
	return holder && text(holder, 'credentialToken');
}

function vouchedFor(records: Records, token: string): Person {
	// The token leads to a username, and that to the person. A token that is unknown and a name
	// without an account end in the same refusal.
	const person = records.people.named(records.externalLogins.get(token) ?? '');
	if (!person) throw new Refusal('token-login-failed', 'No matching login attempt found', 401);
	return person;
}

function withPassword(records: Records, credentials: Given): Person {
	const { name, digest } = readPassword(records, credentials);
	const person = records.people.known(name);
	// One answer for both, or it would tell strangers who has an account.
	if (!person?.password || !isPasswordDigest(person.password, digest)) {
		throw new Refusal('user-not-found', 'User not found or incorrect password', 401);
	}
	return person;
}

function readPassword({ settings }: Records, given: Given): { name: string; digest: string } {
	// Directory logins have their own field names and send the password in plain. The setting only
	// decides whether they are accepted; withPassword then compares the digest with the stored
	// password as for any other login.
	if (given.ldap || given.crowd) {
		if (!settings.isOn(given.ldap ? 'LDAP_Enable' : 'CROWD_Enable')) throw notAllowed();
		return { name: text(given, 'username'), digest: sha256(text(given, given.ldap ? 'ldapPass' : 'crowdPassword')) };
	}
	return { name: readUser(given), digest: readDigest(given) };
}

function readUser(given: Given): string {
	// Three forms are taken: user as a string, user as an object with a username or an email, and
	// a username on its own.
	if (!isRecord(given.user)) return text(given, typeof given.user === 'string' ? 'user' : 'username');
	return optionalText(given.user, 'username') ?? text(given.user, 'email');
}

function readDigest(given: Given): string {
	// A plain password is hashed here, so everything after this deals with SHA-256 digests alone,
	// whichever form the client chose.
	if (!isRecord(given.password)) return sha256(text(given, 'password'));
	if (given.password.algorithm !== 'sha-256') throw invalidParameter('The password digest must be of sha-256');
	return text(given.password, 'digest');
}

function checkAccount({ settings }: Records, person: Person): void {
	if (!person.active) throw new Refusal('error-user-is-not-activated', 'User is not activated', 401);
	// One confirmed address is enough. A person without any address is refused too while the
	// setting is on, since some gives false for an empty list.
	if (settings.isOn('Accounts_EmailVerification') && !person.emails.some(email => email.verified)) {
		throw new Refusal('error-invalid-email', 'Invalid email', 401);
	}
}
