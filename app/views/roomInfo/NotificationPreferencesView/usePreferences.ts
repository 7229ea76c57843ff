import { useRef, useState } from 'react';
import { tellFailure } from '@/helpers/alerts';
import { events, logEvent } from '@/lib/log';
import { wasDone } from '@/server/reply';
import { saveNotificationSettings } from '@/server/rooms';
import type { KnownRoom } from '../params';
import { type ListPreference, OPTIONS, type SwitchPreference } from './options';

type Preference = SwitchPreference | ListPreference;

/**
 * What the room notifies the user about. A choice shows at once and is saved by itself; one that the workspace doesn't take
 * is put back.
 */
export function usePreferences(room: KnownRoom) {
	const [chosen, setChosen] = useState<Partial<Record<Preference, string>>>({});
	/** What the workspace has taken since the screen was opened. */
	const taken = useRef<typeof chosen>({});

	async function save(preference: Preference, value: string): Promise<void> {
		const putBack = () =>
			// The user may have gone on to another value meanwhile.
			setChosen(now => (now[preference] === value ? { ...now, [preference]: taken.current[preference] } : now));
		logPreference(preference);
		setChosen(now => ({ ...now, [preference]: value }));
		try {
			if (wasDone(await saveNotificationSettings(room.rid, { [preference]: value }))) taken.current[preference] = value;
			else putBack();
		} catch (error) {
			logPreference(preference, '_F');
			putBack();
			tellFailure(error);
		}
	}

	return {
		/** The workspace keeps what is off, the screen shows what is on. */
		isOn: (preference: SwitchPreference): boolean =>
			chosen[preference] ? chosen[preference] === '0' : !room[preference],
		toggle: (preference: SwitchPreference, isOn: boolean) => save(preference, isOn ? '0' : '1'),
		chosenValue: (preference: ListPreference): string =>
			chosen[preference] ?? (room[preference] || OPTIONS[preference][0]?.[1] || ''),
		choose: save
	};
}

export type Preferences = ReturnType<typeof usePreferences>;

function logPreference(preference: Preference, outcome: '' | '_F' = ''): void {
	const name = `NP_${preference.toUpperCase()}${outcome}`;
	if (name in events) logEvent(events[name as keyof typeof events]);
}
