/**
 * Android shows one alert at a time: a further one would take its place, and one that is asked for while the app is out of
 * sight would never come up. Either way nobody would hear of an answer, so alerts wait for their turn here.
 */
import { Alert } from 'react-native';
import type { AlertButton, AlertColors, AlertOptions } from './alertTypes';
import { getAppState, onAppStateChange } from './appState';

export type { AlertButton, AlertColors, AlertOptions } from './alertTypes';

type ShowAlert = () => void;

const waiting: ShowAlert[] = [];
let isShowing = false;
let holds = 0;

onAppStateChange(showNext);

/** Alerts appear one after another, in the order of the calls. */
export function alert(title: string, message?: string, buttons?: AlertButton[], options?: AlertOptions): void {
	const show = () => {
		const answered = (buttons?.length ? buttons : [{ text: 'OK' }]).map(({ onPress, ...button }: AlertButton) => ({
			...button,
			onPress: () => close(onPress)
		}));
		Alert.alert(title, message, answered, {
			...options,
			onDismiss: () => {
				// The system may have ended the window, and the question is still open.
				if (!options?.cancelable) waiting.unshift(show);
				close(options?.cancelable ? options.onDismiss : undefined);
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
	if (isShowing || holds > 0 || getAppState() === 'background') return;
	const show = waiting.shift();
	isShowing = show !== undefined;
	show?.();
}

function close(then?: () => void): void {
	isShowing = false;
	try {
		then?.();
	} finally {
		showNext();
	}
}

/** The system colours its own alerts. */
export function setAlertColors(_colors: AlertColors): void {}
