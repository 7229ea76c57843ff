const MOST = 200;

/** In dots. Up to here a picture takes a few kilobytes. */
const LARGEST = 200 * 200;

/** A picture may change behind its address. After this time the browser asks for it again. */
const LONGEST = 10 * 60_000;

interface KeptPicture {
	readonly image: HTMLImageElement;
	readonly since: number;
}

const kept = new Map<string, KeptPicture>();

/**
 * A browser forgets a picture as soon as no element shows it, and then asks for it again. The newest ones stay at hand, so
 * that the people of a room are there at once when it opens again. `onError` hears when the picture doesn't
 * come, until the returned function is called.
 */
export function keepPicture(address: string, onError: () => void): (() => void) | undefined {
	const before = kept.get(address);
	kept.delete(address);
	if (before && Date.now() - before.since > LONGEST) return undefined;
	const picture = before ?? { image: load(address), since: Date.now() };
	picture.image.addEventListener('error', onError);
	kept.set(address, picture);
	const [oldest] = kept.keys();
	if (kept.size > MOST && oldest) kept.delete(oldest);
	return () => picture.image.removeEventListener('error', onError);
}

export const forgetPictures = (): void => kept.clear();

function load(address: string): HTMLImageElement {
	const image = new Image();
	image.onload = () => {
		if (image.naturalWidth * image.naturalHeight > LARGEST) kept.delete(address);
	};
	image.onerror = () => kept.delete(address);
	image.src = address;
	return image;
}
