/*
 * Sends one file through encryption into a copy, decryption in place and the checksum, and
 * measures each result against Node's own cipher and hash.
 */
import 'fake-indexeddb/auto';
import * as node from 'node:crypto';
import { addFile, readFile } from '../files/files.web';
import { bufferToB64URI } from './encodings';
import { aesDecryptFile, aesEncryptFile, calculateFileChecksum } from './files';

const key = Buffer.alloc(32, 7);

it('encrypts a copy of a file in several parts, and decrypts it in its place', async () => {
	const content = Buffer.alloc(2_500_000, 'Some lines of a long report.\n');
	// The counter runs over its end.
	const iv = Buffer.alloc(16, 255);
	const uri = addFile(new Blob([content]), 'report.txt');
	// The key has no "=" at its end, 43 characters for 32 bytes, while the vector keeps its own:
	// b64ToBuffer takes both.
	const given = [bufferToB64URI(key), iv.toString('base64')] as const;
	const copy = await aesEncryptFile(uri, ...given);
	const read = async (at: string) => Buffer.from((await (await readFile(at))?.arrayBuffer()) ?? new ArrayBuffer());
	// The vector is the highest number of 128 bits, so the second block has number 0, in Node as
	// in BigInt.asUintN.
	expect((await read(copy)).equals(node.createCipheriv('aes-256-ctr', key, iv).update(content))).toBe(true);
	expect((await read(uri)).equals(content)).toBe(true);

	expect(await aesDecryptFile(copy, ...given)).toBe(copy);
	expect((await read(copy)).equals(content)).toBe(true);
	expect(await calculateFileChecksum(copy)).toBe(node.createHash('sha256').update(content).digest('hex'));
	await expect(calculateFileChecksum(`${copy}/gone`)).rejects.toThrow();
});
