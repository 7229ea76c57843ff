import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { CancelEdit, MicOrSendButton } from './buttons';
import { useFocused } from './composerStore';
import { MIN_HEIGHT } from './constants';
import { useEmojiKeyboard } from './EmojiKeyboard';
import { MessageInnerContext } from './MessageInnerContext';

/** The buttons beside the input. Once the composer has the focus the toolbar below takes their place. */
export function Right() {
	const focused = useFocused();
	const { showEmojiKeyboard, showEmojiSearchbar } = useEmojiKeyboard();
	const { takeFocus } = useContext(MessageInnerContext);
	if (focused || showEmojiKeyboard || showEmojiSearchbar) return null;
	return (
		// A button that a keyboard reaches goes away with that, so the input takes the focus over.
		<View style={styles.group} onFocus={takeFocus}>
			<CancelEdit />
			<MicOrSendButton />
		</View>
	);
}

const styles = StyleSheet.create({
	group: { flexDirection: 'row', alignItems: 'center', height: MIN_HEIGHT, marginStart: 12 }
});
