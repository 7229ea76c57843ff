import type { StyleProp, TextStyle } from 'react-native';
import { Markdown } from '@/containers/markdown';
import { useMessageUser } from '@/containers/room/roomStore';

/** A text in a card; it mentions people as the message itself does. */
export function CardText({ text, style }: { text?: string; style?: StyleProp<TextStyle> }) {
	const user = useMessageUser();
	return text ? <Markdown msg={text} username={user?.username} textStyle={style} /> : null;
}
