/** The people of the workspace. */
import { randomId } from './ids';
import { hashPassword, type PasswordHash } from './passwords';

export const STATUSES = ['offline', 'online', 'away', 'busy', 'disabled'] as const;
export type Status = (typeof STATUSES)[number];

/** An uploaded picture, or the address of one elsewhere. */
export type Avatar = { type: string; content: Uint8Array } | { url: string };

export interface Person {
	_id: string;
	/** Missing until a new account has chosen one. */
	username?: string;
	name: string;
	emails: { address: string; verified: boolean }[];
	roles: string[];
	active: boolean;
	password: PasswordHash | null;
	/** The base32 secret that the person's authenticator app knows. */
	totpSecret?: string;
	/** Whether a login asks for a code sent by e-mail. */
	emailCodes: boolean;
	/** What the person chose; what others see also depends on the connections. */
	chosenStatus: Status;
	statusText: string;
	statusExpiresAt?: Date;
	statusLivechat?: string;
	language?: string;
	bio?: string;
	nickname?: string;
	customFields: Record<string, unknown>;
	preferences: Record<string, unknown>;
	requirePasswordChange: boolean;
	avatar?: Avatar;
	avatarETag?: string;
	/** Of `workspace/media`, by the service that knows the person by it. */
	picturesElsewhere?: Readonly<Record<string, string>>;
	createdAt: Date;
	_updatedAt: Date;
}

/** What a test or the demo says about a person; the rest gets its usual value. */
export interface PersonSeed extends Partial<Omit<Person, 'password' | 'emails'>> {
	/** Nobody signs in as a person without one. */
	password?: string;
	email?: string;
	emailVerified?: boolean;
}

/** By itself somebody who doesn't belong to the workspace. */
export function createPerson({ password, email, emailVerified = true, ...given }: PersonSeed): Person {
	const now = new Date();
	return {
		_id: randomId(),
		name: given.username ?? '',
		emails: [{ address: email ?? `${given.username}@example.com`, verified: emailVerified }],
		roles: ['user'],
		active: true,
		password: password === undefined ? null : hashPassword(password),
		emailCodes: false,
		chosenStatus: 'online',
		statusText: '',
		customFields: {},
		preferences: {},
		requirePasswordChange: false,
		createdAt: now,
		_updatedAt: now,
		...given
	};
}

export class People {
	private readonly byId = new Map<string, Person>();
	/** In lower case: nobody's user name differs from another's by its case alone. */
	private readonly byUsername = new Map<string, Person>();

	constructor(seeds: readonly PersonSeed[]) {
		for (const seed of seeds) this.add(seed);
	}

	add(seed: PersonSeed): Person {
		const person = createPerson(seed);
		this.byId.set(person._id, person);
		if (person.username) this.byUsername.set(person.username.toLowerCase(), person);
		return person;
	}

	all(): Person[] {
		return [...this.byId.values()];
	}

	byIdOrNone(id: string): Person | undefined {
		return this.byId.get(id);
	}

	named(username: string): Person | undefined {
		return this.byUsername.get(username.toLowerCase());
	}

	withEmail(address: string): Person | undefined {
		const wanted = address.toLowerCase();
		return this.all().find(person => person.emails.some(email => email.address.toLowerCase() === wanted));
	}

	/** By what people type into a login form. */
	known(usernameOrEmail: string): Person | undefined {
		return this.named(usernameOrEmail) ?? this.withEmail(usernameOrEmail);
	}

	update(person: Person, changes: Partial<Person>): void {
		this.byUsername.delete(person.username?.toLowerCase() ?? '');
		Object.assign(person, changes, { _updatedAt: new Date() });
		if (person.username) this.byUsername.set(person.username.toLowerCase(), person);
	}

	remove(person: Person): void {
		this.byId.delete(person._id);
		this.byUsername.delete(person.username?.toLowerCase() ?? '');
	}
}
