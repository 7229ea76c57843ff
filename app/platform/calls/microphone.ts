import { type MediaStreamTrack, mediaDevices } from 'react-native-webrtc';
import type { MediaTrack } from './peerTypes';

export async function openMicrophoneTrack(deviceId?: string): Promise<MediaTrack | undefined> {
	const stream = await mediaDevices.getUserMedia({ audio: deviceId ? { deviceId } : true });
	return stream.getAudioTracks()[0];
}

/** A track that is only stopped keeps the microphone. */
export function closeTrack(track: MediaTrack): void {
	const own = track as MediaStreamTrack;
	own.stop();
	own.release();
}

/** As when a headset is pulled out or the permission is withdrawn. */
export function onTrackLost(track: MediaTrack, listener: () => void): void {
	(track as MediaStreamTrack).onended = listener;
}
