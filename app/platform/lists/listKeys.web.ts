/**
 * The keyboard in long lists that stand upside down in the browser. Such a list is one stop: Tab enters it at its last
 * row, the arrow keys lead from row to row, Tab goes on within a row and from there to what follows the list.
 */
import { isShown } from '../input/pageFocus.web';

const FOCUSABLE = 'a[href], button:not(:disabled), textarea, input, [tabindex="0"]:not([aria-disabled="true"])';

const ARROW_STEP = 40;

export function moveInList(event: KeyboardEvent, list: HTMLElement, exitId: string): void {
	const focused = document.activeElement;
	const distance = scrollDistance(event, list);
	if (distance && (focused === list || !event.key.startsWith('Arrow'))) {
		event.preventDefault();
		list.scrollBy({ top: -distance, behavior: 'instant' });
		return;
	}
	const row = focused?.closest('[data-row]');
	const target = row ? fromRow(event, row, focused) : event.key === 'Tab' && !event.shiftKey && lastStop(list);
	if (target === 'before') {
		// From here the browser itself finds what stands before the list.
		list.focus({ preventScroll: true });
		return;
	}
	const next = target === 'after' ? exitOf(exitId) : target;
	if (!next) return;
	event.preventDefault();
	next.focus();
}

/** A thread lies above its room, whose own exit is still there. */
const exitOf = (id: string): HTMLElement | null | undefined =>
	[...document.querySelectorAll(`#${CSS.escape(id)}`)].find(isShown)?.querySelector<HTMLElement>(FOCUSABLE);

/** How far a key scrolls down. By itself it would scroll the other way. */
function scrollDistance({ key }: KeyboardEvent, { clientHeight, scrollHeight }: HTMLElement): number | undefined {
	const distances: Record<string, number | undefined> = {
		ArrowUp: -ARROW_STEP,
		ArrowDown: ARROW_STEP,
		PageUp: -clientHeight,
		PageDown: clientHeight,
		Home: -scrollHeight,
		End: scrollHeight
	};
	return distances[key];
}

type Target = HTMLElement | 'before' | 'after' | undefined;

function fromRow({ key, shiftKey }: KeyboardEvent, row: Element, focused: Element | null): Target {
	if (key === 'ArrowUp') return neighbour(row, 'previousElementSibling');
	if (key === 'ArrowDown') return neighbour(row, 'nextElementSibling');
	if (key !== 'Tab') return undefined;
	const stops = stopsOf(row);
	if (shiftKey) return stops[0] === focused ? 'before' : undefined;
	return stops.at(-1) === focused ? 'after' : undefined;
}

/** System messages, for one, have nothing to press. */
function neighbour(row: Element, side: 'previousElementSibling' | 'nextElementSibling'): HTMLElement | undefined {
	for (let next = row[side]; next; next = next[side]) {
		const [stop] = stopsOf(next);
		if (stop) return stop;
	}
	return undefined;
}

function lastStop(list: Element): HTMLElement | undefined {
	const row = list.querySelector('[data-row]:last-child');
	return row ? (stopsOf(row)[0] ?? neighbour(row, 'previousElementSibling')) : undefined;
}

const stopsOf = (row: Element): HTMLElement[] => [...row.querySelectorAll<HTMLElement>(FOCUSABLE)];
