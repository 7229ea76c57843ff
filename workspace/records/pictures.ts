/** What the workspace finds out about the pictures that people send. */
import { imageSize } from 'image-size';
import { decode, encode } from 'jpeg-js';
import { PNG } from 'pngjs';

interface Pixels {
	width: number;
	height: number;
	/** Red, green, blue and opacity of each pixel. */
	data: Uint8Array;
}

const PREVIEW_SIZE = 32;

/** Nothing for what is no picture, whatever its name says. A phone writes pictures on their side and says so. */
export function sizeOfPicture(data: Uint8Array): { width: number; height: number } | undefined {
	try {
		const { width, height, orientation = 1 } = imageSize(data);
		return orientation >= 5 ? { width: height, height: width } : { width, height };
	} catch {
		return undefined;
	}
}

const previews = new WeakMap<Uint8Array, string | undefined>();

/** A picture of a few pixels, to be shown until the real one has come: JPEG as base64. */
export function smallPreview(type: string, data: Uint8Array): string | undefined {
	if (!previews.has(data)) previews.set(data, makePreview(type, data));
	return previews.get(data);
}

function makePreview(type: string, data: Uint8Array): string | undefined {
	try {
		const picture = readPixels(type, data);
		return picture && Buffer.from(encode(shrink(picture), 60).data).toString('base64');
	} catch {
		return undefined;
	}
}

function readPixels(type: string, data: Uint8Array): Pixels | undefined {
	if (type === 'image/jpeg') return decode(data, { useTArray: true, maxMemoryUsageInMB: 256 });
	if (type === 'image/png') return PNG.sync.read(Buffer.from(data));
	return undefined;
}

function shrink({ width, height, data }: Pixels) {
	const scale = Math.max(width, height) / PREVIEW_SIZE;
	const small = { width: Math.max(1, Math.round(width / scale)), height: Math.max(1, Math.round(height / scale)) };
	const pixels = Buffer.alloc(small.width * small.height * 4);
	for (let y = 0; y < small.height; y++) {
		for (let x = 0; x < small.width; x++) {
			const from = (Math.floor((y / small.height) * height) * width + Math.floor((x / small.width) * width)) * 4;
			pixels.set(data.subarray(from, from + 4), (y * small.width + x) * 4);
		}
	}
	return { ...small, data: pixels };
}
