/*
 * Draws a block of emojis in the big size; none is told its index, so none puts a blank before
 * itself.
 */
import { View } from 'react-native';
import type { Emoji as EmojiNode } from '@/lib/messageParser/nodes';
import { placed } from '../nodes';
import styles from '../styles';
import { Emoji } from './Emoji';

export function BigEmoji({ value }: { value?: readonly EmojiNode[] }) {
	return (
		<View style={styles.bigEmoji}>
			{placed(value).map(({ key, node }) => (
				<Emoji key={key} block={node} isBigEmoji />
			))}
		</View>
	);
}
