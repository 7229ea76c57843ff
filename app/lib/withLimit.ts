/** The promise's value, or nothing when it takes longer. */
export function withLimit<T>(promise: Promise<T>, milliseconds: number): Promise<T | undefined> {
	return new Promise((resolve, reject) => {
		const timer = setTimeout(resolve, milliseconds, undefined);
		promise.then(resolve, reject).finally(() => clearTimeout(timer));
	});
}
