/*
 * Holds the app's ciphers against Node's own, so that both sides making the same mistake can't
 * pass for agreement. Where the result is fixed by its input, the bytes are compared; where it is
 * random, each side has to read what the other made. The last tests cover keys that are exported
 * and imported again, and the conversions between bytes and text.
 */
import * as node from 'node:crypto';
import {
	aesDecrypt,
	aesEncrypt,
	aesGcmDecrypt,
	aesGcmEncrypt,
	pbkdf2Hash,
	randomUuid,
	rsaDecrypt,
	rsaEncrypt,
	rsaExportKey,
	rsaGenerateKeysCustom,
	rsaImportKey,
	rsaVerify
} from './crypto';
import { b64ToBuffer, bufferToB64URI, bufferToUtf8, utf8ToBuffer } from './encodings';

const b64 = (text: string) => Buffer.from(text).toString('base64');
const key = Buffer.alloc(32, 7);
const text = 'Lunch at noon, Zoë? 🍜';

describe('ciphers agree with those of Node', () => {
	it.each([16, 32])('AES-CBC with %i bytes', async length => {
		const [shorter, iv] = [key.subarray(0, length), Buffer.alloc(16, 9)];
		// The name counts bits: 16 bytes give aes-128-cbc and 32 give aes-256-cbc.
		const cipher = node.createCipheriv(`aes-${length * 8}-cbc`, shorter, iv);
		const expected = cipher.update(text, 'utf8', 'base64') + cipher.final('base64');
		const given = [shorter.toString('hex'), iv.toString('hex')] as const;
		expect(await aesEncrypt(b64(text), ...given)).toBe(expected);
		expect(await aesDecrypt(expected, ...given)).toBe(b64(text));
	});

	it('AES-GCM, which refuses what somebody has changed', async () => {
		const iv = Buffer.alloc(12, 9);
		const cipher = node.createCipheriv('aes-256-gcm', key, iv);
		// The app's format is the ciphertext with the tag right behind it, while Node hands out
		// the tag separately.
		const expected = Buffer.concat([cipher.update(text, 'utf8'), cipher.final(), cipher.getAuthTag()]);
		const given = [key.toString('hex'), iv.toString('hex')] as const;
		expect(await aesGcmEncrypt(b64(text), ...given)).toBe(expected.toString('base64'));
		expect(await aesGcmDecrypt(expected.toString('base64'), ...given)).toBe(b64(text));
		// One flipped bit in the first byte is enough: the tag no longer fits, and decrypting must
		// reject instead of returning altered text.
		expected.writeUInt8(expected.readUInt8(0) ^ 1, 0);
		await expect(aesGcmDecrypt(expected.toString('base64'), ...given)).rejects.toThrow();
	});

	it('a key from a password', async () => {
		// The "ä" takes two bytes in UTF-8, so a password that was encoded otherwise would give
		// another key.
		const expected = node.pbkdf2Sync('pässword', 'salt', 1000, 32, 'sha256').toString('base64');
		expect(await pbkdf2Hash(b64('pässword'), b64('salt'), 1000, 32, 'SHA256')).toBe(expected);
	});

	it.each([
		['RSA-OAEP-256', 'sha256'],
		['RSA-OAEP', 'sha1'],
		[undefined, 'sha256']
	])('RSA with a key for %s', async (alg, oaepHash) => {
		const pair = node.generateKeyPairSync('rsa', { modulusLength: 2048 });
		// Both halves come with a use that is neither encrypting nor decrypting, and the import
		// has to make them work for these all the same. A key without an alg counts as one for
		// SHA-256.
		const foreign = (half: node.KeyObject) =>
			rsaImportKey({ ...half.export({ format: 'jwk' }), alg, key_ops: ['wrapKey'] });
		// OAEP mixes in random bytes, so two ciphertexts of one text differ and can't be compared;
		// each direction is decrypted by the other side instead.
		const made = Buffer.from(await rsaEncrypt(text, await foreign(pair.publicKey)), 'base64');
		expect(node.privateDecrypt({ key: pair.privateKey, oaepHash }, made).toString()).toBe(text);
		const received = node.publicEncrypt({ key: pair.publicKey, oaepHash }, Buffer.from(text)).toString('base64');
		expect(await rsaDecrypt(received, await foreign(pair.privateKey))).toBe(text);
	});

	it('a signature', async () => {
		const { publicKey, privateKey } = node.generateKeyPairSync('rsa', { modulusLength: 2048 });
		const signature = node.sign('sha256', Buffer.from(text), privateKey).toString('base64');
		const pem = publicKey.export({ format: 'pem', type: 'spki' }).toString();
		expect(await rsaVerify(signature, text, pem, 'SHA256')).toBe(true);
		// A signature that doesn't fit gives false and doesn't throw.
		expect(await rsaVerify(signature, `${text}!`, pem, 'SHA256')).toBe(false);
	});
});

it('makes keys that survive being written down', async () => {
	const pair = await rsaGenerateKeysCustom();
	const [ours, theirs] = await Promise.all([rsaExportKey(pair.private), rsaExportKey(pair.public)]);
	expect(theirs).toMatchObject({ kty: 'RSA', alg: 'RSA-OAEP-256', e: 'AQAB' });
	// Importing and exporting again must lose no field, or a stored key would change each time it
	// is written.
	expect(await rsaExportKey(await rsaImportKey(ours))).toEqual(ours);
	expect(await rsaDecrypt(await rsaEncrypt(text, await rsaImportKey(theirs)), pair.private)).toBe(text);
});

it('reads and writes bytes as text, and refuses what is none', async () => {
	// Divided by three, 16 leaves one byte over and 32 leaves two, so both lengths of base64
	// padding are covered.
	for (const length of [16, 32]) {
		// Bytes of 251 become "+/v7" in plain base64, and thus "-_v7" here: both characters that
		// an address can't hold as they are get tested.
		const address = bufferToB64URI(new Uint8Array(length).fill(251));
		expect(address).toMatch(/^[\w-]+$/);
		expect(b64ToBuffer(address)).toEqual(new Uint8Array(length).fill(251));
	}
	expect(() => b64ToBuffer('a*==')).toThrow();
	// Half of a surrogate pair has no UTF-8 form, and must not turn into a replacement character
	// unnoticed.
	expect(() => utf8ToBuffer('\ud83c')).toThrow();
	// 0xc3 opens a sequence of two bytes, and the second is missing.
	expect(() => bufferToUtf8(new Uint8Array([0xc3]))).toThrow();
	// The 4 marks a random UUID, and the digit from 8 to b its variant.
	expect(await randomUuid()).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
});
