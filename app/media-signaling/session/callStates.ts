/** The rules by which the states of a call follow each other. */
import type { CallRole, CallState, ClientState, HangupReason } from '../signals/values';

export const isBusyState = (state: CallState): boolean =>
	state === 'accepted' || state === 'active' || state === 'renegotiating';

export const isPendingState = (state: CallState): boolean => state === 'none' || state === 'ringing';

/** A call that another device has taken is only followed: it may become active without having been accepted here. */
export function canChangeToState(from: CallState, to: CallState, hidden: boolean): boolean {
	if (from === to || from === 'hangup') return false;
	if (to === 'accepted') return isPendingState(from);
	if (to === 'active') return from === 'accepted' || hidden;
	return true;
}

export interface CallSituation {
	readonly state: CallState;
	readonly hidden: boolean;
	readonly role: CallRole;
	/** The workspace has described the call. */
	readonly confirmed: boolean;
	readonly acceptedLocally: boolean;
	readonly isNegotiating: boolean;
	readonly sentLocalSdp: boolean;
	readonly receivedRemoteSdp: boolean;
}

/** What this device is doing in the call. */
export function clientStateOf(call: CallSituation): ClientState {
	if (call.state === 'hangup') return 'hangup';
	if (call.hidden) return 'busy-elsewhere';
	if (isPendingState(call.state)) {
		return call.confirmed && call.role === 'callee' && call.acceptedLocally ? 'accepting' : 'pending';
	}
	if (call.state !== 'accepted') return call.state as ClientState;
	if (!call.isNegotiating) return 'waiting-for-offer';
	if (call.role === 'caller') {
		if (!call.sentLocalSdp) return 'generating-local-sdp';
		return call.receivedRemoteSdp ? 'activating' : 'waiting-for-answer';
	}
	if (!call.receivedRemoteSdp) return 'waiting-for-offer';
	return call.sentLocalSdp ? 'activating' : 'generating-local-sdp';
}

/** For how long a call may stay in a state, in milliseconds. */
export const PENDING_LIMIT = 60_000;
/** Either side may lose its connection just then, and come back. */
export const CONNECTING_LIMIT = 20_000;

/** Why a call ends that has stayed in a state for too long. */
export const timeoutReasons: Readonly<Partial<Record<ClientState, HangupReason>>> = {
	pending: 'not-answered',
	'waiting-for-offer': 'timeout-remote-sdp',
	'waiting-for-answer': 'timeout-remote-sdp',
	'generating-local-sdp': 'timeout-local-sdp',
	activating: 'timeout-activation'
};
