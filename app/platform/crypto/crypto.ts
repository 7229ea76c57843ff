/**
 * Ciphers and keys. Other clients read what these functions write, so their paddings, tags and counters are part of the
 * protocol. Data is standard Base64; a key or a vector is hexadecimal where nothing else is said.
 */
import { randomBytes } from '../random';
import { b64ToBuffer, bufferToB64, bufferToHex, bufferToUtf8, hexToBuffer, utf8ToBuffer } from './encodings';
import { subtle } from './engine';

export const getHybridRandomBytes = async (count: number): Promise<Uint8Array<ArrayBuffer>> => randomBytes(count);

export async function randomUuid(): Promise<string> {
	const bytes = randomBytes(16);
	// The bits that say: version 4, made of random numbers.
	bytes[6] = ((bytes[6] ?? 0) & 0x0f) | 0x40;
	bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80;
	return bufferToHex(bytes).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** Fills the last block up as PKCS#7 has it. The vector has 16 bytes. */
export const aesEncrypt = (data: string, key: string, iv: string): Promise<string> =>
	encryptWith('AES-CBC', data, key, iv);

export const aesDecrypt = (data: string, key: string, iv: string): Promise<string> =>
	decryptWith('AES-CBC', data, key, iv);

/** The tag of 16 bytes, which proves the text genuine, follows at its end. The vector has 12 bytes. */
export const aesGcmEncrypt = (data: string, key: string, iv: string): Promise<string> =>
	encryptWith('AES-GCM', data, key, iv);

export const aesGcmDecrypt = (data: string, key: string, iv: string): Promise<string> =>
	decryptWith('AES-GCM', data, key, iv);

type TextCipher = 'AES-CBC' | 'AES-GCM';

async function encryptWith(name: TextCipher, data: string, key: string, iv: string): Promise<string> {
	const imported = await subtle.importKey('raw', hexToBuffer(key), name, false, ['encrypt']);
	return toB64(await subtle.encrypt({ name, iv: hexToBuffer(iv) }, imported, b64ToBuffer(data)));
}

async function decryptWith(name: TextCipher, data: string, key: string, iv: string): Promise<string> {
	const imported = await subtle.importKey('raw', hexToBuffer(key), name, false, ['decrypt']);
	return toB64(await subtle.decrypt({ name, iv: hexToBuffer(iv) }, imported, b64ToBuffer(data)));
}

/** A key from a password. The length is in bytes. */
export async function pbkdf2Hash(
	password: string,
	salt: string,
	iterations: number,
	length: number,
	hash: 'SHA256'
): Promise<string> {
	const imported = await subtle.importKey('raw', b64ToBuffer(password), 'PBKDF2', false, ['deriveBits']);
	const algorithm = { name: 'PBKDF2', hash: HASHES[hash], salt: b64ToBuffer(salt), iterations };
	return toB64(await subtle.deriveBits(algorithm, imported, length * 8));
}

const HASHES = { SHA256: 'SHA-256' } as const;

const RSA = 'RSA-OAEP';

export interface RsaKeyPair {
	readonly public: CryptoKey;
	readonly private: CryptoKey;
}

export async function rsaGenerateKeysCustom(modulusLength = 2048): Promise<RsaKeyPair> {
	const publicExponent = new Uint8Array([1, 0, 1]);
	const algorithm = { name: RSA, modulusLength, publicExponent, hash: 'SHA-256' };
	const { publicKey, privateKey } = await subtle.generateKey(algorithm, true, ['encrypt', 'decrypt']);
	return { public: publicKey, private: privateKey };
}

export const rsaExportKey = (key: CryptoKey): Promise<JsonWebKey> => subtle.exportKey('jwk', key);

/** Takes a public or a private key, whatever uses the client that made it has written beside it. */
export function rsaImportKey({ kty, alg, n, e, d, p, q, dp, dq, qi }: JsonWebKey): Promise<CryptoKey> {
	const algorithm = { name: RSA, hash: hashOf(alg) };
	return d
		? subtle.importKey('jwk', { kty, n, e, d, p, q, dp, dq, qi }, algorithm, true, ['decrypt'])
		: subtle.importKey('jwk', { kty, n, e }, algorithm, true, ['encrypt']);
}

/** A key's "RSA-OAEP-512" names the hash; "RSA-OAEP" alone means the oldest one. */
function hashOf(alg = 'RSA-OAEP-256'): string {
	const [, bits] = /^RSA-OAEP(?:-(256|384|512))?$/.exec(alg) ?? ['', '256'];
	return `SHA-${bits ?? 1}`;
}

export const rsaEncrypt = async (text: string, key: CryptoKey): Promise<string> =>
	toB64(await subtle.encrypt(RSA, key, utf8ToBuffer(text)));

export const rsaDecrypt = async (data: string, key: CryptoKey): Promise<string> =>
	bufferToUtf8(new Uint8Array(await subtle.decrypt(RSA, key, b64ToBuffer(data))));

/** Whether the owner of the key, in PEM form, has signed the text. */
export async function rsaVerify(signature: string, text: string, publicKey: string, hash: 'SHA256'): Promise<boolean> {
	const spki = b64ToBuffer(publicKey.replace(/-----[^-]*-----|\s/g, ''));
	const algorithm = { name: 'RSASSA-PKCS1-v1_5', hash: HASHES[hash] };
	const key = await subtle.importKey('spki', spki, algorithm, false, ['verify']);
	return subtle.verify(algorithm, key, b64ToBuffer(signature), utf8ToBuffer(text));
}

const toB64 = (data: ArrayBuffer) => bufferToB64(new Uint8Array(data));
