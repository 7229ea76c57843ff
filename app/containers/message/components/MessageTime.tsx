import { Text } from 'react-native';
import { useTimeFormat } from '@/containers/room/roomStore';
import { dateLib } from '@/i18n/dateLib';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageField } from '../messageStore';
import styles from '../styles';

export function MessageTime() {
	const { colors } = useTheme();
	const timeFormat = useTimeFormat();
	const ts = useMessageField(message => message.ts);
	return <Text style={[styles.time, { color: colors.fontSecondaryInfo }]}>{dateLib(ts).format(timeFormat)}</Text>;
}
