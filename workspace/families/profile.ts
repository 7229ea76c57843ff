/** What people change about themselves: profile, password, preferences, picture, and the end of the account. */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import mime from 'mime';
import { isLastOwner } from '../records/belonging';
import { randomId } from '../records/ids';
import { hashPassword, isPasswordDigest } from '../records/passwords';
import type { Avatar, Person } from '../records/people';
import { changeProfile, ownProfile } from '../records/profile';
import type { Records } from '../records/records';
import { signOutElsewhere } from '../records/signOut';
import { type Factor, type Family, type RestCall, signedIn } from '../server/family';
import { type Given, optionalFlag, optionalRecord, optionalText, record, text } from '../server/given';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';
import { checkCustomFields } from './customFields';
import { personWithId } from './knownPeople';
import { checkPasswordPolicy } from './passwordPolicy';
import { isUsername } from './usernames';

/** No drawings: they could carry a script. */
const PICTURE = /^image\/(png|jpe?g|gif|webp)$/;

/**
 * Handlers test rights, settings and input before they touch the person, so a refused call leaves
 * the profile as it was. Both ways to a new password, updateOwnBasicInfo and setUserPassword, go
 * through readChanges and confirmChange, and a rule added there holds for both.
 */
export const profile: Family = {
	rest: {
		'POST users.updateOwnBasicInfo': signedIn(({ records, person, given, factor }) => {
			const data = record(given, 'data');
			// Custom fields come beside "data", not inside it, so readChanges never sees them and
			// they are tested here.
			const customFields = optionalRecord(given, 'customFields');
			if (customFields) checkCustomFields(records, customFields);
			const changes = readChanges(records, person, data);
			// The test looks at the changes, not at what was sent. A form that repeats the present
			// address leaves "emails" out of the changes and asks for no password.
			if (changes.password || changes.emails) confirmChange(records, person, data, factor);
			changeProfile(records, person, { ...changes, ...(customFields && { customFields }) });
			return { user: ownProfile(records, person) };
		}),
		'GET users.getPreferences': signedIn(({ person }) => ({ preferences: person.preferences })),
		'POST users.setPreferences': signedIn(({ records, person, given }) => {
			// The language is a field of the person and not one of the preferences, so it is split
			// off before the two are stored.
			const { language, ...preferences } = record(given, 'data');
			const target = targetOf(records, person, given);
			// New preferences are laid over the old: { a: 1, b: 2 } changed by { b: 3 } becomes {
			// a: 1, b: 3 }. A language that is not a string is passed over.
			records.people.update(target, {
				preferences: { ...target.preferences, ...preferences },
				...(typeof language === 'string' && { language })
			});
			// Listening clients get dotted paths for what was sent, not the whole set: { a: 1 }
			// goes out as { "settings.preferences.a": 1 }.
			const diff = Object.fromEntries(
				Object.entries(preferences).map(([name, value]) => [`settings.preferences.${name}`, value])
			);
			records.streams.publishToPerson(target._id, 'userData', { type: 'updated', id: target._id, diff, unset: {} });
			// Read after the update, so the answer holds the new values only as long as the update
			// writes into this same object.
			const { _id, language: spoken } = target;
			return { user: { _id, settings: { preferences: { ...target.preferences, language: spoken } } } };
		}),
		'POST users.setAvatar': signedIn(call => {
			const { records, person } = call;
			checkAvatarRight(records);
			// readAvatar runs before changeProfile is called, so a refused picture leaves the old
			// one and its tag in place. The tag is new even when the same picture is sent again.
			changeProfile(records, person, { avatar: readAvatar(call), avatarETag: randomId() });
			return {};
		}),
		'POST users.resetAvatar': signedIn(({ records, person, given }) => {
			checkAvatarRight(records);
			// Unlike setAvatar, this can reach another person through "userId", with the right
			// that targetOf asks for.
			changeProfile(records, targetOf(records, person, given), { avatar: undefined, avatarETag: undefined });
			return {};
		}),
		'GET users.getAvatarSuggestion': signedIn(async ({ records, person }) => ({
			suggestions: await suggestPictures(records, person)
		})),
		'POST users.deleteOwnAccount': signedIn(({ records, person, given, factor }) => {
			if (!records.settings.isOn('Accounts_AllowDeleteOwnAccount')) throw notAllowed();
			// Somebody without a stored password is refused here too, with the same error as for a
			// wrong one.
			if (!person.password || !isPasswordDigest(person.password, text(given, 'password'))) {
				throw new Refusal('error-invalid-password', 'Invalid password');
			}
			records.secondFactor.checkLogin(person, factor);
			// Has to run before the removal: it may still refuse, and it looks the rooms up by the
			// person. A missing "confirmRelinquish" counts as no.
			giveUpRooms(records, person, optionalFlag(given, 'confirmRelinquish') ?? false);
			records.people.remove(person);
			signOutElsewhere(records, person);
			records.streams.publish('stream-notify-logged', 'Users:Deleted', { userId: person._id });
			return {};
		})
	},
	methods: {
		setUserPassword: signedIn(({ records, person, parameters, factor }) => {
			// The method gets the bare password, so it is wrapped under the name that readChanges
			// reads. There is no "currentPassword" in it, which sends confirmChange to the second
			// factor, unless the person has been told to change the password.
			const data = { newPassword: parameters[0] };
			const changes = readChanges(records, person, data);
			confirmChange(records, person, data, factor);
			changeProfile(records, person, changes);
			return true;
		}),
		getAvatarSuggestion: signedIn(({ records, person }) => suggestPictures(records, person)),
		setAvatarFromService: signedIn(({ records, person, parameters }) => {
			checkAvatarRight(records);
			const [data] = parameters;
			changeProfile(records, person, {
				avatar: avatarFrom(typeof data === 'string' ? data : ''),
				avatarETag: randomId()
			});
		})
	}
};

/**
 * Collects what would change and writes nothing; the callers store the result. Values equal to the
 * present name, user name or address are skipped before their setting is asked, so an unchanged
 * form passes even where changes are off.
 */
function readChanges(records: Records, person: Person, data: Given): Partial<Person> {
	const { settings, people } = records;
	const changes: Partial<Person> = {};
	const allow = (setting: string) => {
		if (!settings.isOn(setting)) throw notAllowed();
	};

	const username = optionalText(data, 'username');
	if (username && username !== person.username) {
		// A first user name needs no setting. Registration can leave an account without one, and
		// its owner must be able to choose it later.
		if (person.username) allow('Accounts_AllowUsernameChange');
		// An invalid name and a taken one get the same error.
		if (!isUsername(records, username) || people.named(username)) {
			throw new Refusal('error-could-not-save-identity', 'Could not save identity');
		}
		changes.username = username;
	}
	const name = optionalText(data, 'name');
	if (name && name !== person.name) {
		if (person.name) allow('Accounts_AllowRealNameChange');
		changes.name = name;
	}
	const email = optionalText(data, 'email');
	// Compared with the first address alone. A new one replaces the whole list and starts out
	// unverified.
	if (email && email !== person.emails[0]?.address) {
		allow('Accounts_AllowEmailChange');
		if (people.withEmail(email)) throw new Refusal('error-field-unavailable', `${email} is already in use`);
		changes.emails = [{ address: email, verified: false }];
	}
	const newPassword = optionalText(data, 'newPassword');
	if (newPassword) {
		allow('Accounts_AllowPasswordChange');
		checkPasswordPolicy(records, newPassword);
		changes.password = hashPassword(newPassword);
		// Cleared in the changes, not on the person, so confirmChange still sees the old flag
		// during this call and lets the forced change through.
		changes.requirePasswordChange = false;
	}
	for (const field of ['bio', 'nickname'] as const) {
		const value = optionalText(data, field);
		// Leaves out undefined alone, while the fields above skip an empty text as well. No
		// setting guards these two.
		if (value !== undefined) changes[field] = value;
	}
	return changes;
}

/** A change of password or address needs the current password or a second factor. */
function confirmChange(records: Records, person: Person, data: Given, factor: Factor | null): void {
	// The old password was only handed out to be replaced.
	if (person.requirePasswordChange) return;
	const digest = optionalText(data, 'currentPassword');
	// Without the current password the second factor has to vouch for the change by itself.
	if (!digest) {
		records.secondFactor.checkChange(person, factor);
		return;
	}
	if (!person.password || !isPasswordDigest(person.password, digest)) {
		throw new Refusal('error-invalid-password', 'Invalid password');
	}
	// A right password does not end the test: the factor is still checked, by checkLogin as in
	// deleteOwnAccount.
	records.secondFactor.checkLogin(person, factor);
}

/** The person themselves, or another one whom the caller may change. */
function targetOf(records: Records, person: Person, given: Given): Person {
	// Without "userId" the caller is meant. Naming one's own id needs no right either.
	const id = optionalText(given, 'userId') ?? person._id;
	if (id !== person._id && !records.permissions.holds(person.roles, 'edit-other-user-info')) throw notAllowed();
	return personWithId(records, id);
}

function checkAvatarRight({ settings }: Records): void {
	if (!settings.isOn('Accounts_AllowUserAvatarChange')) throw notAllowed();
}

/** By the service that knows each. */
async function suggestPictures({ settings }: Records, { picturesElsewhere = {} }: Person) {
	// The files are read side by side, and one that cannot be read fails the whole answer, because
	// Promise.all rejects with it.
	const suggestions = Object.entries(picturesElsewhere).map(async ([service, name]) => {
		const url = `${settings.value('Site_Url')}/pages/${name}`;
		const contentType = mime.getType(name);
		const content = await readFile(join(__dirname, '..', 'media', name), 'base64');
		return [service, { service, url, blob: `data:${contentType};base64,${content}`, contentType }];
	});
	return Object.fromEntries(await Promise.all(suggestions));
}

/**
 * An uploaded file wins over "avatarUrl", and files after the first are not looked at.
 */
function readAvatar({ files, given }: RestCall): Avatar {
	const [file] = files;
	if (file) {
		if (file.field !== 'image') throw invalidParameter("The file must come in the field 'image'");
		if (!PICTURE.test(file.type)) throw new Refusal('error-invalid-file-type', 'Invalid file type');
		return file;
	}
	return avatarFrom(text(given, 'avatarUrl'));
}

/** From the picture itself as a data URL, or from where it lies. */
function avatarFrom(url: string): Avatar {
	// Tried first, as a data URL would fail the test for http below. One of a refused type, such
	// as image/svg+xml, gives null here and then ends in that same error.
	const inline = fromDataUrl(url);
	if (inline) return inline;
	if (!/^https?:\/\//.test(url)) {
		throw new Refusal('error-avatar-invalid-url', `Invalid avatar URL: ${url}`, 400, { url });
	}
	// The address is kept as it is; nothing is fetched here.
	return { url };
}

/**
 * Returns null for anything but a base64 data URL of a type in PICTURE.
 * "data:image/png;base64,AQID" gives the type image/png and the bytes 1, 2, 3. A further parameter
 * before ";base64" makes the match fail. The room pictures in roomSettings use this too.
 */
export function fromDataUrl(url: string): { type: string; content: Uint8Array } | null {
	const [, type, data] = /^data:([^;]+);base64,(.+)$/s.exec(url) ?? [];
	return type && data && PICTURE.test(type) ? { type, content: Buffer.from(data, 'base64') } : null;
}

/** Rooms that would be left without an owner are named first, and given up only when the person agrees. */
function giveUpRooms(records: Records, person: Person, isConfirmed: boolean): void {
	const { rooms } = records;
	const owned = rooms.of(person).filter(room => isLastOwner(records, room, person));
	// The heir is the first other member found, or undefined when the person is alone in the room.
	const orphaned = owned.map(room => ({ room, heir: rooms.membersOf(room).find(member => member !== person) }));
	if (orphaned.length && !isConfirmed) {
		// With "a" shared with others and "b" held alone, shouldChangeOwner is ["a"] and
		// shouldBeRemoved is ["b"].
		const names = (isLeft: boolean) => orphaned.filter(({ heir }) => !!heir === isLeft).map(({ room }) => room.name);
		throw new Refusal('user-last-owner', 'User is the last owner of a room', 400, {
			shouldChangeOwner: names(true),
			shouldBeRemoved: names(false)
		});
	}
	// Heirs become owners before the person leaves, so no room with members left stands without an
	// owner in between.
	for (const { room, heir } of orphaned) {
		const subscription = heir && rooms.subscription(heir, room._id);
		if (subscription) rooms.updateSubscription(subscription, { roles: [...subscription.roles, 'owner'] });
	}
	for (const room of rooms.of(person)) rooms.leave(room, person);
}
