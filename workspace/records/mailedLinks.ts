/** Links that prove that somebody reads the mail of an address. */
import { randomId } from './ids';
import { sha256 } from './passwords';
import type { Person } from './people';

/**
 * In milliseconds, to be added to `Date.now()`: one day.
 */
const LASTS = 24 * 60 * 60 * 1000;

type Purpose = 'verify-email' | 'reset-password';

export interface MailedLink {
	personId: string;
	address: string;
	expiresAt: number;
}

export class MailedLinks {
	private readonly byKey = new Map<string, MailedLink>();

	/** The link's path in the workspace. */
	create(purpose: Purpose, person: Person, address: string): string {
		const token = randomId(43);
		// The map gets only a hash of the token, so the returned path is the one place where the
		// token itself can be read.
		this.byKey.set(keyOf(purpose, token), { personId: person._id, address, expiresAt: Date.now() + LASTS });
		return `/${purpose}/${token}`;
	}

	/**
	 * Looking a link up doesn't use it up: it can be found again until it expires or `end` is
	 * called.
	 */
	find(purpose: Purpose, token: string): MailedLink | null {
		const link = this.byKey.get(keyOf(purpose, token));
		return link && link.expiresAt > Date.now() ? link : null;
	}

	end(purpose: Purpose, token: string): void {
		this.byKey.delete(keyOf(purpose, token));
	}
}

/**
 * The purpose is part of the key, so a token made for `verify-email` finds nothing under
 * `reset-password`.
 */
const keyOf = (purpose: Purpose, token: string) => `${purpose} ${sha256(token)}`;
