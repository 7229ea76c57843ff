/*
 * Checks length, alphabet and redrawing in `random`; the mock draws real bytes unless a test
 * queues some.
 */
import { randomBytes } from '@/platform/random';
import { random } from './random';

jest.mock('@/platform/random', () => ({ randomBytes: jest.fn(jest.requireActual('@/platform/random').randomBytes) }));

test('gives as many characters of the alphabet as asked for', () => {
	for (const count of [43, 17, 1, 0, -1])
		expect(random(count)).toMatch(new RegExp(`^[A-Za-z0-9]{${Math.max(count, 0)}}$`));
	expect(random(17)).not.toBe(random(17));
});

test('bytes that would favour some characters are drawn again', () => {
	// With 62 characters bytes count below 248: 247 gives '9', 248 and 255 drop out, then 0 and 62
	// both give 'A'.
	jest
		.mocked(randomBytes)
		.mockReturnValueOnce(Uint8Array.of(247, 248, 255))
		.mockReturnValueOnce(Uint8Array.of(0, 62));
	expect(random(3)).toBe('9AA');
});
