import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { StyleSheet, Text } from 'react-native';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export function HeaderTitle({ headerTitle }: Pick<NativeStackNavigationOptions, 'headerTitle'>) {
	const { colors } = useTheme();
	if (!headerTitle) return null;
	if (typeof headerTitle === 'function') return headerTitle({ children: '', tintColor: colors.fontTitlesLabels });
	return (
		<Text role='heading' numberOfLines={1} style={[styles.title, { color: colors.fontTitlesLabels }]}>
			{headerTitle}
		</Text>
	);
}

const styles = StyleSheet.create({
	// Some scripts reach out of their line, and a single line is cut off at its box.
	title: { ...sharedStyles.textBold, flex: 1, fontSize: 18, lineHeight: 24, paddingVertical: 10 }
});
