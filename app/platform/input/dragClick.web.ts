function ignore(event: Event): void {
	event.preventDefault();
	event.stopImmediatePropagation();
}

/** A page also counts a drag that ends where it began as a click. To be called while the drag is under way. */
export function ignoreClickOfDrag(): void {
	const drag = new AbortController();
	const { signal } = drag;
	// The click comes right after the release.
	const end = () => setTimeout(() => drag.abort());
	window.addEventListener('click', ignore, { capture: true, signal });
	window.addEventListener('pointerup', end, { capture: true, signal });
	window.addEventListener('pointercancel', end, { capture: true, signal });
}

let isPressing = false;
function follow({ type }: PointerEvent): void {
	isPressing = type === 'pointerdown';
}
for (const type of ['pointerdown', 'pointerup', 'pointercancel'] as const) window.addEventListener(type, follow, true);

/** After a touch a browser needs a moment to tell that it was a click. */
const CLICK_FOLLOWS_WITHIN = 500;
const NEXT_ACT = ['pointerdown', 'keydown'] as const;

/**
 * A page finds out what a press has hit only at its end. To be called when something comes up under a finger or a mouse
 * button that may still be down, as after a long press: that press isn't meant for it.
 */
export function ignoreClickOfPress(): void {
	if (!isPressing) return;
	const end = () => {
		window.removeEventListener('click', ignore, true);
		for (const type of NEXT_ACT) window.removeEventListener(type, end, true);
	};
	window.addEventListener('click', ignore, true);
	for (const type of NEXT_ACT) window.addEventListener(type, end, true);
	window.addEventListener('pointerup', () => setTimeout(end, CLICK_FOLLOWS_WITHIN), { capture: true, once: true });
}
