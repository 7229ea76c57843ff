/** Peer connections and microphones for tests: real enough to be negotiated, muted, held and cut. */

class FakeTrack {
	enabled = true;
	readyState = 'live';
	onended: (() => void) | null = null;
	constructor(
		readonly kind = 'audio',
		readonly id = crypto.randomUUID()
	) {}

	/**
	 * Doesn't call `onended`, just as a browser fires no `ended` event when the page itself stops
	 * a track. Only `lose` does.
	 */
	stop(): void {
		this.readyState = 'ended';
	}

	/** As when a headset is pulled out. */
	lose(): void {
		this.stop();
		this.onended?.();
	}
}

class FakeStream {
	readonly id = crypto.randomUUID();
	private readonly tracks = new Set<FakeTrack>();
	constructor(tracks: readonly FakeTrack[] = []) {
		for (const track of tracks) this.tracks.add(track);
	}

	/**
	 * Hands out a copy, so a caller can remove tracks while going through the list.
	 */
	getTracks = () => [...this.tracks];
	getAudioTracks = () => [...this.tracks];
	addTrack = (track: FakeTrack) => this.tracks.add(track);
	removeTrack = (track: FakeTrack) => this.tracks.delete(track);
}

interface FakeDescription {
	readonly type: string;
	readonly sdp?: string;
}

/**
 * A timer and not a microtask: promise callbacks that are already waiting run before the work
 * does.
 */
const later = (work: () => void) => setTimeout(work, 0);

/**
 * The id in the `o=` line lets `setRemoteDescription` find the peer that made the text. The
 * direction has to be the first `a=` line, because `createAnswer` and `settle` read the first
 * match; with the candidate ahead of it they would read `candidate`.
 */
const sdpOf = (id: string, direction: string) => `v=0\r\no=${id}\r\nm=audio 9\r\na=${direction}\r\na=candidate:1\r\n`;

/**
 * Two of these find each other through the ids in their descriptions. An offer and its answer pass
 * through the local and remote setters, the answer brings both ends to `settle`, and the first one
 * settled leads to `connect`. Later changes of direction call `onnegotiationneeded` and go the
 * same way, without connecting again while the connection stands.
 */
class FakePeer {
	connectionState = 'new';
	iceConnectionState = 'new';
	iceGatheringState = 'complete';
	signalingState = 'stable';
	localDescription: FakeDescription | null = null;
	remoteDescription: FakeDescription | null = null;
	onconnectionstatechange: (() => void) | null = null;
	onnegotiationneeded: (() => void) | null = null;
	ondatachannel: ((event: object) => void) | null = null;
	ontrack: ((event: object) => void) | null = null;
	other?: FakePeer;
	private readonly id = crypto.randomUUID();
	/**
	 * What this end would like, as opposed to `agreed`, which is what the last answer said. The
	 * two differ while a change is on its way.
	 */
	private wanted = 'sendrecv';
	agreed = 'inactive';
	private channel?: FakeChannel;
	private sender: { track: FakeTrack | null } | null = null;
	private readonly received = new FakeTrack();

	constructor(readonly configuration: { readonly iceServers: readonly object[] }) {
		peers.push(this);
	}

	/** Whether the other end's microphone comes through to this one's loudspeaker. */
	get hears(): boolean {
		// Needs the far track enabled and live, this end's receiver enabled, and `sendrecv`
		// agreed. A call held with `sendonly` therefore counts as silent in both directions.
		const { other, received } = this;
		const track = other?.sender?.track;
		return this.isOpen && Boolean(track?.enabled) && track?.readyState === 'live' && received.enabled;
	}

	private get isOpen(): boolean {
		return this.connectionState === 'connected' && this.agreed === 'sendrecv';
	}

	getTransceivers() {
		// Inside the accessors `this` is the transceiver object, so the peer needs a name of its
		// own. The object is new on each call, but the direction lives in the peer and persists.
		const self = this;
		return [
			{
				receiver: { track: this.received },
				get direction() {
					return self.wanted;
				},
				set direction(direction: string) {
					// Setting the same direction again must not ask for another negotiation.
					if (direction === self.wanted) return;
					self.wanted = direction;
					self.needNegotiation();
				}
			}
		];
	}

	addTrack(track: FakeTrack) {
		const sender = {
			track: track as FakeTrack | null,
			// Swaps the microphone without a negotiation, as in a browser. With null there is no
			// track, and the other end stops hearing.
			replaceTrack: async (next: FakeTrack | null) => {
				sender.track = next;
			}
		};
		this.sender = sender;
		this.needNegotiation();
		return sender;
	}

	createDataChannel() {
		this.channel = new FakeChannel();
		this.needNegotiation();
		return this.channel;
	}

	async createOffer() {
		// The wait leaves room for other work between asking for an offer and having it. The
		// direction is read afterwards, so a change made meanwhile is included.
		await new Promise<void>(resolve => later(resolve));
		return { type: 'offer', sdp: sdpOf(this.id, this.wanted) };
	}

	createAnswer = async () => {
		const offered = /a=(\w+)/.exec(this.remoteDescription?.sdp ?? '')?.[1] ?? '';
		// An offer of `sendrecv` is answered with this end's own wish, any other direction is
		// repeated. An offer of `sendonly` gives the answer `sendonly`, and both ends then store
		// the same word in `agreed`.
		return { type: 'answer', sdp: sdpOf(this.id, offered === 'sendrecv' ? this.wanted : offered) };
	};

	async setLocalDescription(description: FakeDescription): Promise<void> {
		if (description.type === 'rollback') {
			this.signalingState = 'stable';
			return;
		}
		this.localDescription = description;
		if (description.type === 'offer') this.signalingState = 'have-local-offer';
		else this.settle(description);
	}

	async setRemoteDescription(description: FakeDescription): Promise<void> {
		// An offer is only taken in `stable`, an answer only after an own offer. When both ends
		// offer at once, setting the other's offer throws until this end has rolled back its own.
		const expected = description.type === 'offer' ? 'stable' : 'have-local-offer';
		if (this.signalingState !== expected) throw new Error(`${description.type} in ${this.signalingState}`);
		this.remoteDescription = description;
		this.other = peers.find(({ id }) => description.sdp?.includes(id));
		if (!this.other) throw new Error('Nobody has made this description');
		if (description.type === 'offer') this.signalingState = 'have-remote-offer';
		else this.settle(description);
	}

	restartIce(): void {
		this.needNegotiation();
	}

	/** The network between the two is gone, and both notice after a while. */
	lose(state = 'failed'): void {
		// Both ends change, if there is another one yet. A closed peer stays closed, since
		// `change` leaves it alone.
		for (const peer of [this, this.other]) peer?.change(state);
	}

	close(): void {
		// Set directly and not through `change`, so no handler is called: a browser doesn't report
		// a connection's own `close` either.
		this.connectionState = 'closed';
	}

	private settle(answer: FakeDescription): void {
		this.signalingState = 'stable';
		this.agreed = /a=(\w+)/.exec(answer.sdp ?? '')?.[1] ?? '';
		// After `lose` the state is no longer `connected`, so a new exchange connects again. On a
		// standing connection an answer that differs from this end's wish, such as `sendonly`
		// against `sendrecv`, asks for another round.
		if (this.connectionState !== 'connected') later(() => this.connect());
		else if (this.agreed !== this.wanted) this.needNegotiation();
	}

	/** As a browser does: a moment later, whatever has begun meanwhile, but never in the middle of an exchange. */
	private needNegotiation(): void {
		// The state is read when the timer fires, not when the need arose.
		later(() => this.signalingState === 'stable' && this.onnegotiationneeded?.());
	}

	private connect(): void {
		const { other, channel } = this;
		// The peer may have been closed between `settle` and this timer.
		if (this.connectionState === 'closed') return;
		this.ontrack?.({ track: this.received });
		this.change('connected');
		// Only the end that called `createDataChannel` has a channel here, so the pair is built
		// once, by that end.
		if (!channel || !other) return;
		const far = new FakeChannel();
		far.other = channel;
		channel.other = far;
		later(() => {
			// Both ends are open before either handler runs, so a handler can send at once.
			for (const end of [far, channel]) end.readyState = 'open';
			other.ondatachannel?.({ channel: far });
			channel.onopen?.();
		});
	}

	private change(state: string): void {
		if (this.connectionState === 'closed') return;
		this.connectionState = state;
		this.onconnectionstatechange?.();
	}
}

class FakeChannel {
	readyState = 'connecting';
	onopen: (() => void) | null = null;
	onmessage: ((event: { data: string }) => void) | null = null;
	other?: FakeChannel;

	send(data: string): void {
		// The far end and its handler are looked up on delivery, so a handler set just after the
		// sending still gets the message.
		later(() => this.other?.onmessage?.({ data }));
	}
}

/** All that were opened, the last one last. */
export const peers: FakePeer[] = [];

/** All that were switched on. */
export const microphones: FakeTrack[] = [];

/** Each test begins with none. */
export function installPeers(): void {
	// Emptied in place, because other modules hold these same arrays through their imports.
	peers.length = 0;
	microphones.length = 0;
	const getUserMedia = async () => {
		const track = new FakeTrack();
		microphones.push(track);
		return new FakeStream([track]);
	};
	Object.assign(globalThis, { RTCPeerConnection: FakePeer, MediaStream: FakeStream });
	// Without `configurable` the next test's call would throw on defining the property again.
	Object.defineProperty(navigator, 'mediaDevices', { value: { getUserMedia }, configurable: true });
	jest.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue();
	jest.spyOn(HTMLMediaElement.prototype, 'pause').mockReturnValue();
}
