import type { Inline } from '@/lib/messageParser/nodes';
import { Words } from '@/platform/elements/Words';
import { ink } from '@/theme/ink';
import { useTheme } from '@/theme/ThemeContext';
import { directionOf } from '../direction';
import { textOf } from '../nodes';
import styles from '../styles';

/** A paragraph that is nothing but text, as most messages are. It looks like any other. */
export function PlainParagraph({ text }: { text: Inline }) {
	const { colors } = useTheme();
	return <Words style={[styles.text, ink(colors.fontDefault), styles[directionOf(text)]]}>{textOf(text)}</Words>;
}
