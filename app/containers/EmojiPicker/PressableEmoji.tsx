/*
 * One cell of the emoji grid: a square button around the picture, which hands its own emoji back
 * to the caller when pressed.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { Pressable } from '@/platform/elements/Pressable';
import { type EmojiValue, getEmojiContent } from '@/services/emojis/emojiValue';
import { useTheme } from '@/theme/ThemeContext';
import { Emoji } from './Emoji';
import { EMOJI_BUTTON_SIZE } from './sizes';

interface PressableEmojiProps {
	emoji: EmojiValue;
	onPress: (emoji: EmojiValue) => void;
	/** Where the arrow keys lead from emoji to emoji, the Tab key finds only one of them. */
	isWayIn?: boolean;
}

/**
 * The memo helps only while the caller passes the same emoji and the same onPress; a new function
 * in each render would draw each cell again. Left out, isWayIn is true, so an emoji outside a grid
 * can still be reached by the Tab key.
 */
export const PressableEmoji = memo(({ emoji, onPress, isWayIn = true }: PressableEmojiProps) => {
	const { colors } = useTheme();
	const name = getEmojiContent(emoji);
	return (
		<Pressable
			onPress={() => onPress(emoji)}
			android_ripple={{ color: colors.surfaceNeutral }}
			accessibilityRole='button'
			accessibilityLabel={name}
			tabIndex={isWayIn ? 0 : -1}
			testID={`emoji-${name}`}
			style={({ pressed }) => [styles.cell, pressed && { backgroundColor: colors.surfaceNeutral }]}
		>
			<Emoji emoji={emoji} />
		</Pressable>
	);
});
PressableEmoji.displayName = 'PressableEmoji';

const styles = StyleSheet.create({
	cell: {
		width: EMOJI_BUTTON_SIZE,
		height: EMOJI_BUTTON_SIZE,
		alignItems: 'center',
		justifyContent: 'center',
		borderRadius: 4
	}
});
