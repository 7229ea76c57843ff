import type { MediaTrack } from './peerTypes';

/** The track of a microphone, which is on until the track is closed. Without an id it is the usual one. */
export async function openMicrophoneTrack(deviceId?: string): Promise<MediaTrack | undefined> {
	const stream = await navigator.mediaDevices.getUserMedia({ audio: deviceId ? { deviceId } : true });
	return stream.getAudioTracks()[0];
}

export function closeTrack(track: MediaTrack): void {
	(track as MediaStreamTrack).stop();
}

/** As when a headset is pulled out or the permission is withdrawn. */
export function onTrackLost(track: MediaTrack, listener: () => void): void {
	(track as MediaStreamTrack).onended = listener;
}
