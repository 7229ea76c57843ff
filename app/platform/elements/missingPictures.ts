import { useEffect, useReducer } from 'react';

const missing = new Set<() => void>();

/**
 * Counts how often a picture has been asked for. Most that can't be loaded have only been asked for without a connection:
 * after `tryAgainLater` the next connection brings another attempt.
 */
export function useAttempts(): { readonly attempt: number; readonly tryAgainLater: () => void } {
	const [attempt, retry] = useReducer((count: number) => count + 1, 0);
	useEffect(() => () => void missing.delete(retry), []);
	return { attempt, tryAgainLater: () => void missing.add(retry) };
}

export function retryMissingPictures(): void {
	const waiting = [...missing];
	missing.clear();
	for (const retry of waiting) retry();
}
