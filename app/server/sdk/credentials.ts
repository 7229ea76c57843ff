/*
 * Brings the credentials a caller holds into a form the realtime login takes. Records that already
 * have such a form pass unchanged, a login result turns into a resume request, and everything else
 * is read as a username with a plain password.
 */
import { digestOf } from '@/lib/digest';

export interface LoginResult {
	readonly id: string;
	readonly token: string;
	readonly tokenExpires?: unknown;
}

const field = (value: unknown, name: string): unknown =>
	typeof value === 'object' && value !== null ? (value as Record<string, unknown>)[name] : undefined;

/**
 * Null counts as missing, an empty string or `false` as present.
 */
const has = (value: unknown, name: string): boolean => (field(value, name) ?? undefined) !== undefined;

const isLoginPass = (value: unknown): boolean =>
	has(field(value, 'user'), 'username') && has(field(value, 'password'), 'digest');

const isLoginOAuth = (value: unknown): boolean =>
	Boolean(field(value, 'oath')) && has(value, 'credentialToken') && has(value, 'credentialSecret');

const isLoginAuthenticated = (value: unknown): boolean => has(value, 'resume');

export const isLoginResult = (value: unknown): value is LoginResult => has(value, 'token');

/** The parameter of the realtime "login" method. A plain password leaves the device only as its digest. */
export function loginParams(credentials: object): object {
	if (isLoginPass(credentials) || isLoginOAuth(credentials) || isLoginAuthenticated(credentials)) return credentials;
	// Checked before the password: `{ token: 'abc' }` becomes `{ resume: 'abc' }`.
	if (isLoginResult(credentials)) return { resume: credentials.token };
	// A missing password is hashed as empty text, not as the word "undefined".
	const password = String(field(credentials, 'password') ?? '');
	return {
		user: { username: field(credentials, 'username') },
		password: { digest: digestOf(password), algorithm: 'sha-256' }
	};
}
