import type { IceServer, PeerConnection, TrackStream } from './peerTypes';

export const openPeerConnection = (iceServers: readonly IceServer[]): PeerConnection =>
	new RTCPeerConnection({ iceServers: [...iceServers] }) as unknown as PeerConnection;

export const createStream = (): TrackStream => new MediaStream() as unknown as TrackStream;

/** Until the returned function is called. */
export function playStream(stream: TrackStream): () => void {
	const audio = new Audio();
	audio.srcObject = stream as unknown as MediaStream;
	// Refused only where the user has never touched the page, and then there is no call.
	audio.play().catch(() => {});
	return () => {
		audio.pause();
		audio.srcObject = null;
	};
}
