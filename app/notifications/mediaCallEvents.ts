/** Voice calls that the user has answered on the device's own call screen, perhaps before the app was running. */
import * as v from 'valibot';
import { normalizeDeepLinkingServerHost } from '@/lib/addresses/addresses';
import log from '@/lib/log';
import { check } from '@/lib/schema';
import { acceptNativeCallWithReadiness } from '@/media-signaling/acceptNativeCall';
import { useCallStore } from '@/media-signaling/callStore';
import { onVoipEvent, voipModule } from '@/platform/calls/voipModule';
import type { AcceptedCall } from '@/store/types';

export interface MediaCallEventsAdapters {
	getActiveServerUrl(): string;
	onOpenCall(call: AcceptedCall): void;
}

const answeredCall = v.looseObject({
	callId: v.optional(v.string()),
	/** The workspace of the call. */
	host: v.optional(v.string()),
	type: v.optional(v.string()),
	username: v.optional(v.string()),
	voipAcceptFailed: v.optional(v.boolean())
});

const audioRoute = v.looseObject({ isSpeaker: v.boolean() });

/** The device may tell of one answer twice, as an event and as what waited for the start. */
let lastAcceptedCallId: string | undefined;
let lastFailedCallId: string | undefined;

/** Whether a call that waited at launch has taken over the start. */
export async function getInitialMediaCallEvents(adapters: MediaCallEventsAdapters): Promise<boolean> {
	try {
		const content = voipModule().getInitialEvents();
		const call = content ? check(answeredCall, content, 'VoIP start') : undefined;
		if (!call) return false;
		// The process may outlive the window, and the next start mustn't find the call again.
		voipModule().clearInitialEvents();
		if (!call.callId || !call.host) return false;
		if (call.voipAcceptFailed) {
			tellFailure(call, adapters);
			return true;
		}
		if (call.type !== 'incoming_call') return false;
		// An event may have brought it while the start was still waiting, and opened its workspace.
		const isNew = lastAcceptedCallId !== call.callId;
		lastAcceptedCallId = call.callId;
		if (isNew) useCallStore.getState().setNativeAcceptedCallId(call.callId);
		if (isOfCurrentWorkspace(call, adapters)) return false;
		if (isNew) adapters.onOpenCall({ callId: call.callId, host: call.host });
		return true;
	} catch (error) {
		log(error);
		return false;
	}
}

export function setupMediaCallEvents(adapters: MediaCallEventsAdapters): () => void {
	const stops = [
		onVoipEvent('VoipCommunicationDeviceChanged', content => {
			const route = check(audioRoute, content, 'VoIP audio route');
			if (route && useCallStore.getState().call) useCallStore.setState({ isSpeakerOn: route.isSpeaker });
		}),
		onVoipEvent('VoipAcceptSucceeded', content => {
			const call = check(answeredCall, content, 'VoIP answer');
			if (call) takeAnswer(call, adapters);
		}),
		onVoipEvent('VoipAcceptFailed', content => {
			const call = check(answeredCall, content, 'VoIP failure');
			if (call) tellFailure(call, adapters);
			voipModule().clearInitialEvents();
		})
	];
	return () => {
		for (const stop of stops) stop();
	};
}

/** After a failure nothing of the call may bar the next one. */
export function resetVoipState(): void {
	lastAcceptedCallId = undefined;
	lastFailedCallId = undefined;
	useCallStore.getState().resetNativeCallId();
	useCallStore.getState().reset();
}

function takeAnswer({ callId, host, type }: AcceptedCall & { type?: string }, adapters: MediaCallEventsAdapters): void {
	if (!callId || callId === lastAcceptedCallId || type !== 'incoming_call') return;
	lastAcceptedCallId = callId;
	voipModule().clearInitialEvents();
	useCallStore.getState().setNativeAcceptedCallId(callId);
	if (isOfCurrentWorkspace({ host }, adapters)) acceptNativeCallWithReadiness(callId).catch(log);
	// The session that begins after the sign-in there finds the call.
	else adapters.onOpenCall({ callId, host });
}

function tellFailure({ callId, host, username }: AcceptedCall, { onOpenCall }: MediaCallEventsAdapters): void {
	if (callId && callId === lastFailedCallId) return;
	lastFailedCallId = callId;
	onOpenCall({ host, callId, username, voipAcceptFailed: true });
}

function isOfCurrentWorkspace({ host }: AcceptedCall, { getActiveServerUrl }: MediaCallEventsAdapters): boolean {
	const [own, theirs] = [getActiveServerUrl(), host].map(address => normalizeDeepLinkingServerHost(address ?? ''));
	return Boolean(own) && own === theirs;
}
