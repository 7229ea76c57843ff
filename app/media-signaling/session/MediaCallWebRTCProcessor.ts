import * as v from 'valibot';
import { check } from '@/lib/schema';
import { TypedEmitter } from '@/lib/signals/TypedEmitter';
import { parseJson } from '@/lib/text';
import { createStream, openPeerConnection, playTrack } from '@/platform/calls/peerConnection';
import type { DataChannel, Description, MediaTrack, PeerConnection, TrackSender } from '@/platform/calls/peerTypes';
import type { StreamId } from '../signals/serverSignals';
import type { MediaProcessor, WebRTCProcessorConfig } from './mediaProcessor';

/** Over this channel clients tell each other what the sound alone doesn't: silence may be a pause or a muted microphone. */
const STATE_CHANNEL = 'call-state';
const peerState = v.object({ muted: v.boolean(), held: v.boolean() });

/** Carries the sound of one call. */
export class MediaCallWebRTCProcessor implements MediaProcessor {
	readonly emitter: MediaProcessor['emitter'] = new TypedEmitter();
	muted = false;
	held = false;
	isRemoteMute = false;
	isRemoteHeld = false;
	private readonly peer: PeerConnection;
	private readonly stream = createStream();
	private track: MediaTrack | null = null;
	private sender?: TrackSender;
	/** What arrives and is played, by the track's id: how to stop it. */
	private readonly playing = new Map<string, () => void>();
	private channel?: DataChannel;
	/** One change of the connection's descriptions at a time, or they mix. */
	private lastStep: Promise<unknown> = Promise.resolve();
	private stepsUnderWay = 0;
	/** Those that wait for the ways to reach this device. */
	private readonly gathering = new Set<() => void>();
	private isStopped = false;

	constructor(private readonly config: WebRTCProcessorConfig) {
		this.peer = openPeerConnection(config.iceServers);
		this.listen();
		void this.setInputTrack(config.inputTrack);
	}

	get hasAllRequiredTracks(): boolean {
		return this.track !== null;
	}

	/** The microphone belongs to all calls of the session, which silences it. */
	setMuted(muted: boolean): void {
		this.muted = muted;
		this.tellPeer();
	}

	/** What arrives falls silent at once; the other end stops to send after the next negotiation. */
	setHeld(held: boolean): void {
		this.held = held;
		this.followHold();
		this.tellPeer();
	}

	async setInputTrack(track: MediaTrack | null): Promise<void> {
		const before = this.track;
		if (this.isStopped || before === track) return;
		this.track = track;
		if (before) this.stream.removeTrack(before);
		if (track) this.stream.addTrack(track);
		if (this.sender) await this.sender.replaceTrack(track);
		else if (track) {
			this.sender = this.peer.addTrack(track, this.stream);
			if (this.held) this.followHold();
		}
	}

	getLocalStreamIds(): StreamId[] {
		return this.track ? [{ tag: 'main', id: this.stream.id }] : [];
	}

	getInternalState(name: string): string | undefined {
		const { peer } = this;
		const states: Readonly<Record<string, string>> = {
			connection: peer.connectionState,
			iceConnection: peer.iceConnectionState,
			iceGathering: peer.iceGatheringState,
			signaling: peer.signalingState
		};
		return states[name];
	}

	async describe(remoteOffer: Description | undefined, isOver: () => boolean): Promise<Description | undefined> {
		const isPointless = () => isOver() || this.isStopped;
		await this.inTurn(async () => {
			if (isPointless()) return;
			if (remoteOffer) await this.answer(remoteOffer);
			else await this.offer();
		});
		if (!isPointless()) await this.gathered();
		return isPointless() ? undefined : (this.peer.localDescription ?? undefined);
	}

	takeAnswer(answer: Description): Promise<void> {
		return this.inTurn(async () => {
			await this.peer.setRemoteDescription(answer);
			this.readHold(answer);
		});
	}

	renew(): void {
		if (!this.isStopped) this.peer.restartIce();
	}

	stop(): void {
		if (this.isStopped) return;
		this.isStopped = true;
		for (const look of this.gathering) look();
		for (const stopPlaying of this.playing.values()) stopPlaying();
		this.playing.clear();
		this.peer.close();
	}

	private listen(): void {
		const { peer } = this;
		const tell = (name: string) => () => {
			if (!this.isStopped) this.emitter.emit('internalStateChange', name);
		};
		peer.onconnectionstatechange = tell('connection');
		peer.oniceconnectionstatechange = () => {
			tell('iceConnection')();
			// By itself it only waits for the old way to work again.
			if (peer.iceConnectionState === 'disconnected') this.renew();
		};
		peer.onsignalingstatechange = tell('signaling');
		peer.onicegatheringstatechange = () => {
			tell('iceGathering')();
			for (const look of this.gathering) look();
		};
		peer.onnegotiationneeded = () => {
			// What is being described already counts in. If that isn't enough, the connection asks again after it.
			if (!this.stepsUnderWay) this.emitter.emit('negotiationNeeded');
		};
		peer.ondatachannel = ({ channel }) => this.takeChannel(channel);
		// It tells of a track again after each hold.
		peer.ontrack = ({ track }) => {
			track.enabled = !this.held;
			if (!this.playing.has(track.id)) this.playing.set(track.id, playTrack(track));
		};
	}

	private followHold(): void {
		for (const transceiver of this.peer.getTransceivers()) {
			transceiver.direction = this.held ? 'inactive' : 'sendrecv';
			if (transceiver.receiver.track) transceiver.receiver.track.enabled = !this.held;
		}
	}

	private async offer(): Promise<void> {
		const { role, contact } = this.config.call;
		// Telephone exchanges know no such channel.
		if (!this.channel && role === 'caller' && contact.type === 'user') {
			this.takeChannel(this.peer.createDataChannel(STATE_CHANNEL));
		}
		await this.peer.setLocalDescription(await this.peer.createOffer());
	}

	/** An own offer that was overtaken by this one is taken back first. */
	private async answer(offer: Description): Promise<void> {
		if (this.peer.signalingState === 'have-local-offer') await this.peer.setLocalDescription({ type: 'rollback' });
		await this.peer.setRemoteDescription(offer);
		if (this.held) this.followHold();
		this.readHold(offer);
		await this.peer.setLocalDescription(await this.peer.createAnswer());
	}

	/** The workspace passes on no single candidates: a description has to bring them all, or those found in time. */
	private gathered(): Promise<void> {
		return new Promise(resolve => {
			const look = () => {
				const { iceGatheringState, localDescription } = this.peer;
				// Right after a new search has begun, the state is still that of the last one.
				const isComplete = iceGatheringState === 'complete' && localDescription?.sdp?.includes('a=candidate');
				if (isComplete || this.isStopped) finish();
			};
			const finish = () => {
				clearTimeout(timer);
				this.gathering.delete(look);
				resolve();
			};
			const timer = setTimeout(finish, this.config.iceGatheringTimeout);
			this.gathering.add(look);
			look();
		});
	}

	private inTurn(step: () => Promise<void>): Promise<void> {
		this.stepsUnderWay++;
		const own = this.lastStep.then(step).finally(() => {
			this.stepsUnderWay--;
		});
		this.lastStep = own.catch(() => {});
		return own;
	}

	private takeChannel(channel: DataChannel): void {
		this.channel = channel;
		channel.onopen = () => this.tellPeer();
		channel.onmessage = ({ data }) => {
			const state = check(peerState, parseJson(String(data)), STATE_CHANNEL);
			if (state) this.learn(state.muted, state.held);
		};
		this.tellPeer();
	}

	private tellPeer(): void {
		const { channel, muted, held } = this;
		if (channel?.readyState === 'open') channel.send(JSON.stringify({ muted, held }));
	}

	/** Telephones tell that they hold by the direction of their sound. While this side holds, their answer says nothing. */
	private readHold({ type, sdp = '' }: Description): void {
		if (this.channel?.readyState === 'open' || (type === 'answer' && this.held)) return;
		const audio = sdp.slice(sdp.indexOf('m=audio'));
		const direction = /^a=(sendrecv|sendonly|recvonly|inactive)\r?$/m.exec(audio)?.[1];
		this.learn(this.isRemoteMute, direction === 'sendonly' || direction === 'inactive');
	}

	private learn(isMuted: boolean, isHeld: boolean): void {
		this.isRemoteMute = isMuted;
		this.isRemoteHeld = isHeld;
		this.emitter.emit('internalStateChange', 'remote');
	}
}
