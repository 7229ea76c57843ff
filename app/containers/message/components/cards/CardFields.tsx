/*
 * Draws the fields of a card as titles with values, one below the other or wrapped into rows.
 * Values go through `CardText`, so they may hold Markdown, and one without a value shows its title
 * alone.
 */
import { type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import type { Attachment } from '@/database/models/values';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import { useTheme } from '@/theme/ThemeContext';
import { CardText } from './CardText';
import { MOST_FIELDS } from './limits';

interface CardFieldsProps {
	fields: Attachment['fields'];
	/** Short ones stand side by side. */
	wraps?: boolean;
	/**
	 * The theme's colour comes after this style and wins over one set here.
	 */
	titleStyle: StyleProp<TextStyle>;
	/**
	 * All titles share it, so a search by it can find several.
	 */
	titleTestID?: string;
}

export function CardFields({ fields, wraps = false, titleStyle, titleTestID }: CardFieldsProps) {
	const { colors } = useTheme();
	if (!fields?.length) return null;
	return (
		<View style={wraps && styles.grid}>
			{fields.slice(0, MOST_FIELDS).map(({ title, value, short }, index) => (
				// biome-ignore lint/suspicious/noArrayIndexKey: titles repeat, and the order never changes.
				<View key={index} style={short ? styles.short : styles.long}>
					<Text style={[titleStyle, { color: colors.fontDefault }]} testID={titleTestID}>
						{beginningOf(title ?? '', LONGEST_TITLE)}
					</Text>
					<CardText text={value} />
				</View>
			))}
		</View>
	);
}

/**
 * Two short fields fill a row when the grid wraps. Without wrapping a short one is still half as
 * wide, but stands alone.
 */
const styles = StyleSheet.create({
	grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 },
	short: { width: '50%', paddingEnd: 8 },
	long: { width: '100%' }
});
