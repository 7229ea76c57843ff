import { StyleSheet, Text } from 'react-native';
import { CustomEmojiImage } from '@/containers/CustomEmoji/CustomEmojiImage';
import { useShortnameToUnicode } from '@/helpers/useShortnameToUnicode';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import sharedStyles from '@/theme/sharedStyles';

/** Of the picture; a cell around it is larger. */
export const EMOJI_SIZE = 28;

/** One emoji that can be picked. */
export function Emoji({ emoji }: { emoji: EmojiValue }) {
	const { formatShortnameToUnicode } = useShortnameToUnicode(true);
	if (typeof emoji !== 'string') return <CustomEmojiImage key={emoji.name} emoji={emoji} style={styles.picture} />;
	return (
		<Text numberOfLines={1} style={styles.sign}>
			{formatShortnameToUnicode(`:${emoji}:`)}
		</Text>
	);
}

const styles = StyleSheet.create({
	sign: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: EMOJI_SIZE },
	picture: { width: EMOJI_SIZE, height: EMOJI_SIZE }
});
