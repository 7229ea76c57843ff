/*
 * Pins the two stored forms of encrypted room content to fixed samples, in both directions.
 * Writing is repeatable only because the random vector is replaced; reading goes through a keyring
 * that finds the key by the id within the content. The last cases show that unreadable input
 * resolves to null and never rejects.
 */
import { getHybridRandomBytes } from '@/platform/crypto/crypto';
import { cbcKey, gcmKey, keyringOf } from '../testKeyring';
import { decryptContent, encryptRecord } from './content';

jest.mock('@/platform/crypto/crypto', () => {
	const real = jest.requireActual('@/platform/crypto/crypto');
	// The real function stays underneath, so only a call overridden in a test loses its
	// randomness.
	return { ...real, getHybridRandomBytes: jest.fn(real.getHybridRandomBytes) };
});

const record = { msg: 'Lunch at noon, Zoë? 🍜' };

// Made with another implementation of the ciphers, from the keys of `testKeyring` and vectors of nothing but 0xa5.
const V2 = {
	algorithm: 'vq.v2.aes-sha2',
	kid: gcmKey.keyID,
	iv: 'paWlpaWlpaWlpaWl',
	ciphertext: 'WmXx01W+Eqtk2c2BwAMWUa102DiNfWEbKZQsRgS3bBZqnSnVy0AvrmcnidYglYgNvk9G'
};
/**
 * The first 12 characters are the key's id; the Base64 after them holds the 16-byte vector, then
 * the ciphertext.
 */
const V1 = {
	algorithm: 'vq.v1.aes-sha2',
	ciphertext: '0a1b2c3d4e5fpaWlpaWlpaWlpaWlpaWlpQUpb75SlH6ZzgGR8S17yvmYKtrsPfU3gtuwCUdp/6omiB5Z2jO97ptN6x2psB+Xzw=='
};

const keyring = keyringOf('r1', [gcmKey, cbcKey]);

it.each([
	['the newer form', gcmKey, V2],
	['the older form', cbcKey, V1]
])('writes and reads %s to the byte', async (_, key, content) => {
	jest.mocked(getHybridRandomBytes).mockImplementationOnce(async count => new Uint8Array(count).fill(0xa5));
	// Compared as text because `toEqual` would let a changed order of fields pass.
	expect(JSON.stringify(await encryptRecord(key, record))).toBe(JSON.stringify(content));
	expect(await decryptContent(keyring, content)).toEqual(record);
});

it('reads the oldest form, a mere text', async () => {
	expect(await decryptContent(keyring, V1.ciphertext)).toEqual(record);
});

it('goes by the cipher of the key, whatever the text calls itself', async () => {
	// Any name but that of the newer form is parsed in the older layout.
	const named = { ...V1, algorithm: 'something else' };
	expect(await decryptContent(keyring, named)).toEqual(record);
});

// Forty characters still decode, to 30 of the 51 bytes, so there it is the authentication that
// fails.
it.each([
	['nothing', null],
	['an empty text', ''],
	['a text that was cut', { ...V2, ciphertext: V2.ciphertext.slice(0, 40) }],
	['an older text that was cut', V1.ciphertext.slice(0, -10)],
	['another text under the same vector', { ...V2, ciphertext: `A${V2.ciphertext.slice(1)}` }],
	['a vector of another length', { ...V2, iv: 'AAAA' }],
	['no vector', { ...V2, iv: undefined }],
	['no Base64', { ...V2, ciphertext: '*' }],
	['a key that the user lacks', { ...V2, kid: 'other' }],
	['the key of another room', { ...V2, kid: 'foreign' }]
])('gives nothing for %s', async (_, content) => {
	// Its id is found, unlike `other`, so this case reaches the decryption.
	const foreign = { ...gcmKey, keyID: 'foreign', roomKey: new Uint8Array(32) };
	expect(await decryptContent(keyringOf('r1', [gcmKey, cbcKey, foreign]), content)).toBeNull();
});
