/*
 * Shows a row of round buttons, one for each frequently used emoji that fits and a last one that
 * leads to the full choice. The width of the window decides how many fit; the list comes from a
 * hook and may not be loaded at first. A press goes to the caller together with the message, and a
 * chosen emoji is also counted as used.
 */
import { StyleSheet, View } from 'react-native';
import { CustomEmojiImage } from '@/containers/CustomEmoji/CustomEmojiImage';
import { CustomIcon } from '@/containers/CustomIcon';
import { EmojiText } from '@/containers/EmojiPicker/Emoji';
import { useFrequentlyUsedEmoji } from '@/containers/EmojiPicker/useFrequentlyUsedEmoji';
import i18n from '@/i18n';
import { Pressable, type PressableProps } from '@/platform/elements/Pressable';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { type EmojiValue, emojiKey, getEmojiContent } from '@/services/emojis/emojiValue';
import { addFrequentlyUsed } from '@/services/emojis/frequentlyUsed';
import { MAX_ACTION_SHEET_WIDTH } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';

export const HEADER_HEIGHT = 54;
const ITEM_SIZE = 36;
const ITEM_MARGIN = 8;
/**
 * A margin on both sides: 36 + 2 * 8 = 52.
 */
const ITEM_WIDTH = ITEM_SIZE + 2 * ITEM_MARGIN;

interface QuickReactionHeaderProps<Message> {
	/** Without an emoji the user wants to choose among all. */
	handleReaction: (emoji: EmojiValue | null, message: Message) => void;
	/**
	 * Only handed back to handleReaction; the header itself doesn't look into it, so its type is
	 * left to the caller.
	 */
	message: Message;
	isMasterDetail: boolean;
}

/** On top of a message's menu: the emoji that the user takes most, as many as there is room for. */
export function QuickReactionHeader<Message>({
	handleReaction,
	message,
	isMasterDetail
}: QuickReactionHeaderProps<Message>) {
	const { width } = useWindowMetrics();
	const { frequentlyUsed, loaded } = useFrequentlyUsedEmoji();
	// Beside a list the sheet gets half of the window, and in no case more than its greatest
	// width. A window of 390 leaves 390 - 16 = 374; then 374 / 52 - 1 is about 6.2, so six emoji
	// are shown. In a very narrow window the count stops at zero and only the button stays.
	const available = Math.min(isMasterDetail ? width / 2 : width, MAX_ACTION_SHEET_WIDTH) - 2 * ITEM_MARGIN;
	// One place is for the button that leads to all others.
	const count = Math.max(0, Math.trunc(available / ITEM_WIDTH - 1));
	// An empty header of the same height, so the menu below doesn't move when the emoji arrive.
	if (!loaded) return <View style={styles.header} />;

	// The reaction goes first and doesn't wait for the emoji to be noted as used.
	function react(emoji: EmojiValue): void {
		handleReaction(emoji, message);
		void addFrequentlyUsed(emoji);
	}

	return (
		<View style={styles.header}>
			{frequentlyUsed.slice(0, count).map(emoji => {
				const emojiName = getEmojiContent(emoji);
				return (
					<HeaderItem
						key={emojiKey(emoji)}
						onPress={() => react(emoji)}
						accessibilityLabel={i18n.t('React_with_emojjname', { emojiName })}
						testID={`message-actions-emoji-${emojiName}`}
					>
						{typeof emoji === 'string' ? (
							<EmojiText name={emoji} size={20} />
						) : (
							<CustomEmojiImage emoji={emoji} style={styles.customEmoji} />
						)}
					</HeaderItem>
				);
			})}
			<HeaderItem
				onPress={() => handleReaction(null, message)}
				accessibilityLabel={i18n.t('Select_emoji_reaction')}
				testID='add-reaction'
			>
				<CustomIcon name='reaction-add' size={24} />
			</HeaderItem>
		</View>
	);
}

function HeaderItem(props: PressableProps) {
	const { colors } = useTheme();
	return (
		<Pressable
			accessibilityRole='button'
			android_ripple={{ color: colors.surfaceNeutral }}
			style={({ pressed }) => [styles.item, { backgroundColor: pressed ? colors.surfaceNeutral : colors.surfaceHover }]}
			{...props}
		/>
	);
}

const styles = StyleSheet.create({
	header: { height: HEADER_HEIGHT, flexDirection: 'row', alignItems: 'center', paddingHorizontal: ITEM_MARGIN },
	item: {
		width: ITEM_SIZE,
		height: ITEM_SIZE,
		borderRadius: ITEM_SIZE / 2,
		marginHorizontal: ITEM_MARGIN,
		alignItems: 'center',
		justifyContent: 'center'
	},
	customEmoji: { width: 20, height: 20 }
});
