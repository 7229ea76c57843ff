/** The logins that the workspace has handed out. It keeps only a hash of each token. */
import { Refusal } from '../server/refusal';
import { randomId } from './ids';
import { sha256 } from './passwords';
import type { Person } from './people';

/** 90 days. */
const LASTS = 90 * 24 * 60 * 60 * 1000;

export interface Session {
	key: string;
	personId: string;
	expiresAt: number;
}

export class Sessions {
	private readonly byKey = new Map<string, Session>();

	start(person: Person): { token: string; session: Session } {
		const token = randomId(43);
		const session = { key: sha256(token), personId: person._id, expiresAt: Date.now() + LASTS };
		this.byKey.set(session.key, session);
		return { token, session };
	}

	/** The session of a token that still counts. */
	find(token: string): Session | null {
		const session = this.byKey.get(sha256(token));
		return session && session.expiresAt > Date.now() ? session : null;
	}

	/** As `find`, but says why a stored login no longer counts. */
	resume(token: string): Session {
		const session = this.byKey.get(sha256(token));
		if (!session) {
			throw new Refusal('not-authorized', "You've been logged out by the server. Please log in again.", 401);
		}
		if (session.expiresAt <= Date.now()) {
			throw new Refusal('not-authorized', 'Your session has expired. Please log in again.', 401);
		}
		return session;
	}

	end(session: Session): void {
		this.byKey.delete(session.key);
	}

	/** Ends every login of the person except, when given, one. */
	endAll(personId: string, except?: Session): Session[] {
		const ended = [...this.byKey.values()].filter(one => one.personId === personId && one.key !== except?.key);
		for (const session of ended) this.end(session);
		return ended;
	}

	expireAll(personId: string): void {
		for (const session of this.byKey.values()) {
			if (session.personId === personId) session.expiresAt = 0;
		}
	}
}
