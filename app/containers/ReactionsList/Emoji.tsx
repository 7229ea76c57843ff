import { type ImageStyle, type StyleProp, Text, type TextStyle } from 'react-native';
import { CustomEmojiImage } from '@/containers/CustomEmoji/CustomEmojiImage';
import { useCustomEmoji } from '@/containers/CustomEmoji/useCustomEmoji';
import { useEmojiCharacters } from '@/helpers/useShortnameToUnicode';

interface EmojiProps {
	/** With its colons, as reactions have it. */
	content: string;
	standardEmojiStyle?: StyleProp<TextStyle>;
	customEmojiStyle?: StyleProp<ImageStyle>;
}

export function Emoji({ content, standardEmojiStyle, customEmojiStyle }: EmojiProps) {
	const name = content.replace(/^:|:$/g, '');
	const custom = useCustomEmoji()(name);
	if (custom) return <CustomEmojiImage key={content} emoji={custom} style={customEmojiStyle} />;
	return <Characters name={name} style={standardEmojiStyle} />;
}

const Characters = ({ name, style }: { name: string; style?: StyleProp<TextStyle> }) => (
	<Text style={style}>{useEmojiCharacters(name)}</Text>
);
