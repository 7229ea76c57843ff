import log from '@/lib/log';

type EventsWithArguments<Events> = { [Name in keyof Events]: unknown[] };

export type ListenerOf<Events extends EventsWithArguments<Events>, Name extends keyof Events> = (
	...args: Events[Name]
) => unknown;

interface Registration {
	readonly listener: (...args: never) => unknown;
	readonly once: boolean;
}

/** Calls an event's listeners at once, in the order they were added. */
export class TypedEmitter<Events extends EventsWithArguments<Events>> {
	private readonly registrations = new Map<keyof Events, readonly Registration[]>();

	/** Whoever adds a listener twice has it called twice. The returned function takes it off. */
	on<Name extends keyof Events>(event: Name, listener: ListenerOf<Events, Name>): () => void {
		this.add(event, { listener, once: false });
		return () => this.off(event, listener);
	}

	once<Name extends keyof Events>(event: Name, listener: ListenerOf<Events, Name>): void {
		this.add(event, { listener, once: true });
	}

	/** Takes off one registration of the listener; without a listener all that the event has. */
	off<Name extends keyof Events>(event: Name, listener?: ListenerOf<Events, Name>): void {
		const registrations = this.registrations.get(event) ?? [];
		const first = registrations.findIndex(registration => registration.listener === listener);
		const rest = listener ? registrations.filter((_, index) => index !== first) : [];
		if (rest.length) this.registrations.set(event, rest);
		else this.registrations.delete(event);
	}

	/** A listener that fails keeps neither the others nor the raiser of the event from going on. */
	emit<Name extends keyof Events>(event: Name, ...args: Events[Name]): void {
		for (const { listener, once } of this.registrations.get(event) ?? []) {
			if (once) this.off(event, listener as ListenerOf<Events, Name>);
			try {
				const outcome = listener(...(args as never));
				if (outcome instanceof Promise) outcome.catch(log);
			} catch (error) {
				log(error);
			}
		}
	}

	private add(event: keyof Events, registration: Registration): void {
		this.registrations.set(event, [...(this.registrations.get(event) ?? []), registration]);
	}
}
