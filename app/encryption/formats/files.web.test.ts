/*
 * Checks that what encryptFile gives out hides the file and that its receiver can restore it. The
 * first import puts an in-memory IndexedDB in place for the browser's file storage, so it comes
 * before the imports that use it. The tests send the same ten bytes under various names and open
 * the encrypted records with the room's key. The last group takes path and key from such a record
 * and passes them to the decryption queue, as a receiver would.
 */
import 'fake-indexeddb/auto';
import { createDecipheriv, createHash } from 'node:crypto';
import type { EncryptedContent } from '@/database/models/values';
import { addFile, readFile } from '@/platform/files/files.web';
import { addFileToDecryptFileQueue, MAX_CONCURRENT_QUEUE } from '../fileQueue';
import { gcmKey, keyringOf } from '../testKeyring';
import { decryptContent } from './content';
import { decryptFileContent, encryptFile, getFileExtension } from './files';

const keyring = keyringOf('r1', [gcmKey]);
const content = Buffer.from('Dear diary');
const digest = (data: string | Buffer) => createHash('sha256').update(data).digest('hex');
/**
 * A missing file reads as an empty buffer, so a test fails on the comparison and not on an
 * exception.
 */
const read = async (uri: string) => Buffer.from((await (await readFile(uri))?.arrayBuffer()) ?? new ArrayBuffer());
/**
 * Whatever a test passes in file is spread last and so overrides the defaults.
 */
const send = (name: string, file: object = {}) => {
	const path = addFile(new Blob([content]), name);
	return encryptFile(gcmKey, { path, name, size: 10, description: 'Mine', ...file });
};
const records = async (given: EncryptedContent | undefined) =>
	(await decryptContent(keyring, given)) as Record<string, Record<string, never>[]> & { encryption: never };

it('leaves the device without its name, type and content, which only members learn', async () => {
	const { file, fileContent, getContent } = await send('diary.png', {
		type: 'image/png',
		width: 4,
		height: 3,
		msg: 'Look'
	});
	// The size stays 10 because counter mode adds no padding: the encrypted bytes are as many as
	// the plain ones.
	expect(file).toMatchObject({ name: digest('diary.png'), type: 'file', size: 10 });

	// A 256-bit key has 32 bytes, which make 43 base64url characters without padding.
	const key = {
		kty: 'oct',
		alg: 'A256CTR',
		k: expect.stringMatching(/^[\w-]{43}$/),
		ext: true,
		key_ops: ['encrypt', 'decrypt']
	};
	const secrets = { encryption: { key, iv: expect.any(String) }, hashes: { sha256: digest(content) } };
	const upload = await records(fileContent);
	expect(upload).toEqual({ type: 'image/png', typeGroup: 'image', name: 'diary.png', ...secrets });

	// The two values are encoded differently: the key as base64url, as JSON Web Keys demand, and
	// the iv as ordinary base64.
	const { key: sent, iv }: { key: { k: string }; iv: string } = upload.encryption;
	const decipher = createDecipheriv('aes-256-ctr', Buffer.from(sent.k, 'base64url'), Buffer.from(iv, 'base64'));
	expect(decipher.update(await read(file.path)).toString()).toBe('Dear diary');

	const message = await records(await getContent?.('f1', '/file/f1'));
	const uploaded = { _id: 'f1', name: 'diary.png', type: 'image/png', size: 10 };
	const attachment = {
		title: 'diary.png',
		type: 'file',
		description: 'Mine',
		title_link: '/file/f1',
		title_link_download: true,
		...secrets,
		image_url: '/file/f1',
		image_type: 'image/png',
		image_size: 10,
		image_dimensions: { width: 4, height: 3 }
	};
	expect(message).toEqual({ attachments: [attachment], files: [uploaded], file: uploaded, msg: 'Look' });
	// toEqual ignores the order of keys and those that are undefined, so both are compared here.
	expect(Object.keys(message.attachments?.[0] ?? {})).toEqual(Object.keys(attachment));
});

it.each([
	['voice.m4a', 'audio/mp4', { audio_url: '/f', audio_type: 'audio/mp4', audio_size: 10 }],
	['walk.mp4', 'video/mp4', { video_url: '/f', video_type: 'video/mp4', video_size: 10 }],
	['notes.pdf', 'application/pdf', { size: 10, format: 'PDF' }],
	['notes', null, { size: 10, format: 'file' }]
])('tells readers how to show %s', async (name, type, expected) => {
	const { getContent } = await send(name, { type });
	expect((await records(await getContent?.('f1', '/f'))).attachments).toMatchObject([expected]);
});

// Whatever follows the last dot is put in capitals. A dot at the very start or end of the string
// counts as none, and "file" stands in.
it.each([
	['/a/report.pdf', 'PDF'],
	['archive.tar.gz', 'GZ'],
	['.profile', 'file'],
	['/a/plain', 'file'],
	['/a.b/plain', 'B/PLAIN'],
	['report.', 'file'],
	['', 'file']
])('the format of "%s" is %s', (path, format) => expect(getFileExtension(path)).toBe(format));

it('shows lists of files by their names, and nothing that a sender could forge', async () => {
	const { fileContent } = await send('diary.txt', { type: 'text/plain' });
	const listed = { _id: 'f1', rid: 'r1', name: digest('diary.txt'), content: fileContent };
	expect(await decryptFileContent(keyring, listed)).toMatchObject({ _id: 'f1', name: 'diary.txt', type: 'text/plain' });
	// toBe asks for the very object that was passed in, so an equal copy would fail.
	const damaged = { ...listed, content: { algorithm: 'vq.v2.aes-sha2', ciphertext: '' } };
	expect(await decryptFileContent(keyring, damaged)).toBe(damaged);
});

describe('a downloaded file', () => {
	const arrive = async () => {
		const { file, fileContent } = await send('diary.txt');
		const { encryption } = await records(fileContent);
		return { path: file.path, encryption };
	};

	it('is decrypted in its place, however many come at once', async () => {
		// Two more than may run at once, so some have to wait for their turn.
		const files = await Promise.all(Array.from({ length: MAX_CONCURRENT_QUEUE + 2 }, arrive));
		const results = files.map(({ path, encryption }) => addFileToDecryptFileQueue(path, encryption, digest(content)));
		expect(await Promise.all(results)).toEqual(files.map(({ path }) => path));
		for (const { path } of files) expect((await read(path)).toString()).toBe('Dear diary');
	});

	it('is deleted when it is not what was sent', async () => {
		const { path, encryption } = await arrive();
		// Counter mode decrypts any bytes without complaint, so only the hash can tell that the
		// content is wrong.
		expect(await addFileToDecryptFileQueue(path, encryption, digest('other'))).toBeUndefined();
		expect(await readFile(path)).toBeUndefined();
	});
});
