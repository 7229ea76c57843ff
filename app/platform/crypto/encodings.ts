/** Bytes as text and back. Text that encodes nothing is refused with an error. */
import { base64, base64urlnopad, hex, utf8 } from '@scure/base';

type Bytes = Uint8Array<ArrayBuffer>;

/** Also takes the alphabet of addresses, with or without the "=" at the end. */
export function b64ToBuffer(text: string): Bytes {
	const standard = text.replace(/-/g, '+').replace(/_/g, '/');
	return base64.decode(standard.padEnd(Math.ceil(standard.length / 4) * 4, '=')) as Bytes;
}

export const bufferToB64 = (bytes: Uint8Array): string => base64.encode(bytes);

/** With the alphabet of addresses and without "=". */
export const bufferToB64URI = (bytes: Uint8Array): string => base64urlnopad.encode(bytes);

export const bufferToHex = (bytes: Uint8Array): string => hex.encode(bytes);

export const hexToBuffer = (text: string): Bytes => hex.decode(text) as Bytes;

export const utf8ToBuffer = (text: string): Bytes => utf8.decode(text) as Bytes;

export const bufferToUtf8 = (bytes: Uint8Array): string => utf8.encode(bytes);

export function joinVectorData(first: Uint8Array, second: Uint8Array): Bytes {
	const joined = new Uint8Array(first.length + second.length);
	joined.set(first);
	joined.set(second, first.length);
	return joined;
}

/** Parts the vector, with which the old ciphers begin their text, from the rest. */
export const splitVectorData = (bytes: Bytes): [vector: Bytes, rest: Bytes] => [bytes.slice(0, 16), bytes.slice(16)];
