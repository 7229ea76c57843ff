import log from '@/lib/log';
import type { Logger } from './logger';

/** The raiser and the listeners of an event agree on its arguments; the emitter passes them on unread. */
export type Listener = (...args: never[]) => unknown;

interface Registration {
	readonly listener: Listener;
	readonly once: boolean;
}

/** Calls an event's listeners at once, in the order they were added. */
export class Emitter {
	private readonly events = new Map<string, readonly Registration[]>();

	constructor(readonly logger: Logger) {}

	on(event: string, listener: Listener): void {
		this.add(event, { listener, once: false });
	}

	once(event: string, listener: Listener): void {
		this.add(event, { listener, once: true });
	}

	off(event: string, listener: Listener): void {
		const registrations = this.events.get(event) ?? [];
		const first = registrations.findIndex(registration => registration.listener === listener);
		this.events.set(
			event,
			registrations.filter((_, index) => index !== first)
		);
	}

	/** A listener that fails, as over a frame without sense, must not keep the others nor the connection from going on. */
	emit(event: string, ...args: unknown[]): void {
		for (const { listener, once } of this.events.get(event) ?? []) {
			if (once) this.off(event, listener);
			try {
				const outcome = listener(...(args as never[]));
				if (outcome instanceof Promise) outcome.catch(log);
			} catch (error) {
				log(error);
			}
		}
	}

	removeAllListeners(event?: string): void {
		if (event === undefined) this.events.clear();
		else this.events.delete(event);
	}

	private add(event: string, registration: Registration): void {
		this.events.set(event, [...(this.events.get(event) ?? []), registration]);
	}
}
