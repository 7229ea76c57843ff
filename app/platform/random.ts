import { getRandomValues } from 'expo-crypto';

// The most that the system hands out at once.
const LARGEST_DRAW = 65_536;

/** Bytes from the system's cryptographic source. */
export function randomBytes(count: number): Uint8Array<ArrayBuffer> {
	const bytes = new Uint8Array(count);
	for (let start = 0; start < count; start += LARGEST_DRAW)
		getRandomValues(bytes.subarray(start, start + LARGEST_DRAW));
	return bytes;
}
