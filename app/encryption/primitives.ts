/** The encodings and random values that keys and passwords are made with. */
import * as v from 'valibot';
import { getHybridRandomBytes } from '@/platform/crypto/crypto';
import { b64ToBuffer, bufferToB64, bufferToB64URI, splitVectorData } from '@/platform/crypto/encodings';

export const hybridRandomBytesBase64 = async (count: number): Promise<string> =>
	bufferToB64(await getHybridRandomBytes(count));

/** What a key of 2048 bits encrypts has this many bytes, and their Base64 text this many characters. */
const RSA_BYTES = 256;
const RSA_TEXT = 344;

/** A text encrypted for one person, behind the id of its key. */
export function encodePrefixedBase64(prefix: string, bytes: Uint8Array): string {
	if (bytes.length !== RSA_BYTES) throw new RangeError(`Got ${bytes.length} bytes, expected ${RSA_BYTES}`);
	return prefix + bufferToB64(bytes);
}

export function decodePrefixedBase64(text: string): [prefix: string, bytes: Uint8Array<ArrayBuffer>] {
	if (text.length < RSA_TEXT) throw new RangeError('Invalid input length.');
	const bytes = b64ToBuffer(text.slice(-RSA_TEXT));
	if (bytes.length !== RSA_BYTES) throw new RangeError('Decoded data length is too short.');
	return [text.slice(0, -RSA_TEXT), bytes];
}

/** The id in front, of a text that may be anything. */
export const keyIdIn = (text: string): string => text.slice(0, -RSA_TEXT);

const WORDS = 12;

/** A password that people can write down: words of a list, each as likely as any other. */
export async function generatePassphrase(): Promise<string> {
	const { wordlist } = await import('@scure/bip39/wordlists/english.js');
	const words: string[] = [];
	while (words.length < WORDS) words.push(wordlist[await randomBelow(wordlist.length)] ?? '');
	return words.join(' ');
}

const DRAWS = 2 ** 32;

/** A draw from the last, incomplete round would favour the first numbers, so it is made again. */
async function randomBelow(count: number): Promise<number> {
	const fairDraws = DRAWS - 1 - ((DRAWS - 1) % count);
	for (;;) {
		const bytes = await getHybridRandomBytes(4);
		const drawn = new DataView(bytes.buffer).getUint32(0);
		if (drawn < fairDraws) return drawn % count;
	}
}

/** A private key, locked with a password, as the workspace keeps it. */
export interface EncryptedPrivateKey {
	readonly version: 'v1' | 'v2';
	readonly iv: Uint8Array<ArrayBuffer>;
	readonly ciphertext: Uint8Array<ArrayBuffer>;
	readonly salt: string;
	readonly iterations: number;
}

const V1_ITERATIONS = 1000;

const salted = v.object({ salt: v.string() });
const v2Key = v.object({ iv: v.string(), ciphertext: v.string(), iterations: v.number() });
const v1Key = v.object({ $binary: v.string() });

/** The older form has no salt of its own: there the user's id serves. */
export function parsePrivateKey(text: string, userId: string): EncryptedPrivateKey {
	const stored: unknown = JSON.parse(text);
	const salt = v.is(salted, stored) ? stored.salt : userId;
	if (v.is(v2Key, stored)) {
		const { iv, ciphertext, iterations } = stored;
		return { version: 'v2', iv: b64ToBuffer(iv), ciphertext: b64ToBuffer(ciphertext), salt, iterations };
	}
	if (v.is(v1Key, stored)) {
		const [iv, ciphertext] = splitVectorData(b64ToBuffer(stored.$binary));
		return { version: 'v1', iv, ciphertext, salt, iterations: V1_ITERATIONS };
	}
	throw new TypeError('Invalid private key format');
}

/** The key of one file, as the room's members get it. */
export interface FileKey {
	readonly kty: 'oct';
	readonly alg: 'A256CTR';
	readonly k: string;
	readonly ext: true;
	readonly key_ops: readonly ['encrypt', 'decrypt'];
}

export const generateAESCTRKey = (): Promise<string> => hybridRandomBytesBase64(32);

export const exportAESCTR = (key: Uint8Array): FileKey => ({
	kty: 'oct',
	alg: 'A256CTR',
	k: bufferToB64URI(key),
	ext: true,
	key_ops: ['encrypt', 'decrypt']
});
