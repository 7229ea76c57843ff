/*
 * Opens the front camera on mounting, shows its picture, and closes it on unmounting. The state
 * tells three cases apart: undefined while the camera is opening, null when that failed, and
 * otherwise the camera.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import log from '@/lib/log';
import { CameraPicture, closeCamera, openFrontCamera } from '@/platform/camera/frontCamera';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

type Camera = Awaited<ReturnType<typeof openFrontCamera>>;

/** How the others will see the user. The camera is on as long as it is there. */
export function CameraPreview() {
	const { colors } = useTheme();
	const [camera, setCamera] = useState<Camera | null>();
	useEffect(() => {
		// The promise is kept, not just its result, because the preview may be gone before the
		// camera is open.
		const opening = openFrontCamera();
		let isWanted = true;
		opening.then(
			opened => isWanted && setCamera(opened),
			error => {
				// A failure is logged even after unmounting; only the state is left alone then.
				log(error);
				if (isWanted) setCamera(null);
			}
		);
		return () => {
			isWanted = false;
			// Closes the camera even if it opens only after this cleanup. If opening failed there
			// is nothing to close, and the second handler keeps the rejection from being reported
			// as unhandled.
			opening.then(closeCamera, () => undefined);
		};
	}, []);

	if (camera) return <CameraPicture camera={camera} style={styles.picture} />;
	// It is opening, or the browser asks for it.
	if (camera === undefined) return null;
	return (
		<View style={styles.missing} role='alert'>
			<CustomIcon name='camera-disabled' size={32} color={colors.fontSecondaryInfo} />
			<Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>{i18n.t('Camera_unavailable')}</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	picture: { width: '100%', height: '100%' },
	missing: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 8 },
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 12 }
});
