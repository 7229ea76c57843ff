/**
 * Lets so many pieces of work run at a time. Of those that wait the latest comes first, unless told otherwise: in a list it
 * is for what the user is looking at, not for what they have scrolled past.
 */
export function fewAtATime(most: number, next: 'latest' | 'oldest' = 'latest') {
	let running = 0;
	const waiting: (() => void)[] = [];
	return async <Result>(work: () => Promise<Result>): Promise<Result> => {
		if (running < most) running += 1;
		else await new Promise<void>(resolve => waiting.push(resolve));
		try {
			return await work();
		} finally {
			const begin = next === 'latest' ? waiting.pop() : waiting.shift();
			if (begin) begin();
			else running -= 1;
		}
	};
}
