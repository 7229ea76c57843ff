/*
 * Reads and saves the notification preferences of one room: a value chosen here comes first, and
 * the room's own field answers while there is none. A change from a switch or from a list goes
 * through the same save, which logs it, sends that one preference to the workspace, and on a
 * thrown error logs again and tells the user.
 */
import { tellFailure } from '@/helpers/alerts';
import { events, logEvent } from '@/lib/log';
import { useChoices } from '@/lib/react/useChoices';
import { wasDone } from '@/server/calls/reply';
import { saveNotificationSettings } from '@/server/calls/rooms';
import { useWorkspace } from '@/server/useWorkspace';
import type { KnownRoom } from '../params';
import { type ListPreference, OPTIONS, type SwitchPreference } from './options';

type Preference = SwitchPreference | ListPreference;

/** What the room notifies the user about. Each choice is saved by itself. */
export function usePreferences(room: KnownRoom) {
	const workspace = useWorkspace();
	const { chosen, choose } = useChoices<Preference, string>(room);

	async function save(preference: Preference, value: string): Promise<void> {
		logPreference(preference);
		try {
			await choose(preference, value, async () =>
				wasDone(await saveNotificationSettings(room.rid, { [preference]: value }, workspace))
			);
		} catch (error) {
			logPreference(preference, '_F');
			tellFailure(error);
		}
	}

	return {
		/** The workspace keeps what is off, the screen shows what is on. */
		isOn: (preference: SwitchPreference): boolean => {
			// A switch is saved as '1' for off and '0' for on, so disableNotifications chosen as
			// '1' gives false here. An unset field of the room counts as on.
			const value = chosen(preference);
			return value ? value === '0' : !room[preference];
		},
		toggle: (preference: SwitchPreference, isOn: boolean) => save(preference, isOn ? '0' : '1'),
		chosenValue: (preference: ListPreference): string =>
			chosen(preference) ?? (room[preference] || OPTIONS[preference][0]?.[1] || ''),
		choose: save
	};
}

export type Preferences = ReturnType<typeof usePreferences>;

function logPreference(preference: Preference, outcome: '' | '_F' = ''): void {
	// A failed disableNotifications gives NP_DISABLENOTIFICATIONS_F. A name that events lacks is
	// passed over without a log.
	const name = `NP_${preference.toUpperCase()}${outcome}`;
	if (name in events) logEvent(events[name as keyof typeof events]);
}
