/*
 * Chooses the component for one block of a message by the block's type. A type that isn't listed
 * draws nothing, so the blocks around it still show. The view is memoised on the block object: a
 * block has to be replaced, because a change made within it wouldn't be noticed.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Block } from '@/lib/messageParser/nodes';
import { textOf } from '../nodes';
import { BigEmoji } from './BigEmoji';
import { Code } from './Code';
import { Heading } from './Heading';
import { KaTeX } from './KaTeX';
import { OrderedList, TaskList, UnorderedList } from './lists';
import { Paragraph } from './Paragraph';
import { Quote } from './Quote';

export const MarkdownBlockView = memo(({ block }: { block: Block }) => {
	switch (block.type) {
		case 'BIG_EMOJI':
			return <BigEmoji value={block.value} />;
		case 'UNORDERED_LIST':
			return <UnorderedList value={block.value} />;
		case 'ORDERED_LIST':
			return <OrderedList value={block.value} />;
		case 'TASKS':
			return <TaskList value={block.value} />;
		case 'QUOTE':
			return <Quote value={block.value} />;
		case 'PARAGRAPH':
			return <Paragraph value={block.value} />;
		case 'CODE':
			return <Code value={block.value} />;
		case 'HEADING':
			return <Heading value={block.value} level={block.level} />;
		case 'LINE_BREAK':
			return <LineBreak />;
		case 'KATEX':
			// `KaTeX` takes the formula's source as a string, so the text is taken out of the node
			// here.
			return <KaTeX value={textOf(block)} />;
		default:
			return null;
	}
});
MarkdownBlockView.displayName = 'MarkdownBlockView';

/**
 * The gap has a fixed height and doesn't grow with the font.
 */
const LineBreak = () => <View style={styles.lineBreak} />;

const styles = StyleSheet.create({ lineBreak: { height: 8 } });
