export class NoAnswerError extends Error {
	override readonly message = 'The server gave no answer';
}

/** Gives up a request once the server has said nothing for so long. An answer that keeps coming may take its time. */
export class AnswerLimit {
	private readonly controller = new AbortController();
	private timer?: ReturnType<typeof setTimeout>;

	constructor(private readonly silence: number) {
		this.heard();
	}

	get signal(): AbortSignal {
		return this.controller.signal;
	}

	heard(): void {
		this.stop();
		this.timer = setTimeout(() => this.controller.abort(new NoAnswerError()), this.silence);
	}

	stop(): void {
		clearTimeout(this.timer);
	}
}
