import { useReducer } from 'react';
import { Image, StyleSheet } from 'react-native';
import { tryAgainLater } from './missingPictures';
import type { SmallPictureProps } from './smallPictureTypes';

/** A picture of fixed size, as every row of a long list has one. Its place stays empty until it can be loaded. */
export function SmallPicture({ uri, headers, style }: SmallPictureProps) {
	const [attempt, retry] = useReducer(countUp, 0);
	return (
		<Image
			key={attempt}
			source={{ uri, headers: headers?.() }}
			onError={() => tryAgainLater(retry)}
			style={[styles.picture, style]}
			accessibilityIgnoresInvertColors
		/>
	);
}

const countUp = (count: number) => count + 1;

const styles = StyleSheet.create({ picture: { overflow: 'hidden' } });
