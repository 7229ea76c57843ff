import { useMemo } from 'react';
import { View } from 'react-native';
import log from '@/lib/log';
import { isDrawable } from '@/lib/messageParser/isDrawable';
import type { Block, Inline, Root } from '@/lib/messageParser/nodes';
import { portionsOf } from '@/lib/messageParser/portions';
import { LongColumn } from '@/platform/lists/LongColumn';
import { MarkdownBlockView } from './components/MarkdownBlockView';
import { PlainParagraph } from './components/PlainParagraph';
import { MarkdownContext, type MarkdownContextValue } from './MarkdownContext';
import { placed } from './nodes';
import { parseMessage } from './parseCache';
import styles from './styles';

export { MarkdownPreview } from './MarkdownPreview';

export interface MarkdownProps extends MarkdownContextValue {
	msg?: string | null;
	/** The workspace's own tree of the text. */
	md?: readonly { readonly type: string }[] | null;
	/** The text is a translation, which that tree knows nothing of. */
	isTranslated?: boolean;
}

/** A message's text with everything that its author has marked in it. */
export function Markdown({
	msg,
	md,
	isTranslated,
	mentions,
	channels,
	useRealName,
	username = '',
	navToRoomInfo,
	onLinkPress,
	textStyle
}: MarkdownProps) {
	const context = useMemo(
		() => ({ mentions, channels, useRealName, username, navToRoomInfo, onLinkPress, textStyle }),
		[mentions, channels, useRealName, username, navToRoomInfo, onLinkPress, textStyle]
	);
	const tree = msg ? resolveTokens(msg, md, isTranslated) : NOTHING;
	const portions = useMemo(() => portionsOf(tree).map(toElement), [tree]);
	const onlyText = textStyle || portions.length > 1 ? undefined : onlyTextOf(tree);
	if (!tree.length) return null;
	if (onlyText) return <PlainParagraph text={onlyText} />;
	return (
		<MarkdownContext.Provider value={context}>
			{portions.length > 1 ? <LongColumn parts={portions} /> : portions}
		</MarkdownContext.Provider>
	);
}

export default Markdown;

const NOTHING: Root = [];

/** Most messages are one paragraph without anything marked in it. That needs neither columns nor runs. */
function onlyTextOf([paragraph, ...others]: Root): Inline | undefined {
	if (others.length || paragraph?.type !== 'PARAGRAPH' || !Array.isArray(paragraph.value)) return undefined;
	const [text, ...runs] = paragraph.value;
	return runs.length || text?.type !== 'PLAIN_TEXT' ? undefined : text;
}

const toElement = (blocks: Root, index: number) => <Blocks key={index} blocks={blocks} />;

function Blocks({ blocks }: { blocks: Root }) {
	const views = placed(blocks).map(({ key, node }) => <MarkdownBlockView key={key} block={node} />);
	// Most messages are one paragraph, which needs no column.
	return views.length > 1 ? <View style={styles.blocks}>{views}</View> : views;
}

function resolveTokens(msg: string, md: MarkdownProps['md'], isTranslated = false): Root {
	try {
		if (md && !isTranslated && isDrawable(md)) return md as readonly Block[];
		return parseMessage(msg);
	} catch (error) {
		log(error);
		return [];
	}
}
