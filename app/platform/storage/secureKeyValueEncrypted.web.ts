/**
 * The browser's key-value store: entries in `localStorage`, which writes at once, so that they survive the page being
 * closed right after. What lies there shows neither names nor values; an entry that somebody has changed or put in
 * another's place doesn't open and counts as absent.
 */
import { xchacha20poly1305 } from '@noble/ciphers/chacha.js';
import { bytesToHex, hexToBytes } from '@noble/ciphers/utils.js';
import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { randomBytes } from '../random';
import { sharedMembers, type Value } from './secureKeyValueShared';
import type { KeyValueStore } from './secureKeyValueTypes';

const PREFIX = 'secure:';
const NONCE_LENGTH = 24;

type Entry = readonly [name: string, value: Value];

/** `secret` is 32 bytes for the entries and 32 for the places where they lie. */
export function createEncryptedStore(secret: Uint8Array): KeyValueStore {
	const entryKey = secret.subarray(0, 32);
	const placeKey = secret.subarray(32);
	const places = new Map<string, string>();
	const opened = new Map<string, { readonly sealed: string; readonly entry: Entry | undefined }>();

	function placeOf(name: string): string {
		const place = places.get(name) ?? PREFIX + bytesToHex(hmac(sha256, placeKey, encode(name)));
		places.set(name, place);
		return place;
	}

	function seal(place: string, entry: Entry): string {
		const nonce = randomBytes(NONCE_LENGTH);
		const box = xchacha20poly1305(entryKey, nonce, encode(place)).encrypt(encode(JSON.stringify(entry)));
		return bytesToHex(nonce) + bytesToHex(box);
	}

	function open(place: string, sealed: string): Entry | undefined {
		try {
			const bytes = hexToBytes(sealed);
			const cipher = xchacha20poly1305(entryKey, bytes.subarray(0, NONCE_LENGTH), encode(place));
			return JSON.parse(new TextDecoder().decode(cipher.decrypt(bytes.subarray(NONCE_LENGTH))));
		} catch {
			return undefined;
		}
	}

	/** Always asks `localStorage`, where another tab may have written; only the decrypting is spared. */
	function entryAt(place: string): Entry | undefined {
		const sealed = localStorage.getItem(place);
		if (sealed === null) {
			opened.delete(place);
			return undefined;
		}
		const last = opened.get(place);
		if (last?.sealed === sealed) return last.entry;
		const entry = open(place, sealed);
		opened.set(place, { sealed, entry });
		return entry;
	}

	const { members, notify } = sharedMembers(name => entryAt(placeOf(name))?.[1]);

	const storedPlaces = () => Object.keys(localStorage).filter(place => place.startsWith(PREFIX));

	const getAllKeys = () => storedPlaces().flatMap(place => entryAt(place)?.[0] ?? []);

	window.addEventListener('storage', ({ storageArea, key: place, newValue, oldValue }) => {
		if (storageArea !== localStorage) return;
		// Somebody has cleared everything at once.
		if (place === null) [...places.keys()].forEach(notify);
		else if (place.startsWith(PREFIX)) {
			const entry = open(place, newValue ?? '') ?? open(place, oldValue ?? '');
			if (entry) notify(entry[0]);
		}
	});

	return {
		...members,
		set: (name, value) => {
			const place = placeOf(name);
			localStorage.setItem(place, seal(place, [name, value]));
			notify(name);
		},
		remove: name => {
			localStorage.removeItem(placeOf(name));
			notify(name);
		},
		getAllKeys,
		clearAll: () => {
			const names = getAllKeys();
			for (const place of storedPlaces()) localStorage.removeItem(place);
			names.forEach(notify);
		}
	};
}

const encode = (text: string) => new TextEncoder().encode(text);
