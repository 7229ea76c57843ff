/** Milliseconds that formulas may take before the page has to be drawn again: a message may hold hundreds of them. */
const TURN = 30;

const waiting = new Set<() => void>();
let spent = 0;
let nextTurn: ReturnType<typeof setTimeout> | undefined;

/** Runs the job at once if this turn has time left, else in a later one. The returned function drops it. */
export function takeTurn(job: () => void): () => void {
	waiting.add(job);
	work();
	return () => waiting.delete(job);
}

function work(): void {
	for (const job of waiting) {
		if (spent >= TURN) break;
		waiting.delete(job);
		const start = performance.now();
		job();
		spent += performance.now() - start;
	}
	if (nextTurn) return;
	nextTurn = setTimeout(() => {
		nextTurn = undefined;
		spent = 0;
		if (waiting.size) work();
	});
}
