/** A page also counts a drag that ends where it began as a click. To be called while the drag is under way. */
export function ignoreClickOfDrag(): void {
	const drag = new AbortController();
	const { signal } = drag;
	const ignore = (event: Event) => {
		event.preventDefault();
		event.stopImmediatePropagation();
	};
	// The click comes right after the release.
	const end = () => setTimeout(() => drag.abort());
	window.addEventListener('click', ignore, { capture: true, signal });
	window.addEventListener('pointerup', end, { capture: true, signal });
	window.addEventListener('pointercancel', end, { capture: true, signal });
}
