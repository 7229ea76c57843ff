import { Image, StyleSheet, View } from 'react-native';
import { isTablet } from '@/platform/device';
import { usePictureSource } from '@/platform/elements/pictureSource';

interface ServerAvatarProps {
	/** The workspace's address. */
	url: string;
	/** The path of its icon there. */
	image?: string;
}

/** Keeps its height without an icon, which may come a moment later. */
export function ServerAvatar({ url, image }: ServerAvatarProps) {
	const uri = usePictureSource(image && `${url}/${image}`, true);
	return <View style={styles.container}>{!!uri && <Image source={{ uri }} style={styles.icon} />}</View>;
}

const SIZE = 96;

const styles = StyleSheet.create({
	container: {
		width: '100%',
		height: SIZE + (isTablet ? 0 : 64),
		marginBottom: 16,
		alignItems: 'center',
		justifyContent: 'flex-end'
	},
	icon: { width: SIZE, height: SIZE, borderRadius: 8 }
});
