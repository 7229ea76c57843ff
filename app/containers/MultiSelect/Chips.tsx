/*
 * Draws the chosen options as a wrapping row of small buttons, each of which hands its option to
 * `onSelect` when pressed. It holds no state: the chip goes only when the parent passes a shorter
 * `items`. Without `onSelect` the chips are still shown, but disabled.
 */
import { StyleSheet, Text, View } from 'react-native';
import Avatar from '@/containers/Avatar';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import { pressedBySpaceKey } from '@/platform/input/spaceKey';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { idOfOption, type SelectOption } from './option';

interface ChipsProps<Value> {
	items: readonly SelectOption<Value>[];
	/** Takes the option out again. */
	onSelect?: (item: SelectOption<Value>) => void;
}

/** Who has chosen more finds the others in the list of options. */
const MOST_CHIPS = 100;

/** The chosen options, inside the field. */
export function Chips<Value>({ items, onSelect }: ChipsProps<Value>) {
	const { colors } = useTheme();
	// Only the first 100 items become chips, and a text counts the rest: 103 items give 100 chips
	// and a count of 3. Exactly 100 give no such text.
	return (
		<View style={styles.chips}>
			{items.slice(0, MOST_CHIPS).map((item, index) => (
				<Pressable
					// biome-ignore lint/suspicious/noArrayIndexKey: two options may have the same text
					key={`${index} ${item.text}`}
					accessibilityRole='button'
					accessibilityLabel={item.text}
					{...pressedBySpaceKey}
					disabled={!onSelect}
					onPress={() => onSelect?.(item)}
					style={[styles.chip, { backgroundColor: colors.surfaceTint }]}
					testID={`multi-select-chip-${typeof item.value === 'string' ? item.value : idOfOption(item)}`}
				>
					{!!item.imageUrl && <Avatar avatar={item.imageUrl} isStatic size={20} accessible={false} />}
					<Text numberOfLines={1} style={[styles.text, { color: colors.fontTitlesLabels }]}>
						{item.text}
					</Text>
					<CustomIcon name='close' size={16} color={colors.fontSecondaryInfo} />
				</Pressable>
			))}
			{items.length > MOST_CHIPS && (
				<Text style={[styles.text, { color: colors.fontTitlesLabels }]}>
					{i18n.t('and_N_more', { count: items.length - MOST_CHIPS })}
				</Text>
			)}
		</View>
	);
}

/**
 * `maxWidth` on the chip and `flexShrink` on its text belong together: a long text is cut off
 * within one line instead of pushing the closing icon out of the field.
 */
const styles = StyleSheet.create({
	chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingVertical: 8, pointerEvents: 'box-none' },
	chip: {
		flexDirection: 'row',
		alignItems: 'center',
		gap: 4,
		maxWidth: '100%',
		minHeight: 28,
		paddingHorizontal: 8,
		borderRadius: 4
	},
	text: { ...sharedStyles.textMedium, fontSize: 14, flexShrink: 1 }
});
