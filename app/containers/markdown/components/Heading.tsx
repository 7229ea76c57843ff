/*
 * Draws a heading in the style of its level and hands that style on through the context, so that
 * runs with an element of their own, such as mentions, take it over as well.
 */
import { Text } from 'react-native';
import type { Inline } from '@/lib/messageParser/nodes';
import { useTheme } from '@/theme/ThemeContext';
import { directionOf } from '../direction';
import { MarkdownContext, useMarkdownContext } from '../MarkdownContext';
import styles from '../styles';
import { runsOf } from './Inline';

const STYLES = [styles.heading1, styles.heading2, styles.heading3, styles.heading4, styles.heading5, styles.heading6];

interface HeadingProps {
	level: number;
	value: readonly Inline[];
}

export function Heading({ level, value }: HeadingProps) {
	const { colors } = useTheme();
	// Levels count from 1, so level 2 takes the entry at 1, `heading2`.
	const textStyle = STYLES[level - 1];
	return (
		<MarkdownContext.Provider value={useMarkdownContext({ textStyle })}>
			<Text style={[textStyle, { color: colors.fontDefault, writingDirection: directionOf(value) }]}>
				{runsOf(value, 'heading')}
			</Text>
		</MarkdownContext.Provider>
	);
}
