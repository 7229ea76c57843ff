import * as v from 'valibot';
import { queryDirectMessage } from '@/database/lookups/subscriptions';
import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { check } from '@/lib/schema';
import { showToast } from '@/lib/signals/toast';
import { withLimit } from '@/lib/waits/withLimit';
import { startCallService } from '@/platform/calls/voipModule';
import { noteCall } from '@/platform/storage/singleTab';
import { announceCall, listenToTelephony, setActiveCall } from '@/platform/telephony';
import { onPageClose } from '@/platform/window/pageClose';
import { mediaCallsStateSignals, sendMediaSignal } from '@/server/calls/mediaCalls';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { hurrySession, isLoginReady, waitForLoginReady } from '@/server/loginReady';
import { recoverSocket } from '@/server/socketHealth';
import { hearEvents, type StreamEvents, streamEvent, subscribeToEvents } from '@/server/streamEvents';
import { isRefusal } from '@/store/callFailure';
import { store } from '@/store/holder';
import { acceptNativeCallWithReadiness } from './acceptNativeCall';
import { setUpCallIntegration } from './callIntegration';
import { callScreen } from './callScreen';
import { useCallStore } from './callStore';
import { parseStringToIceServers, usableIceServers } from './iceServers';
import { terminateNativeCall } from './nativeCalls';
import { explainMicrophone, requestVoipCallPermissions } from './requestVoipCallPermissions';
import { addRingingCall, removeRingingCall, useRingingCalls } from './ringingCalls';
import { SignalOutbox } from './SignalOutbox';
import type { ClientMediaCall } from './session/ClientMediaCall';
import { isBusyState } from './session/callStates';
import { MediaCallLogger } from './session/MediaCallLogger';
import { MediaCallWebRTCProcessor } from './session/MediaCallWebRTCProcessor';
import { MediaSignalingSession } from './session/MediaSignalingSession';
import type { ClientMediaSignal } from './signals/clientSignals';
import { type ServerMediaSignal, type SignalOf, serverMediaSignal } from './signals/serverSignals';
import type { PartyType } from './signals/values';

/** How long the workspace may take to say whether it puts a call through, in milliseconds. */
const REQUEST_LIMIT = 10_000;

/** How often either side makes sure of hearing the other until they talk, in milliseconds. */
const CHECK_INTERVAL = 1000;

/** How long an answered call waits for a connection that renews, in milliseconds. */
const LOGIN_LIMIT = 8000;

/** How long a new connection may take until it brings the workspace's signals, in milliseconds. */
const SUBSCRIPTION_LIMIT = 3000;

/** One user's voice calls in one workspace, until the workspace is left or the user may make no more calls. */
export class VoiceSession {
	private readonly session: MediaSignalingSession;
	private readonly endings: (() => void)[] = [];
	private readonly outbox: SignalOutbox;
	private readonly followHold = holdFromOutside();
	private iceSetting: unknown;
	/** There is a new connection, and nobody has signed in on it yet. */
	private isRenewing = false;
	/** The request for a call that the workspace may never have heard. */
	private unheardRequest?: RequestSignal;
	private isOver = false;

	constructor(
		private readonly workspace: ConnectedWorkspace,
		private readonly userId: string,
		/** By it the workspace tells this device from the user's others. */
		private readonly deviceId: string
	) {
		const { client } = workspace;
		this.outbox = new SignalOutbox(
			(signal, patience) => sendMediaSignal(workspace, userId, signal, patience),
			() => client.ddp.connected && !this.isRenewing,
			client.pauses
		);
		this.session = new MediaSignalingSession({
			userId,
			sessionId: deviceId,
			transport: signal => void this.send(signal),
			logger: new MediaCallLogger(),
			processorFactories: { webrtc: config => new MediaCallWebRTCProcessor(config) },
			features: ['audio', 'hold']
		});
		this.session.emitter.on('newCall', ({ call }) => this.show(call));
		this.session.emitter.on('callGone', ({ call }) => {
			removeRingingCall(call);
			terminateNativeCall(call.callId);
		});
		this.session.emitter.on('microphoneFailed', explainMicrophone);
		this.session.emitter.on('outOfSync', () => this.applyRestStateSignals().catch(log));
	}

	/** Resolves once the workspace tells of each call. */
	async start(): Promise<void> {
		const { client } = this.workspace;
		this.followSettings();
		setUpCallIntegration();
		this.endings.push(
			hearEvents(client, signalEvents, this, this.userId).stop,
			client.onStreamData('connecting', () => {
				this.isRenewing = true;
			}).stop,
			client.onStreamData('login', () => {
				this.isRenewing = false;
				this.tellWhatWaits();
				this.session.renewSound();
			}).stop,
			store.subscribe(() => this.followSettings()),
			onPageClose(() => this.endBoundCall()),
			listenToTelephony({
				onAnswer: callId => {
					useCallStore.getState().setNativeAcceptedCallId(callId);
					acceptNativeCallWithReadiness(callId).catch(log);
				},
				// The device also tells of the ends that the app asks for, as of a call that the user has taken on another device.
				onEnd: callId => !this.session.getCallData(callId)?.hidden && this.endCall(callId),
				onHold: this.followHold,
				onRoute(callId, isSpeakerOn) {
					if (useCallStore.getState().callId === callId) useCallStore.setState({ isSpeakerOn });
				}
			})
		);
		await subscribeToEvents(client, signalEvents, this, this.userId);
		if (this.isOver || !this.workspace.isCurrent()) return;
		const { nativeAcceptedCallId } = useCallStore.getState();
		if (nativeAcceptedCallId) acceptNativeCallWithReadiness(nativeAcceptedCallId).catch(log);
		this.endings.push(this.workspace.catchUps.follow(signal => this.catchUp(signal)));
	}

	/**
	 * Nobody may hear the user after that. It all happens at once, while the connection is still open. Resolves once the
	 * workspace knows.
	 */
	end(): Promise<void> {
		this.endBoundCall();
		// Whoever rings up the user shouldn't wait for this device.
		for (const call of this.session.confirmedCalls())
			if (call.isPendingOurAcceptance()) this.leaveToOthers(call.callId);
		this.isOver = true;
		this.session.endSession();
		for (const end of this.endings) end();
		return this.outbox.settled();
	}

	/** After each login: what either side has missed. */
	private async catchUp(signal: AbortSignal): Promise<void> {
		const { session } = this;
		// What is told from then on is heard.
		await withLimit(this.workspace.client.ddp.whenSubscribed(), SUBSCRIPTION_LIMIT);
		const known = session.confirmedCalls();
		const counted = new Set<string>();
		const stop = session.emitter.on('registered', ({ calls }) => {
			for (const callId of calls) counted.add(callId);
		});
		try {
			session.reRegister();
			const told = await this.applyRestStateSignals();
			if (signal.aborted || this.isOver) return;
			this.requestAgain();
			for (const { callId, busy } of known) {
				// Over, or taken on another device. A conversation ends only where nothing at all is known of it.
				if (!told.has(callId) && !(busy && counted.has(callId))) session.ignoreCall(callId);
			}
		} catch (error) {
			// A workspace that doesn't tell won't do so a moment later.
			if (!isRefusal(error)) throw error;
			log(error);
		} finally {
			stop();
		}
	}

	startCall(type: PartyType, id: string): void {
		const current = this.session.getMainCall();
		// A second press means the call that is on its way.
		if (current?.role === 'caller' && !current.confirmed) return;
		if (current) throw new Error(i18n.t('VoIP_Already_In_Call'));
		const call = this.session.startCall(type, id);
		let isShown = false;
		// After its end, if the connection for its sound couldn't be opened.
		call.emitter.on('confirmed', () => {
			isShown = true;
		});
		const limit = setTimeout(() => {
			if (!call.confirmed) call.hangup('signaling-error');
		}, REQUEST_LIMIT);
		keepConnected(call);
		call.emitter.on('ended', () => {
			clearTimeout(limit);
			// Who calls the user at the same moment is busy with that. Their call rings, and nothing may lie above it.
			if (useRingingCalls.getState().calls.some(({ contact }) => contact.id === id)) return;
			if (!isShown) showErrorAlert(i18n.t('VoIP_Call_Issue'), i18n.t('Oops'));
		});
	}

	async answerCall(callId: string): Promise<void> {
		if (useCallStore.getState().callId === callId) return;
		if (!(await requestVoipCallPermissions())) {
			this.leaveToOthers(callId);
			this.endCall(callId);
			return;
		}
		const ringing = this.session.getCallData(callId);
		if (ringing) keepConnected(ringing);
		// What is said on a connection that renews is lost, and the call with it.
		if (!isLoginReady()) hurrySession(this.workspace.client);
		if (!(await waitForLoginReady(LOGIN_LIMIT, this.workspace.client.controller.signal))) {
			// It rings on, and may be taken once the connection is back.
			if (!this.isOver) showErrorAlert(i18n.t('VoIP_Answer_Failed'), i18n.t('Oops'));
			return;
		}
		// It may have been answered in two ways at once.
		const { callId: boundId, resetNativeCallId, setCall, setDirection } = useCallStore.getState();
		const call = this.session.getCallData(callId);
		if (this.isOver || boundId === callId || call?.getClientState() === 'accepting') return;
		try {
			// Another device may have taken it; the call that goes on mustn't be lost for it.
			if (!call?.isPendingOurAcceptance()) throw new Error(`[VoIP] Call not found after accept: ${callId}`);
			const taken = boundId && whenTaken(call);
			call.accept();
			removeRingingCall(call);
			if (taken) {
				// Nor for a caller who has just given up.
				await taken;
				// One conversation at a time: its party mustn't hear the next one.
				this.endBoundCall();
			}
		} catch (error) {
			log(error);
			terminateNativeCall(callId);
			if (useCallStore.getState().nativeAcceptedCallId === callId) resetNativeCallId();
			if (boundId) this.followHold(boundId, false);
			if (call && !this.isOver) showErrorAlert(i18n.t('VoIP_Answer_Failed'), i18n.t('Oops'));
			return;
		}
		setActiveCall(callId);
		setCall(call);
		setDirection('incoming');
		await this.open(call);
	}

	endCall(callId: string): void {
		const call = this.session.getCallData(callId);
		if (call?.isPendingOurAcceptance()) call.reject();
		// One that the user has taken on another device goes on there.
		else if (!call?.hidden) call?.hangup();
		terminateNativeCall(callId);
		const { callId: boundId, nativeAcceptedCallId, resetNativeCallId, reset } = useCallStore.getState();
		// The end of one call takes nothing from another.
		if ((boundId ?? nativeAcceptedCallId ?? callId) !== callId) return;
		setActiveCall('');
		resetNativeCallId();
		reset();
	}

	/** Resolves with the ids of the calls that the workspace tells of. */
	async applyRestStateSignals(): Promise<ReadonlySet<string>> {
		const told = new Set<string>();
		for (const content of await mediaCallsStateSignals(this.workspace, this.deviceId)) {
			const signal = check(serverMediaSignal, content, 'media-calls.stateSignals');
			if (!signal) continue;
			if ('callId' in signal) told.add(String(signal.callId));
			await this.take(signal, callId => this.answerCall(callId));
		}
		return told;
	}

	/** @param answer What to do when the workspace agrees to a call that was taken on the device's own call screen. */
	async take(signal: ServerMediaSignal, answer = acceptNativeCallWithReadiness): Promise<void> {
		if (this.isOver) return;
		if (signal.type === 'new' && this.hasLost(signal)) {
			this.leaveToOthers(signal.callId);
			return;
		}
		await this.session.processSignal(signal).catch(log);
		if (signal.type !== 'notification' || signal.notification !== 'accepted') return;
		const { call, nativeAcceptedCallId } = useCallStore.getState();
		const isOwn = signal.signedContractId === this.deviceId && signal.callId === nativeAcceptedCallId;
		if (isOwn && !call) await answer(signal.callId);
	}

	/** This device can't take the call, but it may go on ringing on the user's others. */
	private leaveToOthers(callId: string): void {
		this.session.transporter.answer(callId, 'unavailable');
		this.session.ignoreCall(callId);
	}

	/** Taken here before the app was started anew. The sound has gone with the app, and the other side shouldn't wait for it. */
	private hasLost({ callId, role, self }: SignalOf<'new'>): boolean {
		const isOwn = role === 'callee' && self.contractId === this.deviceId;
		return isOwn && !this.session.getCallData(callId) && useCallStore.getState().nativeAcceptedCallId !== callId;
	}

	private endBoundCall(): void {
		const { callId } = useCallStore.getState();
		if (callId) this.endCall(callId);
	}

	/** Unless the workspace has told of the call by now. */
	private requestAgain(): void {
		const { unheardRequest: request } = this;
		this.unheardRequest = undefined;
		if (request && this.session.getCallData(request.callId)) void this.send(request);
	}

	private tellWhatWaits(): void {
		this.outbox.resume(callId => this.session.getCallData(callId) !== null);
	}

	/**
	 * A connection that was silent for long, but never closed, may come back to life, and then no login brings what waits.
	 */
	private async endSilence(): Promise<void> {
		const { ddp } = this.workspace.client;
		if (this.isRenewing || !isLoginReady()) return;
		if (!(await ddp.probe())) await ddp.reopenNow();
		else if (!this.isRenewing) {
			this.tellWhatWaits();
			this.requestAgain();
		}
	}

	private async send(signal: ClientMediaSignal): Promise<void> {
		try {
			await this.outbox.send(signal);
		} catch (error) {
			log(error);
			this.endSilence().catch(log);
			if (signal.type !== 'request-call') return;
			// The next connection may bring it through in time.
			if (error instanceof Error) {
				this.unheardRequest = signal;
				return;
			}
			// The call can end only once it has begun, which it does right after this request.
			await Promise.resolve();
			this.session.getCallData(signal.callId)?.hangup('signaling-error');
		}
	}

	private show(call: ClientMediaCall): void {
		if (call.role === 'caller') {
			const { setCall, setDirection } = useCallStore.getState();
			setCall(call);
			setDirection('outgoing');
			void this.open(call);
			return;
		}
		addRingingCall(call);
		const { displayName, username, id = '' } = call.contact;
		announceCall(call.callId, displayName ?? username ?? id);
	}

	private async open(call: ClientMediaCall): Promise<void> {
		const isBound = () => useCallStore.getState().call === call;
		call.emitter.on('hidden', noteCall());
		call.emitter.on('stateChange', before => {
			// Whoever is called has answered by now.
			const isTaken = isBusyState(before) || call.role === 'callee';
			const wasHeard = call.media.serviceStates.get('connection') === 'connected';
			// They don't hear each other, or no longer do, and neither of them knows why.
			const isFailure = call.isOver() && !call.hidden && isTaken && !wasHeard && call.endReason !== 'normal';
			if (isFailure) showToast(i18n.t('VoIP_Call_Issue'));
		});
		try {
			this.followRoom(call, isBound);
			await startCallService(call.callId);
			await callScreen.open(isBound);
		} catch (error) {
			log(error);
			showErrorAlert(i18n.t('VoIP_Call_Issue'), i18n.t('Oops'));
			this.endCall(call.callId);
		}
	}

	/** People may write to each other for the first time during the call. */
	private followRoom({ contact, emitter }: ClientMediaCall, isBound: () => boolean): void {
		if (!contact.username) return;
		const following = queryDirectMessage(contact.username, this.workspace.database)
			.observe()
			.subscribe(([room]) => room && isBound() && useCallStore.getState().setRoomId(room.rid));
		emitter.on('hidden', () => following.unsubscribe());
	}

	/** For the calls from now on. A list that can't be read leaves the last one in use. */
	private followSettings(): void {
		const { VoIP_ZeziVaduzi_Ice_Servers: servers, VoIP_ZeziVaduzi_Ice_Gathering_Timeout: timeout } =
			this.workspace.settings;
		this.session.setIceGatheringTimeout(Number(timeout));
		if (servers === this.iceSetting) return;
		this.iceSetting = servers;
		try {
			this.session.setIceServers(usableIceServers(parseStringToIceServers(String(servers ?? ''))));
		} catch {
			log(new Error('The setting for the servers of calls can’t be read'));
		}
	}
}

type RequestSignal = Extract<ClientMediaSignal, { type: 'request-call' }>;

const signalEvents: StreamEvents<VoiceSession> = {
	stream: 'stream-notify-user',
	events: {
		'media-signal': streamEvent(v.looseTuple([serverMediaSignal]), ([signal], session) => session.take(signal)),
		// The connection counts as ready for calls only with both.
		'media-calls': streamEvent(v.unknown(), () => {})
	}
};

/**
 * Little is said from here until they talk, and the other side waits only for seconds: a network that has failed without a
 * word would show too late.
 */
function keepConnected({ emitter }: ClientMediaCall): void {
	const check = setInterval(() => void recoverSocket(), CHECK_INTERVAL);
	for (const event of ['active', 'hidden', 'ended'] as const) emitter.on(event, () => clearInterval(check));
}

/** Rejects when the call is over, or another device's, before this one has it. */
function whenTaken({ emitter, callId }: ClientMediaCall): Promise<void> {
	return new Promise((resolve, reject) => {
		emitter.on('accepted', resolve);
		emitter.on('hidden', () => reject(new Error(`[VoIP] Call gone before it was taken: ${callId}`)));
	});
}

/** A hold from outside the app, as by a call of the telephone, ends from there too; the user's own stays. */
function holdFromOutside(): (callId: string, isHeld: boolean) => void {
	let isFromOutside = false;
	return (heldId, isHeld) => {
		const { call, callId, isOnHold, toggleHold } = useCallStore.getState();
		if (!call || heldId.toLowerCase() !== callId?.toLowerCase()) isFromOutside = false;
		else if (isHeld) {
			if (isOnHold) return;
			toggleHold();
			isFromOutside = true;
		} else if (isFromOutside) {
			isFromOutside = false;
			if (!isOnHold) return;
			toggleHold();
			setActiveCall(callId ?? '');
		}
	};
}
