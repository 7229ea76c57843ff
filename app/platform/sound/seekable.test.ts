/*
 * Checks the MP4 bytes put around bare AAC frames by reading the tables back from the joined file.
 */
import { makeSeekable } from './seekable';

/** Frames of 8 kHz, each with two bytes of sound. */
const frame = (...sound: [number, number]) => [0xff, 0xf1, 0x6c, 0x40, 0x01, 0x3f, 0xfc, ...sound];

test('a bare recording becomes a file that tells its length and the place of each frame', () => {
	// Each frame gives its size as 9: a header of 7 bytes and 2 of sound. The two bytes at the end
	// are a frame cut off, which isn't counted.
	const content = Uint8Array.from([...frame(1, 2), ...frame(3, 4), ...frame(5, 6), 0xff, 0xf1]);
	const { before, after } = makeSeekable(content) ?? fail();
	const file = Buffer.concat([before, content, after]);
	const fields = (name: string, skip: number, count: number) => {
		// Skips the box's four-letter name, then as many four-byte fields as asked.
		const place = file.indexOf(name) + 4 + 4 * skip;
		return Array.from({ length: count }, (_, index) => file.readUInt32BE(place + 4 * index));
	};
	expect(fields('mdhd', 3, 2)).toEqual([8000, 3 * 1024]);
	expect(fields('stsz', 3, 3)).toEqual([2, 2, 2]);
	expect(fields('stco', 2, 3).map(place => [...file.subarray(place, place + 2)])).toEqual([
		[1, 2],
		[3, 4],
		[5, 6]
	]);
});

test.each([[''], ['ID3 and music'], ['OggS']])('%j stays as it is', content => {
	expect(makeSeekable(new TextEncoder().encode(content))).toBeNull();
});
