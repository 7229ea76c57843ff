import { NoAnswerError } from '@/platform/lostNetwork';

/** How long a server may say nothing before a request is given up, in milliseconds, by who waits for its answer. */
export const Silence = {
	/** Nobody but whoever has asked. */
	USUAL: 60_000,
	/** Others wait behind it, or somebody can do nothing else meanwhile. */
	URGENT: 15_000,
	/** Somebody waits who could do without, or it is tried again at once. */
	BRIEF: 5000,
	/** The same, at every login. */
	MOMENT: 2000
} as const;

/**
 * Ends one request: once the server has said nothing for so long, or when one of the given signals is aborted. An answer
 * that keeps coming may take its time.
 */
export class AnswerLimit {
	private readonly controller = new AbortController();
	private readonly signals: readonly AbortSignal[];
	private timer?: ReturnType<typeof setTimeout>;

	constructor(
		private silence: number,
		...signals: readonly (AbortSignal | undefined)[]
	) {
		this.signals = signals.filter(signal => signal !== undefined);
		for (const signal of this.signals) signal.addEventListener('abort', this.passOn);
		this.passOn();
		this.start();
	}

	get signal(): AbortSignal {
		return this.controller.signal;
	}

	/** Does nothing once the limit has been lifted. */
	heard(): void {
		if (this.timer === undefined) return;
		this.lift();
		this.start();
	}

	/** For an answer that has begun and of which nothing more is heard until it is there. */
	stretch(factor: number): void {
		this.silence *= factor;
		this.heard();
	}

	/** The signals still count. */
	lift(): void {
		clearTimeout(this.timer);
		this.timer = undefined;
	}

	/** A session's signal outlives its requests by far, so each of them takes its listener along. */
	end(): void {
		this.lift();
		for (const signal of this.signals) signal.removeEventListener('abort', this.passOn);
	}

	private readonly passOn = () => {
		const aborted = this.signals.find(signal => signal.aborted);
		if (aborted) this.controller.abort(aborted.reason);
	};

	private start(): void {
		this.timer = setTimeout(() => this.controller.abort(new NoAnswerError()), this.silence);
	}
}
