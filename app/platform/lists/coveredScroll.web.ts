/**
 * A list that is covered by another screen while it still scrolls believes that it stands at its top. It then draws the rows there, and
 * would be blank when it comes back to its true place. So each list is told its place again whenever it gets a size.
 */
export function tellPlaceOfUncovered(): void {
	const known = new WeakSet<Element>();
	const sizes = new ResizeObserver(changes => {
		for (const { target } of changes) {
			if (target.clientHeight) target.dispatchEvent(new Event('scroll'));
		}
	});
	const remember = ({ target }: Event) => {
		if (!(target instanceof Element) || known.has(target)) return;
		known.add(target);
		sizes.observe(target);
	};
	document.addEventListener('scroll', remember, true);
}
