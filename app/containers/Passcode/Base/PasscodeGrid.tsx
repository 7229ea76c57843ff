import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** On a phone on its side the keys need the room. */
const HEIGHT_WITH_ICON = 400;

interface PasscodeGridProps {
	title: string;
	subtitle?: string;
	/** Set where the subtitle changes so often that a screen reader would never stop. */
	hasQuietSubtitle?: boolean;
	background?: 'surfaceNeutral' | 'strokeExtraLight';
	children?: ReactNode;
}

/** The column that every passcode screen is: the lock, what is asked for, and the screen's own rows below. */
export function PasscodeGrid({
	title,
	subtitle,
	hasQuietSubtitle = false,
	background = 'surfaceNeutral',
	children
}: PasscodeGridProps) {
	const { colors } = useTheme();
	const { height } = useResponsiveLayout();
	return (
		<ScrollView
			keyboardShouldPersistTaps='always'
			style={[styles.whole, { backgroundColor: colors[background] }]}
			contentContainerStyle={styles.grid}
		>
			{height >= HEIGHT_WITH_ICON && (
				<View style={styles.icon}>
					<CustomIcon name='auth' size={40} color={colors.fontSecondaryInfo} />
				</View>
			)}
			<Text
				accessibilityRole='header'
				accessibilityLiveRegion='polite'
				style={[sharedStyles.textRegular, styles.title, { color: colors.fontTitlesLabels }]}
			>
				{title}
			</Text>
			{subtitle ? (
				<View style={styles.subtitleRow}>
					<Text
						accessibilityLiveRegion={hasQuietSubtitle ? 'none' : 'polite'}
						style={[sharedStyles.textMedium, styles.subtitle, { color: colors.fontDanger }]}
					>
						{subtitle}
					</Text>
				</View>
			) : null}
			{children}
		</ScrollView>
	);
}

const styles = StyleSheet.create({
	whole: { flex: 1 },
	grid: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
	icon: { marginVertical: 16 },
	title: { fontSize: 22, textAlign: 'center', paddingHorizontal: 16 },
	subtitleRow: { minHeight: 32, justifyContent: 'center', paddingHorizontal: 16 },
	subtitle: { fontSize: 16, textAlign: 'center' }
});
