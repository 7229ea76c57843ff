export interface TelephonyOptions {
	readonly alertTitle: string;
	readonly alertDescription: string;
	readonly cancelButton: string;
	readonly okButton: string;
	readonly imageName: string;
	readonly additionalPermissions: string[];
	readonly foregroundService: {
		readonly channelId: string;
		readonly channelName: string;
		readonly notificationTitle: string;
		readonly notificationIcon: string;
	};
	readonly selfManaged: boolean;
}

/** What the user does on the device's own call screen, on a headset or in a car. */
export interface TelephonyListeners {
	onAnswer(callId: string): void;
	onEnd(callId: string): void;
	onHold(callId: string, isHeld: boolean): void;
	/** Where the call is heard now. */
	onRoute(callId: string, isSpeaker: boolean): void;
}
