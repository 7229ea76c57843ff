/**
 * Passwords are kept as a salted hash of their SHA-256 digest, because the realtime login sends only the
 * digest. The hash is light: this workspace is for demonstrations, and every test signs in.
 */
import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

const COST = { N: 1024, r: 8, p: 1 };

export interface PasswordHash {
	salt: Buffer;
	hash: Buffer;
}

export const sha256 = (text: string) => createHash('sha256').update(text, 'utf8').digest('hex');

export function hashPassword(password: string): PasswordHash {
	const salt = randomBytes(16);
	return { salt, hash: scryptSync(sha256(password), salt, 32, COST) };
}

/** The digest is the password's SHA-256 in hexadecimal. */
export function isPasswordDigest(stored: PasswordHash, digest: string): boolean {
	return timingSafeEqual(scryptSync(digest.toLowerCase(), stored.salt, 32, COST), stored.hash);
}
