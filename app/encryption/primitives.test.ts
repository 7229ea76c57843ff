/*
 * Checks the encodings and random choices behind keys and passwords at their limits: lengths just
 * off the expected one, draws on both sides of the fair range, and stored keys with fields missing
 * or of the wrong type. The random source is wrapped so that single draws can be set by hand.
 */
import { getHybridRandomBytes } from '@/platform/crypto/crypto';
import { decodePrefixedBase64, encodePrefixedBase64, generatePassphrase, parsePrivateKey } from './primitives';

jest.mock('@/platform/crypto/crypto', () => {
	const real = jest.requireActual('@/platform/crypto/crypto');
	// Calls still reach the real function, except where a test queues a result.
	return { ...real, getHybridRandomBytes: jest.fn(real.getHybridRandomBytes) };
});

it('puts the id of a key in front of what it has encrypted', () => {
	const bytes = new Uint8Array(256).fill(5);
	const text = encodePrefixedBase64('0a1b2c3d4e5f', bytes);
	expect(text).toHaveLength(12 + 344);
	expect(decodePrefixedBase64(text)).toEqual(['0a1b2c3d4e5f', bytes]);
	expect(decodePrefixedBase64(text.slice(12))).toEqual(['', bytes]);
	expect(() => encodePrefixedBase64('', bytes.slice(1))).toThrow(/255.*256/);
	expect(() => decodePrefixedBase64(text.slice(13))).toThrow('Invalid input length.');
	// Long enough as text, but without padding it decodes to 258 bytes instead of 256.
	expect(() => decodePrefixedBase64('A'.repeat(344))).toThrow('Decoded data length is too short.');
});

it('makes passwords of twelve words, each as likely as any other', async () => {
	expect(await generatePassphrase()).toMatch(/^[a-z]+( [a-z]+){11}$/);
	// For 2048 words, draws from 0xfffff800 on are made again. The first two are therefore
	// dropped, and 0xfffff7ff leaves 2047, the last word of the list.
	const draws = [0xff_ff_f8_00, 0xff_ff_ff_ff, 0xff_ff_f7_ff].map(draw => {
		const bytes = new Uint8Array(4);
		new DataView(bytes.buffer).setUint32(0, draw);
		return bytes;
	});
	for (const draw of draws) jest.mocked(getHybridRandomBytes).mockResolvedValueOnce(draw);
	expect(await generatePassphrase()).toMatch(/^zoo /);
});

describe('a locked private key', () => {
	const iv = 'AAECAwQFBgcICQoL';

	it.each([
		[
			'the newer form',
			{ iv, ciphertext: 'AQI=', salt: 's', iterations: 5 },
			{ version: 'v2', salt: 's', iterations: 5 }
		],
		['a salt that is no text', { iv, ciphertext: 'AQI=', salt: 1, iterations: 5 }, { version: 'v2', salt: 'u1' }],
		['the older form', { $binary: 'AAAAAAAAAAAAAAAAAAAAAAEC' }, { version: 'v1', salt: 'u1', iterations: 1000 }]
	])('in %s', (_, stored, expected) => {
		expect(parsePrivateKey(JSON.stringify(stored), 'u1')).toMatchObject({
			...expected,
			ciphertext: new Uint8Array([1, 2])
		});
	});

	// The last one has vector and ciphertext but no iterations, which the newer form requires.
	it.each(['null', '"text"', '{}', JSON.stringify({ iv, ciphertext: 'AQI=' })])('is none in %s', text => {
		expect(() => parsePrivateKey(text, 'u1')).toThrow('Invalid private key format');
	});
});
