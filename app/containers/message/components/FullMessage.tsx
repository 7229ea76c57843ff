/*
 * Draws the full form of a row: the first of a group gets the avatar, and later ones get an indent
 * and RightIcons instead. The answer is read once and passed on to Layout, so both agree on it.
 */
import { StyleSheet } from 'react-native';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { startsGroup } from '../grouping';
import { useInRow } from '../messageStore';
import styles from '../styles';
import { AVATAR_SIZE } from './AvatarContainer';
import { Layout } from './Layout';
import { MessageAccessibleIndex } from './MessageAccessibleIndex';
import { MessageAvatar } from './MessageAvatar';
import { RightIcons } from './RightIcons';

export function FullMessage({ isPreview }: { isPreview?: boolean }) {
	const { id, isHeader } = useInRow((item, room, row) => ({ id: item.id, isHeader: startsGroup(item, room, row) }));
	const { fontScaleLimited } = useResponsiveLayout();
	// Stands in for the absent avatar column: 36 at a font scale of 1.5 makes 54. The container's
	// padding is added again because paddingStart replaces paddingHorizontal on that side.
	const indent = !isHeader && { paddingStart: styles.container.paddingHorizontal + AVATAR_SIZE * fontScaleLimited };
	return (
		<MessageAccessibleIndex style={[styles.container, ownStyles.row, indent]} testID={`message-${id}`}>
			{isHeader && <MessageAvatar />}
			<Layout isPreview={isPreview} isHeader={isHeader} />
			{!isHeader && <RightIcons />}
		</MessageAccessibleIndex>
	);
}

const ownStyles = StyleSheet.create({ row: { flexDirection: 'row', gap: 0 } });
