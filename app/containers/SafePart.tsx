import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import i18n from '@/i18n';
import { ErrorBoundary, useRetryWhenChanged } from '@/lib/ErrorBoundary';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface SafePartProps {
	/** What is drawn. When that fails, it is tried again as soon as this is another. */
	shown: unknown;
	children: ReactNode;
}

/** One of several that come from outside: a line of text takes the place of one that can't be drawn, and the others stay. */
export const SafePart = ({ shown, children }: SafePartProps) => (
	<ErrorBoundary fallback={retry => <BrokenPart shown={shown} onRetry={retry} />}>{children}</ErrorBoundary>
);

function BrokenPart({ shown, onRetry }: { shown: unknown; onRetry: () => void }) {
	useRetryWhenChanged(shown, onRetry);
	return <BrokenText />;
}

export function BrokenText() {
	const { colors } = useTheme();
	return <Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>{i18n.t('Part_failed')}</Text>;
}

const styles = StyleSheet.create({
	text: { ...sharedStyles.textRegular, fontSize: 16, fontStyle: 'italic', padding: 16 }
});
