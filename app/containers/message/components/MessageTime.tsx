/*
 * Shows the time of a message in the format that the room asks for. The selector formats it, so
 * what the component takes from the row is the finished text.
 */
import type { StyleProp, TextStyle } from 'react-native';
import { dateLib } from '@/i18n/dateLib';
import { Words } from '@/platform/elements/Words';
import { ink } from '@/theme/ink';
import { useTheme } from '@/theme/ThemeContext';
import { useInRow } from '../messageStore';
import styles from '../styles';

export function MessageTime({ style }: { style?: StyleProp<TextStyle> }) {
	const { colors } = useTheme();
	const time = useInRow(({ ts }, { timeFormat }) => dateLib(ts).format(timeFormat));
	return <Words style={[styles.time, ink(colors.fontSecondaryInfo), style]}>{time}</Words>;
}
