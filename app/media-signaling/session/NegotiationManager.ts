import { TypedEmitter } from '@/lib/signals/TypedEmitter';
import type { Description } from '@/platform/calls/peerTypes';
import type { CallRole, CallState } from '../signals/values';
import type { CallLogger } from './MediaCallLogger';
import type { MediaProcessor } from './mediaProcessor';
import { Negotiation } from './Negotiation';

interface ManagerEvents {
	'local-sdp': [{ readonly sdp: Description; readonly negotiationId: string }];
	'negotiation-needed': [{ readonly oldNegotiationId: string }];
	error: [{ readonly errorCode: string; readonly negotiationId: string }];
}

interface NegotiatingCall {
	readonly state: CallState;
	readonly hidden: boolean;
	readonly role: CallRole;
}

/**
 * Runs the offers and answers of a call one after the other, in the order in which the workspace starts them. When both
 * sides offer at once, the caller's offer wins.
 */
export class NegotiationManager {
	readonly emitter = new TypedEmitter<ManagerEvents>();
	/** All that the call has ever had, so that a repeated one is known. */
	private readonly negotiations = new Map<string, Negotiation>();
	private currentNegotiation?: Negotiation;
	private highestProcessedSequence = 0;
	private highestImpoliteSequence = 0;
	private highestSequence = 0;
	private highestNegotiationId?: string;
	private highestKnownNegotiationId?: string;
	private webrtcProcessor?: MediaProcessor;

	constructor(
		private readonly call: NegotiatingCall,
		private readonly logger: CallLogger
	) {}

	/** The one under way, else the last. */
	get currentNegotiationId(): string | undefined {
		return this.currentNegotiation?.negotiationId ?? this.highestNegotiationId;
	}

	setWebRTCProcessor(processor: MediaProcessor): void {
		this.webrtcProcessor = processor;
		processor.emitter.on('internalError', ({ error }) => this.reportInternalError(error));
		processor.emitter.on('negotiationNeeded', () => this.requestNegotiation());
	}

	/** Without an offer from the other side, this one makes it. */
	addNegotiation(negotiationId: string, remoteOffer?: Description, sequence = 0): void {
		if (this.negotiations.has(negotiationId) || (remoteOffer && remoteOffer.type !== 'offer')) return;
		const isPolite = this.isPoliteClient === !remoteOffer;
		const negotiation = new Negotiation({
			negotiationId,
			sequence: sequence || this.highestSequence + 1,
			isPolite,
			remoteOffer
		});
		if (negotiation.sequence <= (isPolite ? this.highestSequence : this.highestImpoliteSequence)) negotiation.end();
		this.queue(negotiation);
		this.processNegotiations();
	}

	setRemoteDescription(negotiationId: string, description: Description, sequence?: number): void {
		if (description.type === 'offer') {
			this.addNegotiation(negotiationId, description, sequence);
		} else if (this.currentNegotiation?.negotiationId === negotiationId) {
			void this.currentNegotiation.setRemoteAnswer(description);
		} else {
			this.logger.warn('Received remote description for an unexpected negotiation');
			this.emitter.emit('error', { errorCode: 'not-current-negotiation', negotiationId });
		}
	}

	/** Starts the next one if none is under way and the call is ready for it. */
	processNegotiations(): void {
		const processor = this.readyProcessor;
		const next = processor && !this.currentNegotiation && this.takeNext();
		if (!processor || !next) return;
		const { negotiationId, sequence, emitter } = next;
		this.currentNegotiation = next;
		this.highestProcessedSequence = sequence;
		this.highestNegotiationId = negotiationId;
		emitter.on('ended', () => {
			if (this.currentNegotiation !== next) return;
			this.currentNegotiation = undefined;
			this.processNegotiations();
		});
		emitter.on('error', ({ errorCode }) => {
			this.logger.error('Negotiation error', errorCode);
			this.emitter.emit('error', { errorCode, negotiationId });
			if (this.currentNegotiation === next) next.end();
		});
		emitter.on('local-sdp', ({ sdp }) => this.emitter.emit('local-sdp', { sdp, negotiationId }));
		void next.process(processor);
	}

	private get isPoliteClient(): boolean {
		return this.call.role === 'callee';
	}

	private get readyProcessor(): MediaProcessor | undefined {
		if (this.call.state === 'hangup' || this.call.hidden) return undefined;
		return this.webrtcProcessor?.hasAllRequiredTracks ? this.webrtcProcessor : undefined;
	}

	private queue(negotiation: Negotiation): void {
		const { negotiationId, sequence, isPolite, ended } = negotiation;
		if (sequence > this.highestSequence) {
			this.highestSequence = sequence;
			this.highestKnownNegotiationId = negotiationId;
		}
		this.negotiations.set(negotiationId, negotiation);
		if (isPolite || ended) return;
		this.highestImpoliteSequence = Math.max(this.highestImpoliteSequence, sequence);
		const displaced = this.currentNegotiation;
		if (!displaced?.isPolite) return;
		this.currentNegotiation = undefined;
		displaced.end();
	}

	/** Ends those on the way that a newer one has made pointless. */
	private takeNext(): Negotiation | undefined {
		for (const negotiation of this.negotiations.values()) {
			const { sequence, isPolite, started, ended } = negotiation;
			if (ended || started || sequence <= this.highestProcessedSequence) continue;
			const isOutdated = sequence < this.highestImpoliteSequence || (isPolite && sequence < this.highestSequence);
			if (!isOutdated) return negotiation;
			negotiation.end();
		}
		return undefined;
	}

	/** The media have changed. The workspace starts the first negotiation by itself, and one that waits will do. */
	private requestNegotiation(): void {
		const { highestKnownNegotiationId: oldNegotiationId } = this;
		if (!this.readyProcessor || !this.highestNegotiationId || !oldNegotiationId) return;
		const waiting = this.isPoliteClient ? this.highestSequence : this.highestImpoliteSequence;
		if (waiting > this.highestProcessedSequence) return;
		const { currentNegotiation: current } = this;
		// An answer that only waits to be sent knows nothing of it, and the workspace takes what is asked before as settled by it.
		if (current?.remoteOffer) current.emitter.on('ended', () => this.requestNegotiation());
		else this.emitter.emit('negotiation-needed', { oldNegotiationId });
	}

	private reportInternalError(error: unknown): void {
		const negotiationId = this.currentNegotiationId;
		const errorCode = typeof error === 'object' ? String((error as Error | null)?.message) : String(error);
		if (negotiationId) this.emitter.emit('error', { errorCode, negotiationId });
	}
}
