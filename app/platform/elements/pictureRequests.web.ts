/** Each with the address of its picture. */
const underway = new Map<AbortController, string>();

/** Asks for a picture, and begins anew whenever its connection has turned out to be dead. */
export async function untilItComes<Result>(
	address: string,
	ask: (signal: AbortSignal) => Promise<Result>
): Promise<Result> {
	for (;;) {
		const request = new AbortController();
		underway.set(request, address);
		try {
			return await ask(request.signal);
		} catch (error) {
			if (!request.signal.aborted) throw error;
		} finally {
			underway.delete(request);
		}
	}
}

/**
 * For when connections to this server may be dead. A request waits there without an end, and a few of them hold all the
 * connections that a browser opens to one server: no message and no login would get through any more.
 */
export function askAnewForPictures(server: string): void {
	for (const [request, address] of underway) if (address.startsWith(server)) request.abort();
}
