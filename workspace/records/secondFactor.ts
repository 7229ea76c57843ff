/** Second factors: a code from an authenticator app, a code by e-mail, or the password typed once more. */
import { randomInt } from 'node:crypto';
import type { Factor } from '../server/family';
import { Refusal } from '../server/refusal';
import type { Letters } from './letters';
import { isPasswordDigest } from './passwords';
import type { Person } from './people';
import { isTotp, totp } from './totp';

const EMAILED_CODE_LASTS = 60 * 60 * 1000;

type Method = 'totp' | 'email' | 'password';

export class SecondFactor {
	private readonly emailed = new Map<string, { code: string; expiresAt: number }>();

	constructor(
		private readonly letters: Letters,
		private readonly report: (line: string) => void
	) {}

	/** Lets a login pass, or refuses it with the name of the factor that it still needs. */
	checkLogin(person: Person, factor: Factor | null): void {
		if (person.totpSecret) this.check(person, 'totp', factor);
		else if (person.emailCodes) this.check(person, 'email', factor);
	}

	/** The same for a change to the account, where a person without another factor gives the password again. */
	checkChange(person: Person, factor: Factor | null): void {
		if (person.totpSecret || person.emailCodes) this.checkLogin(person, factor);
		else if (person.password) this.check(person, 'password', factor);
	}

	sendCode(person: Person): void {
		const code = String(randomInt(1_000_000)).padStart(6, '0');
		this.emailed.set(person._id, { code, expiresAt: Date.now() + EMAILED_CODE_LASTS });
		for (const { address } of person.emails) {
			this.letters.send({ to: address, subject: 'Your sign-in code', text: code });
		}
	}

	private check(person: Person, method: Method, factor: Factor | null): void {
		const details = {
			method,
			codeGenerated: method === 'email',
			availableMethods: [method, ...(method === 'totp' ? ['email'] : [])]
		};
		if (!factor?.code) {
			if (method === 'email') this.sendCode(person);
			// Nobody who tries the client out has this person's authenticator app.
			if (method === 'totp' && person.totpSecret) {
				this.report(`Code of ${person.username}'s authenticator app: ${totp(person.totpSecret)}`);
			}
			throw new Refusal('totp-required', 'TOTP Required', 400, details);
		}
		if (!this.isRight(person, method, factor.code)) {
			throw new Refusal('totp-invalid', 'TOTP Invalid', 400, { ...details, codeGenerated: false });
		}
	}

	private isRight(person: Person, method: Method, code: string): boolean {
		if (method === 'password') return !!person.password && isPasswordDigest(person.password, code);
		// People who have lost their authenticator app ask for a code by e-mail instead.
		return (!!person.totpSecret && isTotp(person.totpSecret, code)) || this.takeEmailedCode(person, code);
	}

	private takeEmailedCode(person: Person, code: string): boolean {
		const sent = this.emailed.get(person._id);
		if (!sent || sent.code !== code || sent.expiresAt < Date.now()) return false;
		this.emailed.delete(person._id);
		return true;
	}
}
