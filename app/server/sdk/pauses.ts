import * as v from 'valibot';
import { retryDelay } from '@/lib/waits/retryDelay';
import { sleep } from '@/lib/waits/sleep';

/** What somebody at the screen waits for a pause to end, in milliseconds. They are told of a longer one. */
export const BRIEF_PATIENCE = 5000;
/** For what nobody sees, and for what shows that it is on its way. */
export const LONG_PATIENCE = 300_000;

/** Whatever a workspace says. */
const LONGEST_PAUSE = 60_000;

const code = v.fallback(v.optional(v.unknown()), undefined);
const details = v.fallback(v.nullish(v.looseObject({ timeToReset: v.optional(v.number()) })), undefined);

/** A refused request has the answer in `data`, a refused method is the answer itself. */
const refusal = v.looseObject({
	status: code,
	error: code,
	details,
	data: v.fallback(v.nullish(v.looseObject({ errorType: code, error: code, details })), undefined),
	retryAfter: v.optional(v.number())
});

const TOO_MANY = ['error-too-many-requests', 'too-many-requests'];

/**
 * A workspace takes only so many calls of one kind in a while. One that comes too soon has done nothing, so the very same
 * call is made again as soon as the workspace takes it, and all others of its kind wait as well.
 */
export class Pauses {
	/** By kind of call. */
	private readonly ends = new Map<string, number>();

	constructor(private readonly ending: AbortSignal) {}

	/** Resolves as soon as the workspace takes such a call. */
	async over(kind: string, signal?: AbortSignal): Promise<void> {
		const left = this.endOf(kind) - performance.now();
		if (left > 0) await sleep(left, this.ending, signal);
	}

	/** When the last pause of these calls ends or has ended, by `performance.now`. */
	endOf(kind: string): number {
		return this.ends.get(kind) ?? Number.NEGATIVE_INFINITY;
	}

	async heed<Answer>(
		kind: string,
		patience: number,
		call: () => Promise<Answer>,
		signal?: AbortSignal
	): Promise<Answer> {
		const latest = performance.now() + patience;
		for (let untold = retryDelay(); ; untold = retryDelay(untold)) {
			// Without a pause it goes out in this very moment: whoever leaves closes the connection in the next one.
			const end = this.endOf(kind);
			if (end > performance.now() && end <= latest) await this.over(kind, signal);
			try {
				return await call();
			} catch (error) {
				const pause = pauseOf(error, untold);
				if (pause === undefined) throw error;
				this.ends.set(kind, performance.now() + pause);
				if (this.endOf(kind) > latest) throw error;
			}
		}
	}
}

/** How long the workspace wants to be left alone, if that is why it has refused. */
function pauseOf(error: unknown, untold: number): number | undefined {
	const { success, output } = v.safeParse(refusal, error);
	if (!success) return undefined;
	const { data, retryAfter } = output;
	const isTooMany = output.status === 429 || [output.error, data?.errorType, data?.error].some(isOneOf(TOO_MANY));
	if (!isTooMany) return undefined;
	const told = (data?.details ?? output.details)?.timeToReset ?? retryAfter;
	return Math.min(Math.max(told ?? 0, untold), LONGEST_PAUSE);
}

const isOneOf = (texts: readonly string[]) => (value: unknown) => typeof value === 'string' && texts.includes(value);
