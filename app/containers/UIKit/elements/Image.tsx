import { StyleSheet, View } from 'react-native';
import { ImageContainer } from '@/containers/message/components/image';
import { NavigationService } from '@/lib/navigation/navigationService';
import { SmallPicture } from '@/platform/elements/SmallPicture';
import { BlockContext, type PieceProps } from '@/ui-kit';
import type { KitElement } from '@/ui-kit/pieces';

/** Small beside a text, smaller in a line of remarks, else as large as a picture that somebody has sent. */
export function Image({ piece, context }: PieceProps<KitElement>) {
	if (context === BlockContext.SECTION) return <Thumb element={piece} />;
	if (context === BlockContext.CONTEXT) return <Thumb element={piece} size={20} />;
	return <Media element={piece} />;
}

interface ThumbProps {
	element: KitElement;
	size?: number;
}

const Thumb = ({ element: { imageUrl, altText }, size = 88 }: ThumbProps) => (
	<View accessible accessibilityRole='image' accessibilityLabel={altText}>
		<SmallPicture uri={imageUrl} style={{ width: size, height: size, borderRadius: 2 }} />
	</View>
);

function Media({ element: { imageUrl = '', altText } }: ThumbProps) {
	return (
		<View style={styles.media}>
			<ImageContainer
				// The app may show another one in its place.
				key={imageUrl}
				file={{ image_url: imageUrl, altText }}
				showAttachment={attachment => NavigationService.navigate('AttachmentView', { attachment })}
			/>
		</View>
	);
}

const styles = StyleSheet.create({ media: { marginBottom: 8 } });
