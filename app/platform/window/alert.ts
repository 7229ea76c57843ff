import { Alert } from 'react-native';
import type { AlertButton, AlertColors, AlertOptions } from './alertTypes';

export type { AlertButton, AlertColors, AlertOptions } from './alertTypes';

export function alert(title: string, message?: string, buttons?: AlertButton[], options?: AlertOptions): void {
	Alert.alert(title, message, buttons, options);
}

/** The system colours its own alerts. */
export function setAlertColors(_colors: AlertColors): void {}
