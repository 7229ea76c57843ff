import { View } from 'react-native';
import { useMessageGrouping } from '../grouping';
import { useMessageId } from '../messageStore';
import styles from '../styles';
import { Layout } from './Layout';
import { MessageAccessibleIndex } from './MessageAccessibleIndex';
import { MessageAvatar } from './MessageAvatar';
import { RightIcons } from './RightIcons';

export function FullMessage({ isPreview }: { isPreview?: boolean }) {
	const id = useMessageId();
	const isHeader = useMessageGrouping();
	return (
		<View style={styles.container} testID={`message-${id}`}>
			<MessageAccessibleIndex style={styles.flex}>
				<MessageAvatar />
				<View style={styles.messageContent}>
					<Layout isPreview={isPreview} isHeader={isHeader} />
				</View>
				{!isHeader && <RightIcons />}
			</MessageAccessibleIndex>
		</View>
	);
}
