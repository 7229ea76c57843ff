/*
 * Draws the text of an attachment and below it a button for each action of the type that it knows.
 * A press hands an answer to the room, opens an address, or does both.
 */
import { StyleSheet, View } from 'react-native';
import { Button } from '@/containers/Button';
import { Markdown } from '@/containers/markdown';
import { useOnAnswerButtonPress } from '@/containers/room/roomStore';
import type { Attachment } from '@/database/models/values';
import { openLink } from '@/helpers/openLink';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import { MOST_BUTTONS } from './limits';

/** Buttons that answer for the user, or lead to a page. */
export function AttachedActions({ attachment: { text, actions } }: { attachment: Attachment }) {
	const onAnswerButtonPress = useOnAnswerButtonPress();
	// Without a list of actions even the text is left out; an empty list still shows it.
	if (!actions) return null;
	return (
		<View style={styles.column}>
			<Markdown msg={text} />
			{actions.slice(0, MOST_BUTTONS).map(({ type, text: title = '', msg, url }, index) => {
				// Skipped after the cut, so other types use up places among the first
				// `MOST_BUTTONS`.
				if (type !== 'button') return null;
				const press = () => {
					// No either-or: with both set, the answer goes out first and then the page
					// opens.
					if (msg) onAnswerButtonPress?.(msg, false);
					if (url) void openLink(url);
				};
				// biome-ignore lint/suspicious/noArrayIndexKey: labels repeat, and the order never changes.
				return <Button key={index} title={beginningOf(title, LONGEST_TITLE)} onPress={press} style={styles.button} />;
			})}
		</View>
	);
}

const styles = StyleSheet.create({ column: { gap: 8 }, button: { marginBottom: 0 } });
