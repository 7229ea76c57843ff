import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';

/** Unit tests have no pictures to wait for. */
const hasPictures = typeof IntersectionObserver === 'function';

/**
 * False until the page has shown its first picture with the component, or with what the component waits for. What isn't
 * looked at first can come with the next picture, a few milliseconds later, so that a new screen shows the sooner.
 */
export function useAfterPicture(isDrawn = true): boolean {
	const [isAfter, setAfter] = useState(!hasPictures);
	useEffect(() => {
		if (isAfter || !isDrawn) return;
		// The next frame shows the first picture, and the one after it all the rest.
		let frame = requestAnimationFrame(() => {
			frame = requestAnimationFrame(() => flushSync(() => setAfter(true)));
		});
		return () => cancelAnimationFrame(frame);
	}, [isAfter, isDrawn]);
	return isAfter;
}
