/*
 * Gives questions in a sheet a common look: a heading, a text, and the caller's own controls
 * below. It decides nothing and knows no answers; buttons and what they do come in as children.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface SheetFrameProps {
	title: string;
	text: string;
	/** What is asked can't be undone. */
	isWarning?: boolean;
	children: ReactNode;
	testID: string;
}

/** A question in the sheet: what it is about, then what the caller puts below. */
export function SheetFrame({ title, text, isWarning = false, children, testID }: SheetFrameProps) {
	const { colors } = useTheme();
	// The title row is one heading to a screen reader and carries the title as its label. The
	// visible text is hidden from it, or the title could be met twice.
	return (
		<View style={styles.frame} testID={testID}>
			<View accessible accessibilityLabel={title} role='heading' style={styles.titleRow}>
				{isWarning && <CustomIcon name='warning' size={32} color={colors.fontDanger} />}
				<Text aria-hidden style={[styles.title, { color: colors.fontDefault }]}>
					{title}
				</Text>
			</View>
			<Text style={[styles.text, { color: colors.fontDefault }]}>{text}</Text>
			{children}
		</View>
	);
}

/**
 * The shared text styles are spread first, so the sizes given here win over theirs.
 */
const styles = StyleSheet.create({
	frame: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 16 },
	titleRow: { flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 16 },
	title: { ...sharedStyles.textBold, ...sharedStyles.textThatWraps, fontSize: 16, lineHeight: 24 },
	text: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20, marginBottom: 16 }
});
