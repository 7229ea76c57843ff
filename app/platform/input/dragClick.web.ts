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

let isPressing = false;
for (const [type, value] of [
	['pointerdown', true],
	['pointerup', false],
	['pointercancel', false]
] as const)
	window.addEventListener(
		type,
		() => {
			isPressing = value;
		},
		true
	);

/** After a touch a browser needs a moment to tell that it was a click. */
const CLICK_FOLLOWS_WITHIN = 500;

/**
 * A page finds out what a press has hit only at its end. To be called when something comes up under a finger or a mouse
 * button that may still be down, as after a long press: that press isn't meant for it.
 */
export function ignoreClickOfPress(): void {
	if (!isPressing) return;
	const press = new AbortController();
	const options = { capture: true, signal: press.signal };
	const ignore = (event: Event) => {
		event.preventDefault();
		event.stopImmediatePropagation();
	};
	const end = () => press.abort();
	window.addEventListener('click', ignore, options);
	window.addEventListener('pointerdown', end, options);
	window.addEventListener('keydown', end, options);
	window.addEventListener('pointerup', () => setTimeout(end, CLICK_FOLLOWS_WITHIN), options);
}
