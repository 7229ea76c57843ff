/** What travels over the realtime connection. A received frame may lack any field. */
export interface Frame {
	readonly msg?: string;
	readonly id?: string;
	readonly collection?: string;
	readonly session?: string;
	readonly subs?: readonly string[];
	readonly fields?: {
		readonly eventName?: string;
		readonly args?: readonly unknown[];
		readonly [name: string]: unknown;
	};
	readonly result?: unknown;
	readonly error?: unknown;
	/** In an "error" frame: the request that the server could not read. */
	readonly offendingMessage?: { readonly id?: string } | null;
	readonly [name: string]: unknown;
}

export type RequestFrame =
	| { readonly msg: 'method'; readonly method: string; readonly params: readonly unknown[] }
	| { readonly msg: 'sub'; readonly id?: string; readonly name: string; readonly params: readonly unknown[] }
	| { readonly msg: 'unsub'; readonly id: string };

/** Throws when the text is no record. */
export function parseFrame(text: unknown): Frame {
	const frame: unknown = JSON.parse(String(text));
	if (typeof frame !== 'object' || frame === null || Array.isArray(frame)) throw new Error('not a record');
	return frame as Frame;
}

/** The frame for the log: what it is about, never what it carries, which may be a password, a code or a token. */
export const nameFrame = ({ msg, id, method, name, collection }: Readonly<Record<string, unknown>>): string =>
	JSON.stringify({ msg, id, method, name, collection });
