/*
 * Turns the inline nodes of a message into nested texts. `runsOf` drops what the run around may
 * not show and makes an element of each node left; for emphasis and links it calls itself with
 * their content and their own set of types. What may appear is thus decided by the nearest run
 * alone. `Inline` puts the outcome into one text with colour and writing direction, while headings
 * call `runsOf` directly.
 */
import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import type { Inline as InlineNode } from '@/lib/messageParser/nodes';
import { ink } from '@/theme/ink';
import { useTheme } from '@/theme/ThemeContext';
import { directionOf } from '../direction';
import { placed, textOf } from '../nodes';
import styles from '../styles';
import { AtMention } from './AtMention';
import { Emoji } from './Emoji';
import { Bold, Italic, Strike } from './emphasis';
import { Hashtag } from './Hashtag';
import { Image } from './Image';
import { InlineCode } from './InlineCode';
import { Link } from './Link';
import { Plain } from './Plain';
import { Timestamp } from './Timestamp';

type InlineType = InlineNode['type'];

const NAMED: readonly InlineType[] = ['PLAIN_TEXT', 'LINK', 'MENTION_USER', 'MENTION_CHANNEL'];
/**
 * A heading shows all that a line shows except formulas, which only `line` adds.
 */
const HEADING: readonly InlineType[] = [
	...NAMED,
	'BOLD',
	'ITALIC',
	'STRIKE',
	'IMAGE',
	'EMOJI',
	'INLINE_CODE',
	'TIMESTAMP'
];

/** What each kind of run shows; it leaves out all else. */
const SHOWN = {
	line: new Set<InlineType>([...HEADING, 'INLINE_KATEX']),
	heading: new Set<InlineType>(HEADING),
	BOLD: new Set<InlineType>([...NAMED, 'EMOJI', 'ITALIC', 'STRIKE']),
	ITALIC: new Set<InlineType>([...NAMED, 'EMOJI', 'BOLD', 'STRIKE']),
	STRIKE: new Set<InlineType>([...NAMED, 'EMOJI', 'BOLD', 'ITALIC']),
	LINK: new Set<InlineType>(['PLAIN_TEXT', 'BOLD', 'ITALIC', 'STRIKE'])
};

type Nodes = readonly InlineNode[] | null | undefined;

/** The text of a paragraph or of an item in a list. */
export function Inline({ value, style }: { value: Nodes; style?: StyleProp<TextStyle> }) {
	const { colors } = useTheme();
	return (
		<Text style={[styles.text, ink(colors.fontDefault), styles[directionOf(value)], style]}>
			{runsOf(value, 'line')}
		</Text>
	);
}

/** The runs of a text, one within another as the author nested them. */
export function runsOf(nodes: Nodes, within: keyof typeof SHOWN): ReactNode {
	// Bold directly within bold is dropped, but bold within italic within bold is shown. `index`
	// has to be the place in `nodes` and not among the nodes left, because the emoji case looks at
	// the node before it.
	return placed(nodes)
		.filter(({ node }) => SHOWN[within].has(node.type))
		.map(({ key, node, index }) => {
			// A new type needs a case here and a place in `SHOWN`; if either is lacking, it
			// vanishes without an error.
			switch (node.type) {
				case 'PLAIN_TEXT':
					// A label's words are a bare string, which needs no key and takes its look
					// from the link around it.
					return within === 'LINK' ? textOf(node) : <Plain key={key} value={textOf(node)} />;
				case 'BOLD':
					return <Bold key={key}>{runsOf(node.value, 'BOLD')}</Bold>;
				case 'ITALIC':
					return <Italic key={key}>{runsOf(node.value, 'ITALIC')}</Italic>;
				case 'STRIKE':
					return <Strike key={key}>{runsOf(node.value, 'STRIKE')}</Strike>;
				case 'LINK':
					// The label may be one node or a list of them; `flat` makes a list of both.
					return (
						<Link key={key} url={textOf(node.value?.src)}>
							{runsOf([node.value?.label].flat(), 'LINK')}
						</Link>
					);
				case 'MENTION_USER':
					return <AtMention key={key} mention={textOf(node.value)} />;
				case 'MENTION_CHANNEL':
					return <Hashtag key={key} hashtag={textOf(node.value)} />;
				case 'EMOJI':
					// After `Hi ` the emoji gets 0 and adds no blank. Of two emojis side by side,
					// the second keeps its index of 1 and, if it is drawn from its shortname, sets
					// a blank before itself.
					return <Emoji key={key} block={node} index={endsInBlank(nodes?.[index - 1]) ? 0 : index} />;
				case 'INLINE_CODE':
					return <InlineCode key={key} value={node.value} />;
				case 'INLINE_KATEX':
					return <Text key={key}>{textOf(node)}</Text>;
				case 'IMAGE':
					return <Image key={key} url={textOf(node.value?.src)} />;
				case 'TIMESTAMP':
					return <Timestamp key={key} value={node.value} />;
				default:
					return null;
			}
		});
}

/** An emoji sets itself off from what stands before it, which needs no second blank. */
const endsInBlank = (node: InlineNode | undefined): boolean =>
	node?.type === 'PLAIN_TEXT' && /\s$/.test(textOf(node).slice(-1));
