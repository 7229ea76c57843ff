/** What can be chosen for a room's notifications, under the names and values of the workspace. */
import type { Choice } from '@/containers/ChoiceRow';
import i18n from '@/i18n';

export type SwitchPreference = 'disableNotifications' | 'muteGroupMentions' | 'hideUnreadStatus' | 'hideMentionStatus';

export type ListPreference =
	'desktopNotifications' | 'audioNotificationValue' | 'mobilePushNotifications' | 'emailNotifications';

type Options = readonly (readonly [label: string, value: string])[];

const OCCASIONS: Options = [
	['Default', 'default'],
	['All_Messages', 'all'],
	['Mentions', 'mentions'],
	['Nothing', 'nothing']
];

/** A workspace knows a sound by its id and its name. The names aren't translated. */
const SOUNDS: Options = [
	['None', 'none None'],
	['Default', '0 Default'],
	['Beep', 'beep Beep'],
	['Ding', 'ding Ding'],
	['Chelle', 'chelle Chelle'],
	['Droplet', 'droplet Droplet'],
	['Highbell', 'highbell Highbell'],
	['Seasons', 'seasons Seasons']
];

/** The first one stands for a preference that was never set. */
export const OPTIONS: Readonly<Record<ListPreference, Options>> = {
	desktopNotifications: OCCASIONS,
	audioNotificationValue: SOUNDS,
	mobilePushNotifications: OCCASIONS,
	emailNotifications: OCCASIONS
};

export const choicesOf = (preference: ListPreference): Choice<string>[] =>
	OPTIONS[preference].map(([label, value]) => ({ value, label: i18n.t(label, { defaultValue: label }) }));
