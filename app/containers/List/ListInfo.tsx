/*
 * Draws a short explanatory text in the theme's hint colour, translated unless the caller says
 * otherwise.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import i18n, { type MessageKey } from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { PADDING_HORIZONTAL } from './sizes';

/**
 * A message key may leave `translateInfo` out. Any other string has to come with an explicit
 * choice, so the compiler stops a ready text from being looked up by accident.
 */
type ListInfoProps = { info: MessageKey; translateInfo?: true } | { info: string; translateInfo: boolean };

/** A hint under a section. */
export const ListInfo = memo(({ info, translateInfo = true }: ListInfoProps) => {
	const { colors } = useTheme();
	return (
		<View style={styles.container}>
			<Text style={[styles.text, { color: colors.fontHint }]}>
				{translateInfo ? i18n.t(info, { defaultValue: info }) : info}
			</Text>
		</View>
	);
});
ListInfo.displayName = 'List.Info';

const styles = StyleSheet.create({
	container: { paddingTop: 8, paddingHorizontal: PADDING_HORIZONTAL },
	text: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20 }
});
