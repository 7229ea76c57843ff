import { type ListenerOf, TypedEmitter } from '@/lib/signals/TypedEmitter';

/** An emitter whose listeners are taken off by what adding them gives back. */
export class Emitter<Events extends Record<keyof Events, unknown[]>> extends TypedEmitter<Events> {
	override on<Name extends keyof Events>(event: Name, listener: ListenerOf<Events, Name>): () => void {
		super.on(event, listener);
		return () => this.off(event, listener);
	}
}
