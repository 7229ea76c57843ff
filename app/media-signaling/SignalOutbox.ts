import { LONG_PATIENCE, type Pauses } from '@/server/sdk/pauses';
import { codeOf } from '@/store/callFailure';
import type { ClientMediaSignal } from './signals/clientSignals';

const NO_CONNECTION = 'There is no connection for the signals of calls';

/**
 * What this device tells the workspace about its calls. Most of it is worth nothing later. What has to arrive waits for the
 * next login when the connection is lost, and goes out then in its order: that a call is answered or over, what its ends have
 * to agree on about their sound, and the digits that somebody has dialled.
 */
export class SignalOutbox {
	/** In their order, until the workspace has taken or refused them. */
	private readonly kept = new Set<ClientMediaSignal>();
	private readonly underWay = new Map<ClientMediaSignal, Promise<unknown>>();

	constructor(
		private readonly deliver: (signal: ClientMediaSignal, patience?: number) => Promise<unknown>,
		private readonly isOpen: () => boolean,
		private readonly pauses: Pauses
	) {}

	/** Rejects with what is in the way, also of a signal that waits now. */
	async send(signal: ClientMediaSignal): Promise<void> {
		const kind = kindOf(signal);
		if (kind) {
			for (const older of this.kept) if (isReplaced(older, signal)) this.kept.delete(older);
			this.kept.add(signal);
		}
		const isBehind = kind && [...this.kept].some(one => one !== signal && !this.underWay.has(one));
		// What waited for the next connection by itself would come too late, and before the login.
		if (!this.isOpen() || isBehind) throw new Error(NO_CONNECTION);
		await this.pass(signal);
	}

	/** After a login. Of calls that are over by now only their end is told. */
	resume(goesOn: (callId: string) => boolean): void {
		for (const signal of this.kept) {
			const isPointless = kindOf(signal) !== 'end' && 'callId' in signal && !goesOn(signal.callId);
			if (isPointless) this.kept.delete(signal);
			// What becomes of it shows in what is kept.
			else if (!this.underWay.has(signal)) this.pass(signal).catch(() => {});
		}
	}

	/** Resolves once the workspace has answered all that it was told by now. */
	async settled(): Promise<void> {
		await Promise.allSettled(this.underWay.values());
	}

	private async pass(signal: ClientMediaSignal): Promise<void> {
		const delivery = kindOf(signal) ? this.deliverSurely(signal) : this.deliver(signal);
		this.underWay.set(signal, delivery);
		try {
			await delivery;
			this.kept.delete(signal);
		} catch (error) {
			if (!isLoss(error)) this.kept.delete(signal);
			throw error;
		} finally {
			this.underWay.delete(signal);
		}
	}

	/** However long a workspace that has been told too much wants to be left alone. */
	private async deliverSurely(signal: ClientMediaSignal): Promise<unknown> {
		if (kindOf(signal) === 'digit') {
			const [, earlier] = [...this.underWay].filter(([one]) => kindOf(one) === 'digit').at(-1) ?? [];
			// One that overtook another would make it another number.
			await earlier?.catch(error => isLoss(error) && Promise.reject(error));
		}
		return this.pauses.heed('stream-notify-user', LONG_PATIENCE, async () => {
			if (!this.isOpen()) throw new Error(NO_CONNECTION);
			return this.deliver(signal, 0);
		});
	}
}

/** A refusal is an answer, too, but a workspace that has failed has taken nothing. */
const isLoss = (error: unknown): boolean => error instanceof Error || codeOf(error) === 500;

/** What has to arrive. Nothing for all other signals. */
function kindOf(signal: ClientMediaSignal): 'acceptance' | 'end' | 'sound' | 'digit' | undefined {
	// A ring that has run out here has done so everywhere, unless another device has taken the call.
	if (signal.type === 'hangup') return signal.reason === 'not-answered' ? undefined : 'end';
	if (signal.type === 'answer') {
		if (signal.answer === 'ack') return undefined;
		return signal.answer === 'accept' ? 'acceptance' : 'end';
	}
	if (signal.type === 'local-sdp' || signal.type === 'negotiation-needed') return 'sound';
	return signal.type === 'dtmf' ? 'digit' : undefined;
}

/** Of the sound's descriptions the last one counts. */
const isReplaced = (older: ClientMediaSignal, newer: ClientMediaSignal): boolean =>
	kindOf(newer) === 'sound' &&
	older.type === newer.type &&
	'callId' in older &&
	'callId' in newer &&
	older.callId === newer.callId;
