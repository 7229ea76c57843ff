import type { Root } from '@/lib/messageParser/nodes';
import { parse } from '@/lib/messageParser/parse';

const MOST_TEXTS = 200;

const trees = new Map<string, Root>();

/** The tree of a text. Lists redraw their rows often, so the latest texts are remembered. */
export function parseMessage(text: string): Root {
	const known = trees.get(text);
	if (known) return known;
	const tree = parse(text);
	const [oldest] = trees.keys();
	if (trees.size >= MOST_TEXTS && oldest !== undefined) trees.delete(oldest);
	trees.set(text, tree);
	return tree;
}
