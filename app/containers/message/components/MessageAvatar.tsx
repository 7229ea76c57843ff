/*
 * Draws the author's picture beside the first message of a group, and an empty column beside the
 * others, so that the texts stay in line.
 */
import { memo } from 'react';
import Avatar from '@/containers/Avatar';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { startsGroup } from '../grouping';
import { useInRow } from '../messageStore';
import styles from '../styles';
import { AVATAR_SIZE, AvatarContainer } from './AvatarContainer';
import { useAuthorPress } from './useAuthorPress';

const SMALL_SIZE = 20;

export const MessageAvatar = memo(({ small = false }: { small?: boolean }) => {
	const { isHeader, username, avatar, emoji } = useInRow((item, room, row) => ({
		isHeader: startsGroup(item, room, row) && !!item.u,
		username: item.u?.username,
		avatar: item.avatar ?? undefined,
		emoji: item.emoji ?? undefined
	}));
	const { fontScaleLimited } = useResponsiveLayout();
	const onPress = useAuthorPress();
	// Stands after the hooks, which React needs in the same order on each render.
	if (!isHeader || !(username || avatar || emoji)) return <AvatarContainer />;

	// At a font scale of 1 a small avatar is 20 wide and gets a start margin of AVATAR_SIZE - 20,
	// so both sizes end at the same edge.
	const size = (small ? SMALL_SIZE : AVATAR_SIZE) * fontScaleLimited;
	return (
		<Avatar
			text={avatar ? '' : username}
			avatar={avatar}
			emoji={emoji}
			size={size}
			borderRadius={4}
			// It takes the whole column by itself.
			style={[{ marginStart: AVATAR_SIZE * fontScaleLimited - size }, !small && styles.avatar]}
			onPress={onPress}
		/>
	);
});
MessageAvatar.displayName = 'MessageAvatar';
