/*
 * Shows the messages of the room's current quote action as a horizontal strip of cards, and
 * nothing for other actions. The strip knows only message ids; each card looks its message up by
 * itself and reads the rest from the room context. The list of ids belongs to the room: a card
 * goes only when the room takes its id out, which the card asks for through
 * `onRemoveQuoteMessage`, either by its button or by itself once its message is gone.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { MarkdownPreview } from '@/containers/markdown/MarkdownPreview';
import { dateLib } from '@/i18n/dateLib';
import { scrollRowToEnd } from '@/platform/lists/scrollRow';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { useSetting } from '@/store/useSetting';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { spokenTextOf } from '@/ui-kit/pieces';
import { useMessageAction } from '../room/messageActionStore';
import { useRoomContext } from '../room/RoomContext';
import { BaseButton } from './BaseButton';
import { useEmojiKeyboard } from './EmojiKeyboard';
import { useMessage } from './useMessage';

/** A card that has just been added isn't laid out yet. */
const SCROLL_DELAY = 100;

/** Of the composer. */
const PADDING = 16;

/** On a phone on its side the quotes would push the end of the emoji picker out of the window. */
const LOW_WINDOW = 480;

/** The messages that the reply being written will quote. */
export function Quotes() {
	const action = useMessageAction();
	const { height } = useResponsiveLayout();
	const { showEmojiKeyboard } = useEmojiKeyboard();
	// The height counts only while the emoji keyboard is open: a window 480 high then has no
	// strip, one of 481 has it.
	const hasRoom = !showEmojiKeyboard || height > LOW_WINDOW;
	return action?.kind === 'quote' && hasRoom ? <Strip messageIds={action.messageIds} /> : null;
}

/**
 * Mounted only while quotes show, so `lengthBefore` starts at the first number of cards and the
 * strip doesn't scroll for those.
 */
function Strip({ messageIds }: { messageIds: readonly string[] }) {
	const list = useRef<ScrollView>(null);
	const { length } = messageIds;
	const lengthBefore = useRef(length);
	useEffect(() => {
		const hasGrown = length > lengthBefore.current;
		// Stored before the early return, so that shrinking counts too: after going from 3 cards
		// to 2, a new third card is growth again and gets scrolled to.
		lengthBefore.current = length;
		if (!hasGrown) return;
		const timer = setTimeout(() => scrollRowToEnd(list.current), SCROLL_DELAY);
		// Another change of the number, or the strip going away, within the delay cancels the
		// scroll that is due.
		return () => clearTimeout(timer);
	}, [length]);
	return (
		<ScrollView
			ref={list}
			horizontal
			showsHorizontalScrollIndicator={false}
			keyboardShouldPersistTaps='always'
			style={styles.strip}
			contentContainerStyle={styles.cards}
		>
			{messageIds.map(id => (
				<Quote key={id} messageId={id} />
			))}
		</ScrollView>
	);
}

export function Quote({ messageId }: { messageId: string }) {
	const { colors } = useTheme();
	const { width, fontScale } = useResponsiveLayout();
	const { tmid, onRemoveQuoteMessage } = useRoomContext();
	const usesRealNames = useSetting('UI_Use_Real_Name');
	const message = useMessage(messageId, tmid);
	// Only `null` counts as gone. While the message is `undefined` the card draws nothing either,
	// but the quote stays.
	const isGone = message === null;
	// As an effect event it calls the latest callback with the latest id, while the effect depends
	// on `isGone` alone and so doesn't ask again at every render.
	const remove = useEffectEvent(() => onRemoveQuoteMessage?.(messageId));
	// Nobody can see or remove a quote without a card, and it would keep the user from editing and reacting.
	useEffect(() => {
		if (isGone) remove();
	}, [isGone]);
	if (!message) return null;
	const { u, ts, msg, blocks } = message;
	// The card's width of 320 gives way in a narrow window: at a width of 340, `maxWidth` is 340 -
	// 2 * 16 = 308. The minimum height follows the font size, so a scale of 1.5 makes it 96.
	return (
		<View
			style={[
				styles.card,
				{ maxWidth: width - 2 * PADDING, minHeight: 64 * fontScale },
				{ borderColor: colors.strokeLight, borderStartColor: colors.strokeMedium, backgroundColor: colors.surfaceTint }
			]}
			testID={`composer-quote-${messageId}`}
		>
			<View style={styles.header}>
				<Text numberOfLines={1} style={[styles.author, { color: colors.fontTitlesLabels }]}>
					{(usesRealNames && u?.name) || u?.username}
				</Text>
				<Text style={[styles.time, { color: colors.fontSecondaryInfo }]}>{ts && dateLib(ts).format('LT')}</Text>
				<View style={styles.remove}>
					<BaseButton
						icon='close'
						accessibilityLabel='Remove_quote_message'
						onPress={() => onRemoveQuoteMessage?.(messageId)}
						testID={`composer-quote-remove-${messageId}`}
					/>
				</View>
			</View>
			<MarkdownPreview msg={msg || spokenTextOf(blocks ?? [])} />
		</View>
	);
}

const styles = StyleSheet.create({
	// Cards slide out at the edge of the screen, not at the composer's padding.
	strip: { flexGrow: 0, marginBottom: 12, marginHorizontal: -PADDING },
	cards: { gap: 8, paddingHorizontal: PADDING },
	card: {
		width: 320,
		padding: 8,
		paddingStart: 16,
		borderWidth: hairlineWidth,
		borderStartWidth: 4,
		borderTopEndRadius: 4,
		borderBottomEndRadius: 4
	},
	header: { flexDirection: 'row', alignItems: 'center', gap: 8 },
	author: { ...sharedStyles.textBold, flexShrink: 1, fontSize: 14 },
	time: { ...sharedStyles.textRegular, fontSize: 12 },
	remove: { flex: 1, alignItems: 'flex-end' }
});
