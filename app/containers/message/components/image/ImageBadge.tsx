import { StyleSheet, Text, View } from 'react-native';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Tells in a corner of a picture what kind it is. */
export function ImageBadge({ title }: { title: string }) {
	const { colors } = useTheme();
	return (
		<View style={[styles.badge, { backgroundColor: colors.surfaceNeutral }]}>
			<Text style={[styles.title, { color: colors.fontTitlesLabels }]}>{title}</Text>
		</View>
	);
}

const styles = StyleSheet.create({ badge: { padding: 4, borderRadius: 4 }, title: sharedStyles.textBold });
