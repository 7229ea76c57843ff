import { Text } from 'react-native';
import type { Inline as InlineNode } from '@/lib/messageParser/nodes';
import { useTheme } from '@/theme/ThemeContext';
import { withoutQuoteLinks } from '../quoteLinks';
import styles from '../styles';
import { Inline } from './Inline';

export function Paragraph({ value }: { value?: readonly InlineNode[] }) {
	const { colors } = useTheme();
	const nodes = Array.isArray(value) ? value : [];
	const shown = withoutQuoteLinks(nodes);
	if (nodes.length && !shown.length) return null;
	return (
		<Text style={[styles.text, { color: colors.fontDefault }]}>
			<Inline value={shown} />
		</Text>
	);
}
