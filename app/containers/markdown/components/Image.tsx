import { Image as Picture } from 'react-native';
import { encodeAddress } from '@/lib/addresses';
import styles from '../styles';

export function Image({ url }: { url: string }) {
	return <Picture source={{ uri: encodeAddress(url) }} style={styles.inlineImage} resizeMode='contain' />;
}
