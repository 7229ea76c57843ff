import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';

/**
 * For what can't wait until somebody has closed a dialog: the browser lets nobody press what lies beside an open one. So it
 * moves into the dialog in front, which stays usable, and out again. What hides the whole app, as the screen lock does, hides
 * this too.
 */
export function OverDialogs({ children }: { children: ReactNode }): ReactNode {
	const home = useRef<HTMLDivElement>(null);
	const [place] = useState(createPlace);

	useLayoutEffect(() => {
		const settle = () => {
			const isHidden = document.querySelector('.hides-rest[open]') !== null;
			const dialog = isHidden ? undefined : [...document.querySelectorAll('dialog[open]')].at(-1);
			const around = dialog ?? home.current;
			if (place.parentElement === around) return;
			place.style.cssText = dialog ? 'position: fixed; inset: 0 0 auto; z-index: 2' : 'display: contents';
			around?.append(place);
		};
		settle();
		const observer = new MutationObserver(settle);
		observer.observe(document.body, { subtree: true, childList: true, attributeFilter: ['open'] });
		return () => {
			observer.disconnect();
			place.remove();
		};
	}, [place]);

	return (
		<>
			<div ref={home} style={{ display: 'contents' }} />
			{createPortal(children, place)}
		</>
	);
}

function createPlace(): HTMLElement {
	const place = document.createElement('div');
	// Neither the dialog nor what it belongs to is meant by a press here.
	place.addEventListener('click', event => event.stopPropagation());
	return place;
}
