/**
 * Alerts for a page. `window.alert` would stop the whole page and knows no buttons, so this is a dialog of our
 * own. A modal `<dialog>` lies in the browser's top layer, above every other overlay, and keeps the focus.
 */

import { isExternalKeyboardConnected } from '../input/externalKeyboard';
import { beginFirstMoment, isUnseen } from '../input/firstMoment';
import { isWriting } from '../input/moveFocus';
import { alertStyle } from './alertStyle.web';
import type { AlertButton, AlertColors, AlertOptions } from './alertTypes';
import { takeEscape } from './dialogEscape.web';
import { readingSide } from './readingSide';

export type { AlertButton, AlertColors, AlertOptions } from './alertTypes';

type ShowAlert = () => void;

const waiting: ShowAlert[] = [];
let isShowing = false;
let count = 0;

/** How many screens want to be in front of every alert. */
let holds = 0;
let shown: HTMLDialogElement | null = null;

/** Keys that follow each other this closely belong to one text. */
const PAUSE_IN_TYPING = 700;
let typedAt = Number.NEGATIVE_INFINITY;

/** A form's field whose text was sent with the Enter key: what comes now is the answer, not an interruption. */
let sentField: EventTarget | null = null;

const isField = (element: unknown): boolean => element instanceof Element && element.matches('input, textarea');

/**
 * Somebody who is typing while an alert comes up means the field, and would press the alert's button unread, also after a
 * pause for thought.
 */
function keepTextFromButtons(event: KeyboardEvent): void {
	const { key, target, timeStamp } = event;
	const isShown = shown?.open ?? false;
	const goesOn = isShown && key !== 'Escape' && timeStamp - typedAt < PAUSE_IN_TYPING;
	if (goesOn) event.preventDefault();
	if (isField(target) || goesOn) typedAt = timeStamp;
	if (event.type === 'keyup') return;
	sentField = key === 'Enter' && target instanceof HTMLInputElement ? target : null;
	// No letter is meant for a button: whoever types one hasn't seen yet what has the focus.
	const isLetter = key.length === 1 && key !== ' ' && !event.ctrlKey && !event.metaKey && !event.altKey;
	if (isShown && isLetter) shown?.focus();
}
window.addEventListener('keydown', keepTextFromButtons, true);
window.addEventListener('keyup', keepTextFromButtons, true);

/** Alerts appear one after another, in the order of the calls. */
export function alert(title: string, message?: string, buttons?: AlertButton[], options?: AlertOptions): void {
	waiting.push(() => show(title, message ?? '', buttons?.length ? buttons : [{ text: 'OK' }], options ?? {}));
	showNext();
}

/** Until the returned function is called, alerts wait, and the one that is open is out of sight. */
export function holdAlerts(): () => void {
	holds += 1;
	shown?.close();
	return () => {
		holds -= 1;
		if (holds > 0) return;
		if (shown) showAgain(shown);
		else showNext();
	};
}

function showAgain(dialog: HTMLDialogElement): void {
	if (holds > 0 || !dialog.isConnected || dialog.open) return;
	dialog.showModal();
	dialog.focus();
}

export function setAlertColors(colors: AlertColors): void {
	for (const [name, color] of Object.entries(colors))
		document.documentElement.style.setProperty(`--alert-${name}`, color);
}

function showNext(): void {
	if (isShowing || holds > 0) return;
	const showAlert = waiting.shift();
	isShowing = showAlert !== undefined;
	showAlert?.();
}

function show(title: string, message: string, buttons: AlertButton[], options: AlertOptions): void {
	const dialog = createDialog(title, message);
	const cameUpAt = performance.now();
	const isSecondPress = beginFirstMoment();
	// Keys and screen readers press nowhere.
	const isTooEarly = (event: MouseEvent) => isSecondPress(event) || (event.pageX > 0 && isUnseen(cameUpAt));
	const row = createElement('div', 'system-alert-buttons');
	for (const { text, style = 'default', onPress } of buttons) {
		const button = createElement('button', `system-alert-${style}`, text);
		button.type = 'button';
		button.addEventListener('click', event => {
			if (!isTooEarly(event)) close(onPress);
		});
		row.append(button);
	}
	dialog.append(row);

	const focusedBefore = focusToReturnTo();
	const isInterruption = isWriting() && focusedBefore !== sentField;
	document.body.append(dialog);
	shown = dialog;
	dialog.showModal();
	// No key presses a button that the user hasn't gone to with the Tab key.
	if (isInterruption) dialog.focus();
	else row.querySelector('button')?.focus();

	function close(then?: () => void): void {
		leaveEscape();
		// Closed first, it would give the focus back itself, to a field in which Ctrl+A then selects nothing.
		dialog.remove();
		shown = null;
		if (focusedBefore instanceof HTMLElement) focusedBefore.focus({ preventScroll: true });
		isShowing = false;
		try {
			then?.();
		} finally {
			showNext();
		}
	}

	function dismiss(): void {
		if (options.cancelable) close(options.onDismiss);
	}

	const leaveEscape = takeEscape(dialog, dismiss);
	dialog.addEventListener('click', event => {
		// The dialog's box is filled by its parts, so only a click on the backdrop has the dialog as its target.
		if (event.target === dialog && !isTooEarly(event)) dismiss();
	});
	dialog.addEventListener('cancel', event => {
		event.preventDefault();
		dismiss();
	});
	// A browser may close a dialog against our will when its user insists.
	dialog.addEventListener('close', () => showAgain(dialog));
}

/** A field lets go of the focus once it is sent. Whoever reads what was wrong with it wants to write there again. */
function focusToReturnTo(): EventTarget | null {
	const { activeElement } = document;
	// Elsewhere the on-screen keyboard would come up again.
	return activeElement === document.body && isExternalKeyboardConnected() ? sentField : activeElement;
}

function createDialog(title: string, message: string): HTMLDialogElement {
	if (count === 0) document.head.append(createElement('style', '', alertStyle));
	const id = `system-alert-${++count}`;
	const dialog = createElement('dialog', 'system-alert');
	dialog.setAttribute('role', 'alertdialog');
	dialog.setAttribute('aria-modal', 'true');
	dialog.tabIndex = -1;

	const text = createElement('div', 'system-alert-text');
	text.style.textAlign = readingSide;
	if (title) {
		const heading = createElement('h2', '', title);
		heading.id = `${id}-title`;
		dialog.setAttribute('aria-labelledby', heading.id);
		text.append(heading);
	}
	if (message) {
		const paragraph = createElement('p', '', message);
		paragraph.id = `${id}-message`;
		dialog.setAttribute(title ? 'aria-describedby' : 'aria-labelledby', paragraph.id);
		text.append(paragraph);
	}
	dialog.append(text);
	return dialog;
}

function createElement<Tag extends keyof HTMLElementTagNameMap>(
	tag: Tag,
	className: string,
	text = ''
): HTMLElementTagNameMap[Tag] {
	const element = document.createElement(tag);
	if (className) element.className = className;
	element.textContent = text;
	// A mirrored page may say it in English, which would get its full stop in front.
	if (text) element.dir = 'auto';
	return element;
}
