/** Time-based one-time passwords (RFC 6238: SHA-1, six digits, 30 seconds), as authenticator apps make them. */
import { createHmac, timingSafeEqual } from 'node:crypto';

const STEP_SECONDS = 30;
const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567';

export function totp(secret: string, time = Date.now()): string {
	const counter = Buffer.alloc(8);
	counter.writeBigUInt64BE(BigInt(Math.floor(time / 1000 / STEP_SECONDS)));
	const digest = createHmac('sha1', fromBase32(secret)).update(counter).digest();
	const offset = digest.readUInt8(digest.length - 1) & 0xf;
	const number = (digest.readUInt32BE(offset) & 0x7fffffff) % 1_000_000;
	return String(number).padStart(6, '0');
}

/** Takes the neighbouring steps too: clocks differ, and typing takes time. */
export function isTotp(secret: string, code: string, time = Date.now()): boolean {
	return [0, -1, 1].some(step => {
		const expected = Buffer.from(totp(secret, time + step * STEP_SECONDS * 1000));
		const actual = Buffer.from(code);
		return expected.length === actual.length && timingSafeEqual(expected, actual);
	});
}

function fromBase32(text: string): Buffer {
	const bits = [...text].map(letter => ALPHABET.indexOf(letter).toString(2).padStart(5, '0')).join('');
	return Buffer.from((bits.match(/.{8}/g) ?? []).map(byte => Number.parseInt(byte, 2)));
}
