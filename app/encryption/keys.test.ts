/**
 * How keys are written, to the byte: older messages and other clients depend on it. The expected values come from Node's own
 * cryptography.
 */

import * as node from 'node:crypto';
import { createStore } from 'redux';
import { subtle } from '@/platform/crypto/engine';
import * as random from '@/platform/random';
import { Sdk } from '@/server/service';
import { selectServerSuccess } from '@/store/actions/server';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { decodePrivateKey, encodePrivateKey } from './privateKey';
import { createNewRoomKey, exportRoomKey, importPublicKey, importRoomKey } from './roomKey';

// The version lives in the store, so a new store keeps that of one test out of the next.
beforeEach(() => initStore(createStore(rootReducer)));

const setVersion = (version: string) =>
	store.dispatch(selectServerSuccess({ server: 'https://chat.example', version, name: null }));

/** Other sources of bytes would make the test depend on chance. */
const drawZeros = () => jest.spyOn(random, 'randomBytes').mockImplementation(count => new Uint8Array(count));

afterEach(() => jest.restoreAllMocks());

/**
 * Base64 without padding, six bits to a character: the 128 bits of 16 bytes take 22 characters,
 * the 256 bits of 32 bytes take 43.
 */
const K16 = 'A'.repeat(22);
const K32 = 'A'.repeat(43);

// Each version has its own way to the id: at first the beginning of the key's text in Base64, from
// 7.0.0 on that of its SHA-256 in hex, from 7.13.0 on a random UUID. In the UUID the bits for
// version and variant are set even when all bytes drawn are zero, hence the 4 and the 8.
test.each([
	['6.9.0', 'A128CBC', K16, 'eyJrdHkiOiJv'],
	['7.0.0', 'A128CBC', K16, '54f32e3f6d20'],
	['7.13.0', 'A256GCM', K32, '00000000-0000-4000-8000-000000000000']
])('a room key of version %s', async (version, alg, k, keyID) => {
	setVersion(version);
	drawZeros();
	const key = await createNewRoomKey(Sdk);
	// Compared as text, since the order of the fields counts: the first two ids are derived from
	// exactly these bytes.
	const text = `{"kty":"oct","alg":"${alg}","k":"${k}","ext":true,"key_ops":["encrypt","decrypt"]}`;
	expect(key).toMatchObject({ keyID, algorithm: alg, sessionKeyExportedString: text });
	expect(key.roomKey).toEqual(new Uint8Array(k === K16 ? 16 : 32));
});

test('a room key travels encrypted for one member, behind its id', async () => {
	const pair = node.generateKeyPairSync('rsa', { modulusLength: 2048 });
	const padding = { padding: node.constants.RSA_PKCS1_OAEP_PADDING, oaepHash: 'sha256' };
	const jwk = JSON.stringify({ kty: 'oct', alg: 'A128CBC', k: K16, ext: true, key_ops: ['encrypt', 'decrypt'] });
	// Node encrypts here and decrypts further down, so an error that import and export had in
	// common would still show.
	const sealed = node.publicEncrypt({ key: pair.publicKey, ...padding }, Buffer.from(jwk)).toString('base64');
	const privateKey = await subtle.importKey(
		'jwk',
		pair.privateKey.export({ format: 'jwk' }) as JsonWebKey,
		{ name: 'RSA-OAEP', hash: 'SHA-256' },
		true,
		['decrypt']
	);
	const key = await importRoomKey(`0a1b2c3d4e5f${sealed}`, privateKey);
	expect(key).toEqual({
		keyID: '0a1b2c3d4e5f',
		algorithm: 'A128CBC',
		roomKey: new Uint8Array(16),
		sessionKeyExportedString: jwk
	});

	const publicKey = await importPublicKey(JSON.stringify(pair.publicKey.export({ format: 'jwk' })));
	const exported = await exportRoomKey(key, publicKey);
	// The 256 bytes that RSA gives make 344 characters of Base64, the last two of them padding.
	// OAEP adds random bytes, so the result can't be compared with the text above and is decrypted
	// instead.
	expect(exported).toMatch(/^0a1b2c3d4e5f.{342}==$/);
	const opened = node.privateDecrypt({ key: pair.privateKey, ...padding }, Buffer.from(exported.slice(12), 'base64'));
	expect(opened.toString()).toBe(jwk);

	// A key for somebody else, and one that was cut.
	await expect(importRoomKey(`0a1b2c3d4e5f${sealed.slice(4, -2)}AAAA==`, privateKey)).rejects.toThrow();
	// Nine characters fewer leave 335 of 344, which is refused before anything is decrypted.
	await expect(importRoomKey(sealed.slice(9), privateKey)).rejects.toThrow('Invalid input length.');
});

describe('the private key under its password', () => {
	// Locking treats the key as plain text, so it needn't be a real one. The accents here and in
	// the password show that both are encoded as UTF-8.
	const KEY = '{"kty":"RSA","d":"sécret"}';
	const masterKey = (salt: string, iterations: number) => node.pbkdf2Sync('pässword', salt, iterations, 32, 'sha256');

	test('since 7.13.0', async () => {
		setVersion('7.13.0');
		drawZeros();
		const locked = await encodePrivateKey(KEY, 'pässword', 'alice', Sdk);
		const cipher = node.createCipheriv('aes-256-gcm', masterKey('v2-alice-mobile', 100_000), Buffer.alloc(12));
		// The tag of GCM belongs behind the ciphertext, in the same Base64 text.
		const ciphertext = Buffer.concat([cipher.update(KEY), cipher.final(), cipher.getAuthTag()]).toString('base64');
		expect(locked).toBe(
			`{"iv":"AAAAAAAAAAAAAAAA","ciphertext":"${ciphertext}","salt":"v2-alice-mobile","iterations":100000}`
		);

		// Salt and iterations are read from the locked text, so opening it doesn't depend on the
		// workspace's version.
		expect(await decodePrivateKey(locked, 'pässword', 'alice')).toBe(KEY);
		await expect(decodePrivateKey(locked, 'password', 'alice')).rejects.toThrow();
	});

	test('before', async () => {
		setVersion('7.12.0');
		drawZeros();
		const cipher = node.createCipheriv('aes-256-cbc', masterKey('alice', 1000), Buffer.alloc(16));
		// The older form has one field for both: the 16 bytes of the vector, then the ciphertext.
		// The salt is the bare user id and isn't stored.
		const $binary = Buffer.concat([Buffer.alloc(16), cipher.update(KEY), cipher.final()]).toString('base64');
		const locked = await encodePrivateKey(KEY, 'pässword', 'alice', Sdk);
		expect(locked).toBe(JSON.stringify({ $binary }));
		expect(await decodePrivateKey(locked, 'pässword', 'alice')).toBe(KEY);
	});

	// All of these are valid JSON, so it is the check of the fields that refuses them. The last
	// one lacks the iterations.
	test.each(['[]', 'null', '{"iv":"","ciphertext":""}'])('in no known form: %s', async text => {
		await expect(decodePrivateKey(text, 'pässword', 'alice')).rejects.toThrow('Invalid private key format');
	});
});
