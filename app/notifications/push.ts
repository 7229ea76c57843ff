/**
 * Push notifications are switched off: nothing registers with the system's push service, so no notification
 * arrives and none can have opened the app.
 */

/** A notification that the user opened. */
interface PushPayload {
	readonly identifier: string;
	readonly payload: {
		readonly message: string;
		readonly title: string;
		/** Where the notification leads: the workspace, the room, the message. */
		readonly ejson: string;
		readonly notId: string;
		/** The button of the notification that was pressed, with the text typed there. */
		readonly action?: { readonly identifier: string; readonly userText?: string };
	};
}

let configured = false;

/** Gives the notification that opened the app, if one did; `configured` when this process has asked before. */
export async function initializePushNotifications(): Promise<PushPayload | { configured: true } | undefined> {
	if (configured) return { configured };
	configured = true;
	return undefined;
}

export function onNotification(_notification: PushPayload): void {}

/** Whether an answer to a conference call was waiting at launch and has been handed to the flows. */
export async function getInitialNotification(): Promise<boolean> {
	return false;
}

export function setupVideoConfActionListener(): () => void {
	return () => {};
}

export async function removeNotificationsAndBadge(): Promise<void> {}

/** Handles a notification that came while the app was away, as if the user had opened it. */
export async function checkPendingNotification(): Promise<void> {}
