/*
 * Draws one emoji in the first way that works: as the characters that the node carries, as the
 * picture of a custom emoji, or by turning its shortname into characters. A custom emoji therefore
 * goes before a standard one of the same name, unless the node has characters already.
 */
import { type ImageStyle, type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { CustomEmojiImage } from '@/containers/CustomEmoji/CustomEmojiImage';
import { useCustomEmoji } from '@/containers/CustomEmoji/useCustomEmoji';
import { useConvertAsciiEmoji, useShortnameToUnicode } from '@/helpers/useShortnameToUnicode';
import type { Emoji as EmojiNode } from '@/lib/messageParser/nodes';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { useTheme } from '@/theme/ThemeContext';
import { textOf } from '../nodes';
import styles from '../styles';
import { Plain } from './Plain';

interface EmojiProps {
	block: EmojiNode;
	isBigEmoji?: boolean;
	style?: StyleProp<ViewStyle>;
	/** The emoji's place in its line: from the second on, it sets itself off with a blank. */
	index?: number;
	/** It stands for somebody's picture, in the box that `style` gives; the node then holds the name with its colons. */
	isAvatar?: boolean;
}

export function Emoji({ block, isBigEmoji = false, style, index = 0, isAvatar = false }: EmojiProps) {
	const { colors } = useTheme();
	const { fontScale } = useResponsiveLayout();
	const { formatShortnameToUnicode } = useShortnameToUnicode();
	const isConverting = useConvertAsciiEmoji();
	const findCustomEmoji = useCustomEmoji();
	const color = { color: colors.fontDefault };

	const characters = textOf({ value: block.unicode });
	if (characters) return <Text style={[color, isBigEmoji ? styles.textBig : styles.text]}>{characters}</Text>;

	const written = textOf(block.value);
	const customEmoji = findCustomEmoji(written.replaceAll(':', ''));
	if (customEmoji) {
		// A picture doesn't follow the font scale by itself. At a scale of 1.2, 15 becomes 18 and
		// 30 becomes 36. The `style` laid over it may still set another size.
		const size = (isBigEmoji ? 30 : 15) * fontScale;
		return (
			<View style={{ transform: [{ translateY: isBigEmoji || isAvatar ? 0 : 3 }] }}>
				<CustomEmojiImage
					key={customEmoji.name}
					emoji={customEmoji}
					style={[{ width: size, height: size }, style as StyleProp<ImageStyle>]}
				/>
			</View>
		);
	}

	const shortname = isAvatar ? written : `:${block.shortCode ?? written}:`;
	// If the shortname comes back unchanged, there is no emoji to enlarge, and the name is drawn
	// in the size of the text.
	const shown = formatShortnameToUnicode(shortname);
	// `:)` with the short code `smile` is an emoticon, but `smile` with the same code isn't.
	// Unless the user wants emoticons converted, it stays as the author typed it.
	const isEmoticon = !!block.shortCode && block.shortCode !== written;
	return (
		<Text
			allowFontScaling={!isAvatar}
			style={[
				color,
				isBigEmoji && shown !== shortname ? styles.textBig : styles.text,
				style,
				isAvatar && filling(style)
			]}
		>
			{index > 0 && ' '}
			{isEmoticon && !isConverting ? <Plain value={written} /> : shown}
		</Text>
	);
}

/** Emoji are wider than letters of their size. */
function filling(box: StyleProp<ViewStyle>): TextStyle {
	// A box 36 wide gives letters of 30 in a line of 36. The width must be a number: a percentage
	// would become NaN.
	const size = Number(StyleSheet.flatten(box)?.width);
	return { fontSize: (size * 5) / 6, lineHeight: size, textAlign: 'center', textAlignVertical: 'center' };
}
