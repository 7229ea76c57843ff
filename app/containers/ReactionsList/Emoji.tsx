/*
 * Draws the emoji of a reaction: as an image if a custom emoji has its name, otherwise as text
 * characters.
 */
import { type ImageStyle, type StyleProp, Text, type TextStyle } from 'react-native';
import { CustomEmojiImage } from '@/containers/CustomEmoji/CustomEmojiImage';
import { useCustomEmoji } from '@/containers/CustomEmoji/useCustomEmoji';
import { useEmojiCharacters } from '@/helpers/useShortnameToUnicode';
import { useTheme } from '@/theme/ThemeContext';

interface EmojiProps {
	/** With its colons, as reactions have it. */
	content: string;
	standardEmojiStyle?: StyleProp<TextStyle>;
	customEmojiStyle?: StyleProp<ImageStyle>;
}

export function Emoji({ content, standardEmojiStyle, customEmojiStyle }: EmojiProps) {
	// Takes one colon off each end, so ":tada:" becomes "tada". Without the `g` flag the last one
	// would stay.
	const name = content.replace(/^:|:$/g, '');
	const custom = useCustomEmoji()(name);
	if (custom) return <CustomEmojiImage key={content} emoji={custom} style={customEmojiStyle} />;
	return <Characters name={name} style={standardEmojiStyle} />;
}

/**
 * A component of its own, so that its hook runs without a condition although custom emojis never
 * get here.
 */
function Characters({ name, style }: { name: string; style?: StyleProp<TextStyle> }) {
	const { colors } = useTheme();
	return (
		// A picture, as large as its place. Some fonts draw it as letters do.
		<Text allowFontScaling={false} style={[{ color: colors.fontDefault }, style]}>
			{useEmojiCharacters(name)}
		</Text>
	);
}
