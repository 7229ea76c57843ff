/** How files get through: past a workspace's limits, and over a network that comes and goes. */
import log from '@/lib/log';
import { retryDelay } from '@/lib/waits/retryDelay';
import { sleep } from '@/lib/waits/sleep';
import type { Transfer } from '@/platform/files/fileTypes';
import { isNetworkLost } from '@/platform/lostNetwork';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { NoAnswerError } from '@/server/sdk/answerLimit';
import { LONG_PATIENCE, Pauses } from '@/server/sdk/pauses';
import { isWithinReach } from '@/server/timeSync';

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

/** By workspace. Those who wait together go on in their order. */
const reaching = new Map<string, Promise<void>>();

function untilReached(server: string, signal: AbortSignal): Promise<void> {
	const known = reaching.get(server) ?? tryToReach(server, signal).finally(() => reaching.delete(server));
	reaching.set(server, known);
	return known;
}

async function tryToReach(server: string, signal: AbortSignal): Promise<void> {
	let wait = retryDelay();
	do {
		await sleep(wait, signal);
		wait = retryDelay(wait);
	} while (!(await isWithinReach(server)));
}

interface Waiting {
	readonly to: ConnectedWorkspace;
	readonly work: (to: ConnectedWorkspace) => Promise<unknown>;
}

/** By upload. */
const waiting = new Map<string, Waiting>();

/** What waits for the network ends with its session. Whoever has been in another workspace is back with a new one. */
export async function takeUpUploads(session: ConnectedWorkspace): Promise<void> {
	for (const [upload, { to, work }] of waiting) {
		if (to === session || to.server !== session.server || to.user.id !== session.user.id) continue;
		waiting.delete(upload);
		work(session).catch(log);
	}
}

/** By upload: under which login the network has last lost it. */
const losses = new Map<string, ConnectedWorkspace['client']['currentLogin']>();

/**
 * Does the work once the network is back, as the next login shows. A brief outage may leave the connection as it was: then
 * the work is done as soon as the workspace answers, but only once, since what breaks off an upload may be something else.
 * @param login That under which the upload began.
 */
export function whenBack(
	upload: string,
	to: ConnectedWorkspace,
	login: ConnectedWorkspace['client']['currentLogin'],
	work: Waiting['work']
): void {
	const { client, catchUps, server } = to;
	waiting.set(upload, { to, work });
	const isFirstLoss = losses.get(upload) !== login;
	losses.set(upload, login);
	const stop = catchUps.follow(async signal => {
		const isSameLogin = client.currentLogin === login;
		if (isSameLogin && !isFirstLoss) return;
		await (isSameLogin ? untilReached(server, signal) : sleep(0, signal));
		stop();
		waiting.delete(upload);
		await work(to).then(() => losses.delete(upload), log);
	});
}
