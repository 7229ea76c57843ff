import { plainText, type Root } from './nodes';

/** People write no longer texts, in characters. */
const MOST_AT_ONCE = 6000;

/** Where the device has no letters for a text it looks through all its fonts, which takes 0.1 s for this many. */
const PORTION = 2000;

/** An element takes as long to draw as so many characters. */
const ELEMENT = 10;

/**
 * The tree in portions that can be drawn one at a time, because texts made to harm would take many seconds. Most texts
 * are one portion, whatever they hold. A long text is cut between its blocks, lines and words as far as it has any.
 */
export function portionsOf(tree: Root): readonly Root[] {
	return sizeOf(tree) > MOST_AT_ONCE ? (cut(tree) as Root[]) : [tree];
}

/** A part of a tree: a text, a list or a node. The pieces are of the same kind, and together they hold the same text. */
function cut(part: unknown): unknown[] {
	if (sizeOf(part) <= PORTION) return [part];
	if (typeof part === 'string') return part.match(TEXT) ?? [];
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

/** Up to the last blank, or at least not between a letter and its accents, or within an emoji. */
const TEXT = new RegExp(
	`.{${PORTION / 2},${PORTION}}(?<=\\s)|.{1,${PORTION}}(?<!\\u200D)(?![\\p{M}\\p{Emoji_Modifier}\\u200D])|.{1,${PORTION}}`,
	'gsu'
);
