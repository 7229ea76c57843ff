import { plainText, type Root } from './nodes';

/**
 * What may be drawn in one go, in characters. Where the device has no letters for a text it looks through all its fonts,
 * which takes 0.15 s for this many.
 */
const MOST_AT_ONCE = 4000;

/** What is drawn in one go where there is a choice. */
const PORTION = 2000;

/** An element takes as long to draw as so many characters. */
const ELEMENT = 10;

/**
 * The tree in portions that can be drawn one at a time, because texts made to harm would take many seconds. Most texts
 * are one portion. A long one is cut between its blocks, and a block that is too long by itself between its lines and
 * words, as far as it has any.
 */
export function portionsOf(tree: Root): readonly Root[] {
	return sizeOf(tree) > MOST_AT_ONCE ? (cut(tree) as Root[]) : [tree];
}

/** A part of a tree: a text, a list or a node. The pieces are of the same kind, and together they hold the same text. */
function cut(part: unknown): unknown[] {
	if (sizeOf(part) <= MOST_AT_ONCE) return [part];
	if (typeof part === 'string') return piecesOf(part);
	if (Array.isArray(part)) return inPortions(part.flatMap(cut));
	const node = part as Node;
	// The name would be drawn again with each piece.
	if (node.type === 'EMOJI') return cut(plainText(`:${node.shortCode}:`));
	const content = contentOf(node);
	return cut(node[content]).map(piece => ({ ...node, [content]: piece }));
}

interface Node {
	readonly type?: unknown;
	readonly value?: unknown;
	/** Of a link. */
	readonly label?: unknown;
	readonly shortCode?: unknown;
}

const contentOf = (node: Node) => ('label' in node ? 'label' : 'value');

function sizeOf(part: unknown): number {
	if (typeof part === 'string') return part.length;
	if (Array.isArray(part)) return part.reduce<number>((size, item) => size + sizeOf(item), 0);
	if (!part || typeof part !== 'object') return 0;
	const node = part as Node;
	// One picture, whatever its source.
	return ELEMENT + (node.type === 'KATEX' ? 0 : sizeOf(node[contentOf(node)]));
}

function inPortions(items: readonly unknown[]): unknown[][] {
	const portions: unknown[][] = [];
	let room = 0;
	for (const item of items) {
		const size = sizeOf(item);
		if (size > room) {
			portions.push([]);
			room = PORTION;
		}
		portions.at(-1)?.push(item);
		room -= size;
	}
	return portions;
}

/** How far from its end a piece may be cut. */
const SLACK = 100;

/** Behind the last blank, or at least not between a letter and its accents, or within an emoji. */
const LAST_PLACE = /^.*(?<=\s)|^.*(?<!\u200D)(?=[^\p{M}\p{Emoji_Modifier}\u200D])/su;

function piecesOf(text: string): string[] {
	const pieces: string[] = [];
	let start = 0;
	while (text.length - start > PORTION) {
		const end = start + PORTION - SLACK;
		const [kept] = LAST_PLACE.exec(text.slice(end, end + SLACK)) ?? [];
		pieces.push(text.slice(start, end + (kept ?? '').length));
		start = end + (kept ?? '').length;
	}
	return [...pieces, text.slice(start)];
}
