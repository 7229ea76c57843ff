/** When the workspace lets the user know of a message. */

const alerts = [
	{ title: 'Default', value: 'default' },
	{ title: 'All_Messages', value: 'all' },
	{ title: 'Mentions', value: 'mentions' },
	{ title: 'Nothing', value: 'nothing' }
] as const;

/**
 * The order matters: the picker falls back to the first entry when no value is set.
 */
export const OPTIONS = {
	desktopNotifications: alerts,
	pushNotifications: alerts,
	emailNotificationMode: [
		{ title: 'Email_Notification_Mode_All', value: 'mentions' },
		{ title: 'Email_Notification_Mode_Disabled', value: 'nothing' }
	]
} as const;

export type NotificationPreference = keyof typeof OPTIONS;

/**
 * Values are plain strings, so one that isn't among the options still fits the type.
 */
export type NotificationPreferences = { readonly [Name in NotificationPreference]?: string };
