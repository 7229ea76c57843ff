/** How files get through: past a workspace's limits, and over a network that comes and goes. */
import log from '@/lib/log';
import { sleep } from '@/lib/sleep';
import type { Transfer } from '@/platform/files/fileTypes';
import { isNetworkLost } from '@/platform/lostNetwork';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { NoAnswerError } from '@/server/sdk/answerLimit';
import { LONG_PATIENCE, Pauses } from '@/server/sdk/pauses';

/** By workspace. An upload goes on when the user leaves it, which ends the pauses of its session. */
const pauses = new Map<string, Pauses>();

function pausesOf(server: string): Pauses {
	const known = pauses.get(server) ?? new Pauses(new AbortController().signal);
	pauses.set(server, known);
	return known;
}

/** What still moves so long after a login has a connection that works, in milliseconds. */
const SIGN_OF_LIFE = 5000;

interface Carried extends Transfer {
	readonly to: ConnectedWorkspace;
	readonly signal: AbortSignal;
}

/** Where the workspace takes no more calls of this kind for now, this one waits as long as it says. */
export const carry = <Result>(
	call: string,
	carried: Carried,
	send: (transfer: Transfer & { readonly signal: AbortSignal }) => Promise<Result>
): Promise<Result> =>
	pausesOf(carried.to.server).heed(call, LONG_PATIENCE, () => unlessSwallowed(carried, send), carried.signal);

/**
 * A network that dies needn't say so, and the answer may be lost with it. So what doesn't move any more when there is
 * another login counts as lost, too.
 */
async function unlessSwallowed<Result>(
	{ to, signal, onProgress }: Carried,
	send: Parameters<typeof carry<Result>>[2]
): Promise<Result> {
	const swallowed = new AbortController();
	const login = to.client.currentLogin;
	let moves = 0;
	const stopFollowing = to.catchUps.follow(async newerLogin => {
		if (to.client.currentLogin === login) return;
		const before = moves;
		await sleep(SIGN_OF_LIFE, newerLogin);
		if (moves === before) swallowed.abort();
	});
	try {
		return await send({
			signal: AbortSignal.any([signal, swallowed.signal]),
			onProgress(moved, total) {
				moves += 1;
				onProgress?.(moved, total);
			}
		});
	} catch (error) {
		throw swallowed.signal.aborted && !signal.aborted ? new NoAnswerError() : error;
	} finally {
		stopFollowing();
	}
}

/** Whether it was the network alone that has kept a file from its workspace, as far as anybody knows. */
export const isLostOnTheWay = (error: unknown): boolean => error instanceof NoAnswerError || isNetworkLost(error);

/** Does the work once somebody is signed in by another login than that one. */
export function afterNextLogin(
	{ client, catchUps }: ConnectedWorkspace,
	login: ConnectedWorkspace['client']['currentLogin'],
	work: () => Promise<unknown>
): void {
	const stop = catchUps.follow(async () => {
		// It may be called before there is anything to stop.
		await Promise.resolve();
		if (client.currentLogin === login) return;
		stop();
		await work().catch(log);
	});
}
