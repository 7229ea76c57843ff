import { type CSSProperties, useEffect, useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { useLocalSource } from '../files/localSource.web';
import type { VideoPlayerProps } from './videoTypes';

/** The page's own player brings speed, full screen and the keyboard with it. */
export function VideoPlayer(props: VideoPlayerProps) {
	const { uri, label, playsAtOnce = false, isCovered = false, onLoad, onError, style, ref } = props;
	const address = useLocalSource(uri);
	const video = useRef<HTMLVideoElement>(null);
	useImperativeHandle(ref, () => video.current);
	useEffect(() => {
		if (isCovered) video.current?.pause();
	}, [isCovered]);
	return (
		// biome-ignore lint/a11y/useMediaCaption: people send videos without captions.
		<video
			ref={video}
			src={address}
			controls
			autoPlay={playsAtOnce}
			playsInline
			aria-label={label}
			onLoadedData={onLoad}
			onError={onError}
			style={{ objectFit: 'contain', ...(StyleSheet.flatten(style) as CSSProperties) }}
		/>
	);
}
