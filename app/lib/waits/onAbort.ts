/** Runs the callback once the signal is aborted, at once when it already is. Without a signal it never runs. */
export function onAbort(signal: AbortSignal | null | undefined, callback: () => void): void {
	if (signal?.aborted) callback();
	else signal?.addEventListener('abort', () => callback(), { once: true });
}
