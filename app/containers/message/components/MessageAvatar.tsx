import { memo } from 'react';
import Avatar from '@/containers/Avatar';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { useMessageGrouping } from '../grouping';
import { useAvatar, useMessageAuthor } from '../messageStore';
import styles from '../styles';
import { AVATAR_SIZE, AvatarContainer } from './AvatarContainer';
import { useAuthorPress } from './useAuthorPress';

const SMALL_SIZE = 20;

export const MessageAvatar = memo(({ small = false }: { small?: boolean }) => {
	const isHeader = useMessageGrouping();
	const { u } = useMessageAuthor();
	const { avatar, emoji } = useAvatar();
	const { fontScaleLimited } = useResponsiveLayout();
	const onPress = useAuthorPress();
	if (!isHeader || !u) return <AvatarContainer />;
	return (
		<AvatarContainer>
			<Avatar
				text={avatar ? '' : u.username}
				avatar={avatar ?? undefined}
				emoji={emoji ?? undefined}
				size={(small ? SMALL_SIZE : AVATAR_SIZE) * fontScaleLimited}
				borderRadius={4}
				style={!small && styles.avatar}
				onPress={onPress}
			/>
		</AvatarContainer>
	);
});
MessageAvatar.displayName = 'MessageAvatar';
