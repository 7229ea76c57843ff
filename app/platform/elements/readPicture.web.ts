import { isPlainDrawing } from './plainDrawing';

/** Sites that let everybody show their pictures, and no page read them. */
const unreadable = new Set<string>();

/**
 * Reads a picture from outside, so that the page draws a copy of which it knows what it is. A drawing (SVG) is laid out by
 * the page itself, and a few hundred letters in it can stand for a billion shapes: only plain ones pass.
 * Resolves with nothing where the site lets no page read it.
 */
export async function readPicture(address: string, signal: AbortSignal): Promise<Blob | undefined> {
	const { origin, pathname } = new URL(address, location.href);
	if (unreadable.has(origin)) return undefined;
	// Pictures can wait for everything else.
	const response = await fetch(address, { priority: 'low', signal }).catch(() => undefined);
	signal.throwIfAborted();
	if (!response) {
		if (/\.svgz?$/i.test(pathname)) throw new Error('A drawing that nobody can read is not shown');
		return undefined;
	}
	const picture = await response.blob();
	const isPicture = picture.type.startsWith('image/');
	if (!response.ok && !isPicture) throw new Error(`No picture: ${response.status}`);
	if (isDrawing(picture) && !isPlainDrawing(await picture.text())) throw new Error('Only plain drawings are shown');
	return picture;
}

export const noteUnreadable = (address: string): void => void unreadable.add(new URL(address, location.href).origin);

export const isDrawing = ({ type }: Pick<Blob, 'type'>): boolean => /svg|xml/i.test(type);
