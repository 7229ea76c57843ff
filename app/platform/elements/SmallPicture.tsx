import { Image, StyleSheet } from 'react-native';
import type { SmallPictureProps } from './smallPictureTypes';

/** A picture of fixed size, as every row of a long list has one. When it can't be loaded its place stays empty. */
export function SmallPicture({ uri, headers, style }: SmallPictureProps) {
	return (
		<Image source={{ uri, headers: headers?.() }} style={[styles.picture, style]} accessibilityIgnoresInvertColors />
	);
}

const styles = StyleSheet.create({ picture: { overflow: 'hidden' } });
