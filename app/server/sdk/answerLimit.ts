export class NoAnswerError extends Error {
	override readonly message = 'The server gave no answer';
}

/** Gives up a request once the server has said nothing for so long. An answer that keeps coming may take its time. */
export class AnswerLimit {
	private readonly controller = new AbortController();
	private timer?: ReturnType<typeof setTimeout>;

	constructor(private readonly silence: number) {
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

	lift(): void {
		clearTimeout(this.timer);
		this.timer = undefined;
	}

	private start(): void {
		this.timer = setTimeout(() => this.controller.abort(new NoAnswerError()), this.silence);
	}
}
