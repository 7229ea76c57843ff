/** Rows farther away than this, in heights of the list, are empty boxes. */
const DRAWN_AROUND = '500% 0px';
const ROWS_PER_FRAME = 8;

type SetHeight = (height: number | undefined) => void;

/**
 * Tells each row of a long list in the browser whether it is near to what is seen: no height when it is, else the height
 * that it leaves behind.
 */
export class NearRows {
	static readonly areKnown = typeof IntersectionObserver === 'function';

	private readonly rows = new Map<Element, SetHeight>();
	/** Near, and yet to be drawn. */
	private readonly waiting = new Set<Element>();
	private isDrawing = false;
	private observer?: IntersectionObserver;

	observe(root: Element | null): (() => void) | undefined {
		if (!root || !NearRows.areKnown) return undefined;
		const observer = new IntersectionObserver(changes => this.tell(root, changes), { root, rootMargin: DRAWN_AROUND });
		for (const row of this.rows.keys()) observer.observe(row);
		this.observer = observer;
		return () => observer.disconnect();
	}

	follow(row: Element | null, setHeight: SetHeight): (() => void) | undefined {
		if (!row) return undefined;
		this.rows.set(row, setHeight);
		this.observer?.observe(row);
		return () => {
			this.rows.delete(row);
			this.waiting.delete(row);
			this.observer?.unobserve(row);
		};
	}

	private tell(root: Element, changes: readonly IntersectionObserverEntry[]): void {
		// While another screen covers the list nothing is near, and nothing has a height.
		if (!root.clientHeight) return;
		for (const { target, isIntersecting, boundingClientRect } of changes) {
			if (isIntersecting) this.waiting.add(target);
			else if (!this.waiting.delete(target) && !target.contains(document.activeElement)) {
				this.rows.get(target)?.(boundingClientRect.height);
			}
		}
		this.drawSoon(root);
	}

	private drawSoon(root: Element): void {
		if (this.isDrawing || !this.waiting.size) return;
		this.isDrawing = true;
		requestAnimationFrame(() => {
			this.isDrawing = false;
			this.drawNearest(root);
			this.drawSoon(root);
		});
	}

	/** A few in each frame, so that scrolling stays smooth, and those in sight first. */
	private drawNearest(root: Element): void {
		const { top, height } = root.getBoundingClientRect();
		const rows = [...this.waiting].map(row => ({
			row,
			distance: Math.abs(row.getBoundingClientRect().top - top - height / 2)
		}));
		rows.sort((one, other) => one.distance - other.distance);
		for (const { row } of rows.slice(0, ROWS_PER_FRAME)) {
			this.waiting.delete(row);
			this.rows.get(row)?.(undefined);
		}
	}
}
