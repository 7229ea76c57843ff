import { StyleSheet, Text } from 'react-native';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Stands in place of a list's rows after a search in vain. */
export function NothingFound() {
	const { colors } = useTheme();
	return (
		<Text role='status' style={[styles.text, { color: colors.fontSecondaryInfo }]}>
			{i18n.t('No_results_found')}
		</Text>
	);
}

const styles = StyleSheet.create({
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16, padding: 24 }
});
