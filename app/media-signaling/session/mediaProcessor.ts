/** What a call asks of the one who carries its sound. */

import type { TypedEmitter } from '@/lib/signals/TypedEmitter';
import type { IceServer, MediaTrack } from '@/platform/calls/peerTypes';
import type { StreamId } from '../signals/serverSignals';
import type { CallRole } from '../signals/values';
import type { Negotiator } from './Negotiation';

interface ProcessorEvents {
	/** The name of the state that has changed. */
	internalStateChange: [name: string];
	internalError: [{ readonly error: unknown }];
	negotiationNeeded: [];
}

export interface MediaProcessor extends Negotiator {
	readonly emitter: TypedEmitter<ProcessorEvents>;
	/** Without the microphone's track there is nothing to agree on. */
	readonly hasAllRequiredTracks: boolean;
	readonly muted: boolean;
	readonly held: boolean;
	readonly isRemoteMute: boolean;
	readonly isRemoteHeld: boolean;
	setMuted(muted: boolean): void;
	setHeld(held: boolean): void;
	setInputTrack(track: MediaTrack | null): Promise<void>;
	getLocalStreamIds(): StreamId[];
	getInternalState(name: string): string | undefined;
	/** Looks for a new way to the other end. What is heard meanwhile stays. */
	renew(): void;
	stop(): void;
}

export interface WebRTCProcessorConfig {
	readonly call: { readonly role: CallRole; readonly contact: { readonly type?: string } };
	readonly inputTrack: MediaTrack | null;
	/** How long a description may wait for the ways to reach this device. */
	readonly iceGatheringTimeout: number;
	readonly iceServers: readonly IceServer[];
}

export type ProcessorFactory = (config: WebRTCProcessorConfig) => MediaProcessor;
