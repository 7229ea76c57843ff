const ATTEMPTS = 10;

/** The wait after an attempt grows by this much with each. */
const WAIT_STEP = 1000;

/** Announces the session until the workspace confirms it, at growing intervals. */
export class SessionRegistration {
	private sessionEnded = false;
	private registrationConfirmed = false;
	private waiting: ReturnType<typeof setTimeout> | undefined;

	constructor(private readonly registerFn: () => void) {}

	/** Confirmed once is confirmed for good. */
	get registered(): boolean {
		return this.registrationConfirmed;
	}

	get active(): boolean {
		return this.registered && !this.sessionEnded;
	}

	register(): void {
		if (this.waiting === undefined) this.attempt(1);
	}

	reRegister(): void {
		if (this.sessionEnded) return;
		this.stopWaiting();
		this.register();
	}

	confirmRegistration(): void {
		this.registrationConfirmed = true;
		this.stopWaiting();
	}

	endSession(): void {
		this.sessionEnded = true;
		this.stopWaiting();
	}

	private attempt(count: number): void {
		if (this.sessionEnded) return;
		this.waiting = setTimeout(() => {
			this.waiting = undefined;
			if (count < ATTEMPTS) this.attempt(count + 1);
		}, count * WAIT_STEP);
		this.registerFn();
	}

	private stopWaiting(): void {
		clearTimeout(this.waiting);
		this.waiting = undefined;
	}
}
