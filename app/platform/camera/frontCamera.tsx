import { getCameraPermissionsAsync, requestCameraPermissionsAsync } from 'expo-image-picker';
import { type MediaStream, mediaDevices, RTCView } from 'react-native-webrtc';
import type { CameraPictureProps } from './cameraTypes';

/** Asks the user, unless they have allowed it before. Whether they have been asked now. */
export async function askForCamera(): Promise<boolean> {
	if ((await getCameraPermissionsAsync()).granted) return false;
	await requestCameraPermissionsAsync();
	return true;
}

/** On until it is closed. */
export const openFrontCamera = (): Promise<MediaStream> => mediaDevices.getUserMedia({ video: { facingMode: 'user' } });

export const closeCamera = (camera: MediaStream): void => camera.release();

/** What the camera sees, as in a mirror. */
export const CameraPicture = ({ camera, style }: CameraPictureProps<MediaStream>) => (
	<RTCView streamURL={camera.toURL()} mirror objectFit='cover' style={style} />
);
