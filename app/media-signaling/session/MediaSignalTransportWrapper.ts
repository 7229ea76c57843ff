/*
 * Builds what a device tells the workspace about its calls and passes it to the send function it
 * was given. The narrower methods shape the fields of their kind and go through sendToServer,
 * which adds the call and the device. Only a registration, which belongs to no call, goes to
 * sendSignal directly.
 */
import type { ClientMediaSignal } from '../signals/clientSignals';
import type { CallAnswer, HangupReason } from '../signals/values';

type SignalFields<Type extends ClientMediaSignal['type']> = Omit<
	Extract<ClientMediaSignal, { type: Type }>,
	'callId' | 'contractId' | 'type'
>;

export type CallError = SignalFields<'error'>;

/** Puts every signal into its envelope: which call it is about, and which device it comes from. */
export class MediaSignalTransportWrapper {
	constructor(
		private readonly contractId: string,
		readonly sendSignal: (signal: ClientMediaSignal) => void
	) {}

	sendToServer<Type extends Exclude<ClientMediaSignal['type'], 'register'>>(
		callId: string,
		type: Type,
		fields: SignalFields<Type>
	): void {
		// TypeScript can't tie a generic type to its own fields, hence the cast; SignalFields
		// checks them where the method is called.
		this.sendSignal({ callId, contractId: this.contractId, type, ...fields } as unknown as ClientMediaSignal);
	}

	sendError(callId: string, { errorType, errorCode, negotiationId, critical, errorDetails }: CallError): void {
		// Empty details are left out as keys, while errorType and critical are sent in any case.
		this.sendToServer(callId, 'error', {
			errorType: errorType || 'other',
			...(errorCode && { errorCode }),
			...(negotiationId && { negotiationId }),
			critical: Boolean(critical),
			...(errorDetails && { errorDetails })
		});
	}

	answer(callId: string, answer: CallAnswer, further: Omit<SignalFields<'answer'>, 'answer'> = {}): void {
		this.sendToServer(callId, 'answer', { answer, ...further });
	}

	hangup(callId: string, reason: HangupReason): void {
		this.sendToServer(callId, 'hangup', { reason });
	}

	requestRenegotiation(callId: string, oldNegotiationId: string): void {
		this.sendToServer(callId, 'negotiation-needed', { oldNegotiationId });
	}
}
