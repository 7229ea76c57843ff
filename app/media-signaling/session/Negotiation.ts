import { TypedEmitter } from '@/lib/signals/TypedEmitter';
import type { Description } from '@/platform/calls/peerTypes';

/** What a negotiation has the peer connection do. */
export interface Negotiator {
	/** Resolves once it can be sent, or with nothing when the negotiation is over before. */
	describe(remoteOffer: Description | undefined, isOver: () => boolean): Promise<Description | undefined>;
	takeAnswer(answer: Description): Promise<void>;
}

interface NegotiationEvents {
	'local-sdp': [{ readonly sdp: Description }];
	error: [{ readonly errorCode: string }];
	ended: [];
}

/** One exchange of an offer and its answer. */
export class Negotiation {
	readonly emitter = new TypedEmitter<NegotiationEvents>();
	readonly negotiationId: string;
	readonly sequence: number;
	/** Gives way to the other side's offer. */
	readonly isPolite: boolean;
	started = false;
	ended = false;
	/** None when this side makes the offer. */
	readonly remoteOffer?: Description;
	private negotiator?: Negotiator;

	constructor({
		negotiationId,
		sequence,
		isPolite,
		remoteOffer
	}: Pick<Negotiation, 'negotiationId' | 'sequence' | 'isPolite'> & { readonly remoteOffer?: Description }) {
		this.negotiationId = negotiationId;
		this.sequence = sequence;
		this.isPolite = isPolite;
		this.remoteOffer = remoteOffer;
	}

	async process(negotiator: Negotiator): Promise<void> {
		this.started = true;
		this.negotiator = negotiator;
		try {
			const sdp = await negotiator.describe(this.remoteOffer, () => this.ended);
			if (!sdp || this.ended) return;
			this.emitter.emit('local-sdp', { sdp });
			if (this.remoteOffer) this.end();
		} catch {
			this.fail(this.remoteOffer ? 'failed-to-answer-offer' : 'failed-to-create-offer');
		}
	}

	async setRemoteAnswer(answer: Description): Promise<void> {
		if (this.ended || this.remoteOffer) return;
		try {
			await this.negotiator?.takeAnswer(answer);
			this.end();
		} catch {
			this.fail('failed-to-set-remote-answer');
		}
	}

	end(): void {
		if (this.ended) return;
		this.ended = true;
		if (this.started) this.emitter.emit('ended');
	}

	private fail(errorCode: string): void {
		if (!this.ended) this.emitter.emit('error', { errorCode });
	}
}
