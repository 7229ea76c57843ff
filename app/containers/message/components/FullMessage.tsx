import { StyleSheet } from 'react-native';
import { startsGroup } from '../grouping';
import { useInRowAll } from '../messageStore';
import styles from '../styles';
import { AvatarContainer } from './AvatarContainer';
import { Layout } from './Layout';
import { MessageAccessibleIndex } from './MessageAccessibleIndex';
import { MessageAvatar } from './MessageAvatar';
import { RightIcons } from './RightIcons';

export function FullMessage({ isPreview }: { isPreview?: boolean }) {
	const { id, isHeader } = useInRowAll((item, room, row) => ({ id: item.id, isHeader: startsGroup(item, room, row) }));
	return (
		<MessageAccessibleIndex style={[styles.container, ownStyles.row]} testID={`message-${id}`}>
			{isHeader ? <MessageAvatar /> : <AvatarContainer />}
			<Layout isPreview={isPreview} isHeader={isHeader} />
			{!isHeader && <RightIcons />}
		</MessageAccessibleIndex>
	);
}

const ownStyles = StyleSheet.create({ row: { flexDirection: 'row', gap: 0 } });
