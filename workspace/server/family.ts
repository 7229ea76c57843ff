/**
 * What a family of calls looks like. A new family is one file in `families/` that exports a `Family` and
 * one line in `families/all.ts`.
 */
import type { Person } from '../records/people';
import type { Records } from '../records/records';
import type { Session } from '../records/sessions';
import type { Connection } from './connection';
import type { Given } from './given';
import { notAllowed, notSignedIn } from './refusal';

export interface UploadedFile {
	field: string;
	name: string;
	type: string;
	content: Uint8Array;
}

/** One REST call, already authenticated when it carried a login. */
export interface RestCall {
	records: Records;
	person: Person | null;
	session: Session | null;
	/** The query of a GET, else the body. */
	given: Given;
	/** The parts of the path that the route names with a colon. */
	path: Readonly<Record<string, string>>;
	files: readonly UploadedFile[];
	/** The part of a file that the caller wants, as the header of that name says it. */
	range?: string;
	/** The second factor that came with the request. */
	factor: Factor | null;
}

/** One server method, called over the realtime connection or wrapped in a REST call. */
export interface MethodCall {
	records: Records;
	person: Person | null;
	session: Session | null;
	parameters: readonly unknown[];
	factor: Factor | null;
	/** None when the method came over REST. */
	connection: Connection | null;
}

export interface Factor {
	code: string;
	method?: string;
}

/** A finished reply that is not the usual JSON with `success`: a picture, a redirect, a bare number. */
export class RawReply {
	constructor(
		readonly type: string,
		readonly content: string | Uint8Array,
		readonly status = 200,
		readonly headers: Readonly<Record<string, string>> = {}
	) {}
}

/** Pictures may be kept for a while: a changed one gets another address. */
export const picture = (type: string, content: string | Uint8Array) =>
	new RawReply(type, content, 200, { 'Cache-Control': 'max-age=600' });

type Answer<T> = T | Promise<T>;
export type RestHandler = (call: RestCall) => Answer<Record<string, unknown> | RawReply>;
export type MethodHandler = (call: MethodCall) => Answer<unknown>;

export interface StreamRule {
	/** Whether this person (null before the login) may listen to this event of the stream. */
	allows(key: string, person: Person | null, records: Records): boolean;
	/** Runs after each accepted subscription, with the parameters behind the key. */
	subscribed?(connection: Connection, further: readonly unknown[], records: Records): void;
}

export interface Family {
	/** By "GET users.info" for the calls under /api/v1/, by "GET /avatar/:name" for any other path. */
	rest?: Readonly<Record<string, RestHandler>>;
	methods?: Readonly<Record<string, MethodHandler>>;
	streams?: Readonly<Record<string, StreamRule>>;
}

/** A call whose caller has signed in. */
export type SignedIn<Call> = Call & { person: Person; session: Session };

/** Wraps a handler that needs a login and, when permissions are named, the right to at least one of them. */
export function signedIn<Call extends RestCall | MethodCall, Result>(
	handler: (call: SignedIn<Call>) => Result,
	...permissions: string[]
): (call: Call) => Result {
	return call => {
		const { person, session, records } = call;
		if (!person || !session) throw notSignedIn();
		if (permissions.length && !permissions.some(id => records.permissions.holds(person.roles, id))) throw notAllowed();
		return handler({ ...call, person, session });
	};
}
