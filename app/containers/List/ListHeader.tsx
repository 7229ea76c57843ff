/*
 * Draws the heading above a group of rows, in the theme's hint colour and with the header role, so
 * that screen readers announce it as a heading.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { PADDING_HORIZONTAL } from './sizes';
import type { TranslatedTitle } from './translated';

type ListHeaderProps = TranslatedTitle & { numberOfLines?: number };

/**
 * The title doubles as the default of its own lookup, so a text without a translation appears as
 * it was given.
 */
export const ListHeader = memo(({ title, translateTitle = true, numberOfLines }: ListHeaderProps) => {
	const { colors } = useTheme();
	return (
		<View style={styles.container}>
			<Text accessibilityRole='header' numberOfLines={numberOfLines} style={[styles.title, { color: colors.fontHint }]}>
				{translateTitle ? i18n.t(title, { defaultValue: title }) : title}
			</Text>
		</View>
	);
});
ListHeader.displayName = 'List.Header';

const styles = StyleSheet.create({
	container: { paddingVertical: 8, paddingHorizontal: PADDING_HORIZONTAL },
	title: { ...sharedStyles.textRegular, fontSize: 16 }
});
