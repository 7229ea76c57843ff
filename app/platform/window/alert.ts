/**
 * Android shows one alert at a time: a further one would take its place, and one that is asked for while the app is out of
 * sight would never come up. Either way nobody would hear of an answer, so alerts wait for their turn here.
 */
import { TurboModuleRegistry } from 'react-native';
import { isUnseen } from '../input/firstMoment';
import type { AlertButton, AlertColors, AlertOptions } from './alertTypes';
import { getAppState, onAppStateChange } from './appState';

export type { AlertButton, AlertColors, AlertOptions } from './alertTypes';

/** React Native's own `Alert` keeps to itself that the system has refused one. */
interface Dialogs {
	showAlert(
		texts: Readonly<Record<string, string | boolean>>,
		onRefused: () => void,
		/** The buttons count from the last one, which is -1. */
		onEnd: (action: 'buttonClicked' | 'dismissed', button: number) => void
	): void;
}

const BUTTONS = ['buttonPositive', 'buttonNegative', 'buttonNeutral'];

const dialogs = () => TurboModuleRegistry.getEnforcing('DialogManagerAndroid') as unknown as Dialogs;

/** The system forgets an alert that it gets while the app leaves the front, which is heard of a little later. */
const LEAVING = 1000;

type ShowAlert = () => void;

const waiting: ShowAlert[] = [];
let shown: { readonly show: ShowAlert; readonly askedAt: number } | undefined;
let holds = 0;

onAppStateChange(state => {
	if (state === 'background' && shown && performance.now() - shown.askedAt < LEAVING) putOff();
	showNext();
});

/** Alerts appear one after another, in the order of the calls. */
export function alert(title: string, message = '', buttons?: AlertButton[], options?: AlertOptions): void {
	const show = () => {
		const choices: AlertButton[] = buttons?.length ? buttons : [{ text: 'OK' }];
		const names = BUTTONS.slice(0, choices.length).map((name, index) => [name, choices.at(-1 - index)?.text ?? '']);
		const texts = { title, message, cancelable: options?.cancelable ?? false, ...Object.fromEntries(names) };
		const own = { show, askedAt: performance.now() };
		shown = own;
		// Without a window the system refuses. The next one shows it.
		dialogs().showAlert(texts, putOff, (action, button) => {
			// It has been put off since, and another one has taken its place.
			if (shown !== own) return;
			// The system takes a moment to show it. An answer that is quicker was a press on what lies below.
			const isSeen = !isUnseen(own.askedAt);
			const isPressed = action === 'buttonClicked';
			if (isSeen && isPressed) close(choices.at(button)?.onPress);
			else if (isSeen && options?.cancelable) close(options.onDismiss);
			else {
				// The question is still open: nobody has read it yet, or the system has ended the window.
				putOff();
				showNext();
			}
		});
	};
	waiting.push(show);
	showNext();
}

/** Until the returned function is called, alerts wait. One that is open already lies below what opens after it. */
export function holdAlerts(): () => void {
	holds += 1;
	return () => {
		holds -= 1;
		showNext();
	};
}

function showNext(): void {
	if (shown || holds > 0 || getAppState() === 'background') return;
	waiting.shift()?.();
}

function putOff(): void {
	if (shown) waiting.unshift(shown.show);
	shown = undefined;
}

function close(then?: () => void): void {
	shown = undefined;
	try {
		then?.();
	} finally {
		showNext();
	}
}

/** The system colours its own alerts. */
export function setAlertColors(_colors: AlertColors): void {}
