/**
 * What has the focus may go: a deleted message, a menu whose thread is left again, a call that the other side ends. Browsers
 * then begin at the page's top, and a screen reader says nothing. Whoever moves by keyboard goes on at the last place that is
 * still there.
 */
import { isKeyboardInUse } from './externalKeyboard.web';
import { focusQuietly } from './focusQuietly.web';
import { isFocusFree, isStop } from './pageFocus.web';

/** In milliseconds. Until then a new screen, or what comes up again, takes the focus itself. */
const TIME_TO_SETTLE = 600;
/** A menu may have many rows. */
const LONGEST_TRAIL = 100;

/** Where the focus has been, the latest place first. */
let trail: readonly WeakRef<HTMLElement>[] = [];

/** A browser doesn't tell that what had the focus is gone, but that it is out of sight. Unit tests have no sight. */
const watcher =
	'IntersectionObserver' in window
		? new IntersectionObserver(changes => {
				if (changes.some(({ isIntersecting }) => !isIntersecting)) setTimeout(goBack, TIME_TO_SETTLE);
			})
		: undefined;

document.addEventListener('focusin', ({ target }) => {
	if (!(target instanceof HTMLElement)) return;
	trail = [new WeakRef(target), ...trail.filter(place => place.deref() !== target)].slice(0, LONGEST_TRAIL);
	watcher?.disconnect();
	watcher?.observe(target);
});

function goBack(): void {
	const [last, ...earlier] = trail.map(place => place.deref());
	// What is still there has been left on purpose.
	if (!isFocusFree() || !isKeyboardInUse() || (last && isStop(last))) return;
	const place = earlier.find(element => element && isStop(element));
	if (place) focusQuietly(place);
}
