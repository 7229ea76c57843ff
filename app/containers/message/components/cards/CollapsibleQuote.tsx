/*
 * Draws a card whose title stays in sight while a press shows or hides its text and fields.
 * Whether it is folded is the component's own state, and its colours come from the sender's accent
 * if that can be read, else from the theme.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import type { Attachment } from '@/database/models/values';
import { shownFileName } from '@/helpers/fileNames';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import sharedStyles from '@/theme/sharedStyles';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { MessageActionTouchable } from '../MessageActionTouchable';
import { transparentize } from './accent';
import { CardFields } from './CardFields';
import { CardText } from './CardText';

/** A card that is folded away under its title. */
export function CollapsibleQuote({ attachment }: { attachment: Attachment }) {
	// The description isn't drawn here; having one just adds a margin below the card.
	const { title = '', text, fields, description } = attachment;
	// Read at the first render alone: a later change of the attachment neither folds nor unfolds a
	// card on the screen. Without the flag it starts unfolded.
	const [isCollapsed, setCollapsed] = useState(!!attachment.collapsed);
	const frame = useCardColors(attachment.color);
	const { colors } = useTheme();
	return (
		<MessageActionTouchable
			onPress={() => setCollapsed(!isCollapsed)}
			hitSlop={BUTTON_HIT_SLOP}
			aria-expanded={!isCollapsed}
			style={[styles.card, frame, !!description && styles.described]}
			testID={`collapsibleQuoteTouchable-${title}`}
		>
			<View style={styles.content}>
				<Text style={[styles.title, { color: colors.fontSecondaryInfo }]}>
					{beginningOf(shownFileName(title), LONGEST_TITLE)}
				</Text>
				{!isCollapsed && (
					<>
						<CardText text={text} />
						<CardFields
							fields={fields}
							titleStyle={styles.fieldTitle}
							titleTestID='collapsibleQuoteTouchableFieldTitle'
						/>
					</>
				)}
			</View>
			<View style={styles.chevron}>
				<CustomIcon name={isCollapsed ? 'chevron-down' : 'chevron-up'} size={22} color={colors.fontSecondaryInfo} />
			</View>
		</MessageActionTouchable>
	);
}

/** By how much the card's own colour shows less behind the text. */
const FADED = 0.8;

/**
 * Works out the background first, since that also tells whether the accent is a colour at all. An
 * opaque accent has alpha 1, less 0.8 leaves 0.2 behind the text.
 */
function useCardColors(accent: string | undefined) {
	const { colors } = useTheme();
	const background = accent && transparentize(FADED, accent);
	// A usable accent paints all four edges at full strength. Otherwise the start edge, which is
	// twice as wide, gets a theme colour of its own.
	const [edge, start] = background ? [accent, accent] : [colors.strokeExtraLight, colors.strokeLight];
	return {
		backgroundColor: background || colors.surfaceTint,
		borderTopColor: edge,
		borderEndColor: edge,
		borderBottomColor: edge,
		borderStartColor: start
	};
}

/**
 * The chevron takes 20 and two margins of 8, so 36, which fits the least height of 40 with its
 * borders. Aligned to the start, it stays put when the card unfolds.
 */
const styles = StyleSheet.create({
	card: {
		flexDirection: 'row',
		alignItems: 'center',
		minHeight: 40,
		borderWidth: 1,
		borderStartWidth: 2,
		borderRadius: 4
	},
	described: { marginBottom: 4 },
	content: { flex: 1, gap: 4, paddingVertical: 4, paddingHorizontal: 8 },
	title: { ...sharedStyles.textMedium, fontSize: 16 },
	fieldTitle: { ...sharedStyles.textBold, fontSize: 15 },
	chevron: { width: 20, height: 20, alignItems: 'center', justifyContent: 'center', alignSelf: 'flex-start', margin: 8 }
});
