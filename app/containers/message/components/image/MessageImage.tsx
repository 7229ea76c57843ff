import { useContext, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useUserPreferences } from '@/database/useUserPreferences';
import { encodeAddress } from '@/lib/addresses/addresses';
import log from '@/lib/log';
import { AUTOPLAY_GIFS_PREFERENCES_KEY } from '@/lib/storageKeys';
import { isTablet } from '@/platform/device';
import { Picture } from '@/platform/elements/Picture';
import type { PictureSize } from '@/platform/elements/pictureTypes';
import { useTheme } from '@/theme/ThemeContext';
import styles from '../../styles';
import type { DownloadStatus } from '../../useMediaAutoDownload';
import { OverlayComponent } from '../OverlayComponent';
import { WidthAwareContext } from '../WidthAwareView';
import { fitPicture } from './fitPicture';
import { ImageBadge } from './ImageBadge';

interface MessageImageProps {
	uri: string;
	status: DownloadStatus;
	encrypted?: boolean;
	/** In Base64: the picture in a few pixels. */
	imagePreview?: string;
	imageType?: string;
	/** The picture's own size. Without it the place is only right once the picture has come. */
	dimensions?: PictureSize;
}

/** By address: a row that comes back into view has its right size from the start. */
const measuredSizes = new Map<string, PictureSize>();

/** The picture in its place, or what stands there until it has come. */
export function MessageImage({
	uri,
	status,
	encrypted = false,
	imagePreview,
	imageType,
	dimensions
}: MessageImageProps) {
	const { colors } = useTheme();
	const available = useContext(WidthAwareContext);
	const [autoplay] = useUserPreferences(AUTOPLAY_GIFS_PREFERENCES_KEY, true);
	const [measured, setMeasured] = useState(() => measuredSizes.get(uri));
	const size = measured ?? (dimensions?.width && dimensions.height ? dimensions : undefined);
	const isThere = status === 'downloaded' && !encrypted;
	const [brokenUri, setBrokenUri] = useState<string>();
	const isBroken = brokenUri === uri;
	const [isCovered, setCovered] = useState(!isThere || !size);
	const fitted = size && fitPicture(size, available);
	const place = fitted?.place ?? { width: available, height: UNKNOWN_HEIGHT };

	const keepSize = (loaded: PictureSize) => {
		// Some tell those of a photo that has yet to be turned upright.
		if (loaded.width && loaded.height && !(size && isAlike(size, loaded))) {
			measuredSizes.set(uri, loaded);
			setMeasured(loaded);
		}
		setCovered(false);
	};
	return (
		<View style={[ownStyles.place, place, { borderColor: colors.strokeLight }]}>
			{isThere && !isBroken && (
				<Picture
					uri={uri.startsWith('file:') ? uri : encodeAddress(uri)}
					autoplay={autoplay}
					onLoad={keepSize}
					onError={() => {
						setBrokenUri(uri);
						log(new Error('A picture could not be shown'));
					}}
					style={fitted?.picture ?? ownStyles.filling}
				/>
			)}
			{(!isThere || isCovered || isBroken) && (
				<Cover
					status={status}
					encrypted={encrypted}
					isBroken={isThere && isBroken}
					imagePreview={imagePreview}
					imageType={imageType}
				/>
			)}
			{!(encrypted && status === 'downloaded') && imageType === 'image/gif' && (
				<View style={styles.badgeContainer}>
					<ImageBadge title='GIF' />
				</View>
			)}
		</View>
	);
}

/** A smaller copy may be off by a pixel. */
const isAlike = (one: PictureSize, other: PictureSize): boolean =>
	Math.abs((one.width * other.height) / (one.height * other.width) - 1) < 0.05;

interface CoverProps extends Pick<MessageImageProps, 'status' | 'encrypted' | 'imagePreview' | 'imageType'> {
	/** The file has come, but is no picture. */
	isBroken: boolean;
}

function Cover({ status, encrypted, isBroken, imagePreview, imageType }: CoverProps) {
	const hasPreview = !!imagePreview && !!imageType;
	const isLocked = encrypted && status === 'downloaded';
	return (
		<>
			{hasPreview && !encrypted && (
				<Picture uri={`data:${imageType};base64,${imagePreview}`} style={ownStyles.filling} />
			)}
			<OverlayComponent
				style={StyleSheet.absoluteFill}
				loading={!isLocked && !isBroken && status !== 'to-download'}
				iconName={isLocked ? 'encrypted' : isBroken ? 'image' : 'arrow-down-circle'}
				showBackground={isLocked || !hasPreview}
			/>
		</>
	);
}

const UNKNOWN_HEIGHT = isTablet ? 300 : 200;

const ownStyles = StyleSheet.create({
	/** In a browser a picture keeps its own size between four edges. */
	filling: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
	place: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, borderRadius: 4, overflow: 'hidden' }
});
