import { useMemo } from 'react';
import { Text } from 'react-native';
import { useBlockAction, useRid } from '@/containers/room/roomStore';
import { messageBlockWithContext, UiKitMessage } from '@/containers/UIKit';
import type { KitAct } from '@/containers/UIKit/KitContext';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';
import { appIdOf } from '@/ui-kit/pieces';
import { useBlocks, useMessageField } from '../messageStore';
import styles from '../styles';
import { useMessageText } from '../useMessageText';
import { Content } from './Content';

/** What one of the workspace's apps has laid out, or what there is in its place when none of it can be shown. */
export function Blocks() {
	const { blocks, id } = useBlocks();
	const rid = useRid() ?? '';
	const blockAction = useBlockAction();

	const surface = useMemo(() => {
		if (!blocks || !UiKitMessage(blocks).length) return null;
		const appId = appIdOf(blocks);
		const action = async ({ actionId = '', blockId = '', value, isPress }: KitAct) => {
			// A choice that nobody hears of isn't shown as taken.
			if (!blockAction) throw new Error("This list of messages doesn't reach their apps");
			return blockAction({ actionId, appId, value, blockId, rid, mid: id, isPress });
		};
		return messageBlockWithContext({ action, appId, rid })({ blocks });
	}, [blocks, id, rid, blockAction]);
	return surface ?? <WithoutBlocks />;
}

function WithoutBlocks() {
	const { colors } = useTheme();
	const { messageText } = useMessageText();
	const isCall = useMessageField(({ t }) => t === 'videoconf');
	if (messageText) return <Content />;
	return (
		<Text style={[styles.textInfo, { color: colors.fontSecondaryInfo }]}>
			{i18n.t(isCall ? 'Call_started' : 'Unsupported_format')}
		</Text>
	);
}
