/** What calls use of WebRTC, as browsers and devices both have it. */

export interface MediaTrack {
	readonly id: string;
	readonly kind: string;
	/**
	 * A track that has reached "ended" never becomes "live" again, so going on takes a new track.
	 */
	readonly readyState: string;
	/** A track that isn't sends silence, or stays silent. */
	enabled: boolean;
}

export interface TrackStream {
	readonly id: string;
	addTrack(track: MediaTrack): void;
	removeTrack(track: MediaTrack): void;
}

export interface Description {
	/**
	 * A "rollback" takes back an offer that is still pending and needs no sdp, which is why that
	 * field is optional.
	 */
	readonly type: 'offer' | 'answer' | 'pranswer' | 'rollback';
	readonly sdp?: string;
}

export interface IceServer {
	readonly urls: string;
	readonly username?: string;
	readonly credential?: string;
}

export interface TrackSender {
	readonly track: MediaTrack | null;
	/**
	 * Swaps what is sent without a new offer and answer; null sends nothing but keeps the sender
	 * for later.
	 */
	replaceTrack(track: MediaTrack | null): Promise<void>;
}

export interface Transceiver {
	readonly sender: TrackSender;
	readonly receiver: { readonly track: MediaTrack | null };
	direction: string;
}

export interface DataChannel {
	readonly readyState: string;
	onopen: (() => void) | null;
	/**
	 * The content comes from the other side, so a listener has to check its type before using it.
	 */
	onmessage: ((event: { readonly data: unknown }) => void) | null;
	send(text: string): void;
}

/**
 * Both platforms cast their own connection to this through unknown, so the compiler won't notice a
 * member here that one of them lacks.
 */
export interface PeerConnection {
	readonly connectionState: string;
	readonly iceConnectionState: string;
	readonly iceGatheringState: string;
	readonly signalingState: string;
	readonly localDescription: Description | null;
	onconnectionstatechange: (() => void) | null;
	oniceconnectionstatechange: (() => void) | null;
	onicegatheringstatechange: (() => void) | null;
	onsignalingstatechange: (() => void) | null;
	onnegotiationneeded: (() => void) | null;
	ontrack: ((event: { readonly track: MediaTrack }) => void) | null;
	ondatachannel: ((event: { readonly channel: DataChannel }) => void) | null;
	createOffer(): Promise<Description>;
	createAnswer(): Promise<Description>;
	setLocalDescription(description: Description): Promise<void>;
	setRemoteDescription(description: Description): Promise<void>;
	addTrack(track: MediaTrack, stream: TrackStream): TrackSender;
	getTransceivers(): Transceiver[];
	createDataChannel(label: string): DataChannel;
	/**
	 * Sends nothing by itself: it marks the connection, so that the next offer carries new ICE
	 * credentials.
	 */
	restartIce(): void;
	close(): void;
}
