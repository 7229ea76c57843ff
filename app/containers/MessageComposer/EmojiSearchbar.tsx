/*
 * Draws a row of emojis above a search field. The row shows the frequently used ones until
 * something is searched for, and then what was found. A pressed emoji goes to the composer through
 * MessageInnerContext and is then noted as used. The back button and Escape in the field share one
 * way out, which closes the search and asks the composer to take the focus.
 */
import { useContext } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { EmojiSearch } from '@/containers/EmojiPicker/EmojiSearch';
import { PressableEmoji } from '@/containers/EmojiPicker/PressableEmoji';
import { EMOJI_BUTTON_SIZE } from '@/containers/EmojiPicker/sizes';
import { useEmojiSearch } from '@/containers/EmojiPicker/useEmojiSearch';
import { useFrequentlyUsedEmoji } from '@/containers/EmojiPicker/useFrequentlyUsedEmoji';
import i18n from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import { movesByArrowKeys } from '@/platform/input/arrowKeys';
import { keepsFocus } from '@/platform/input/keepFocus';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { type EmojiValue, emojiKey } from '@/services/emojis/emojiValue';
import { addFrequentlyUsed } from '@/services/emojis/frequentlyUsed';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useEmojiKeyboardControls } from './EmojiKeyboard';
import { MessageInnerContext } from './MessageInnerContext';

/** Stands in the toolbar's place while the user looks for an emoji to write. */
export function EmojiSearchbar() {
	const { colors } = useTheme();
	const { closeEmojiSearchbar } = useEmojiKeyboardControls();
	const { onEmojiSelected } = useContext(MessageInnerContext);
	// `loaded` holds back the notice of no results: before that an empty row may only mean that
	// the frequently used emojis are still being read.
	const { frequentlyUsed, loaded } = useFrequentlyUsedEmoji();
	const { searchText, found, search } = useEmojiSearch();
	// An empty search text counts as no search, so clearing the field brings the frequently used
	// ones back.
	const emojis = searchText ? found : frequentlyUsed;

	function pick(emoji: EmojiValue): void {
		onEmojiSelected(emoji);
		// Not waited for: the emoji has already been handed to the composer, whatever becomes of
		// this note.
		void addFrequentlyUsed(emoji);
	}

	// The list has to handle taps while the soft keyboard is up. With the default of
	// keyboardShouldPersistTaps the first tap would only close the keyboard and pick nothing.
	return (
		<View style={{ backgroundColor: colors.surfaceLight }}>
			<View style={styles.emojis} {...keepsFocus} {...movesByArrowKeys(1)}>
				<FlatList
					horizontal
					showsHorizontalScrollIndicator={false}
					keyboardShouldPersistTaps='always'
					data={emojis}
					keyExtractor={emojiKey}
					renderItem={({ item, index }) => <PressableEmoji emoji={item} onPress={pick} isWayIn={index === 0} />}
				/>
				{emojis.length === 0 && loaded && (
					<View style={styles.empty} testID='no-results-found'>
						<Text style={[styles.emptyText, { color: colors.fontHint }]}>{i18n.t('No_results_found')}</Text>
					</View>
				)}
			</View>
			<View style={styles.search}>
				<Pressable
					onPress={closeEmojiSearchbar}
					hitSlop={4}
					accessibilityRole='button'
					accessibilityLabel={i18n.t('Back')}
					testID='openback-emoji-keyboard'
					style={({ pressed }) => [styles.back, pressed && styles.pressed]}
				>
					<CustomIcon name='chevron-left' size={24} style={isLayoutRTL() && styles.mirrored} />
				</Pressable>
				<View style={styles.field}>
					<EmojiSearch onChangeText={search} onEscape={closeEmojiSearchbar} />
				</View>
			</View>
		</View>
	);
}

/**
 * The notice lies over the row and lets touches through, so it changes neither the row's height
 * nor what can be pressed. `mirrored` turns the left chevron to the right for layouts that run
 * from right to left.
 */
const styles = StyleSheet.create({
	emojis: { height: EMOJI_BUTTON_SIZE },
	empty: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
	emptyText: { ...sharedStyles.textRegular, fontSize: 16 },
	search: { flexDirection: 'row', alignItems: 'center', paddingVertical: 8, gap: 8 },
	back: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center' },
	pressed: { opacity: 0.7 },
	mirrored: { transform: [{ scaleX: -1 }] },
	field: { flex: 1 }
});
