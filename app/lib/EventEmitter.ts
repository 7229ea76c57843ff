/**
 * Requests and signals between parts of the app that hold no reference to each other: show a toast, ask
 * for a code, a room was removed. Names are free text, since an open app modal listens under its own id.
 */
import log from './log';

/** Each event's raiser and listeners agree on its arguments; the emitter passes them on unread. */
type Listener = (...args: never[]) => unknown;

class EventEmitter {
	private readonly listeners = new Map<string, Listener[]>();

	/** Gives back the listener itself, which is what `removeListener` takes. */
	addEventListener<L extends Listener>(event: string, listener: L): L {
		this.listeners.set(event, [...(this.listeners.get(event) ?? []), listener]);
		return listener;
	}

	removeListener(event: string, listener: Listener): void {
		const listeners = this.listeners.get(event) ?? [];
		const first = listeners.indexOf(listener);
		const rest = listeners.filter((_, index) => index !== first);
		if (rest.length) this.listeners.set(event, rest);
		else this.listeners.delete(event);
	}

	emit(event: string, ...args: unknown[]): void {
		for (const listener of this.listeners.get(event) ?? []) {
			try {
				listener(...(args as never[]));
			} catch (error) {
				log(error);
			}
		}
	}
}

export default new EventEmitter();
