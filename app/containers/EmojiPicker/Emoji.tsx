import { StyleSheet } from 'react-native';
import { CustomEmojiImage } from '@/containers/CustomEmoji/CustomEmojiImage';
import { useEmojiCharacters } from '@/helpers/useShortnameToUnicode';
import { Words } from '@/platform/elements/Words';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import { ink } from '@/theme/ink';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { EMOJI_SIZE } from './sizes';

/** The picture of one emoji. */
export const Emoji = ({ emoji }: { emoji: EmojiValue }) =>
	typeof emoji === 'string' ? (
		<EmojiText name={emoji} size={EMOJI_SIZE} />
	) : (
		<CustomEmojiImage emoji={emoji} style={styles.image} />
	);

/** Of an emoji that everybody has. */
export function EmojiText({ name, size }: { name: string; size: number }) {
	const { colors } = useTheme();
	return (
		// It is a picture, in a cell that stays as it is.
		<Words allowFontScaling={false} style={[styles.text, { fontSize: size }, ink(colors.fontDefault)]}>
			{useEmojiCharacters(name)}
		</Words>
	);
}

const styles = StyleSheet.create({
	text: { ...sharedStyles.textRegular, textAlign: 'center', textAlignVertical: 'center' },
	image: { width: EMOJI_SIZE, height: EMOJI_SIZE }
});
