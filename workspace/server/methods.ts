/** Server methods: called over the realtime connection or, wrapped in a message, over REST. */
import { toEjson } from './ejson';
import type { Factor, Family, MethodCall, MethodHandler, RestCall, RestHandler } from './family';
import { isRecord, text } from './given';
import { invalidParameter, Refusal } from './refusal';

type Methods = Readonly<Record<string, MethodHandler>>;

export async function runMethod(methods: Methods, name: string, call: Omit<MethodCall, 'factor'>, factor?: Factor) {
	// Only the table's own entries count; a plain lookup of "toString" would find the function
	// that every object inherits.
	const method = Object.hasOwn(methods, name) ? methods[name] : undefined;
	if (!method) throw new Refusal('404', `Method '${name}' not found`, 404);
	const own = takeFactor(call.parameters);
	// A factor among the parameters goes before the one handed in, which over REST comes from the
	// headers. The method gets its parameters without the factor, so it need not know of the extra
	// one.
	return method({ ...call, parameters: own.parameters, factor: own.factor ?? factor ?? null });
}

/** The error as both transports carry it. */
export function methodError(error: unknown): Record<string, unknown> {
	if (!(error instanceof Refusal)) return { error: 500, reason: 'Internal server error', message: String(error) };
	const { code, message, details } = error;
	return { error: code, errorType: 'Meteor.Error', reason: message, message: `${message} [${code}]`, details };
}

/** Serves "method.call/…" for people who have signed in and "method.callAnon/…" for everybody. */
export function methodsOverRest(methods: Methods, report: (line: string) => void): Family {
	const handler: RestHandler = async call => {
		// Read outside the try: a malformed frame is refused as a REST call, while an error of the
		// method itself travels inside the message, in a reply that still has status 200 and
		// success true.
		const frame = readFrame(call);
		const answer = { msg: 'result', id: frame.id };
		try {
			if (!Object.hasOwn(methods, frame.method)) report(`Unknown method: ${frame.method}`);
			// The spread of the frame puts its parameters beside the caller's records and login.
			// Without a connection, a method can tell that it came over REST.
			const result = await runMethod(
				methods,
				frame.method,
				{ ...call, ...frame, connection: null },
				call.factor ?? undefined
			);
			// The message is JSON text within the JSON reply, so dates need the realtime form here
			// although the call came over REST.
			return { message: JSON.stringify(toEjson({ ...answer, result })) };
		} catch (error) {
			return { message: JSON.stringify({ ...answer, error: methodError(error) }) };
		}
	};
	return {
		rest: {
			'POST method.call/:method': call => {
				// Checked before the frame is read, so the refusal is a plain 401. Under callAnon
				// the person may be null and each method has to decide for itself.
				if (!call.person) throw new Refusal('not-logged-in', 'You must be logged in to do this.', 401);
				return handler(call);
			},
			'POST method.callAnon/:method': handler
		}
	};
}

function readFrame({ given, path }: RestCall): { id: string; method: string; parameters: unknown[] } {
	const frame: unknown = JSON.parse(text(given, 'message'));
	if (!isRecord(frame) || frame.msg !== 'method' || !Array.isArray(frame.params)) {
		throw invalidParameter('message must hold a method call');
	}
	// The strict comparison also turns down a method that isn't text, since the part of the path
	// always is.
	if (frame.method !== path.method) throw invalidParameter('The method of the path and of the message differ');
	return { id: String(frame.id), method: String(frame.method), parameters: frame.params };
}

/** A repeated call brings the second factor as one parameter more, the last. */
function takeFactor(parameters: readonly unknown[]): { parameters: readonly unknown[]; factor?: Factor } {
	// Parameters ['a', { twoFactorCode: '123' }] become ['a'] and a factor with code '123'. An
	// empty list has no last item and passes unchanged, as does a last record without a textual
	// code. The slice copies, so the caller's list stays whole.
	const last = parameters.at(-1);
	if (!isRecord(last) || typeof last.twoFactorCode !== 'string') return { parameters };
	const method = typeof last.twoFactorMethod === 'string' ? last.twoFactorMethod : undefined;
	return { parameters: parameters.slice(0, -1), factor: { code: last.twoFactorCode, method } };
}
