export interface AlertButton {
	text: string;
	style?: 'default' | 'cancel' | 'destructive';
	onPress?: () => void;
}

export interface AlertOptions {
	/** Whether a tap outside or the back button closes the alert without a choice. */
	cancelable?: boolean;
	onDismiss?: () => void;
}

export interface AlertColors {
	surface: string;
	title: string;
	message: string;
	button: string;
	destructive: string;
}
