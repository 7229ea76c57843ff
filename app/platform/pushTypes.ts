/** A notification as the system hands it over. What the workspace has sent along still has to be checked. */
export interface SystemNotification {
	readonly identifier: string;
	readonly title: string | null;
	readonly body: string | null;
	readonly data: Readonly<Record<string, unknown>>;
	/** The button that the user has pressed, if it wasn't the notification itself. */
	readonly action?: { readonly identifier: string; readonly userText?: string };
}

export interface PushListener {
	/** The user has opened the notification. */
	onOpened(notification: SystemNotification): void;
	/** It has come while the app is in front, where the system shows none. */
	onArrived(notification: SystemNotification): void;
	/** The device is reached by another token from now on; an empty one reaches nobody. */
	onToken(token: string): void;
}

/** Buttons on the notifications that name the category. */
export interface NotificationCategory {
	readonly identifier: string;
	readonly actions: readonly NotificationButton[];
}

interface NotificationButton {
	readonly identifier: string;
	readonly title: string;
	/** Has the user type a text, which stands in the field until then. */
	readonly placeholder?: string;
	readonly opensApp: boolean;
}

/** What the app shows by itself. */
export interface OwnNotification {
	readonly title: string;
	readonly body: string;
	/** A later one takes the place of the one with the same name. */
	readonly tag: string;
	/** The message that it tells of, whose push isn't to be seen beside it. */
	readonly messageId?: string;
	/** Whose buttons it has, if any. */
	readonly category?: string;
	readonly data: Readonly<Record<string, unknown>>;
}
