/*
 * Draws a quote as a coloured bar and its lines, each a paragraph of its own. The direction is
 * worked out from the whole quote and set on the container, so it holds for bar and lines
 * together.
 */
import { View } from 'react-native';
import type { QuoteLine } from '@/lib/messageParser/nodes';
import { useTheme } from '@/theme/ThemeContext';
import { directionOf } from '../direction';
import { placed } from '../nodes';
import styles from '../styles';
import { Paragraph } from './Paragraph';

export function Quote({ value }: { value?: readonly QuoteLine[] }) {
	const { colors } = useTheme();
	return (
		<View style={[styles.container, { direction: directionOf(value) }]}>
			<View style={[styles.quote, { backgroundColor: colors.fontAnnotation }]} />
			<View style={styles.childContainer}>
				{placed(value).map(({ key, node }) => (
					<Paragraph key={key} value={node.value} />
				))}
			</View>
		</View>
	);
}
