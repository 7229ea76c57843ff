import { watchAnswer } from '@/platform/watchAnswer';
import { AnswerLimit, Silence } from './answerLimit';
import type { HeaderFields } from './settings';
import { untilHeard } from './silentServers';

export interface Question extends Omit<RequestInit, 'headers'> {
	readonly headers?: HeaderFields;
	/** How long the server may say nothing before the request is given up. */
	readonly silence?: number;
	/** Each of them ends the request, as `signal` does. */
	readonly signals?: readonly (AbortSignal | undefined)[];
}

/** Passwords and tokens reach no host but the one that they are for: a redirect would take them along. */
export const WITH_LOGIN = { redirect: 'manual' } as const;

/** A browser doesn't say where a redirect leads. */
const isRedirect = ({ type, status }: Response): boolean =>
	type === 'opaqueredirect' || (status > 300 && status < 304) || status === 307 || status === 308;

/** How much longer than a silence an answer may take that is only heard of when all of it is there. */
const WHOLE_ANSWER = 5;

/** Sends a request, and resolves with what is read of its answer. No request may hang for ever, so all of them go this way. */
export async function ask<Answer>(
	address: string,
	{ silence = Silence.USUAL, signals = [], signal, ...options }: Question,
	read: (response: Response) => Answer | Promise<Answer>
): Promise<Answer> {
	const limit = new AnswerLimit(silence, signal ?? undefined, ...signals);
	// Nobody hears how an upload gets on.
	if (options.body instanceof FormData) limit.lift();
	try {
		const hearing = untilHeard(address, limit.signal);
		if (hearing) await hearing;
		let response = await fetch(address, { ...options, signal: limit.signal });
		// Most often it only leads to the same host's encrypted address.
		const encrypted = address.replace(/^http:/i, 'https:');
		if (isRedirect(response) && encrypted !== address) {
			response = await fetch(encrypted, { ...options, signal: limit.signal });
		}
		if (isRedirect(response)) throw new TypeError('The server leads elsewhere');
		if (watchAnswer) watchAnswer(response, () => limit.heard());
		else limit.stretch(WHOLE_ANSWER);
		return await read(response);
	} catch (error) {
		// Platforms word this differently.
		throw limit.signal.aborted ? limit.signal.reason : error;
	} finally {
		limit.end();
	}
}
