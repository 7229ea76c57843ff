import { useEffect, useLayoutEffect, useMemo, useRef } from 'react';

export interface Debounced<Args extends unknown[]> {
	(...args: Args): void;
	/** Drops a run that is still to come. */
	stop(): void;
}

interface Edges {
	/** Run at once when no wait is under way. */
	leading?: boolean;
	/** Run after the last call of a burst. */
	trailing?: boolean;
}

/**
 * Runs `run` once, `wait` milliseconds after the last call of a burst. With `immediate` it runs at the
 * first call instead, and further calls within `wait` milliseconds of that one do nothing.
 */
export function debounce<Args extends unknown[]>(
	run: (...args: Args) => unknown,
	wait: number,
	immediate = false
): Debounced<Args> {
	return debounceEdges(run, wait, { leading: immediate, trailing: !immediate });
}

/** The same for a component: it always runs the function of the latest render, and nothing after the last one. */
export function useDebounce<Args extends unknown[]>(
	run: (...args: Args) => unknown,
	wait: number,
	{ leading = false, trailing = true }: Edges = {}
): Debounced<Args> {
	const latest = useRef(run);
	useLayoutEffect(() => {
		latest.current = run;
	});
	const debounced = useMemo(
		() => debounceEdges((...args: Args) => latest.current(...args), wait, { leading, trailing }),
		[wait, leading, trailing]
	);
	useEffect(() => debounced.stop, [debounced]);
	return debounced;
}

function debounceEdges<Args extends unknown[]>(
	run: (...args: Args) => unknown,
	wait: number,
	{ leading, trailing }: Edges
): Debounced<Args> {
	let timer: ReturnType<typeof setTimeout> | undefined;
	let waiting: Args | undefined;

	const finish = () => {
		const args = waiting;
		timer = undefined;
		waiting = undefined;
		if (args) run(...args);
	};
	const debounced = (...args: Args) => {
		const isFirst = timer === undefined;
		if (trailing && !(leading && isFirst)) waiting = args;
		if (isFirst || trailing) {
			clearTimeout(timer);
			timer = setTimeout(finish, wait);
		}
		if (leading && isFirst) run(...args);
	};
	const stop = () => {
		clearTimeout(timer);
		timer = undefined;
		waiting = undefined;
	};
	return Object.assign(debounced, { stop });
}
