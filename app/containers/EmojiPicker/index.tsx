import { memo, useCallback, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CustomIcon } from '@/containers/CustomIcon';
import { TabView } from '@/containers/TabView';
import i18n from '@/i18n';
import { useLanguage } from '@/i18n/useLanguage';
import { keepsFocus } from '@/platform/input/keepFocus';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import { addFrequentlyUsed } from '@/services/emojis/frequentlyUsed';
import { categories } from './categories';
import { EmojiCategory } from './EmojiCategory';
import { Footer } from './Footer';

export type EmojiEvent = 'emojiPressed' | 'backspacePressed' | 'searchPressed';

interface EmojiPickerProps {
	onItemClicked: (event: EmojiEvent, emoji?: EmojiValue) => void;
	/** It stands in the place of the soft keyboard, and needs some of its keys. */
	isEmojiKeyboard?: boolean;
	/** Shows what has been found in place of the pages. */
	searching?: boolean;
	searchedEmojis?: readonly EmojiValue[];
	bottomSheet?: boolean;
}

/** The width of the picker that was open last, with which the next one can begin at once. */
let lastWidth = 0;

/** All emoji, a page for each kind. */
export const EmojiPicker = memo(function EmojiPicker({
	onItemClicked,
	isEmojiKeyboard = false,
	searching = false,
	searchedEmojis = NONE,
	bottomSheet = false
}: EmojiPickerProps) {
	const { bottom } = useSafeAreaInsets();
	useLanguage();
	const [parentWidth, setParentWidth] = useState(lastWidth);
	const latest = useRef(onItemClicked);
	useLayoutEffect(() => {
		latest.current = onItemClicked;
	});
	// The same for the picker's life: no cell is drawn again because of it.
	const pick = useCallback((emoji: EmojiValue) => {
		latest.current('emojiPressed', emoji);
		void addFrequentlyUsed(emoji);
	}, []);
	const grid = { parentWidth, onEmojiSelected: pick, bottomSheet };

	return (
		<View
			{...keepsFocus}
			style={[styles.picker, { marginBottom: bottom }]}
			onLayout={({ nativeEvent }) => {
				const { width } = nativeEvent.layout;
				if (!width) return;
				lastWidth = width;
				setParentWidth(width);
			}}
		>
			{searching ? (
				<EmojiCategory emojis={searchedEmojis} {...grid} />
			) : (
				<TabView
					routes={categories}
					renderTabItem={({ icon, label }, color) => (
						<View
							accessibilityRole='image'
							accessibilityLabel={i18n.t(label)}
							style={styles.tab}
							testID={`emoji-picker-tab-${icon}`}
						>
							<CustomIcon name={icon} size={24} color={color} />
						</View>
					)}
					renderScene={({ route }) => <EmojiCategory category={route.key} {...grid} />}
				/>
			)}
			{isEmojiKeyboard && (
				<Footer
					onSearchPressed={() => onItemClicked('searchPressed')}
					onBackspacePressed={() => onItemClicked('backspacePressed')}
				/>
			)}
		</View>
	);
});

const NONE: readonly EmojiValue[] = [];

const styles = StyleSheet.create({ picker: { flex: 1 }, tab: { paddingVertical: 8 } });
