import { Alert } from 'react-native';
import type { AlertButton, AlertColors, AlertOptions } from './alertTypes';

export type { AlertButton, AlertColors, AlertOptions } from './alertTypes';

const waiting: (() => void)[] = [];
let holds = 0;

export function alert(title: string, message?: string, buttons?: AlertButton[], options?: AlertOptions): void {
	const show = () => Alert.alert(title, message, buttons, options);
	if (holds > 0) waiting.push(show);
	else show();
}

/** Until the returned function is called, alerts wait. One that is open already lies below what opens after it. */
export function holdAlerts(): () => void {
	holds += 1;
	return () => {
		holds -= 1;
		if (holds === 0) for (const show of waiting.splice(0)) show();
	};
}

/** The system colours its own alerts. */
export function setAlertColors(_colors: AlertColors): void {}
