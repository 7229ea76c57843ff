import type { ClientState } from '../signals/values';

interface Timeout {
	readonly state: ClientState;
	readonly duration: number;
	timer?: ReturnType<typeof setTimeout>;
}

/**
 * A limit that runs out so much too late has done so while the device stood still. What has come in meanwhile has as long
 * to be heard.
 */
const STANDSTILL = 1000;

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
		const expire = () => {
			this.armed.delete(timeout);
			this.expired(timeout.state);
		};
		const due = Date.now() + timeout.duration;
		timeout.timer = setTimeout(() => {
			if (Date.now() - due < STANDSTILL) expire();
			else timeout.timer = setTimeout(expire, STANDSTILL);
		}, timeout.duration);
	}

	private drop(timeout: Timeout): void {
		clearTimeout(timeout.timer);
		this.armed.delete(timeout);
	}
}
