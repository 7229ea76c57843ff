import { type ListenerOf, TypedEmitter } from './TypedEmitter';

/**
 * Requests and signals between parts of the app that hold no reference to each other: show a toast, ask for a code, a room
 * was removed. Each is declared where its feature is:
 *
 *     declare module '@/lib/signals/EventEmitter' {
 *         interface AppEvents { ROOM_REMOVED: [{ readonly rid: string }] }
 *     }
 */
export interface AppEvents {
	/** The user is signed in, and a room that was opened before that can load. */
	connected: [];
}

class EventEmitter extends TypedEmitter<AppEvents> {
	/** Gives back the listener itself, which is what `removeListener` takes. */
	addEventListener<Name extends keyof AppEvents, Listener extends ListenerOf<AppEvents, Name>>(
		event: Name,
		listener: Listener
	): Listener {
		this.on(event, listener);
		return listener;
	}

	removeListener<Name extends keyof AppEvents>(event: Name, listener: ListenerOf<AppEvents, Name>): void {
		this.off(event, listener);
	}
}

export default new EventEmitter();
