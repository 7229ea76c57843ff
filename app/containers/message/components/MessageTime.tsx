import { type StyleProp, Text, type TextStyle } from 'react-native';
import { dateLib } from '@/i18n/dateLib';
import { useTheme } from '@/theme/ThemeContext';
import { useInRow } from '../messageStore';
import styles from '../styles';

export function MessageTime({ style }: { style?: StyleProp<TextStyle> }) {
	const { colors } = useTheme();
	const time = useInRow(({ ts }, { timeFormat }) => dateLib(ts).format(timeFormat));
	return <Text style={[styles.time, { color: colors.fontSecondaryInfo }, style]}>{time}</Text>;
}
