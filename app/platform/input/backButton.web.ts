/**
 * The Escape key and the browser's back button ask one chain of handlers.
 *
 * A page hears of the back button only after the browser has gone back within the page's own history. So there
 * is always one more entry than the page needs: a press leaves it, the handlers are asked, and the page returns
 * to it or, if nobody wanted the press, lets the browser go back further.
 */
const handlers: (() => boolean)[] = [];

/** The latest handler is asked first; one that returns true has dealt with the press. */
export function onBackPress(handler: () => boolean): () => void {
	handlers.push(handler);
	return () => {
		const index = handlers.lastIndexOf(handler);
		if (index >= 0) handlers.splice(index, 1);
	};
}

function askHandlers(): boolean {
	return [...handlers].reverse().some(handler => handler());
}

// An overlay that closes itself on Escape stops the event before it gets here, and so does an alert.
let isEscapeFree = false;
let hasReachedPage = false;
let wasHandled = false;
let isPressingEscape = false;

/**
 * Props for a view that Escape closes also while somebody types in it. A text field keeps its keys from the page, so that
 * nobody loses a form by that key.
 */
export const closesWhileTyping: object = { dataSet: { closesWhileTyping: '' } };

/** Unless the field uses it. */
let escapeInSheet: KeyboardEvent | null = null;
window.addEventListener(
	'keydown',
	event => {
		const isInSheet = event.target instanceof Element && event.target.closest('[data-closes-while-typing]') !== null;
		escapeInSheet = event.key === 'Escape' && !event.isComposing && isInSheet ? event : null;
	},
	true
);

window.addEventListener('keydown', event => {
	isEscapeFree = event.key === 'Escape' && !event.isComposing && !event.defaultPrevented;
});

// Not at the window, but before the page's elements: the library of the drawer listens there by itself, and would close it
// together with whatever lies above.
document.documentElement.addEventListener(
	'keyup',
	event => {
		const isFree = isEscapeFree || escapeInSheet?.defaultPrevented === false;
		if (event.key !== 'Escape' || !isFree) return;
		event.stopPropagation();
		isEscapeFree = false;
		escapeInSheet = null;
		hasReachedPage = true;
		wasHandled = askHandlers();
	},
	true
);

/** The back button closes what Escape would close. */
function pressEscape(): boolean {
	isEscapeFree = true;
	hasReachedPage = false;
	isPressingEscape = true;
	document.documentElement.dispatchEvent(
		new KeyboardEvent('keyup', { key: 'Escape', bubbles: true, cancelable: true })
	);
	isPressingEscape = false;
	isEscapeFree = false;
	return !hasReachedPage || wasHandled;
}

// How many entries of the history lie between the current one and the one that the page was opened with.
let depth = readDepth() ?? 0;

function readDepth(): number | undefined {
	const state: unknown = window.history.state;
	if (typeof state !== 'object' || state === null || !('backDepth' in state)) return undefined;
	return typeof state.backDepth === 'number' ? state.backDepth : undefined;
}

// Browsers skip entries that a page adds before anybody has touched it.
function addEntry(): void {
	// An entry made on the way back would be all that the press then leaves.
	if (isPressingEscape || readDepth() || handlers.length === 0) return;
	window.history.replaceState({ ...window.history.state, backDepth: 0 }, '');
	window.history.pushState({ backDepth: 1 }, '');
	depth = 1;
}
window.addEventListener('pointerup', addEntry, true);
window.addEventListener('keyup', addEntry, true);

window.addEventListener('popstate', () => {
	const reached = readDepth();
	if (reached === undefined) {
		// Not a way back but a new entry, made by a change of the address behind the "#".
		depth += 1;
		window.history.replaceState({ ...window.history.state, backDepth: depth }, '');
		return;
	}
	const steps = depth - reached;
	if (steps > 0 && pressEscape()) {
		window.history.go(steps);
		return;
	}
	depth = reached;
	if (steps > 0) window.history.go(-reached - 1);
});
