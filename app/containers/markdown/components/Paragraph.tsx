/*
 * Draws a paragraph without its quote links; if nothing else was in it, no empty line is left
 * behind.
 */
import type { Inline as InlineNode } from '@/lib/messageParser/nodes';
import { withoutQuoteLinks } from '../quoteLinks';
import { Inline } from './Inline';

export function Paragraph({ value }: { value?: readonly InlineNode[] }) {
	const nodes = Array.isArray(value) ? value : [];
	const shown = withoutQuoteLinks(nodes);
	if (nodes.length && !shown.length) return null;
	return <Inline value={shown} />;
}
