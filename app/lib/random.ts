import { randomBytes } from '@/platform/random';

const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/** Bytes from here on would favour the alphabet's first characters, so they are drawn again. */
const FAIR_BYTES = 256 - (256 % ALPHABET.length);

/** Ids and one-time tokens: `count` characters that nobody can guess. */
export function random(count: number): string {
	let text = '';
	while (text.length < count) {
		for (const byte of randomBytes(count - text.length)) {
			if (byte < FAIR_BYTES) text += ALPHABET[byte % ALPHABET.length];
		}
	}
	return text;
}
