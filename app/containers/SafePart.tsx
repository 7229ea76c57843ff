import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import i18n from '@/i18n';
import { ErrorBoundary, useRetryWhenChanged } from '@/lib/react/ErrorBoundary';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface SafePartProps {
	/** What is drawn. When that fails, it is tried again as soon as this is another. */
	shown: unknown;
	/** Of the text. */
	style?: StyleProp<TextStyle>;
	children: ReactNode;
}

/** One of several that come from outside: a line of text takes the place of one that can't be drawn, and the others stay. */
export const SafePart = ({ shown, style, children }: SafePartProps) => (
	<ErrorBoundary fallback={retry => <BrokenPart shown={shown} style={style} onRetry={retry} />}>
		{children}
	</ErrorBoundary>
);

function BrokenPart({ shown, style, onRetry }: Omit<SafePartProps, 'children'> & { onRetry: () => void }) {
	useRetryWhenChanged(shown, onRetry);
	return <BrokenText style={style} />;
}

export function BrokenText({ style }: Pick<SafePartProps, 'style'>) {
	const { colors } = useTheme();
	return <Text style={[styles.text, { color: colors.fontSecondaryInfo }, style]}>{i18n.t('Part_failed')}</Text>;
}

const styles = StyleSheet.create({
	text: { ...sharedStyles.textRegular, fontSize: 16, fontStyle: 'italic', paddingVertical: 4 }
});
