import type { Inline } from '@/lib/messageParser/nodes';
import { textOf } from './nodes';

/**
 * A message that quotes others begins with a link to each of them, whose label is blank. They are drawn as cards of their
 * own, so the text begins after the links.
 */
export function withoutQuoteLinks(nodes: readonly Inline[]): readonly Inline[] {
	if (!isQuoteLink(nodes[0])) return nodes;
	const start = nodes.findIndex(node => !isQuoteLink(node) && !isBlankText(node));
	if (start < 0) return [];
	const [first, ...others] = nodes.slice(start);
	if (first?.type !== 'PLAIN_TEXT' && first?.type !== 'INLINE_KATEX') return nodes.slice(start);
	return [{ ...first, value: textOf(first).trimStart() }, ...others];
}

function isQuoteLink(node: Inline | undefined): boolean {
	if (node?.type !== 'LINK') return false;
	const label = [node.value?.label].flat();
	return label.length > 0 && label.every(part => isBlankText(part));
}

const isBlankText = (node: Inline | undefined): boolean =>
	node?.type === 'PLAIN_TEXT' && typeof node.value === 'string' && !node.value.trim();
