import { useState } from 'react';
import { tellFailure } from '@/helpers/alerts';
import { events, logEvent } from '@/lib/log';
import { wasDone } from '@/server/calls/reply';
import { saveNotificationSettings } from '@/server/calls/rooms';
import { Sdk } from '@/server/service';
import type { KnownRoom } from '../params';
import { type ListPreference, OPTIONS, type SwitchPreference } from './options';

type Preference = SwitchPreference | ListPreference;

interface Choice {
	readonly value?: string;
	/** The latest that the workspace has taken. */
	readonly taken?: string;
}

/**
 * What the room notifies the user about. A choice shows at once and is saved by itself; one that the workspace doesn't take
 * is put back. It counts until the room's row says something new, as it also does after a change on another device.
 */
export function usePreferences(room: KnownRoom) {
	const [choices, setChoices] = useState<Partial<Record<Preference, Choice>>>({});
	const [seen, setSeen] = useState(room);
	if (seen !== room) {
		const isUnchanged = ([name]: [string, Choice]) => seen[name as Preference] === room[name as Preference];
		setSeen(room);
		setChoices(known => Object.fromEntries(Object.entries(known).filter(isUnchanged)));
	}

	async function save(preference: Preference, value: string): Promise<void> {
		const change = (next: (known: Choice) => Choice) =>
			setChoices(({ [preference]: known, ...others }) => (known ? { ...others, [preference]: next(known) } : others));
		// The user may have gone on to another value meanwhile.
		const putBack = () => change(known => (known.value === value ? { ...known, value: known.taken } : known));
		logPreference(preference);
		setChoices(known => ({ ...known, [preference]: { ...known[preference], value } }));
		try {
			if (wasDone(await saveNotificationSettings(room.rid, { [preference]: value }, Sdk)))
				change(known => ({ ...known, taken: value }));
			else putBack();
		} catch (error) {
			logPreference(preference, '_F');
			putBack();
			tellFailure(error);
		}
	}

	return {
		/** The workspace keeps what is off, the screen shows what is on. */
		isOn: (preference: SwitchPreference): boolean => {
			const value = choices[preference]?.value;
			return value ? value === '0' : !room[preference];
		},
		toggle: (preference: SwitchPreference, isOn: boolean) => save(preference, isOn ? '0' : '1'),
		chosenValue: (preference: ListPreference): string =>
			choices[preference]?.value ?? (room[preference] || OPTIONS[preference][0]?.[1] || ''),
		choose: save
	};
}

export type Preferences = ReturnType<typeof usePreferences>;

function logPreference(preference: Preference, outcome: '' | '_F' = ''): void {
	const name = `NP_${preference.toUpperCase()}${outcome}`;
	if (name in events) logEvent(events[name as keyof typeof events]);
}
