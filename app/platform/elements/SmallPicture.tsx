import { Image, StyleSheet } from 'react-native';
import { useAttempts } from './missingPictures';
import type { SmallPictureProps } from './smallPictureTypes';

/** A picture of fixed size, as every row of a long list has one. Its place stays empty until it can be loaded. */
export function SmallPicture({ uri, headers, style }: SmallPictureProps) {
	const { attempt, tryAgainLater } = useAttempts();
	return (
		<Image
			key={attempt}
			// Of a single source the system gets no headers.
			source={[{ uri, headers: headers?.() }]}
			onError={tryAgainLater}
			style={[styles.picture, style]}
			accessibilityIgnoresInvertColors
		/>
	);
}

const styles = StyleSheet.create({ picture: { overflow: 'hidden' } });
