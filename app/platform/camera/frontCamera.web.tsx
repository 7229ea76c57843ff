import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { CameraPictureProps } from './cameraTypes';

/** The browser asks by itself, once the camera is switched on. */
export const askForCamera = async (): Promise<boolean> => false;

/** On until it is closed. */
export async function openFrontCamera(): Promise<MediaStream> {
	return navigator.mediaDevices.getUserMedia({ video: { facingMode: 'user' } });
}

export function closeCamera(camera: MediaStream): void {
	for (const track of camera.getTracks()) track.stop();
}

/** What the camera sees, as in a mirror. */
export function CameraPicture({ camera, style }: CameraPictureProps<MediaStream>) {
	const video = useRef<HTMLVideoElement>(null);
	useLayoutEffect(() => {
		if (video.current) video.current.srcObject = camera;
	}, [camera]);
	return <video ref={video} autoPlay muted playsInline aria-hidden style={{ ...mirror, ...flat(style) }} />;
}

const mirror: CSSProperties = { objectFit: 'cover', transform: 'scaleX(-1)' };
const flat = (style: CameraPictureProps<MediaStream>['style']) => StyleSheet.flatten(style) as CSSProperties;
