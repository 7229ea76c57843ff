import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import sharedStyles from '@/theme/sharedStyles';
import { MarkdownContext, useMarkdownContext } from '../MarkdownContext';

interface RunProps {
	children: ReactNode;
}

const BOLD = { textStyle: sharedStyles.textBold };

/** The runs inside name faces of their own, so the bold one has to reach them by the context. */
export function Bold({ children }: RunProps) {
	return (
		<MarkdownContext.Provider value={useMarkdownContext(BOLD)}>
			<Text style={sharedStyles.textBold}>{children}</Text>
		</MarkdownContext.Provider>
	);
}

export function Italic({ children }: RunProps) {
	return <Text style={styles.italic}>{children}</Text>;
}

/** The line has the colour of its own element, and the place that the size of its letters gives it. */
export function Strike({ children }: RunProps) {
	const { textStyle } = useMarkdownContext();
	return <Text style={[textStyle, styles.strike]}>{children}</Text>;
}

const styles = StyleSheet.create({
	italic: { fontStyle: 'italic' },
	strike: { textDecorationLine: 'line-through' }
});
