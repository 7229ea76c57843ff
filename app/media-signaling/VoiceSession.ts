import * as v from 'valibot';
import { getDMSubscriptionByUsername } from '@/database/lookups/subscriptions';
import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { check } from '@/lib/schema';
import { startCallService } from '@/platform/calls/voipModule';
import { announceCall, listenToTelephony, setActiveCall } from '@/platform/telephony';
import { onPageClose } from '@/platform/window/pageClose';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { mediaCallsStateSignals, sendMediaSignal } from '@/server/mediaCalls';
import { hearEvents, type StreamEvents, streamEvent, subscribeToEvents } from '@/server/streamEvents';
import { store } from '@/store/holder';
import { acceptNativeCallWithReadiness } from './acceptNativeCall';
import { setUpCallIntegration } from './callIntegration';
import { callScreen } from './callScreen';
import { useCallStore } from './callStore';
import { parseStringToIceServers, usableIceServers } from './iceServers';
import { terminateNativeCall } from './nativeCalls';
import { explainMicrophone, requestVoipCallPermissions } from './requestVoipCallPermissions';
import { addRingingCall, removeRingingCall, useRingingCalls } from './ringingCalls';
import type { ClientMediaCall } from './session/ClientMediaCall';
import { MediaCallLogger } from './session/MediaCallLogger';
import { MediaCallWebRTCProcessor } from './session/MediaCallWebRTCProcessor';
import { MediaSignalingSession } from './session/MediaSignalingSession';
import type { ClientMediaSignal } from './signals/clientSignals';
import { type ServerMediaSignal, serverMediaSignal } from './signals/serverSignals';
import type { PartyType } from './signals/values';

/** How long the workspace may take to say whether it puts a call through, in milliseconds. */
const REQUEST_LIMIT = 10_000;

/** One user's voice calls in one workspace, until the workspace is left or the user may make no more calls. */
export class VoiceSession {
	private readonly session: MediaSignalingSession;
	private readonly endings: (() => void)[] = [];
	/** The other side still waits there. They are told again after each login, until the workspace has heard it. */
	private readonly pendingHangups = new Set<string>();
	private iceSetting: unknown;
	private isOver = false;

	constructor(
		private readonly workspace: ConnectedWorkspace,
		private readonly userId: string,
		/** By it the workspace tells this device from the user's others. */
		private readonly deviceId: string
	) {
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
		this.session.emitter.on('outOfSync', () => this.applyRestStateSignals());
	}

	/** Resolves once the workspace has told of the calls that go on. */
	async start(): Promise<void> {
		const { client } = this.workspace;
		const hearing = hearEvents(client, signalEvents, this, this.userId);
		this.followSettings();
		setUpCallIntegration();
		this.endings.push(
			() => hearing.then(({ stop }) => stop(), log),
			store.subscribe(() => this.followSettings()),
			onPageClose(() => this.endBoundCall()),
			listenToTelephony({
				onAnswer: callId => {
					useCallStore.getState().setNativeAcceptedCallId(callId);
					acceptNativeCallWithReadiness(callId).catch(log);
				},
				// The device also tells of the ends that the app asks for, as of a call that the user has taken on another device.
				onEnd: callId => !this.session.getCallData(callId)?.hidden && this.endCall(callId),
				onHold: holdFromOutside(),
				onRoute(callId, isSpeakerOn) {
					if (useCallStore.getState().callId === callId) useCallStore.setState({ isSpeakerOn });
				}
			})
		);
		await subscribeToEvents(client, signalEvents, this.userId);
		if (this.isOver || !this.workspace.isCurrent()) return;
		const { nativeAcceptedCallId } = useCallStore.getState();
		if (nativeAcceptedCallId) acceptNativeCallWithReadiness(nativeAcceptedCallId).catch(log);
		else await this.applyRestStateSignals();
	}

	/** Nobody may hear the user after that. It all happens at once, while the connection is still open. */
	end(): void {
		this.endBoundCall();
		this.isOver = true;
		this.session.endSession();
		for (const end of this.endings) end();
	}

	/** After a login on a new connection: what either side has missed. */
	resume(): void {
		for (const callId of this.pendingHangups) this.session.transporter.hangup(callId, 'normal');
		this.session.reRegister();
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
			this.endCall(callId);
			return;
		}
		// It may have been answered in two ways at once.
		const { callId: boundId, resetNativeCallId, setCall, setDirection } = useCallStore.getState();
		if (this.isOver || boundId === callId) return;
		const call = this.session.getCallData(callId);
		try {
			// Another device may have taken it; the call that goes on mustn't be lost for it.
			if (!call?.isPendingOurAcceptance()) throw new Error(`[VoIP] Call not found after accept: ${callId}`);
			// One conversation at a time: its party mustn't hear the next one.
			if (boundId) this.endCall(boundId);
			call.accept();
		} catch (error) {
			log(error);
			terminateNativeCall(callId);
			if (useCallStore.getState().nativeAcceptedCallId === callId) resetNativeCallId();
			if (call) showErrorAlert(i18n.t('VoIP_Answer_Failed'), i18n.t('Oops'));
			return;
		}
		removeRingingCall(call);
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

	async applyRestStateSignals(): Promise<void> {
		for (const content of await mediaCallsStateSignals(this.workspace, this.deviceId)) {
			const signal = check(serverMediaSignal, content, 'media-calls.stateSignals');
			if (signal) await this.take(signal, callId => this.answerCall(callId));
		}
	}

	/** @param answer What to do when the workspace agrees to a call that was taken on the device's own call screen. */
	async take(signal: ServerMediaSignal, answer = acceptNativeCallWithReadiness): Promise<void> {
		if (this.isOver) return;
		await this.session.processSignal(signal).catch(log);
		if (signal.type !== 'notification' || signal.notification !== 'accepted') return;
		const { call, nativeAcceptedCallId } = useCallStore.getState();
		const isOwn = signal.signedContractId === this.deviceId && signal.callId === nativeAcceptedCallId;
		if (isOwn && !call) await answer(signal.callId);
	}

	private endBoundCall(): void {
		const { callId } = useCallStore.getState();
		if (callId) this.endCall(callId);
	}

	private async send(signal: ClientMediaSignal): Promise<void> {
		const ends = signal.type === 'hangup' || (signal.type === 'answer' && signal.answer === 'reject');
		if (ends) this.pendingHangups.add(signal.callId);
		try {
			// What waited for the next connection would come too late, and before the login.
			if (!this.workspace.client.ddp.connected) throw new Error('There is no connection for the signals of calls');
			await sendMediaSignal(this.workspace, this.userId, signal);
			if (ends) this.pendingHangups.delete(signal.callId);
		} catch (error) {
			log(error);
			if (signal.type !== 'request-call') return;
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
		this.findRoom(call, isBound).catch(log);
		try {
			await startCallService(call.callId);
			await callScreen.open(isBound);
		} catch (error) {
			log(error);
			showErrorAlert(i18n.t('VoIP_Call_Issue'), i18n.t('Oops'));
			this.endCall(call.callId);
		}
	}

	private async findRoom(call: ClientMediaCall, isBound: () => boolean): Promise<void> {
		const room = await getDMSubscriptionByUsername(call.contact.username);
		if (room && isBound()) useCallStore.getState().setRoomId(room.rid);
	}

	/** For the calls from now on. A list that can't be read leaves the last one in use. */
	private followSettings(): void {
		const { VoIP_ZeziVaduzi_Ice_Servers: servers, VoIP_ZeziVaduzi_Ice_Gathering_Timeout: timeout } =
			store.getState().settings;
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

const signalEvents: StreamEvents<VoiceSession> = {
	stream: 'stream-notify-user',
	events: {
		'media-signal': streamEvent(v.looseTuple([serverMediaSignal]), ([signal], session) => session.take(signal)),
		// The connection counts as ready for calls only with both.
		'media-calls': streamEvent(v.unknown(), () => {})
	}
};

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
