import { StyleSheet, Text, View } from 'react-native';
import i18n, { type MessageKey } from '@/i18n';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

const TOP = 17;
const BOTTOM = 10;
const LINE_HEIGHT = 24;

/** The list places its rows without measuring them, so it has to know this. */
export const useSectionHeaderHeight = () => TOP + BOTTOM + LINE_HEIGHT * useResponsiveLayout().fontScale;

/** Names the group of rooms below it. */
export function SectionHeader({ header }: { header: MessageKey }) {
	const { colors } = useTheme();
	return (
		<View style={[styles.container, { height: useSectionHeaderHeight(), backgroundColor: colors.surfaceRoom }]}>
			<Text numberOfLines={1} style={[styles.text, { color: colors.fontHint }]}>
				{i18n.t(header)}
			</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	container: { paddingTop: TOP, paddingHorizontal: 12 },
	text: { ...sharedStyles.textBold, fontSize: 16, letterSpacing: 0.27, lineHeight: LINE_HEIGHT }
});
