/*
 * Plays a video on a device with expo-video. One player is made for the address and drawn by the
 * view, and its status reaches the caller as `onLoad` or `onError`: through an event, or through a
 * check after mounting if it was ready before.
 */
import { useEventListener } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import type { VideoPlayerProps } from './videoTypes';

/** With the system's own controls. */
export function VideoPlayer(props: VideoPlayerProps) {
	const { uri, label, playsAtOnce = false, isCovered = false, onLoad, onError, style, ref } = props;
	const view = useRef<VideoView>(null);
	useImperativeHandle(ref, () => view.current);
	const player = useVideoPlayer(uri, created => playsAtOnce && created.play());
	useEventListener(player, 'statusChange', ({ status }) => {
		if (status === 'readyToPlay') onLoad?.();
		if (status === 'error') onError?.();
	});
	// Calls the newest `onLoad` without being a dependency of the effect, so a new callback alone
	// doesn't tell of the same video again.
	const tellLoaded = useEffectEvent(() => onLoad?.());
	useEffect(() => {
		// On a busy phone the video may be ready before anybody listens.
		if (player.status === 'readyToPlay') tellLoaded();
	}, [player]);
	useEffect(() => {
		if (isCovered) player.pause();
	}, [isCovered, player]);
	return <VideoView ref={view} player={player} contentFit='contain' accessibilityLabel={label} style={style} />;
}
