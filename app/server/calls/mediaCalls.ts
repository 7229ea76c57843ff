/** Voice calls: what this device tells the workspace about them, and what waits for it there. */
import * as v from 'valibot';
import type { ServerCalls } from '@/server/serverCalls';

const waiting = v.looseObject({ signals: v.optional(v.array(v.unknown())) });

/** What this device has to know of the calls that go on. */
export const mediaCallsStateSignals = async (calls: ServerCalls, contractId: string): Promise<readonly unknown[]> =>
	(await calls.get('media-calls.stateSignals', { contractId }, waiting)).signals ?? [];

/** @param patience How long to wait, in milliseconds, until a workspace that has been told too much takes it. */
export const sendMediaSignal = (
	calls: ServerCalls,
	userId: string,
	signal: object,
	patience?: number
): Promise<unknown> =>
	calls.urgentCall('stream-notify-user', [`${userId}/media-calls`, JSON.stringify(signal)], patience);
