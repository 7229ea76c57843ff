import { random } from '@/lib/random';
import { TypedEmitter } from '@/lib/signals/TypedEmitter';
import type { IceServer } from '@/platform/calls/peerTypes';
import type { ClientMediaSignal } from '../signals/clientSignals';
import {
	type CallContact,
	isCallSignal,
	type ServerCallSignal,
	type ServerMediaSignal,
	type SignalOf
} from '../signals/serverSignals';
import type { CallFeature, PartyType } from '../signals/values';
import { type CallEvents, ClientMediaCall } from './ClientMediaCall';
import { PENDING_LIMIT } from './callStates';
import type { CallLogger } from './MediaCallLogger';
import { MediaSignalTransportWrapper } from './MediaSignalTransportWrapper';
import type { ProcessorFactory } from './mediaProcessor';
import { SessionRegistration } from './SessionRegistration';
import { SharedMicrophone } from './SharedMicrophone';

export interface MediaSignalingSessionConfig {
	readonly userId: string;
	/** Tells this device from the user's others: two with the same id would both answer a call. */
	readonly sessionId: string;
	readonly transport: (signal: ClientMediaSignal) => void;
	readonly logger: CallLogger;
	readonly processorFactories: { readonly webrtc?: ProcessorFactory };
	readonly features: readonly CallFeature[];
}

interface SessionEvents {
	/** The workspace has answered this device or another one of the user's, with the calls that it counts for that one. */
	registered: [{ readonly calls: readonly string[] }];
	/** The workspace counts calls for this device that it doesn't know. */
	outOfSync: [{ readonly missingCalls: readonly string[] }];
	/** The workspace has described a call that this device may show, whatever other call goes on. */
	newCall: [{ readonly call: ClientMediaCall }];
	/** A call is none of this device's any more: it has ended, or another device has taken it. */
	callGone: [{ readonly call: ClientMediaCall }];
	/** A call has ended because the user can't be heard. */
	microphoneFailed: [];
}

/** In milliseconds. */
const REPORT_INTERVAL = 60_000;
const REGISTER_INTERVAL = 600_000;
const ICE_GATHERING_TIMEOUT = 5000;
/** The other end gives up a call whose description takes ten seconds. */
const LONGEST_GATHERING = 8000;

/** After these a call may want the microphone, or need it no more. */
const MICROPHONE_EVENTS: readonly (keyof CallEvents)[] = ['confirmed', 'stateChange', 'trackStateChange', 'hidden'];

/** One user's voice calls on one device, as this device and the workspace agree on them. */
export class MediaSignalingSession {
	readonly emitter = new TypedEmitter<SessionEvents>();
	readonly transporter: MediaSignalTransportWrapper;
	readonly microphone = new SharedMicrophone(
		() => [...this.knownCalls.values()],
		() => this.emitter.emit('microphoneFailed')
	);
	private readonly knownCalls = new Map<string, ClientMediaCall>();
	/** They are over for this device, whatever the workspace still tells of them. */
	private readonly ignoredCalls = new Set<string>();
	private readonly registration: SessionRegistration;
	private readonly reportTimer: ReturnType<typeof setInterval>;
	private lastRegisterTimestamp = 0;
	private iceServers: readonly IceServer[] = [];
	private iceGatheringTimeout = ICE_GATHERING_TIMEOUT;
	private sessionEnded = false;

	constructor(private readonly config: MediaSignalingSessionConfig) {
		this.transporter = new MediaSignalTransportWrapper(config.sessionId, config.transport);
		this.registration = new SessionRegistration(() => this.sendRegisterSignal());
		this.registration.register();
		this.reportTimer = setInterval(() => this.reportState(), REPORT_INTERVAL);
	}

	get registered(): boolean {
		return this.registration.registered;
	}

	/** Signals overlap: each is dealt with as far as it goes before the next is looked at. */
	async processSignal(signal: ServerMediaSignal): Promise<void> {
		if (this.sessionEnded) return;
		if (!('callId' in signal)) {
			if (signal.type === 'registered') this.confirmSessionRegistered(signal);
		} else if (isCallSignal(signal) && !this.ignoredCalls.has(signal.callId)) {
			const call = this.getOrCreateCallBySignal(signal);
			this.routeContract(call, signal);
			const replacedId = signal.type === 'new' && signal.replacingCallId;
			try {
				await call.processSignal(signal, replacedId ? this.knownCalls.get(replacedId) : undefined);
			} finally {
				// Described, but by nobody's name. It could never be shown, and would bar the user's own calls.
				if (call.confirmed && !call.remoteParticipants.length) this.ignoreCall(call.callId);
			}
		}
	}

	/** The call shows only once the workspace has agreed to it. */
	startCall(type: PartyType, id: string, contactInfo?: CallContact): ClientMediaCall {
		if (this.getMainCall()) throw new Error('Already on a call.');
		const call = this.createCall(`${this.config.sessionId}-${random(17)}`);
		call.requestCall({ type, id }, contactInfo);
		return call;
	}

	/** Those that the workspace has described. */
	confirmedCalls(): ClientMediaCall[] {
		return [...this.knownCalls.values()].filter(({ confirmed }) => confirmed);
	}

	/** After a loss of the connection, which may have been one of the network: the sound then needs another way, too. */
	renewSound(): void {
		for (const call of this.knownCalls.values()) if (call.busy && !call.hidden) call.media.webrtcProcessor?.renew();
	}

	getCallData(callId: string): ClientMediaCall | null {
		return this.knownCalls.get(callId) ?? null;
	}

	/** The call that goes on, else the one that rings, else the one that is being placed. */
	getMainCall(): ClientMediaCall | null {
		const calls = [...this.knownCalls.values()].filter(call => !call.isOver() && !call.ignored);
		const inState = (state: string) => calls.find(call => call.state === state);
		return calls.find(({ busy }) => busy) ?? inState('ringing') ?? inState('none') ?? null;
	}

	/** Nothing is sent to end it. */
	ignoreCall(callId: string): void {
		this.ignoredCalls.add(callId);
		const call = this.knownCalls.get(callId);
		if (!call) return;
		this.knownCalls.delete(callId);
		call.ignore();
	}

	setIceServers(iceServers: readonly IceServer[]): void {
		this.iceServers = iceServers;
	}

	setIceGatheringTimeout(timeout: number | undefined): void {
		this.iceGatheringTimeout = Math.min(timeout || ICE_GATHERING_TIMEOUT, LONGEST_GATHERING);
	}

	/** Asks the workspace again which calls it counts for this device. */
	reRegister(): void {
		this.registration.reRegister();
	}

	/** The other sides aren't told: whoever ends the session hangs up first. */
	endSession(): void {
		this.sessionEnded = true;
		this.registration.endSession();
		clearInterval(this.reportTimer);
		for (const callId of this.knownCalls.keys()) this.ignoreCall(callId);
		void this.microphone.update();
	}

	private sendRegisterSignal(): void {
		this.lastRegisterTimestamp = Date.now();
		this.transporter.sendSignal({ contractId: this.config.sessionId, type: 'register', requestSignals: false });
	}

	private confirmSessionRegistered({ calls = [] }: SignalOf<'registered'>): void {
		this.registration.confirmRegistration();
		this.emitter.emit('registered', { calls });
		const missingCalls = calls.filter(callId => !this.knownCalls.has(callId) && !this.ignoredCalls.has(callId));
		if (missingCalls.length) this.emitter.emit('outOfSync', { missingCalls });
	}

	private getOrCreateCallBySignal(signal: ServerCallSignal): ClientMediaCall {
		const { callId } = signal;
		const known = this.knownCalls.get(callId);
		if (known) return known;
		const requestedId = signal.type === 'new' ? signal.requestedCallId : undefined;
		const requested = requestedId ? this.knownCalls.get(requestedId) : undefined;
		if (requestedId && requested) {
			this.knownCalls.delete(requestedId);
			this.knownCalls.set(callId, requested);
			return requested;
		}
		const call = this.createCall(callId);
		// It counts as a call that goes on, so it mustn't stay when the workspace never describes it.
		const limit = setTimeout(() => this.ignoreCall(callId), PENDING_LIMIT);
		call.emitter.on('confirmed', () => clearTimeout(limit));
		return call;
	}

	/** Which of the user's devices the call belongs to. */
	private routeContract(call: ClientMediaCall, signal: ServerCallSignal): void {
		const stateFor = (contractId: unknown) => (contractId === this.config.sessionId ? 'signed' : 'ignored');
		if (signal.type === 'notification' && signal.signedContractId) {
			const state = stateFor(signal.signedContractId);
			if (state === 'signed' || signal.notification === 'accepted') call.setContractState(state);
		} else if ('toContractId' in signal) {
			call.setContractState(stateFor(signal.toContractId));
		} else if (signal.type === 'new' && signal.self.contractId) {
			call.setContractState(stateFor(signal.self.contractId));
		}
	}

	private createCall(callId: string): ClientMediaCall {
		const { userId, sessionId, logger, processorFactories, features: supportedFeatures } = this.config;
		const { transporter, iceServers, iceGatheringTimeout } = this;
		const call = new ClientMediaCall(
			{
				userId,
				sessionId,
				logger,
				transporter,
				processorFactories,
				supportedFeatures,
				iceServers,
				iceGatheringTimeout
			},
			callId,
			this.microphone.track
		);
		this.knownCalls.set(callId, call);
		const followCalls = () => {
			this.microphone.followSilence();
			void this.microphone.update();
		};
		for (const event of MICROPHONE_EVENTS) call.emitter.on(event, followCalls);
		call.emitter.on('confirmed', () => {
			if (!call.hidden && !call.isOver()) this.emitter.emit('newCall', { call });
		});
		call.emitter.on('hidden', () => this.emitter.emit('callGone', { call }));
		call.emitter.on('ended', () => this.ignoreCall(call.callId));
		return call;
	}

	private reportState(): void {
		const calls = [...this.knownCalls.values()];
		const reporting = calls.filter(call => call.isAbleToReportStates());
		for (const call of reporting) call.reportStates();
		if (reporting.length) this.lastRegisterTimestamp = 0;
		else if (!calls.some(call => !call.isOver()) && Date.now() - this.lastRegisterTimestamp >= REGISTER_INTERVAL) {
			this.reRegister();
		}
	}
}
