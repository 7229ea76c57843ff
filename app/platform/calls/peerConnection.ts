import { MediaStream, RTCPeerConnection } from 'react-native-webrtc';
import type { IceServer, MediaTrack, PeerConnection, TrackStream } from './peerTypes';

/** The library changes the records that it is given. */
export const openPeerConnection = (iceServers: readonly IceServer[]): PeerConnection =>
	new RTCPeerConnection({ iceServers: iceServers.map(server => ({ ...server })) }) as unknown as PeerConnection;

export const createStream = (): TrackStream => new MediaStream() as unknown as TrackStream;

/** A device plays what arrives by itself, for as long as the connection lives. */
export function playTrack(_track: MediaTrack): () => void {
	return () => {};
}
