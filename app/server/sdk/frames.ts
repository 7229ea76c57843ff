import * as v from 'valibot';
import { type Checked, checkOrThrow, texts } from '@/lib/schema';

const text = v.optional(v.string());

/** What travels over the realtime connection. A received frame may lack any field. */
const frame = v.looseObject({
	msg: text,
	id: text,
	collection: text,
	session: text,
	subs: v.optional(texts),
	fields: v.optional(v.looseObject({ eventName: text, args: v.optional(v.array(v.unknown())) })),
	/** In an "error" frame: the request that the server could not read. */
	offendingMessage: v.optional(v.looseObject({ id: text }))
});

export interface Frame extends Checked<typeof frame> {}

export type RequestFrame =
	| { readonly msg: 'method'; readonly method: string; readonly params: readonly unknown[] }
	| { readonly msg: 'sub'; readonly id?: string; readonly name: string; readonly params: readonly unknown[] }
	| { readonly msg: 'unsub'; readonly id: string };

/** Throws when the text is no record. */
export const parseFrame = (received: unknown): Frame =>
	checkOrThrow(frame, JSON.parse(String(received)), 'Realtime connection');

/** The frame for the log: what it is about, never what it carries, which may be a password, a code or a token. */
export const nameFrame = ({ msg, id, method, name, collection }: Readonly<Record<string, unknown>>): string =>
	JSON.stringify({ msg, id, method, name, collection });
