/**
 * Voice messages are bare AAC frames, one after the other. Android's player can't tell how long such a file is, and finds
 * no place in it. An MP4 file has a table of its frames: with these bytes before and after it, the file is one as it
 * stands. Null for any other file.
 */
export function makeSeekable(content: Uint8Array): { before: Uint8Array; after: Uint8Array } | null {
	const frames = findFrames(content);
	if (!frames.length) return null;
	const kind = box('ftyp', text('M4A '), numbers(0), text('isom'));
	const before = join([kind, numbers(BOX_HEAD + content.length), text('mdat')]);
	return { before, after: describe(formatOf(content), frames, before.length) };
}

/** The sound of a frame, behind the frame's own header. */
interface Frame {
	readonly start: number;
	readonly length: number;
}

const BOX_HEAD = 8;
const SAMPLES_IN_FRAME = 1024;
const RATES = [96000, 88200, 64000, 48000, 44100, 32000, 24000, 22050, 16000, 12000, 11025, 8000, 7350];

/** A recording that was cut off ends with its last whole frame. */
function findFrames(content: Uint8Array): Frame[] {
	const at = (index: number) => content[index] ?? 0;
	const frames: Frame[] = [];
	let place = 0;
	while (place + 7 <= content.length) {
		const isFrame = at(place) === 0xff && (at(place + 1) & 0xf6) === 0xf0;
		const size = ((at(place + 3) & 3) << 11) | (at(place + 4) << 3) | (at(place + 5) >> 5);
		const head = at(place + 1) & 1 ? 7 : 9;
		const isOneBlock = (at(place + 6) & 3) === 0;
		if (!isFrame || !isOneBlock || size <= head) return [];
		if (place + size > content.length) break;
		frames.push({ start: place + head, length: size - head });
		place += size;
	}
	return frames;
}

interface Format {
	readonly profile: number;
	readonly rateIndex: number;
	readonly channels: number;
}

const formatOf = ([, , third = 0, fourth = 0]: Uint8Array): Format => ({
	profile: (third >> 6) + 1,
	rateIndex: (third >> 2) & 15,
	channels: ((third & 1) << 2) | (fourth >> 6)
});

/** Each frame is a chunk of its own, so that the table can pass over the frames' headers. */
function describe({ profile, rateIndex, channels }: Format, frames: readonly Frame[], begin: number): Uint8Array {
	const rate = RATES[rateIndex] ?? 44100;
	const duration = frames.length * SAMPLES_IN_FRAME;
	const matrix = numbers(0x10000, 0, 0, 0, 0x10000, 0, 0, 0, 0x40000000);

	const config = [(profile << 3) | (rateIndex >> 1), ((rateIndex & 1) << 7) | (channels << 3)];
	const decoder = [4, 17, 0x40, 0x15, ...Array<number>(11).fill(0), 5, 2, ...config];
	const stream = Uint8Array.from([3, decoder.length + 6, 0, 1, 0, ...decoder, 6, 1, 2]);
	const format = box(
		'mp4a',
		numbers(0, 1, 0, 0, (channels << 16) | 16, 0, rate << 16),
		box('esds', numbers(0), stream)
	);

	const samples = box(
		'stbl',
		box('stsd', numbers(0, 1), format),
		box('stts', numbers(0, 1, frames.length, SAMPLES_IN_FRAME)),
		box('stsc', numbers(0, 1, 1, 1, 1)),
		box('stsz', numbers(0, 0, frames.length), table(frames.map(({ length }) => length))),
		box('stco', numbers(0, frames.length), table(frames.map(({ start }) => begin + start)))
	);
	const media = box(
		'mdia',
		box('mdhd', numbers(0, 0, 0, rate, duration, 0x55c40000)),
		box('hdlr', numbers(0, 0), text('soun'), numbers(0, 0, 0), text('\0')),
		box('minf', box('smhd', numbers(0, 0)), box('dinf', box('dref', numbers(0, 1), box('url ', numbers(1)))), samples)
	);
	const track = box(
		'trak',
		box('tkhd', numbers(7, 0, 0, 1, 0, duration, 0, 0, 0, 0x1000000), matrix, numbers(0, 0)),
		media
	);
	return box(
		'moov',
		box('mvhd', numbers(0, 0, 0, rate, duration, 0x10000, 0x1000000, 0, 0), matrix, numbers(0, 0, 0, 0, 0, 0, 2)),
		track
	);
}

const box = (name: string, ...parts: Uint8Array[]): Uint8Array =>
	join([numbers(parts.reduce((size, part) => size + part.length, BOX_HEAD)), text(name), ...parts]);

const text = (letters: string): Uint8Array => Uint8Array.from(letters, letter => letter.charCodeAt(0));

const numbers = (...values: number[]): Uint8Array => table(values);

function table(values: readonly number[]): Uint8Array {
	const view = new DataView(new ArrayBuffer(4 * values.length));
	for (const [index, value] of values.entries()) view.setUint32(4 * index, value);
	return new Uint8Array(view.buffer);
}

function join(parts: readonly Uint8Array[]): Uint8Array {
	const whole = new Uint8Array(parts.reduce((size, part) => size + part.length, 0));
	let place = 0;
	for (const part of parts) {
		whole.set(part, place);
		place += part.length;
	}
	return whole;
}
