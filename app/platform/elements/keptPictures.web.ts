import { bufferToB64 } from '../crypto/encodings';
import { untilItComes } from './pictureRequests.web';
import { noteUnreadable, readPicture } from './readPicture.web';

/** In bytes. The newest ones stay at hand, so that the people of a room are there at once when it opens again. */
const MOST = 20_000_000;
/** As which a small one counts: 200 of them are enough. */
const LEAST = 100_000;

/** In bytes. Making an address for a file holds the page up, so a small one stands in its address itself. */
const SMALL = 50_000;

/** A picture may change behind its address. After this time the browser asks for it again. */
const LONGEST = 10 * 60_000;

interface KeptPicture {
	readonly since: number;
	/** The address of the copy. */
	readonly source: Promise<string>;
	/** Once it is known. */
	found?: string;
	size: number;
	/** How many show it. */
	users: number;
}

const kept = new Map<string, KeptPicture>();

export interface PictureRequest {
	/** It isn't shown when its site lets no page read it, and nobody knows what it is. */
	readonly mustBeRead?: boolean;
	readonly onError?: () => void;
}

/** Gives the address from which the page may draw a picture, at once when it has been shown lately. */
export function keepPicture(
	address: string,
	onReady: (source: string) => void,
	{ mustBeRead = false, onError }: PictureRequest = {}
): () => void {
	let isWanted = true;
	const picture = findKept(address) ?? load(address, mustBeRead);
	// What was asked for last goes last.
	kept.delete(address);
	kept.set(address, picture);
	picture.users++;
	if (picture.found) onReady(picture.found);
	else {
		picture.source.then(
			source => isWanted && onReady(source),
			() => isWanted && onError?.()
		);
	}
	return () => {
		isWanted = false;
		picture.users--;
		release(address, picture);
	};
}

export const keptSource = (address: string | undefined): string | undefined =>
	address ? findKept(address)?.found : undefined;

export function forgetPictures(): void {
	for (const address of [...kept.keys()]) forget(address);
}

function findKept(address: string): KeptPicture | undefined {
	const picture = kept.get(address);
	if (picture && Date.now() - picture.since > LONGEST) forget(address);
	return kept.get(address);
}

function load(address: string, mustBeRead: boolean): KeptPicture {
	const find = async (signal: AbortSignal) => {
		const copy = await readPicture(address, signal);
		if (!copy && mustBeRead) throw new Error('A picture that nobody can read is not shown');
		picture.size = Math.max(copy?.size ?? 0, LEAST);
		picture.found = copy ? await addressOf(copy) : await loadFromThere(address, signal);
		makeRoom();
		release(address, picture);
		return picture.found;
	};
	const picture: KeptPicture = {
		since: Date.now(),
		source: Promise.resolve().then(() => untilItComes(address, find)),
		size: LEAST,
		users: 0
	};
	picture.source.catch(() => kept.get(address) === picture && kept.delete(address));
	return picture;
}

/** The last one stays, however large it is. */
function makeRoom(): void {
	let size = [...kept.values()].reduce((sum, picture) => sum + picture.size, 0);
	for (const [address, picture] of kept) {
		if (size <= MOST || kept.size === 1) return;
		size -= picture.size;
		forget(address);
	}
}

function forget(address: string): void {
	const picture = kept.get(address);
	kept.delete(address);
	if (picture) release(address, picture);
}

/** A copy goes once it is neither kept nor shown. */
function release(address: string, picture: KeptPicture): void {
	const { found, users } = picture;
	if (users || kept.get(address) === picture) return;
	if (found !== address && found?.startsWith('blob:')) URL.revokeObjectURL(found);
}

async function addressOf(copy: Blob): Promise<string> {
	if (copy.size > SMALL) return URL.createObjectURL(copy);
	return `data:${copy.type};base64,${bufferToB64(new Uint8Array(await copy.arrayBuffer()))}`;
}

function loadFromThere(address: string, signal: AbortSignal): Promise<string> {
	const image = new Image();
	return new Promise((resolve, reject) => {
		image.onload = () => {
			noteUnreadable(address);
			resolve(address);
		};
		image.onerror = reject;
		image.src = address;
		signal.addEventListener('abort', () => {
			image.removeAttribute('src');
			reject(signal.reason);
		});
	});
}
