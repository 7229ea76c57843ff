/*
 * Ties one call to its WebRTC processor and to the negotiation manager that exchanges session
 * descriptions with the other end. Offer requests and remote descriptions come in from the call
 * and are handed to the negotiation manager; local descriptions come back through its events and
 * are sent to the server. The processor is built by the first step that needs it, and its
 * connection state can make the call active or hang it up. The flags for sent and received
 * descriptions feed the call's client state, so `updateClientState` has to follow when they
 * change.
 */
import type { Description, MediaTrack } from '@/platform/calls/peerTypes';
import type { SignalOf } from '../signals/serverSignals';
import type { ClientMediaCall } from './ClientMediaCall';
import type { MediaProcessor } from './mediaProcessor';
import { NegotiationManager } from './NegotiationManager';
import { serializeError } from './serializeError';

/** The sound of a call: its tracks, its connection, and what the two ends agree on about them. */
export class CallMedia {
	readonly negotiationManager: NegotiationManager;
	/** Made when it is first needed, and stopped for good when the call is over or taken elsewhere. */
	webrtcProcessor?: MediaProcessor;
	/**
	 * The last state seen under each name the processor reports. The call copies the whole map
	 * into its state report.
	 */
	readonly serviceStates = new Map<string, string>();
	sentLocalSdp = false;
	receivedRemoteSdp = false;
	/**
	 * The remote values last announced, kept so that `trackStateChange` is emitted only when one
	 * of them differs from the processor's.
	 */
	remoteMute = false;
	remoteHeld = false;

	constructor(
		private readonly call: ClientMediaCall,
		private inputTrack: MediaTrack | null
	) {
		this.negotiationManager = new NegotiationManager(call, call.config.logger);
	}

	get muted(): boolean {
		return this.webrtcProcessor?.muted ?? false;
	}

	get held(): boolean {
		return this.webrtcProcessor?.held ?? false;
	}

	get mayNeedInputTrack(): boolean {
		return !this.call.isOver() && !this.call.hidden;
	}

	/** A caller's microphone is ready before the other side answers. */
	get needsInputTrack(): boolean {
		const { role, confirmed, busy } = this.call;
		// For a caller it is enough that the server has described the call; a callee needs the
		// microphone only once the state counts as busy.
		return this.mayNeedInputTrack && (role === 'caller' ? confirmed : busy);
	}

	get isMissingInputTrack(): boolean {
		return !this.inputTrack && this.mayNeedInputTrack;
	}

	prepareWebRtcProcessor(): void {
		// Makes repeated calls harmless: a second pass would build another processor and register
		// the listeners below twice.
		if (this.webrtcProcessor) return;
		const { call, inputTrack, negotiationManager } = this;
		const { processorFactories, iceServers, iceGatheringTimeout, logger } = call.config;
		const factory = processorFactories.webrtc;
		if (!factory) {
			logger.error('webrtc-not-implemented');
			throw new Error('webrtc-not-implemented');
		}
		const processor = factory({ call, inputTrack, iceServers, iceGatheringTimeout });
		// Stored before the listeners are added, because the state handler reads this field and
		// returns early while it is empty.
		this.webrtcProcessor = processor;
		processor.emitter.on('internalStateChange', name => this.onWebRTCInternalStateChange(name));
		negotiationManager.emitter.on('local-sdp', ({ sdp, negotiationId }) => this.deliverSdp(sdp, negotiationId));
		negotiationManager.emitter.on('negotiation-needed', ({ oldNegotiationId }) =>
			call.config.transporter.requestRenegotiation(call.callId, oldNegotiationId)
		);
		negotiationManager.emitter.on('error', ({ errorCode, negotiationId }) =>
			call.sendError({ errorType: 'service', errorCode, negotiationId, critical: false })
		);
		// Comes last, so that whatever the manager emits once it has a processor already finds its
		// listeners.
		negotiationManager.setWebRTCProcessor(processor);
	}

	processOfferRequest({ negotiationId, toContractId }: SignalOf<'request-offer'>): void {
		const { call } = this;
		if (call.hidden || call.isOver()) return;
		if (!call.isMeant(toContractId)) {
			call.config.logger.error('Received an unsigned offer request.');
		} else if (this.shouldIgnoreWebRTC) {
			call.sendError({ errorType: 'service', errorCode: 'invalid-service', negotiationId, critical: true });
		} else {
			this.requireWebRTC();
			this.negotiationManager.addNegotiation(negotiationId);
		}
	}

	processRemoteSDP({ sdp, negotiationId, toContractId }: SignalOf<'remote-sdp'>): void {
		const { call } = this;
		const { logger } = call.config;
		if (call.hidden) return;
		if (!call.isMeant(toContractId)) {
			logger.error('Received an offer request that is unsigned, or signed to a different session.');
			return;
		}
		if (this.shouldIgnoreWebRTC) return;
		this.requireWebRTC();
		if (sdp.type !== 'offer' && sdp.type !== 'answer') {
			logger.error('Unsupported sdp type.');
			return;
		}
		this.negotiationManager.setRemoteDescription(negotiationId, { type: sdp.type, sdp: sdp.sdp });
		this.receivedRemoteSdp = true;
		// The client state depends on `receivedRemoteSdp`, so it is worked out again as soon as
		// the flag is set.
		call.updateClientState();
	}

	async setInputTrack(track: MediaTrack | null): Promise<void> {
		// Null is let through even when the call is over or hidden, so a track can still be taken
		// away then.
		if (track && !this.mayNeedInputTrack) return;
		// Read before the field is overwritten. Going from null to a track counts as first and
		// sets waiting negotiations going, after the processor has the track; swapping one track
		// for another does not.
		const isFirst = track && !this.inputTrack;
		this.inputTrack = track;
		await this.webrtcProcessor?.setInputTrack(track);
		if (isFirst) this.negotiationManager.processNegotiations();
	}

	setMuted(muted: boolean): void {
		this.change(muted, 'muted', processor => processor.setMuted(muted));
	}

	setHeld(held: boolean): void {
		this.change(held, 'held', processor => processor.setHeld(held));
	}

	private get shouldIgnoreWebRTC(): boolean {
		const { confirmed, service, role, config } = this.call;
		// Before the server has named a service, only a caller without a WebRTC factory ignores
		// it. Once confirmed, the service alone decides.
		return confirmed ? service !== 'webrtc' : role === 'caller' && !config.processorFactories.webrtc;
	}

	private requireWebRTC(): MediaProcessor {
		try {
			this.prepareWebRtcProcessor();
		} catch (error) {
			this.call.sendError({
				errorType: 'service',
				errorCode: 'webrtc-not-implemented',
				critical: true,
				errorDetails: serializeError(error)
			});
			// The server has been told, but the caller must still stop, as there is no processor
			// to go on with.
			throw error;
		}
		return this.webrtcProcessor as MediaProcessor;
	}

	private change(on: boolean, name: 'muted' | 'held', apply: (processor: MediaProcessor) => void): void {
		// Switching off without a processor has nothing to undo, so none is built for it.
		// Switching on builds one, so that the setting is in force from the start.
		if (this.call.isOver() || this.call.hidden || (!this.webrtcProcessor && !on)) return;
		const processor = this.requireWebRTC();
		const before = processor[name];
		apply(processor);
		if (processor[name] !== before) this.call.emitter.emit('trackStateChange');
	}

	private deliverSdp(sdp: Description, negotiationId: string): void {
		const { call } = this;
		// A hidden call sends nothing and leaves `sentLocalSdp` false, yet its client state is
		// still brought up to date.
		if (!call.hidden) {
			const streams = this.webrtcProcessor?.getLocalStreamIds() ?? [];
			const { type, sdp: text } = sdp;
			call.config.transporter.sendToServer(call.callId, 'local-sdp', {
				sdp: { type, sdp: text },
				negotiationId,
				streams
			});
			this.sentLocalSdp = true;
		}
		call.updateClientState();
	}

	private onWebRTCInternalStateChange(name: string): void {
		const processor = this.webrtcProcessor;
		if (!processor) return;
		const state = processor.getInternalState(name);
		if (state !== undefined && state !== this.serviceStates.get(name)) {
			this.serviceStates.set(name, state);
			// Runs after the map is updated, so a report sent from within it already carries the
			// new connection state.
			if (name === 'connection') this.onWebRTCConnectionStateChange(state);
			this.call.requestStateReport();
		}
		const { isRemoteMute, isRemoteHeld } = processor;
		if (isRemoteMute === this.remoteMute && isRemoteHeld === this.remoteHeld) return;
		this.remoteMute = isRemoteMute;
		this.remoteHeld = isRemoteHeld;
		this.call.emitter.emit('trackStateChange');
	}

	private onWebRTCConnectionStateChange(state: string): void {
		const { call } = this;
		if (call.hidden) return;
		if (state === 'connected') call.flagAsActive();
		// A call that has ended may still see its connection close; that must not raise an error
		// or a second hangup. For a live call, 'failed' is sent as 'connection-failed' and then
		// ends it.
		if ((state !== 'failed' && state !== 'closed') || call.isOver()) return;
		const negotiationId = this.negotiationManager.currentNegotiationId;
		call.sendError({ errorType: 'service', errorCode: `connection-${state}`, negotiationId, critical: true });
		call.hangup('service-error');
	}
}
