import log from '@/lib/log';
import { retryDelay } from '@/lib/waits/retryDelay';
import { sleep } from '@/lib/waits/sleep';
import type { AppClient } from './sdk/client';

/** Brings one subject up to date. Another login aborts the signal, as the work then begins anew. */
type CatchUp = (signal: AbortSignal) => Promise<unknown>;

/** Where nothing but requests gets through, no login comes after a lost connection. */
const WITHOUT_CONNECTION = 20_000;

/**
 * What a workspace tells while there is no connection is heard by nobody, so whoever shows something of it catches up after
 * each login. This is the list of all of them.
 */
export class CatchUps {
	private readonly running = new Map<CatchUp, AbortController>();
	/** Of them, what goes on when the user leaves. */
	private readonly lasting = new Set<CatchUp>();
	private hasEnded = false;
	private nextWithout?: ReturnType<typeof setTimeout>;

	constructor(private readonly client: AppClient) {}

	/** Runs the work at once, if there is a session, and after each login until the returned function is called. */
	follow(work: CatchUp): () => void {
		this.running.set(work, new AbortController());
		if (this.client.currentLogin) void this.run(work);
		return () => {
			this.running.get(work)?.abort();
			this.running.delete(work);
		};
	}

	/**
	 * Runs the work until it has succeeded once, also when the user has gone on to another workspace. What it asks must find
	 * its way from there, and it has to give up by itself.
	 */
	finish(work: CatchUp): () => void {
		const once: CatchUp = async signal => {
			await work(signal);
			stop();
		};
		this.lasting.add(once);
		const stopFollowing = this.follow(once);
		const stop = () => {
			this.lasting.delete(once);
			stopFollowing();
		};
		return stop;
	}

	/** There is a new login. */
	begin(): void {
		clearTimeout(this.nextWithout);
		this.nextWithout = undefined;
		for (const work of [...this.running.keys()]) void this.run(work);
	}

	/** The connection is lost, or another attempt to open one has failed. */
	wait(): void {
		if (this.client.currentLogin) this.nextWithout ??= setTimeout(() => this.begin(), WITHOUT_CONNECTION);
	}

	end(): void {
		clearTimeout(this.nextWithout);
		this.hasEnded = true;
		for (const controller of this.running.values()) controller.abort();
		this.running.clear();
		for (const work of this.lasting) void this.run(work);
	}

	private async run(work: CatchUp): Promise<void> {
		this.running.get(work)?.abort();
		const controller = new AbortController();
		this.running.set(work, controller);
		const { signal } = controller;
		for (let wait = retryDelay(); !signal.aborted; wait = retryDelay(wait)) {
			try {
				await work(signal);
				return;
			} catch (error) {
				// It begins anew with the next login, or nobody needs it any more.
				if (signal.aborted || !(this.client.ddp.connected || (this.hasEnded && this.lasting.has(work)))) return;
				log(error);
			}
			await sleep(wait, signal).catch(() => {});
		}
	}
}
