/**
 * A list that a screen covers while it still scrolls says that it stands at its top. It would then draw the rows there,
 * and be blank when it comes back to its true place. So it keeps silent until it is back.
 */
export function holdScrollOfCovered(): void {
	const uncovered = new ResizeObserver(changes => {
		for (const { target } of changes) {
			if (!target.clientHeight) continue;
			uncovered.unobserve(target);
			target.dispatchEvent(new Event('scroll'));
		}
	});
	const hold = (event: Event) => {
		if (!(event.target instanceof Element) || event.target.clientHeight) return;
		event.stopImmediatePropagation();
		uncovered.observe(event.target);
	};
	document.addEventListener('scroll', hold, true);
}
