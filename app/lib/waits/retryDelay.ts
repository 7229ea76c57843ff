/** In milliseconds. */
interface Pauses {
	readonly first: number;
	readonly longest: number;
}

const USUAL: Pauses = { first: 500, longest: 30_000 };

/** How long to wait after a failure: briefly at first, then twice as long each time, so that no outage ends in a flood. */
export const retryDelay = (last = 0, { first, longest } = USUAL): number =>
	last ? Math.min(last * 2, longest) : first;
