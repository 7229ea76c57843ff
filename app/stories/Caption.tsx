import { StyleSheet, Text } from 'react-native';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Says what stands below it, where a story shows several things. */
export function Caption({ text }: { text: string }) {
	const { colors } = useTheme();
	return <Text style={[styles.text, { color: colors.fontDefault }]}>{text}</Text>;
}

const styles = StyleSheet.create({ text: { ...sharedStyles.textRegular, fontSize: 13, opacity: 0.6 } });
