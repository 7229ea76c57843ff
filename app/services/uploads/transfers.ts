/** How files get through: past a workspace's limits, and over a network that comes and goes. */
import log from '@/lib/log';
import { retryDelay } from '@/lib/waits/retryDelay';
import { sleep } from '@/lib/waits/sleep';
import type { Transfer } from '@/platform/files/fileTypes';
import { isNetworkLost, NoAnswerError } from '@/platform/lostNetwork';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { inFileTurn } from '@/server/fileTurns';
import { NotSignedInError, untilSessionIsTakenUp } from '@/server/loginReady';
import { LONG_PATIENCE, Pauses } from '@/server/sdk/pauses';
import { recoverSocket } from '@/server/socketHealth';
import { isWithinReach } from '@/server/timeSync';
import { toCallFailure } from '@/store/callFailure';
import { sessionOfNow } from '../session/goingOn';

/** Those of a session end with it, and an upload goes on. */
const pauses = new Pauses(new AbortController().signal);

/** In milliseconds. */
const SIGN_OF_LIFE = 4000;
/** The realtime connection itself takes longer to notice that it is dead. */
const DOUBT = 10_000;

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
	pauses.heed(`${carried.to.server} ${call}`, LONG_PATIENCE, () => unlessSwallowed(carried, send), carried.signal);

/**
 * A network that dies needn't say so, and the answer may be lost with it. So what stands still when there is another login
 * counts as lost, too.
 */
export async function unlessSwallowed<Result>(
	{ to, signal, onProgress }: Carried,
	send: Parameters<typeof carry<Result>>[2]
): Promise<Result> {
	const swallowed = new AbortController();
	// The user may be back with a new session.
	const loginOfNow = () => sessionOfNow(to).client.currentLogin;
	const login = loginOfNow();
	let lastMove = performance.now();
	const watching = setInterval(() => {
		const isStill = performance.now() - lastMove > SIGN_OF_LIFE;
		if (isStill && ![null, login].includes(loginOfNow())) swallowed.abort();
	}, 1000);
	const doubt = setTimeout(() => void recoverSocket().catch(log), DOUBT);
	try {
		return await send({
			signal: AbortSignal.any([signal, swallowed.signal]),
			onProgress(moved, total) {
				lastMove = performance.now();
				onProgress?.(moved, total);
			}
		});
	} catch (error) {
		throw swallowed.signal.aborted && !signal.aborted ? new NoAnswerError() : error;
	} finally {
		clearTimeout(doubt);
		clearInterval(watching);
	}
}

/** So often under one login a file may get lost while the workspace is within reach: it may be the file's own fault. */
const MOST_LOSSES = 2;

/** Does the work again as often as the network has prevented it. The user may be back with a new session by then. */
export async function despiteLosses<Result>(
	workspace: ConnectedWorkspace,
	signal: AbortSignal,
	work: (workspace: ConnectedWorkspace) => Promise<Result>
): Promise<Result> {
	for (let losses = 1; ; losses += 1) {
		const session = sessionOfNow(workspace);
		const login = session.client.currentLogin;
		try {
			if (session.isCurrent()) await untilSessionIsTakenUp(session.client);
			return await work(session);
		} catch (error) {
			if (signal.aborted || !isLostOnTheWay(error)) throw error;
			const wasAway = await untilWithinReach(workspace.server, signal);
			if (wasAway || sessionOfNow(workspace).client.currentLogin !== login) losses = 0;
			if (losses >= MOST_LOSSES) throw error;
		}
	}
}

const isLostOnTheWay = (error: unknown): boolean =>
	error instanceof NotSignedInError || isNetworkLost(error) || Number(toCallFailure(error).status) >= 500;

const QUESTIONS = { first: 500, longest: 5000 };

/** Resolves with whether it was out of reach at first. */
async function untilWithinReach(server: string, signal: AbortSignal): Promise<boolean> {
	for (let wait = QUESTIONS.first; ; wait = retryDelay(wait, QUESTIONS)) {
		await sleep(wait, signal);
		// With many files on their way only some ask.
		if (await inFileTurn(server, 'small upload', () => isWithinReach(server))) return wait > QUESTIONS.first;
	}
}
