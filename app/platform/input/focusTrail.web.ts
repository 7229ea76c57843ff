/** Where the focus has been, for when what had it is gone. */

/** A menu may have many rows. */
const LONGEST_TRAIL = 100;

/** The latest place first. */
let places: readonly WeakRef<HTMLElement>[] = [];

document.addEventListener('focusin', ({ target }) => {
	if (!(target instanceof HTMLElement)) return;
	places = [new WeakRef(target), ...places.filter(place => place.deref() !== target)].slice(0, LONGEST_TRAIL);
});

/** Those that are still in the page, the latest first. */
export const placesOfFocus = (): HTMLElement[] =>
	places.flatMap(place => place.deref() ?? []).filter(element => element.isConnected);
