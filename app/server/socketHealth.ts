import { onAbort } from '@/lib/waits/onAbort';
import { currentWorkspace } from './connectedWorkspace';
import type { DDPDriver } from './sdk/driver';

type SocketRecovery = 'reopened' | 'confirmed-alive' | 'no-socket' | 'abandoned';

const USUAL_PING_INTERVAL = 10_000;
const PROBE_LIMIT = 2000;
/** After a change of networks a connection is most often dead. */
const BRIEF_PROBE_LIMIT = 500;

/** Those under way. One that waits for a workspace that the user has left is none of the next workspace's business. */
const recoveries = new WeakMap<DDPDriver, Promise<SocketRecovery>>();

/** After a sleep a connection may look open and be dead: it is surely lost, or a ping has to tell. */
export function classifySocketHealth({
	connected,
	lastPing,
	pingInterval
}: Pick<DDPDriver, 'connected' | 'lastPing' | 'pingInterval'>): 'reopen' | 'round-trip-check' {
	const isSilent = Date.now() - lastPing > 2 * (pingInterval || USUAL_PING_INTERVAL);
	return connected && !isSilent ? 'round-trip-check' : 'reopen';
}

/**
 * Makes sure of a live connection. Everybody who asks meanwhile shares the one recovery under way; an abort releases
 * only its own caller.
 */
export async function recoverSocket({
	abortSignal,
	isOtherNetwork = false
}: {
	readonly abortSignal?: AbortSignal;
	/** The device has just changed networks. */
	readonly isOtherNetwork?: boolean;
} = {}): Promise<SocketRecovery> {
	if (abortSignal?.aborted) return 'abandoned';
	const driver = currentWorkspace()?.client.ddp;
	if (!driver) return 'no-socket';
	// Whoever asks again doesn't want to wait for the next attempt.
	if (recoveries.has(driver)) isOtherNetwork ? driver.restartOpening() : driver.hurry();
	const recovery =
		recoveries.get(driver) ??
		recover(driver, isOtherNetwork ? BRIEF_PROBE_LIMIT : PROBE_LIMIT).finally(() => recoveries.delete(driver));
	recoveries.set(driver, recovery);
	return Promise.race([
		recovery,
		new Promise<SocketRecovery>(resolve => onAbort(abortSignal, () => resolve('abandoned')))
	]);
}

async function recover(driver: DDPDriver, limit: number): Promise<SocketRecovery> {
	const mayLive = classifySocketHealth(driver) === 'round-trip-check';
	if (mayLive && (await driver.probe(limit))) return 'confirmed-alive';
	await driver.reopenNow();
	return 'reopened';
}
