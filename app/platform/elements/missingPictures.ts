const missing = new Set<() => void>();

/** For a picture that couldn't be loaded: most have only been asked for without a connection. */
export const tryAgainLater = (retry: () => void): void => void missing.add(retry);

export function retryMissingPictures(): void {
	const waiting = [...missing];
	missing.clear();
	for (const retry of waiting) retry();
}
