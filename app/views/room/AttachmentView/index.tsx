/*
 * Puts the shown attachment, its buttons and its alternative text on one screen, with a spinner
 * above them while it loads or is being saved. Which attachment is shown comes from one hook, and
 * the header, the content and the focus all follow it. The content reports back when it is ready,
 * which ends the spinner.
 */
import { type RefObject, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { AltTextLabel } from '@/containers/message/components/image/AltTextLabel';
import { useAltTextSupported } from '@/containers/room/useAltTextSupported';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { getFocus, lendFocus } from '@/platform/input/pageFocus';
import { useTheme } from '@/theme/ThemeContext';
import { Film, Photo } from './content';
import { PictureButtons } from './PictureButtons';
import { useAttachmentHeader } from './useAttachmentHeader';
import { usePictures } from './usePictures';

/** One picture or one video of a message, over the whole window. */
export function AttachmentView() {
	const { shown, showPrevious, showNext } = usePictures(useAppRoute<'AttachmentView'>().params);
	const { image_url, video_url, description, altText } = shown;
	const { colors } = useTheme();
	// A picture wins where both addresses are set, as in the choice of the content below.
	const address = image_url || video_url;
	// Holds the address that was loaded rather than a flag. After going from picture A to B it
	// still says A, so the spinner returns without a reset.
	const [loaded, setLoaded] = useState<string>();
	const isSaving = useAttachmentHeader(shown);
	const isAltTextSupported = useAltTextSupported();
	// Videos get no text. For a picture the description comes before the alternative text.
	const shownText = isAltTextSupported && image_url ? description || altText : undefined;

	const frame = useRef<View>(null);
	const content = useRef(null);
	useFocusHere(frame, content, image_url);
	// `onLoad` notes the address of the render it was made in, so a late report for an earlier
	// picture doesn't end the spinner of the present one.
	const shared = { attachment: shown, onLoad: () => setLoaded(address), ref: content };

	return (
		<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }}>
			<View ref={frame} style={styles.fill}>
				{!!image_url && (
					<Photo key={image_url} {...shared} altText={shownText} showPrevious={showPrevious} showNext={showNext} />
				)}
				{!image_url && !!video_url && <Film {...shared} />}
				<PictureButtons showPrevious={showPrevious} showNext={showNext} />
				{!!shownText && (
					<View style={styles.altText}>
						<AltTextLabel altText={shownText} testID='attachment-view-alt-text-label' />
					</View>
				)}
			</View>
			{(!loaded || loaded !== address || isSaving) && (
				<View style={styles.spinner}>
					<VQActivityIndicator size='large' />
				</View>
			)}
		</SafeAreaContainer>
	);
}

/** The picture takes the keyboard, each further one anew. The message that has opened the screen gets it back. */
function useFocusHere(frame: RefObject<unknown>, content: RefObject<unknown>, picture: string | undefined): void {
	// Read during the first render, before the effect moves the focus, and then kept. Reading it
	// again for a later picture would find the focus within this screen and lose the message to
	// return to.
	const [before] = useState(getFocus);
	// biome-ignore lint/correctness/useExhaustiveDependencies: with the picture the view changes that has the focus.
	useEffect(() => lendFocus(frame.current, content.current, before), [frame, content, before, picture]);
}

/**
 * The spinner covers the screen but takes no touches, so the buttons beneath it still work.
 */
const styles = StyleSheet.create({
	fill: { flex: 1 },
	/** Who doesn't want to wait goes on to the next picture. */
	spinner: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
	altText: { position: 'absolute', bottom: 20, start: 0, end: 0 }
});
