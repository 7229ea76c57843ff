import type { ClientState } from '../signals/values';

interface Timeout {
	readonly state: ClientState;
	readonly duration: number;
	timer?: ReturnType<typeof setTimeout>;
}

/** The limits of the states that a call is in. What an expired one means is decided when it expires. */
export class StateTimeouts {
	private readonly armed = new Set<Timeout>();

	constructor(private readonly expired: (state: ClientState) => void) {}

	add(state: ClientState, duration: number): void {
		const timeout = { state, duration };
		this.armed.add(timeout);
		this.start(timeout);
	}

	/** Gives this state its full time again. */
	restart(state: ClientState): void {
		for (const timeout of this.armed) if (timeout.state === state) this.start(timeout);
	}

	keepOnly(state: ClientState): void {
		for (const timeout of this.armed) if (timeout.state !== state) this.drop(timeout);
	}

	clear(): void {
		for (const timeout of this.armed) this.drop(timeout);
	}

	private start(timeout: Timeout): void {
		clearTimeout(timeout.timer);
		timeout.timer = setTimeout(() => {
			this.armed.delete(timeout);
			this.expired(timeout.state);
		}, timeout.duration);
	}

	private drop(timeout: Timeout): void {
		clearTimeout(timeout.timer);
		this.armed.delete(timeout);
	}
}
