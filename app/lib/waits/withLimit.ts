/** The promise's value, or nothing when it takes longer. */
export function withLimit<T>(promise: Promise<T>, milliseconds: number): Promise<T | undefined> {
	return new Promise((resolve, reject) => {
		const timer = setTimeout(resolve, milliseconds, undefined);
		promise.then(resolve, reject).finally(() => clearTimeout(timer));
	});
}

export class TooLateError extends Error {
	override readonly message = 'It took too long';
}

/** Calls the work off after this time, and rejects then even if it doesn't heed that. */
export async function inTime<T>(milliseconds: number, work: (signal: AbortSignal) => Promise<T>): Promise<T> {
	const calling = new AbortController();
	let timer: ReturnType<typeof setTimeout> | undefined;
	const late = new Promise<never>((_, reject) => {
		timer = setTimeout(() => {
			reject(new TooLateError());
			calling.abort();
		}, milliseconds);
	});
	try {
		return await Promise.race([work(calling.signal), late]);
	} finally {
		clearTimeout(timer);
	}
}
