import { useEffect, useRef } from 'react';

const DELAY = 200;

/**
 * Lets the last dot be seen before the screen reacts to an entry. What is entered meanwhile changes nothing: each entry
 * within the delay would be another free try. Nothing happens once the screen is gone.
 */
export function useReaction<Arguments extends unknown[]>(
	react: (...args: Arguments) => void
): (...args: Arguments) => void {
	const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
	const latest = useRef(react);
	useEffect(() => {
		latest.current = react;
	});
	useEffect(() => () => clearTimeout(timer.current), []);

	return (...args) => {
		if (timer.current) return;
		timer.current = setTimeout(() => {
			timer.current = undefined;
			latest.current(...args);
		}, DELAY);
	};
}
