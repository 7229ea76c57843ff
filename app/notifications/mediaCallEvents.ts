/** Voice calls are switched off: no call can be waiting at launch, and none comes in. */
import type { AcceptedCall } from '@/store/types';

export interface MediaCallEventsAdapters {
	getActiveServerUrl(): string;
	onOpenCall(call: AcceptedCall): void;
}

/** Whether a call that waited at launch has taken over the start. */
export async function getInitialMediaCallEvents(_adapters: MediaCallEventsAdapters): Promise<boolean> {
	return false;
}

export function setupMediaCallEvents(_adapters: MediaCallEventsAdapters): () => void {
	return () => {};
}
