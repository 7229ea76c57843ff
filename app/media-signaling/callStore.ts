/** The one voice call that goes on, as the screens show it. */
import { create } from 'zustand';
import { useIsScreenReaderEnabled } from '@/helpers/accessibilityNavigation';
import log from '@/lib/log';
import { setSpeaker, startCallAudio, stopCallAudio } from '@/platform/calls/callAudio';
import { setActiveCall } from '@/platform/telephony';
import { playCallEndedSound } from './callEndedSound';
import { callScreen } from './callScreen';
import { terminateNativeCall } from './nativeCalls';
import type { ClientMediaCall } from './session/ClientMediaCall';
import type { CallContact } from './signals/serverSignals';
import type { CallState } from './signals/values';

/** As much of a call as the user can change while it goes on. */
interface ShownCall extends Pick<ClientMediaCall, 'hangup' | 'sendDTMF'> {
	readonly localParticipant: Pick<ClientMediaCall['localParticipant'], 'setMuted' | 'setHeld'>;
}

export interface CallStoreState {
	readonly call: ShownCall | null;
	/** The call's id when it was bound. */
	readonly callId: string | null;
	/** Answered on the device's call screen, and not taken over by the app yet. */
	readonly nativeAcceptedCallId: string | null;
	readonly callState: CallState;
	readonly isMuted: boolean;
	readonly isOnHold: boolean;
	readonly remoteMute: boolean;
	readonly remoteHeld: boolean;
	readonly isSpeakerOn: boolean;
	/** Since when both hear each other, in milliseconds since the epoch. */
	readonly callStartTime: number | null;
	readonly contact: Pick<CallContact, 'id' | 'displayName' | 'username' | 'sipExtension'>;
	/** The call's screen is in front. */
	readonly focused: boolean;
	readonly controlsVisible: boolean;
	/** The tones dialled during the call. */
	readonly dialpadValue: string;
	/** The direct message with the other party. */
	readonly roomId: string | null;
	readonly direction: 'incoming' | 'outgoing' | null;
}

interface CallStore extends CallStoreState {
	setNativeAcceptedCallId(callId: string): void;
	resetNativeCallId(): void;
	setCall(call: ClientMediaCall): void;
	toggleControlsVisible(): void;
	toggleMute(): void;
	toggleHold(): void;
	toggleSpeaker(): void;
	/** For the call's screen, which alone knows whether it is in front. */
	setFocused(focused: boolean): void;
	/** Opens the call's screen, or goes back from it to what the user was doing. */
	toggleFocus(): void;
	setDialpadValue(tone: string): void;
	setRoomId(roomId: string): void;
	setDirection(direction: 'incoming' | 'outgoing'): void;
	endCall(): void;
	reset(): void;
}

const INITIAL: Omit<CallStoreState, 'nativeAcceptedCallId'> = {
	call: null,
	callId: null,
	callState: 'none',
	isMuted: false,
	isOnHold: false,
	remoteMute: false,
	remoteHeld: false,
	isSpeakerOn: false,
	callStartTime: null,
	contact: {},
	focused: false,
	controlsVisible: true,
	dialpadValue: '',
	roomId: null,
	direction: null
};

/** In milliseconds. A call that the app never takes over mustn't bar all others. */
const NATIVE_ACCEPT_LIMIT = 60_000;

let staleTimer: ReturnType<typeof setTimeout> | undefined;
let unbind = (): void => {};

export const useCallStore = create<CallStore>((set, get) => ({
	...INITIAL,
	nativeAcceptedCallId: null,

	setNativeAcceptedCallId(nativeAcceptedCallId) {
		set({ nativeAcceptedCallId });
		watchNativeAccept();
	},

	resetNativeCallId() {
		clearTimeout(staleTimer);
		set({ nativeAcceptedCallId: null, ...(!get().call && { callId: null }) });
	},

	setCall(call) {
		unbind();
		get().resetNativeCallId();
		const { state: callState, callId } = call;
		const contact = pickContact(call.remoteParticipants[0]?.contact);
		const callStartTime = callState === 'active' ? Date.now() : null;
		// Whoever is put through to somebody else writes to them from now on, and not to the one before.
		set({ roomId: null, dialpadValue: '', call, callId, callState, contact, callStartTime, ...tracksOf(call) });
		attempt(startCallAudio);
		const over = () => {
			if (get().call === call) finish();
		};
		const handlers = [
			call.emitter.on('stateChange', () => {
				set({ callState: call.state, controlsVisible: true });
				if (call.state !== 'active') return;
				set({ callStartTime: get().callStartTime ?? Date.now() });
				attempt(() => setActiveCall(callId));
			}),
			call.emitter.on('trackStateChange', () => set({ ...tracksOf(call), controlsVisible: true })),
			call.emitter.on('ended', over),
			// Another device has taken it over.
			call.emitter.on('hidden', over)
		];
		unbind = () => {
			for (const off of handlers) off();
		};
	},

	toggleControlsVisible: () => set({ controlsVisible: !get().controlsVisible }),

	/** The flags follow by the call's own event, so they never claim what isn't so. */
	toggleMute() {
		get().call?.localParticipant.setMuted(!get().isMuted);
	},

	toggleHold() {
		get().call?.localParticipant.setHeld(!get().isOnHold);
	},

	toggleSpeaker() {
		const { callId, isSpeakerOn } = get();
		if (callId && attempt(() => setSpeaker(!isSpeakerOn, callId))) set({ isSpeakerOn: !isSpeakerOn });
	},

	setFocused: focused => set({ focused, controlsVisible: true }),

	toggleFocus() {
		if (get().focused) callScreen.close();
		else void callScreen.open(() => get().call !== null);
	},

	setDialpadValue(tone) {
		const { call, dialpadValue } = get();
		if (!call) return;
		call.sendDTMF(tone);
		set({ dialpadValue: dialpadValue + tone });
	},

	setRoomId: roomId => set({ roomId }),
	setDirection: direction => set({ direction }),

	endCall() {
		const { call, callId, nativeAcceptedCallId } = get();
		const id = callId ?? nativeAcceptedCallId;
		// Its end clears the store by itself, unless another device has the call.
		call?.hangup();
		if (id) terminateNativeCall(id);
		if (isInActiveVoipCall()) finish();
	},

	reset() {
		unbind();
		unbind = () => {};
		if (get().call) attempt(stopCallAudio);
		set(INITIAL);
		watchNativeAccept();
	}
}));

/** Whether there is a call that bars all others. */
export const isInActiveVoipCall = (): boolean => isActive(useCallStore.getState());

export const useIsInActiveVoipCall = (): boolean => useCallStore(isActive);
export const useCallContact = (): CallStoreState['contact'] => useCallStore(({ contact }) => contact);
export const useDialpadValue = (): string => useCallStore(({ dialpadValue }) => dialpadValue);

/** Who can't see the controls come and go always has them. */
export function useControlsVisible(): boolean {
	const hasScreenReader = useIsScreenReaderEnabled();
	return useCallStore(({ controlsVisible }) => controlsVisible) || hasScreenReader;
}

const isActive = ({ call, nativeAcceptedCallId }: CallStoreState): boolean => Boolean(call || nativeAcceptedCallId);

/** What follows the end of the call, whoever has ended it. */
function finish(): void {
	const { resetNativeCallId, reset } = useCallStore.getState();
	playCallEndedSound();
	resetNativeCallId();
	reset();
	callScreen.close();
}

function watchNativeAccept(): void {
	clearTimeout(staleTimer);
	const { nativeAcceptedCallId: watched } = useCallStore.getState();
	if (!watched) return;
	staleTimer = setTimeout(() => {
		const { call, nativeAcceptedCallId } = useCallStore.getState();
		if (!call && nativeAcceptedCallId === watched) useCallStore.setState({ nativeAcceptedCallId: null });
	}, NATIVE_ACCEPT_LIMIT);
}

function tracksOf({ localParticipant, remoteParticipants: [remote] }: ClientMediaCall) {
	return {
		isMuted: localParticipant.muted,
		isOnHold: localParticipant.held,
		remoteMute: remote?.muted ?? false,
		remoteHeld: remote?.held ?? false
	};
}

const pickContact = ({ id, displayName, username, sipExtension }: CallContact = {}): CallStoreState['contact'] => ({
	id,
	displayName,
	username,
	sipExtension
});

/** A device that fails at something beside the call leaves the call alone. */
function attempt(work: () => void): boolean {
	try {
		work();
		return true;
	} catch (error) {
		log(error);
		return false;
	}
}
