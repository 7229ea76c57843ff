/**
 * What a failed call left behind: an error, or the status and the answer of a server. A server may put anything into
 * these fields, or nothing.
 */
export interface CallFailure {
	readonly status?: unknown;
	readonly data?: {
		readonly error?: unknown;
		readonly errorType?: unknown;
		readonly details?: unknown;
		readonly message?: unknown;
	} | null;
	readonly error?: unknown;
	readonly details?: unknown;
	readonly reason?: unknown;
	readonly message?: unknown;
}

/** Anything can be thrown; a user who cancels a prompt leaves nothing at all. */
export function toCallFailure(thrown: unknown): CallFailure {
	if (typeof thrown === 'object' && thrown !== null) return thrown;
	return typeof thrown === 'string' ? { message: thrown } : {};
}

/**
 * The code of a refusal. REST answers have it one level down. A method's error has an `errorType`, too, which only names
 * the class of the error.
 */
export function codeOf(failure: unknown): unknown {
	const { data, error } = toCallFailure(failure);
	return data ? (data.errorType ?? data.error) : error;
}

/** Whether what was asked about isn't there, or not for this user. */
export const isNotFound = (failure: unknown): boolean =>
	[400, 403, 404].includes(Number(toCallFailure(failure).status));

/** Whether asking again would change nothing. A server may also have had too much to do, or given up waiting. */
export function isRefusal(failure: unknown): boolean {
	const { status, data } = toCallFailure(failure);
	if (status === undefined) return !!data;
	const code = Number(status);
	return code >= 400 && code < 500 && code !== 408 && code !== 429;
}
