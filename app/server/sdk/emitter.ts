import { TypedEmitter } from '@/lib/signals/TypedEmitter';
import type { Logger } from './logger';

export type Listener = (...args: never[]) => unknown;

/**
 * What the parts of the client tell of. Most events bear names that the workspace gives, so the raiser and the listeners of
 * an event agree on its arguments.
 */
export class Emitter extends TypedEmitter<Record<string, never[]>> {
	constructor(readonly logger: Logger) {
		super();
	}

	override emit(event: string, ...args: unknown[]): void {
		super.emit(event, ...(args as never[]));
	}
}
