/*
 * Draws a translated "OR" between two thin lines, which share the width left over by the text.
 */
import { StyleSheet, Text, View } from 'react-native';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** A rule between two things of which the user needs only one. */
export function OrSeparator() {
	const { colors } = useTheme();
	// One element can be placed twice, as React makes a separate view for each place.
	const line = <View style={[styles.line, { backgroundColor: colors.strokeLight }]} />;
	// `accessible` joins the row into one element for screen readers.
	return (
		<View accessible style={styles.row}>
			{line}
			<Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>{i18n.t('OR')}</Text>
			{line}
		</View>
	);
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', marginVertical: 24 },
	line: { flex: 1, height: 1 },
	text: { ...sharedStyles.textMedium, fontSize: 16, marginHorizontal: 12 }
});
