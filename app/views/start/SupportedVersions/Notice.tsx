/*
 * Centres a labelled warning icon above the children it is given. It also exports the text styles
 * for those children, so that the views using it share one look.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** A warning sign, with what it stands for below. */
export function Notice({ children }: { children: ReactNode }) {
	const { colors } = useTheme();
	return (
		<View style={styles.notice}>
			<View accessible accessibilityRole='image' accessibilityLabel={i18n.t('Attention')}>
				<CustomIcon name='warning' size={36} color={colors.fontDanger} />
			</View>
			{children}
		</View>
	);
}

/**
 * Subtitle and body text have the same size and alignment, and differ in the weight each spreads
 * before this.
 */
const text = { ...sharedStyles.textAlignCenter, fontSize: 16, lineHeight: 24 };

export const styles = StyleSheet.create({
	notice: { alignItems: 'center', gap: 16, padding: 24 },
	title: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 20, lineHeight: 28 },
	subtitle: { ...sharedStyles.textBold, ...text },
	text: { ...sharedStyles.textRegular, ...text }
});
