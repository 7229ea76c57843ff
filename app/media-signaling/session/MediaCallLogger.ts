import { serializeError } from './serializeError';

/** Session descriptions and the servers' credentials must not be handed to it. */
export interface CallLogger {
	warn(...what: unknown[]): void;
	error(...what: unknown[]): void;
}

export class MediaCallLogger implements CallLogger {
	warn(...what: unknown[]): void {
		console.warn(`[Media Call Warning] ${textOf(what)}`);
	}

	error(...what: unknown[]): void {
		console.error(`[Media Call Error] ${textOf(what)}`);
	}
}

const textOf = (what: readonly unknown[]): string => what.map(one => serializeError(one) ?? String(one)).join(' ');
