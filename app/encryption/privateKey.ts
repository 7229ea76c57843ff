/**
 * The user's private key under lock, as the workspace keeps it for the user's other devices. Only the encryption password
 * opens it.
 */
import { aesDecrypt, aesEncrypt, aesGcmDecrypt, aesGcmEncrypt, pbkdf2Hash } from '@/platform/crypto/crypto';
import {
	b64ToBuffer,
	bufferToB64,
	bufferToHex,
	bufferToUtf8,
	joinVectorData,
	utf8ToBuffer
} from '@/platform/crypto/encodings';
import type { ServerCalls } from '@/server/serverCalls';
import { hybridRandomBytesBase64, parsePrivateKey } from './primitives';

/** Other clients read it from this version on. */
const V2_SINCE = '7.13.0';
const V2_ITERATIONS = 100_000;
const V1_ITERATIONS = 1000;

/** Takes and gives the text of the key's JWK. */
export async function encodePrivateKey(
	privateKey: string,
	password: string,
	userId: string,
	workspace: ServerCalls
): Promise<string> {
	const data = toB64(privateKey);
	if (!workspace.isAtLeast(V2_SINCE)) {
		const iv = b64ToBuffer(await hybridRandomBytesBase64(16));
		const key = await generateMasterKey(password, userId, V1_ITERATIONS);
		const ciphertext = await aesEncrypt(data, toHex(key), bufferToHex(iv));
		return JSON.stringify({ $binary: bufferToB64(joinVectorData(iv, b64ToBuffer(ciphertext))) });
	}
	const salt = `v2-${userId}-mobile`;
	const iv = await hybridRandomBytesBase64(12);
	const key = await generateMasterKey(password, salt, V2_ITERATIONS);
	const ciphertext = await aesGcmEncrypt(data, toHex(key), toHex(iv));
	return JSON.stringify({ iv, ciphertext, salt, iterations: V2_ITERATIONS });
}

/** Rejects when the password is wrong. */
export async function decodePrivateKey(locked: string, password: string, userId: string): Promise<string> {
	const { version, iv, ciphertext, salt, iterations } = parsePrivateKey(locked, userId);
	const key = await generateMasterKey(password, salt, iterations);
	const decrypt = version === 'v2' ? aesGcmDecrypt : aesDecrypt;
	return bufferToUtf8(b64ToBuffer(await decrypt(bufferToB64(ciphertext), toHex(key), bufferToHex(iv))));
}

const generateMasterKey = (password: string, salt: string, iterations: number): Promise<string> =>
	pbkdf2Hash(toB64(password), toB64(salt), iterations, 32, 'SHA256');

const toB64 = (text: string): string => bufferToB64(utf8ToBuffer(text));
const toHex = (base64: string): string => bufferToHex(b64ToBuffer(base64));
