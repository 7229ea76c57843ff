/*
 * Puts a search field above the emoji picker and passes the choice on. A search text switches the
 * picker over to the emojis found, and a selection is reported together with the message it is
 * for, after which the picker closes.
 */
import { StyleSheet, View } from 'react-native';
import { EmojiPicker } from '@/containers/EmojiPicker';
import { EmojiSearch } from '@/containers/EmojiPicker/EmojiSearch';
import { useEmojiSearch } from '@/containers/EmojiPicker/useEmojiSearch';
import { events, logEvent } from '@/lib/log';
import type { EmojiValue } from '@/services/emojis/emojiValue';

interface ReactionPickerProps {
	/**
	 * May be missing, though `onEmojiSelected` needs one, so `select` checks for it.
	 */
	messageId?: string;
	onEmojiSelected: (emoji: EmojiValue, messageId: string) => void;
	reactionClose: () => void;
}

/** In a sheet: the emoji with which to react to one message. */
export function ReactionPicker({ messageId, onEmojiSelected, reactionClose }: ReactionPickerProps) {
	const { searchText, found, search } = useEmojiSearch(() => logEvent(events.REACTION_PICKER_SEARCH_EMOJIS));

	function select(emoji?: EmojiValue): void {
		logEvent(events.REACTION_PICKER_EMOJI_SELECTED);
		// Without a message or an emoji nothing is reported, but the selection is still logged and
		// the picker closes.
		if (messageId && emoji) onEmojiSelected(emoji, messageId);
		reactionClose();
	}

	return (
		<View style={styles.picker} testID='reaction-picker'>
			<View style={styles.search}>
				<EmojiSearch onChangeText={search} onEscape={reactionClose} bottomSheet />
			</View>
			<EmojiPicker
				onItemClicked={(_, emoji) => select(emoji)}
				searching={!!searchText}
				searchedEmojis={found}
				bottomSheet
			/>
		</View>
	);
}

const styles = StyleSheet.create({ picker: { flex: 1 }, search: { paddingHorizontal: 16, paddingBottom: 8 } });
