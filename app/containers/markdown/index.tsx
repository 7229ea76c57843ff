import { useMemo } from 'react';
import { View } from 'react-native';
import log from '@/lib/log';
import { isDrawable } from '@/lib/messageParser/isDrawable';
import type { Block, Root } from '@/lib/messageParser/nodes';
import { MarkdownBlockView } from './components/MarkdownBlockView';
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
	const blocks = msg ? placed(resolveTokens(msg, md, isTranslated)) : [];
	if (!blocks.length) return null;
	return (
		<View style={styles.blocks}>
			<MarkdownContext.Provider value={context}>
				{blocks.map(({ key, node }) => (
					<MarkdownBlockView key={key} block={node} />
				))}
			</MarkdownContext.Provider>
		</View>
	);
}

export default Markdown;

function resolveTokens(msg: string, md: MarkdownProps['md'], isTranslated = false): Root {
	try {
		if (md && !isTranslated && isDrawable(md)) return md as readonly Block[];
		return parseMessage(String(msg));
	} catch (error) {
		log(error);
		return [];
	}
}
