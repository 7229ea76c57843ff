import type { IceServer, MediaTrack, PeerConnection, TrackStream } from './peerTypes';

export const openPeerConnection = (iceServers: readonly IceServer[]): PeerConnection =>
	new RTCPeerConnection({ iceServers: [...iceServers] }) as unknown as PeerConnection;

export const createStream = (): TrackStream => new MediaStream() as unknown as TrackStream;

/** Until the returned function is called. The stream that it came in would lose it for good when the other side holds. */
export function playTrack(track: MediaTrack): () => void {
	const audio = new Audio();
	audio.srcObject = new MediaStream([track as MediaStreamTrack]);
	// Refused only where the user has never touched the page, and then there is no call.
	audio.play().catch(() => {});
	return () => {
		audio.pause();
		audio.srcObject = null;
	};
}
