/**
 * Servers that have fallen silent without a word. Until one answers a plain question, nothing else is asked there: before a
 * page may ask another site, the browser asks for leave (CORS), and on a dead connection that question outlives the request
 * and even the page. With six of them nothing would get through any more, also when the network has long been back.
 */
import { onAbort } from '@/lib/waits/onAbort';
import { requestHeaders } from './settings';

/** With what waits for each of them. */
const silent = new Map<string, Set<() => void>>();

/** In milliseconds. */
export const SIGN_OF_LIFE_LIMIT = 2000;
/** A server that is merely slow has to get through in the end. */
const LONGEST_LIMIT = 16_000;

export function noteSilence(server: string): void {
	if (!silent.has(server)) silent.set(server, new Set());
}

/** Nothing to wait for where no silence is known: then a request goes out in this very moment. */
export function untilHeard(address: string, signal: AbortSignal): Promise<void> | undefined {
	const [server = '', waiting] = [...silent].find(([known]) => address.startsWith(known)) ?? [];
	return (
		waiting &&
		new Promise(resolve => {
			const goOn = () => {
				waiting.delete(goOn);
				resolve();
			};
			waiting.add(goOn);
			if (waiting.size === 1) void knock(server, waiting);
			onAbort(signal, goOn);
		})
	);
}

async function knock(server: string, waiting: ReadonlySet<unknown>): Promise<void> {
	for (let limit = SIGN_OF_LIFE_LIMIT; waiting.size; limit = limit < LONGEST_LIMIT ? 2 * limit : SIGN_OF_LIFE_LIMIT) {
		await ping(server, limit);
	}
}

/** Asks for a sign of life. Giving it up closes its connection. */
export async function ping(server: string, limit = SIGN_OF_LIFE_LIMIT): Promise<void> {
	const signal = AbortSignal.timeout(limit);
	try {
		// Requests for something that may be kept would wait for one another.
		await (await fetch(`${server}/api/info`, { cache: 'no-store', headers: requestHeaders(server), signal })).text();
	} catch {
		// A network that says that it fails is not silent.
		if (signal.aborted) return;
	}
	const waiting = silent.get(server);
	silent.delete(server);
	for (const goOn of [...(waiting ?? [])]) goOn();
}
