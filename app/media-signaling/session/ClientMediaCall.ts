/*
 * Runs one call as a state machine fed from three sides: signals from the server, the user's
 * actions, and connection events passed on by `CallMedia`. Accepted changes of state go through
 * `changeState`, which stops unwanted media, refreshes the client state, emits events and
 * schedules a report. The client state is derived from the other fields on demand, and
 * `updateClientState` compares it with the one last announced. A call starts hidden until
 * `requestCall` or a 'new' signal initializes it, and signals that arrive too early wait in a
 * queue.
 */
import { TypedEmitter } from '@/lib/signals/TypedEmitter';
import type { IceServer, MediaTrack } from '@/platform/calls/peerTypes';
import type { CallContact, SelfContact, ServerCallSignal, SignalOf } from '../signals/serverSignals';
import type { CallFeature, CallRole, CallState, ClientState, ContractState, HangupReason } from '../signals/values';
import { CallMedia } from './CallMedia';
import {
	CONNECTING_LIMIT,
	canChangeToState,
	clientStateOf,
	isBusyState,
	isPendingState,
	PENDING_LIMIT,
	timeoutReasons
} from './callStates';
import type { CallLogger } from './MediaCallLogger';
import type { CallError, MediaSignalTransportWrapper } from './MediaSignalTransportWrapper';
import type { ProcessorFactory } from './mediaProcessor';
import { type CallParticipant, type LocalParticipant, localParticipantOf, remoteParticipantOf } from './participants';
import { StateTimeouts } from './StateTimeouts';
import { serializeError } from './serializeError';

export interface ClientMediaCallConfig {
	readonly userId: string;
	/** By it the workspace knows this device. */
	readonly sessionId: string;
	readonly logger: CallLogger;
	readonly transporter: MediaSignalTransportWrapper;
	readonly processorFactories: { readonly webrtc?: ProcessorFactory };
	readonly iceGatheringTimeout: number;
	readonly iceServers: readonly IceServer[];
	readonly supportedFeatures: readonly CallFeature[];
}

/**
 * The two events with a payload carry the state that was left; the new one is already in place on
 * the call when listeners run.
 */
export interface CallEvents {
	initialized: [];
	contactUpdate: [];
	confirmed: [];
	stateChange: [before: CallState];
	clientStateChange: [before: ClientState];
	accepting: [];
	accepted: [];
	active: [];
	ended: [];
	hidden: [];
	trackStateChange: [];
}

/**
 * Exactly one character: '5', 'A' or '#' pass, while '55', 'a' and an empty string are refused.
 */
const DTMF_TONE = /^[\dA-D#*,]$/;

/** Changes that come together are reported together. */
const REPORT_DELAY = 300;

/** A call of which the workspace has told nothing yet is reported only when it has lasted this long. */
const UNCONFIRMED_REPORT_AGE = 5000;

/**
 * One call as this device sees it. The call state is shared with the workspace; the client state says what this device is
 * doing in the call, and the contract state which of the user's devices the call belongs to.
 */
export class ClientMediaCall {
	readonly emitter = new TypedEmitter<CallEvents>();
	readonly localParticipant: LocalParticipant;
	readonly media: CallMedia;
	state: CallState = 'none';
	role: CallRole = 'callee';
	contact: CallContact = {};
	selfContact?: SelfContact;
	transferredBy?: CallContact;
	service?: string;
	flags: readonly string[] = [];
	features: readonly CallFeature[] = [];
	/** When it first became active. */
	activeTimestamp?: Date;
	/** Missing until it is over. */
	endReason?: HangupReason;
	/**
	 * Set by `ignore`; nothing in this class clears it, so the call stays hidden from then on.
	 */
	ignored = false;
	/**
	 * Given by the 'new' signal. Its presence is what makes the call confirmed.
	 */
	private remoteCallId?: string;
	private contractState: ContractState = 'proposed';
	/**
	 * True once the user has answered here, and from the start for a call placed here. With
	 * `acceptedRemotely` it lets the two acceptances arrive in either order.
	 */
	private acceptedLocally = false;
	private acceptedRemotely = false;
	/**
	 * Set before the hangup is carried out, so that a listener calling `hangup` again in the
	 * meantime does nothing.
	 */
	private endedLocally = false;
	private initialized = false;
	private acknowledged = false;
	/** The last one that was announced. */
	private oldClientState: ClientState = 'none';
	private remoteParticipant?: CallParticipant;
	/**
	 * Signals that came before 'new', in order of arrival. They are replayed once the call has
	 * been opened.
	 */
	private earlySignals: ServerCallSignal[] = [];
	private readonly creationTimestamp = Date.now();
	private mayReportStates = true;
	private pendingReport?: ReturnType<typeof setTimeout>;
	private readonly timeouts = new StateTimeouts(state => {
		// A timer may fire after the call has moved on, so it ends the call only if the client
		// state is still the one it was set for.
		if (state === this.getClientState()) this.hangup(timeoutReasons[state] ?? 'timeout');
	});

	constructor(
		readonly config: ClientMediaCallConfig,
		/** Of a call that is placed here a temporary one, until the workspace has given it another. */
		readonly tempCallId: string,
		inputTrack: MediaTrack | null = null
	) {
		this.localParticipant = localParticipantOf(this);
		// `CallMedia` reads `config` while it is being constructed. That works because parameter
		// properties are assigned before this body runs.
		this.media = new CallMedia(this, inputTrack);
	}

	get callId(): string {
		// Changes once in the life of a call placed here, from the temporary id to the server's,
		// so read it anew for each message instead of keeping a copy.
		return this.remoteCallId ?? this.tempCallId;
	}

	/** The workspace has described it. */
	get confirmed(): boolean {
		return this.remoteCallId !== undefined;
	}

	/** It belongs to this device. */
	get signed(): boolean {
		// Matches 'signed' as well as 'pre-signed' and 'self-signed', the two forms this device
		// takes on before the server has settled the contract.
		return this.contractState.endsWith('signed');
	}

	/** It is none of this device's, or not known well enough yet. */
	get hidden(): boolean {
		return this.ignored || this.contractState === 'ignored' || !this.initialized;
	}

	get busy(): boolean {
		return isBusyState(this.state);
	}

	get remoteParticipants(): CallParticipant[] {
		return this.remoteParticipant ? [this.remoteParticipant] : [];
	}

	isPendingAcceptance(): boolean {
		return isPendingState(this.state);
	}

	isPendingOurAcceptance(): boolean {
		return this.role === 'callee' && !this.acceptedLocally && !this.hidden && this.isPendingAcceptance();
	}

	isOver(): boolean {
		return this.state === 'hangup';
	}

	isAbleToReportStates(): boolean {
		return this.mayReportStates;
	}

	isFeatureAvailable(feature: CallFeature): boolean {
		return this.features.includes(feature);
	}

	hasFlag(flag: string): boolean {
		return this.flags.includes(flag);
	}

	/** Whether a request for a device is one for this one. */
	isMeant(toContractId: string | null | undefined): boolean {
		// A request that names a session must name this one. Without a name, or with an empty one,
		// it counts only if the contract is held here.
		return toContractId ? toContractId === this.config.sessionId : this.signed;
	}

	getClientState(): ClientState {
		const { state, hidden, role, confirmed, acceptedLocally, media } = this;
		const { sentLocalSdp, receivedRemoteSdp, negotiationManager } = media;
		// An open negotiation is recognised by its id alone, which is why the id must be undefined
		// when none is running.
		const isNegotiating = negotiationManager.currentNegotiationId !== undefined;
		const situation = { state, hidden, role, confirmed, acceptedLocally, isNegotiating };
		return clientStateOf({ ...situation, sentLocalSdp, receivedRemoteSdp });
	}

	requestCall(callee: Required<Pick<CallContact, 'type' | 'id'>>, contactInfo: CallContact = {}): void {
		if (this.initialized) return;
		const { transporter, processorFactories, supportedFeatures } = this.config;
		// Goes out under the temporary id, which `openRemoteCall` later compares with
		// `requestedCallId` to recognise the call as its own.
		transporter.sendToServer(this.callId, 'request-call', {
			callee,
			supportedServices: Object.keys(processorFactories) as 'webrtc'[],
			supportedFeatures: [...supportedFeatures]
		});
		this.initialized = true;
		// Placing a call is already consent. Without this flag the 'new' signal for it would be
		// taken for a call from elsewhere and ignored or hidden.
		this.acceptedLocally = true;
		this.role = 'caller';
		// The callee's own type and id win over the same keys in `contactInfo`.
		this.contact = { ...contactInfo, ...callee };
		// Needs `initialized` to be set first, since a hidden call gets no timers.
		this.addStateTimeout('pending', PENDING_LIMIT);
		this.emitter.emit('initialized');
	}

	async processSignal(signal: ServerCallSignal, replacedCall?: ClientMediaCall): Promise<void> {
		// Being async, the method turns a throw, such as a failed processor setup, into a rejected
		// promise. Nothing in it waits, so signals are handled in the order of the calls.
		if (this.isOver()) return;
		if (signal.type === 'new') this.initializeRemoteCall(signal, replacedCall);
		else if (signal.type === 'rejected-call-request') this.flagAsEnded('remote');
		else if (this.confirmed) this.processConfirmed(signal);
		else if (signal.type === 'notification' && signal.notification === 'hangup') this.changeState('hangup');
		else this.earlySignals.push(signal);
	}

	accept(): void {
		this.requirePendingAcceptance();
		// Set before the answer goes out, so that the server's 'accepted' notification finds it
		// and moves the call on through `flagAsAccepted`.
		this.acceptedLocally = true;
		// The device's own call screen has answered already, and the workspace has agreed.
		if (this.acceptedRemotely) {
			this.changeState('accepted');
			return;
		}
		const { transporter, supportedFeatures } = this.config;
		transporter.answer(this.callId, 'accept', { supportedFeatures: [...supportedFeatures] });
		if (this.getClientState() !== 'accepting') return;
		this.timeouts.keepOnly('accepting');
		// A slow network takes its time for this as for any other step.
		this.addStateTimeout('accepting', CONNECTING_LIMIT);
		this.emitter.emit('accepting');
	}

	reject(): void {
		this.requirePendingAcceptance();
		// The refusal is itself the message to the server, so the state is changed directly and no
		// separate hangup is sent.
		this.config.transporter.answer(this.callId, 'reject');
		this.changeState('hangup');
	}

	hangup(reason: HangupReason = 'normal'): void {
		if (this.endedLocally || this.isOver()) return;
		// The call is held by another of the user's devices. The request is passed to the server
		// with its own reason, and the local state stays as it is until a signal changes it.
		if (reason === 'normal' && this.contractState === 'ignored') {
			this.config.transporter.hangup(this.callId, 'another-client');
		} else if (!this.hidden) {
			this.endedLocally = true;
			this.flagAsEnded(reason);
		}
	}

	/** The session stops to follow it. The other side isn't told. */
	ignore(): void {
		if (this.ignored) return;
		// Read before `ignored` is set, as that makes `hidden` true. A call that was hidden
		// already does not announce it again.
		const wasHidden = this.hidden;
		this.ignored = true;
		if (!wasHidden) this.emitter.emit('hidden');
		this.stopMedia();
		this.updateClientState();
		// Sends the last report at once. It must come before reporting is switched off on the next
		// line, or the server would not hear that the call is ignored.
		this.reportStates();
		this.mayReportStates = false;
		clearTimeout(this.pendingReport);
		this.timeouts.clear();
	}

	transfer(to: Required<Pick<CallContact, 'type' | 'id'>>): void {
		if (this.busy) this.config.transporter.sendToServer(this.callId, 'transfer', { to });
	}

	sendDTMF(dtmf: string, duration?: number): void {
		if (!DTMF_TONE.test(dtmf)) throw new Error('Invalid DTMF tone.');
		// A duration of 0 is sent as it is; only undefined leaves the key out.
		this.config.transporter.sendToServer(this.callId, 'dtmf', { dtmf, ...(duration !== undefined && { duration }) });
	}

	sendError(error: CallError): void {
		if (!this.hidden) this.config.transporter.sendError(this.callId, error);
	}

	setContractState(target: ContractState): void {
		const current = this.contractState;
		if (target === current) return;
		// A pre-signed or self-signed contract becomes fully signed without any effect on media or
		// visibility.
		if (target === 'signed' && this.signed) {
			this.contractState = target;
			return;
		}
		// Reports the old contract state before it is replaced. From 'proposed' there is nothing
		// worth reporting yet.
		if (current !== 'proposed') this.reportStates();
		// A signed contract is final: the attempt is logged and the call stays with this device.
		if (current === 'signed') {
			this.config.logger.error('[Media Signal] Trying to ignore a contract that was already signed.');
			return;
		}
		if (current === 'pre-signed') this.config.logger.error('[Media Signal] Our self signed contract was ignored.');
		const wasHidden = this.hidden;
		this.contractState = target;
		if (this.hidden && !wasHidden) this.emitter.emit('hidden');
		this.stopMedia();
	}

	flagAsActive(): void {
		if (this.state === 'accepted' || this.hidden) this.changeState('active');
	}

	/** Announces what this device does now, and limits how long it may take. */
	updateClientState(): void {
		const clientState = this.getClientState();
		const before = this.oldClientState;
		if (clientState === before) return;
		// Timers of the states left behind go first, so that they can't end a call that has made
		// progress.
		this.timeouts.keepOnly(clientState);
		if (this.state === 'accepted') this.addStateTimeout(clientState, CONNECTING_LIMIT);
		this.requestStateReport();
		// Updated before the event is emitted, so a listener that leads back here finds nothing
		// changed and the call doesn't announce the same step twice.
		this.oldClientState = clientState;
		this.emitter.emit('clientStateChange', before);
	}

	reportStates(): void {
		// This report replaces the one still waiting, so the same state isn't sent twice.
		clearTimeout(this.pendingReport);
		if (!this.mayReportStates) return;
		// Unconfirmed, a call 3 seconds old sends nothing, while one 6 seconds old does.
		if (this.confirmed || Date.now() - this.creationTimestamp > UNCONFIRMED_REPORT_AGE) {
			const negotiationId = this.media.negotiationManager.currentNegotiationId;
			this.config.transporter.sendToServer(this.callId, 'local-state', {
				callState: this.state,
				clientState: this.getClientState(),
				serviceStates: Object.fromEntries(this.media.serviceStates),
				ignored: this.ignored,
				contractState: this.contractState,
				...(negotiationId && { negotiationId })
			});
		}
		// The report of a finished call is the last one; later requests are dropped.
		if (this.isOver()) this.mayReportStates = false;
	}

	requestStateReport(): void {
		// Each request starts the delay again: changes at 0, 100 and 250 ms give one report at 550
		// ms.
		clearTimeout(this.pendingReport);
		if (this.mayReportStates) this.pendingReport = setTimeout(() => this.reportStates(), REPORT_DELAY);
	}

	/** All of it happens at once: signals that follow find a call that is described. */
	private initializeRemoteCall(signal: SignalOf<'new'>, replacedCall?: ClientMediaCall): void {
		// A repeated 'new' signal changes nothing, so the id and role stay as first given.
		if (this.confirmed) return;
		const { userId, sessionId } = this.config;
		const isFirst = !this.initialized;
		const { self, contact = this.contact } = signal;
		this.remoteCallId = signal.callId;
		this.initialized = true;
		this.service = signal.service;
		this.role = signal.role;
		this.flags = signal.flags ?? [];
		this.selfContact = { type: 'user', id: userId, ...self };
		this.transferredBy = signal.transferredBy;
		if (this.role === 'caller' && !this.acceptedLocally) {
			// With a replaced call this one continues it after a transfer, so the user's consent
			// carries over. Otherwise the call was not placed from here: one with no contract id,
			// or this session's, is ignored outright.
			if (replacedCall) this.acceptedLocally = true;
			else if (!self.contractId || self.contractId === sessionId) this.ignore();
			// Another device of the user's has placed it.
			else this.contractState = 'ignored';
		}
		this.contact = contact;
		this.remoteParticipant = remoteParticipantOf(this);
		let isOpen = false;
		try {
			// May throw when the processor can't be built. The events are emitted all the same, so
			// listeners learn of the call, but the early signals are then not replayed.
			isOpen = this.openRemoteCall(signal, replacedCall);
		} finally {
			if (isFirst) this.emitter.emit('initialized');
			this.emitter.emit('contactUpdate');
			this.emitter.emit('confirmed');
		}
		if (isOpen) this.processEarlySignals();
	}

	private openRemoteCall({ requestedCallId }: SignalOf<'new'>, replacedCall?: ClientMediaCall): boolean {
		if (this.isOver()) return false;
		if (this.ignored) {
			this.rejectAsUnavailable();
			return false;
		}
		try {
			if (this.service === 'webrtc') this.media.prepareWebRtcProcessor();
		} catch (error) {
			const errorDetails = serializeError(error);
			const errorCode = 'service-initialization-failed';
			this.sendError({ errorType: 'service', errorCode, critical: true, errorDetails });
			this.rejectAsUnavailable();
			throw error;
		}
		// Whoever has silenced themselves isn't heard by the one to whom they are put through either.
		if (replacedCall?.media.muted || replacedCall?.media.held) this.media.setMuted(true);
		// Moves a visible call from 'none' to 'ringing', so it precedes the timer, which is set
		// only if the client state is 'pending' by then.
		this.acknowledge();
		this.addStateTimeout('pending', PENDING_LIMIT);
		const isOwn = requestedCallId === this.tempCallId || replacedCall;
		if (this.role === 'caller' && this.acceptedLocally && this.contractState !== 'ignored' && isOwn) {
			// Claims the contract ahead of the server for a call known to be placed here, either
			// by its requested id or as the follower of a replaced call.
			this.contractState = 'pre-signed';
		}
		return true;
	}

	private processConfirmed(
		signal: Exclude<ServerCallSignal, { readonly type: 'new' | 'rejected-call-request' }>
	): void {
		if (signal.type === 'remote-sdp') this.media.processRemoteSDP(signal);
		else if (signal.type === 'request-offer') this.media.processOfferRequest(signal);
		else if (signal.type === 'notification') this.processNotification(signal);
		else signal satisfies never;
	}

	private processNotification({ notification, features }: SignalOf<'notification'>): void {
		if (notification === 'accepted') this.flagAsAccepted(features);
		else if (notification === 'active') this.flagAsActive();
		else if (notification === 'trying') this.timeouts.restart(this.getClientState());
		else if (notification === 'hangup') this.flagAsEnded('remote');
	}

	private processEarlySignals(): void {
		const signals = this.earlySignals;
		// The queue is emptied before the replay. A signal that fails is logged, and those after
		// it are still handled.
		this.earlySignals = [];
		for (const signal of signals) {
			this.processSignal(signal).catch(error => this.config.logger.error('Error processing early signal', error));
		}
	}

	private acknowledge(): void {
		if (this.acknowledged || this.hidden) return;
		this.acknowledged = true;
		this.config.transporter.answer(this.callId, 'ack');
		if (this.state === 'none') this.changeState('ringing');
	}

	private flagAsAccepted(features?: readonly CallFeature[]): void {
		// Stops a repeated notification from touching a call that has been accepted or has ended.
		if (!this.isPendingAcceptance()) return;
		this.acceptedRemotely = true;
		if (features) this.features = features;
		// The server has accepted from here, so the contract is taken as this device's until it is
		// confirmed by `setContractState`.
		if (!this.hidden && this.contractState === 'proposed') this.contractState = 'self-signed';
		// The device's own call screen may have answered; this side follows with `accept`.
		if (this.hidden || this.acceptedLocally) this.changeState('accepted');
	}

	private flagAsEnded(reason: HangupReason): void {
		if (this.isOver()) return;
		// Set before the state changes, so that listeners of 'ended' can read the reason.
		this.endReason = reason;
		if (!this.hidden && this.confirmed) this.config.transporter.hangup(this.callId, reason);
		this.changeState('hangup');
	}

	private rejectAsUnavailable(): void {
		// A call already accepted here is hung up; one still unanswered is answered as
		// unavailable, and no hangup message follows.
		if (this.acceptedLocally) this.hangup('unavailable');
		else {
			this.config.transporter.answer(this.callId, 'unavailable');
			this.changeState('hangup');
		}
	}

	private changeState(state: CallState): void {
		const before = this.state;
		// A step that isn't allowed from the current state is dropped silently, so late or
		// repeated signals cause no events.
		if (!canChangeToState(before, state, this.hidden)) return;
		this.state = state;
		// Media is stopped before listeners hear of the change. They get `clientStateChange`
		// first, then `stateChange`, then the event for the state itself.
		this.stopMedia();
		this.updateClientState();
		this.emitter.emit('stateChange', before);
		this.requestStateReport();
		if (state === 'accepted') this.emitter.emit('accepted');
		else if (state === 'hangup') this.emitter.emit('ended');
		else if (state === 'active') {
			// Keeps the first moment, so a later return to 'active' doesn't restart the call's
			// duration.
			this.activeTimestamp ??= new Date();
			this.emitter.emit('active');
			// Sent without the usual delay, and takes the place of the report requested just
			// above.
			this.reportStates();
		}
	}

	/** Of a call that is over, or not this device's. */
	private stopMedia(): void {
		if (this.isOver() || this.hidden) this.media.webrtcProcessor?.stop();
	}

	private addStateTimeout(state: ClientState, duration: number): void {
		// A timer is set only for the state the call is in now, so callers may ask for one without
		// checking first.
		if (!this.hidden && this.getClientState() === state) this.timeouts.add(state, duration);
	}

	private requirePendingAcceptance(): void {
		// Yields false when both conditions hold. A call that isn't waiting for an answer is named
		// first, even if its remote data is missing too.
		const message =
			(!this.isPendingOurAcceptance() && 'call-not-pending-acceptance') || (!this.confirmed && 'missing-remote-data');
		if (!message) return;
		this.config.logger.error(message);
		throw new Error(message);
	}
}
