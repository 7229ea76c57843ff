/*
 * Draws one chip for each reaction of a message and, after them, a chip to add another. The
 * handlers come from the room store and the reactions from the message, so the chips need nothing
 * from their parent but the reaction itself. Both kinds of chip share one style hook, which scales
 * them with the font.
 */
import { memo } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { Emoji } from '@/containers/ReactionsList/Emoji';
import { reactionKey } from '@/containers/ReactionsList/reactionKey';
import {
	useMessageUser,
	useOnReactionLongPress,
	useOnReactionPress,
	useReactionInit
} from '@/containers/room/roomStore';
import type { Reaction as ReactionRecord } from '@/database/models/values';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageItem, useReactions } from '../messageStore';
import styles from '../styles';
import { MessageActionTouchable } from './MessageActionTouchable';

/** What people have reacted with, and a way to react with something else. */
export const Reactions = memo(() => {
	const reactions = useReactions();
	// An empty list leaves out the add button as well, so a message without reactions takes no
	// space for them.
	if (!reactions?.length) return null;
	return (
		<View style={styles.reactionsContainer}>
			{reactions.map((reaction, index) => (
				<Reaction key={reactionKey(reactions, index)} reaction={reaction} />
			))}
			<AddReaction />
		</View>
	);
});
Reactions.displayName = 'Reactions';

function Reaction({ reaction: { emoji, usernames } }: { reaction: ReactionRecord }) {
	const { colors } = useTheme();
	const message = useMessageItem();
	const username = useMessageUser()?.username;
	const onReactionPress = useOnReactionPress();
	const onReactionLongPress = useOnReactionLongPress();
	// While no user is known, no reaction counts as their own: the chip keeps its plain colours
	// and is not announced as selected.
	const isOwn = !!username && usernames.includes(username);
	const count = usernames.length;
	const { fontScale } = useWindowMetrics();
	// Pictures don't grow with the font by themselves. At a scale of 1.5 this gives 28.5, which
	// still fits the chip's height of 42.
	const pictureSize = 19 * fontScale;
	// A press passes on the emoji and the message id, a long press the whole message. The room may
	// lack either handler, and the press then does nothing.
	return (
		<MessageActionTouchable
			onPress={() => onReactionPress?.(emoji, message.id)}
			onLongPress={() => onReactionLongPress?.(message)}
			accessibilityLabel={joinTexts('details', emoji, count)}
			accessibilityState={{ selected: isOwn }}
			hitSlop={BUTTON_HIT_SLOP}
			android_ripple={{ color: colors.strokeLight }}
			testID={`message-reaction-${emoji}`}
			style={useChipStyle(isOwn)}
		>
			<Emoji
				content={emoji}
				standardEmojiStyle={{ fontSize: 13 * fontScale }}
				customEmojiStyle={{ width: pictureSize, height: pictureSize }}
			/>
			<Text style={[styles.reactionCount, { color: colors.fontInfo }]}>{count}</Text>
		</MessageActionTouchable>
	);
}

function AddReaction() {
	const { colors } = useTheme();
	const { id } = useMessageItem();
	const reactionInit = useReactionInit();
	// A hook, so it has to run before the early return below, even if no button is drawn.
	const style = useChipStyle(false);
	if (!reactionInit) return null;
	return (
		<MessageActionTouchable
			onPress={() => reactionInit(id)}
			accessibilityLabel={i18n.t('Add_reaction')}
			hitSlop={BUTTON_HIT_SLOP}
			android_ripple={{ color: colors.strokeLight }}
			testID='message-add-reaction'
			style={style}
		>
			<CustomIcon name='reaction-add' size={20} color={colors.fontInfo} />
		</MessageActionTouchable>
	);
}

const HEIGHT = 28;

/**
 * Used by both kinds of chip; the add button passes false, as it can't be selected. The height
 * follows the font: 28 at a scale of 1, 42 at 1.5.
 */
function useChipStyle(isSelected: boolean): StyleProp<ViewStyle> {
	const { colors } = useTheme();
	const { fontScale } = useWindowMetrics();
	return [
		styles.reactionContainer,
		{ height: HEIGHT * fontScale },
		isSelected
			? { backgroundColor: colors.surfaceNeutral, borderColor: colors.badgeBackgroundLevel2 }
			: { backgroundColor: colors.surfaceRoom, borderColor: colors.strokeLight }
	];
}
