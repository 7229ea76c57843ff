/** Encrypted files. Their keys and vectors are Base64. */
import { cacheDirectory, deleteFile } from '../files/files';
import { readParts, rewriteFile } from '../files/parts';
import { randomUuid } from './crypto';
import { b64ToBuffer, bufferToHex, hexToBuffer } from './encodings';
import { startSha256, subtle } from './engine';

const folder = `${cacheDirectory}encrypted/`;

/** Whoever closes the app or its page during an upload leaves a copy behind, and browsers never clear such files away. */
let leftovers: Promise<unknown> | undefined;

/**
 * Resolves with the address of an encrypted copy, which is the caller's to delete. Its folder has no other file.
 * @param name A receiver may be told the file's name on the device.
 */
export async function aesEncryptFile(uri: string, key: string, iv: string, name = 'file'): Promise<string> {
	leftovers ??= deleteFile(folder).catch(() => {});
	await leftovers;
	const copy = `${folder}${await randomUuid()}/${name}`;
	await passThroughCipher(uri, copy, key, iv);
	return copy;
}

/** The decrypted file takes the place of the encrypted one. */
export async function aesDecryptFile(uri: string, key: string, iv: string): Promise<string> {
	await passThroughCipher(uri, uri, key, iv);
	return uri;
}

/** SHA-256, in small hexadecimal digits. */
export async function calculateFileChecksum(uri: string): Promise<string> {
	const digest = startSha256();
	await readParts(uri, part => digest.update(part));
	return bufferToHex(digest.digest());
}

const BLOCK = 16;

/** This cipher is its own reverse. Each block has its number, counted on from the vector, so parts can follow each other. */
async function passThroughCipher(from: string, to: string, key: string, iv: string): Promise<void> {
	const name = 'AES-CTR';
	const imported = await subtle.importKey('raw', b64ToBuffer(key), name, false, ['encrypt']);
	const first = BigInt(`0x${bufferToHex(b64ToBuffer(iv))}`);
	let blocks = 0;
	await rewriteFile(from, to, async part => {
		const number = BigInt.asUintN(128, first + BigInt(blocks));
		blocks += part.length / BLOCK;
		const counter = hexToBuffer(number.toString(16).padStart(2 * BLOCK, '0'));
		return new Uint8Array(await subtle.encrypt({ name, counter, length: 8 * BLOCK }, imported, part));
	});
}
