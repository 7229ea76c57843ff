import { Text } from 'react-native';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageField } from '../messageStore';
import styles from '../styles';
import { useMessageText } from '../useMessageText';
import { Content } from './Content';

/** A message that a server's app has laid out: its text, or what kind of message it is. */
export function Blocks() {
	const { colors } = useTheme();
	const { messageText } = useMessageText();
	const isCall = useMessageField(({ t }) => t === 'videoconf');
	if (messageText) return <Content />;
	return (
		<Text style={[styles.textInfo, { color: colors.fontSecondaryInfo }]}>
			{i18n.t(isCall ? 'Call_started' : 'Unsupported_format')}
		</Text>
	);
}
