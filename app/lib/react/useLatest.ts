import { useState } from 'react';

/** Answers may overtake each other. Each start gives a way to ask whether it is still the latest one. */
export function useLatest(): () => () => boolean {
	const [start] = useState(() => {
		let starts = 0;
		return () => {
			starts += 1;
			const own = starts;
			return () => own === starts;
		};
	});
	return start;
}
