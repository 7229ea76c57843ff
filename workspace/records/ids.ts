import { randomInt } from 'node:crypto';

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/** A random text as the workspace uses it for record ids (17 characters) and login tokens (43). */
export function randomId(length = 17): string {
	return Array.from({ length }, () => LETTERS[randomInt(LETTERS.length)]).join('');
}
