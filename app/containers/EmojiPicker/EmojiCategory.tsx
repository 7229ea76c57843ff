/*
 * Draws one page of emoji as a scrolling grid, whose content is either a list handed in or the
 * emoji of a category. Each kind of category has its own small component, because each gets its
 * emoji in another way: by a hook, from the store, or from a list that may have to be loaded
 * first. All of them end in the same grid, which works out its columns from the measured width.
 */
import { memo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { type EmojiList, getEmojis, loadEmojis } from '@/lib/emoji/emojis';
import { useAnswer } from '@/lib/react/useAnswer';
import { movesByArrowKeys } from '@/platform/input/arrowKeys';
import { type EmojiValue, emojiKey } from '@/services/emojis/emojiValue';
import { store } from '@/store/holder';
import type { CustomEmojisState } from '@/store/reducers/customEmojis';
import type { EmojiCategoryName } from './categories';
import { PressableEmoji } from './PressableEmoji';
import { EMOJI_BUTTON_SIZE } from './sizes';
import { useFrequentlyUsedEmoji } from './useFrequentlyUsedEmoji';

interface EmojiCategoryProps {
	/** Zero until it is known. */
	parentWidth: number;
	category?: EmojiCategoryName;
	/** Shown in place of a category. */
	emojis?: readonly EmojiValue[];
	onEmojiSelected: (emoji: EmojiValue) => void;
	bottomSheet?: boolean;
}

/** One page of the picker. */
export const EmojiCategory = memo(({ category, emojis, ...grid }: EmojiCategoryProps) => {
	// A given list goes before a category even when it is empty, since an empty array is truthy: a
	// search that found nothing gives an empty grid.
	if (emojis) return <Grid emojis={emojis} {...grid} />;
	if (category === 'frequentlyUsed') return <FrequentlyUsed {...grid} />;
	if (category === 'custom') return <Custom {...grid} />;
	return category ? <Standard category={category} {...grid} /> : null;
});
EmojiCategory.displayName = 'EmojiCategory';

type GridProps = Pick<EmojiCategoryProps, 'parentWidth' | 'onEmojiSelected' | 'bottomSheet'>;

/** Behind the user's own picks stand the usual ones, until there are enough. */
function FrequentlyUsed(props: GridProps) {
	const { frequentlyUsed, loaded } = useFrequentlyUsedEmoji();
	return loaded && <Grid emojis={frequentlyUsed} {...props} />;
}

function Custom(props: GridProps) {
	// Read once when the page is mounted, not subscribed to: custom emoji that reach the store
	// later don't show up until the page is mounted again.
	const [emojis] = useState(() => customEmojisOf(store.getState().customEmojis));
	return <Grid emojis={emojis} {...props} />;
}

/** An alias stands under another key than its emoji's name. */
const customEmojisOf = (known: CustomEmojisState): EmojiValue[] =>
	Object.entries(known).flatMap(([key, { name, extension }]) => (key === name ? { name, extension } : []));

function Standard({ category, ...props }: GridProps & { category: keyof EmojiList['emojisByCategory'] }) {
	const loaded = useAnswer(() => !getEmojis() && loadEmojis(), []);
	// A list already in memory is used in the first render, and the loaded one counts only while
	// there is none.
	const list = getEmojis() ?? loaded;
	return list ? <Grid emojis={list.emojisByCategory[category]} {...props} /> : null;
}

/** The sheet's lower end may lie under the system's own bar. */
const SHEET_PADDING = EMOJI_BUTTON_SIZE + 24;

function Grid({ emojis, parentWidth, onEmojiSelected, bottomSheet }: GridProps & { emojis: readonly EmojiValue[] }) {
	// A width of 390 gives 8 columns of 44, and the 38 left over become margins of 19 on both
	// sides. Below 44, and so also before the first layout, there is no column and nothing is
	// drawn.
	const columns = Math.floor(parentWidth / EMOJI_BUTTON_SIZE);
	if (!columns) return null;
	return (
		<View style={styles.fill} {...movesByArrowKeys(columns)}>
			<FlatList
				// A list keeps the number of its columns.
				key={`emoji-category-${parentWidth}`}
				data={emojis}
				keyExtractor={emojiKey}
				renderItem={({ item, index }) => (
					<PressableEmoji emoji={item} onPress={onEmojiSelected} isWayIn={index === 0} />
				)}
				numColumns={columns}
				getItemLayout={(_, index) => ({ length: EMOJI_BUTTON_SIZE, offset: EMOJI_BUTTON_SIZE * index, index })}
				initialNumToRender={bottomSheet ? 8 : 5}
				windowSize={5}
				keyboardShouldPersistTaps='always'
				keyboardDismissMode='none'
				nestedScrollEnabled
				contentContainerStyle={[
					{ marginHorizontal: (parentWidth % EMOJI_BUTTON_SIZE) / 2 },
					bottomSheet && styles.inSheet
				]}
			/>
		</View>
	);
}

const styles = StyleSheet.create({ fill: { flex: 1 }, inSheet: { paddingBottom: SHEET_PADDING } });
