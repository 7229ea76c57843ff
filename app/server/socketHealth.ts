import { onAbort } from '@/lib/onAbort';
import type { DDPDriver } from './sdk/driver';
import { Sdk } from './service';

type SocketRecovery = 'reopened' | 'confirmed-alive' | 'no-socket' | 'abandoned';

const USUAL_PING_INTERVAL = 10_000;
const PROBE_LIMIT = 2000;

let recovery: Promise<SocketRecovery> | null = null;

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
	abortSignal
}: {
	readonly abortSignal?: AbortSignal;
} = {}): Promise<SocketRecovery> {
	if (abortSignal?.aborted) return 'abandoned';
	if (!recovery) {
		if (!Sdk.current) return 'no-socket';
		recovery = recover(Sdk.current.ddp).finally(() => {
			recovery = null;
		});
	}
	return Promise.race([
		recovery,
		new Promise<SocketRecovery>(resolve => onAbort(abortSignal, () => resolve('abandoned')))
	]);
}

async function recover(driver: DDPDriver): Promise<SocketRecovery> {
	const mayLive = classifySocketHealth(driver) === 'round-trip-check';
	if (mayLive && (await driver.probe(PROBE_LIMIT))) return 'confirmed-alive';
	await driver.reopenNow();
	return 'reopened';
}
