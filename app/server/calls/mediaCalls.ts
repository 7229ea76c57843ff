/** Voice calls: what this device tells the workspace about them, and what waits for it there. */
import * as v from 'valibot';
import type { ServerCalls } from '@/server/serverCalls';

const waiting = v.looseObject({ signals: v.optional(v.array(v.unknown())) });

/** What this device has to know of the calls that go on. */
export const mediaCallsStateSignals = async (calls: ServerCalls, contractId: string): Promise<readonly unknown[]> =>
	(await calls.get('media-calls.stateSignals', { contractId }, waiting)).signals ?? [];

export const sendMediaSignal = (calls: ServerCalls, userId: string, signal: object): Promise<unknown> =>
	calls.urgentCall('stream-notify-user', `${userId}/media-calls`, JSON.stringify(signal));
