/*
 * Draws a field's label and, if the field is required, the translated word for it in brackets,
 * smaller and in the secondary colour. Screen readers skip it, because FormTextInput puts the same
 * words into the field's own label and they would be heard twice.
 */
import { StyleSheet, Text } from 'react-native';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Stands above a field, which itself speaks it. */
export function FieldLabel({ label, required = false }: { label: string; required?: boolean }) {
	const { colors } = useTheme();
	return (
		<Text aria-hidden style={[styles.label, { color: colors.fontTitlesLabels }]}>
			{label}
			{required && <Text style={[styles.required, { color: colors.fontSecondaryInfo }]}> ({i18n.t('Required')})</Text>}
		</Text>
	);
}

const styles = StyleSheet.create({
	label: { ...sharedStyles.textMedium, fontSize: 16, lineHeight: 22 },
	required: { ...sharedStyles.textMedium, fontSize: 14 }
});
