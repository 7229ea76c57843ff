import { Image, StyleSheet } from 'react-native';

interface SvgPictureProps {
	/** An SVG document. */
	svg: string;
	label: string;
}

/**
 * A drawing as large as the view around it allows. As a picture, a document from outside can neither run a script nor
 * lead anywhere.
 */
export function SvgPicture({ svg, label }: SvgPictureProps) {
	const uri = `data:image/svg+xml,${encodeURIComponent(svg)}`;
	return <Image source={{ uri }} style={styles.picture} resizeMode='contain' accessibilityLabel={label} />;
}

const styles = StyleSheet.create({ picture: { width: '100%', height: '100%' } });
