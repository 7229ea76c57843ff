/**
 * What has the focus may go: a deleted message, a menu whose thread is left again, a call that the other side ends. Browsers
 * then begin at the page's top, and a screen reader says nothing. Whoever moves by keyboard goes on at the last place that is
 * still there.
 */
import { isKeyboardInUse } from './externalKeyboard.web';
import { focusQuietly } from './focusQuietly.web';
import { placesOfFocus } from './focusTrail.web';
import { isFocusFree, isStop } from './pageFocus.web';

/** In milliseconds. Until then a new screen, or what comes up again, takes the focus itself. */
const TIME_TO_SETTLE = 600;

/** A browser doesn't tell that what had the focus is gone, but that it is out of sight. Unit tests have no sight. */
const watcher =
	'IntersectionObserver' in window
		? new IntersectionObserver(changes => {
				const gone = changes.find(({ isIntersecting }) => !isIntersecting);
				if (gone) setTimeout(() => goOnFrom(gone.target), TIME_TO_SETTLE);
			})
		: undefined;

document.addEventListener('focusin', ({ target }) => {
	watcher?.disconnect();
	if (target instanceof HTMLElement) watcher?.observe(target);
});

function goOnFrom(lost: Element): void {
	// What is still there has been left on purpose.
	if (!isFocusFree() || !isKeyboardInUse() || (lost instanceof HTMLElement && isStop(lost))) return;
	const place = placesOfFocus().find(isStop);
	if (place) focusQuietly(place);
}
