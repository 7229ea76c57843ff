import { StyleSheet, View } from 'react-native';
import { AvatarWithEdit } from '@/containers/Avatar/AvatarWithEdit';
import i18n from '@/i18n';

interface RoomInfoViewAvatarProps {
	/** The person's, or the room's name. */
	username?: string;
	/** Not for a person: their picture has their name, which may be yet to come. */
	rid?: string;
	/** The letter of the room's type. */
	type: string;
	/** Absent where the user may not change the picture. */
	handleEditAvatar?: () => void;
}

export const RoomInfoViewAvatar = ({ username, rid, type, handleEditAvatar }: RoomInfoViewAvatarProps) => (
	<View style={styles.avatar}>
		<AvatarWithEdit
			text={username}
			rid={rid}
			type={type}
			editAccessibilityLabel={i18n.t('Edit_Room_Photo')}
			handleEdit={handleEditAvatar}
		/>
	</View>
);

const styles = StyleSheet.create({ avatar: { alignItems: 'center', minHeight: 120 } });
