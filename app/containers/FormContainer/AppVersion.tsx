/*
 * Shows the version of the app at the foot of a form. The number has a nested Text of its own, so
 * that it alone is semibold while it takes colour and size from the text around it.
 */
import { StyleSheet, Text, View } from 'react-native';
import i18n from '@/i18n';
import { getReadableVersion } from '@/platform/device';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export function AppVersion() {
	const { colors } = useTheme();
	return (
		<View style={styles.foot}>
			<Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>
				{i18n.t('Version_no', { version: '' })}
				<Text style={styles.version}>{getReadableVersion}</Text>
			</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	foot: { alignItems: 'center', justifyContent: 'flex-end' },
	text: { ...sharedStyles.textRegular, fontSize: 13 },
	version: { ...sharedStyles.textSemibold }
});
