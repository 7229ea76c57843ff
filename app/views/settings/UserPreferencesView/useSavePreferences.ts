import { useRef } from 'react';
import { tellFailure } from '@/helpers/alerts';
import { carriedOut } from '@/server/calls/reply';
import { saveUserPreferences } from '@/server/calls/users';
import { useWorkspace } from '@/server/useWorkspace';
import { setPreference, setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import type { AccountPreferences } from '@/store/types';

type Switch = 'convertAsciiEmoji' | 'enableMobileRinging' | 'enableMessageParserEarlyAdoption';

const present = () => getUserSelector(store.getState());

const isOn = (name: Switch): boolean =>
	!!(name === 'enableMessageParserEarlyAdoption' ? present()[name] : present().settings?.preferences?.[name]);

const show = (name: Switch, value: boolean) =>
	store.dispatch(
		name === 'enableMessageParserEarlyAdoption' ? setUser({ [name]: value }) : setPreference({ [name]: value })
	);

/** Each change shows at once, and is taken back when the workspace doesn't accept it. */
export function useSavePreferences() {
	const workspace = useWorkspace();
	/** How the workspace has the switches that were moved here. */
	const taken = useRef<Partial<Record<Switch, boolean>>>({});

	/** Whether the workspace has taken it; null when the user has meanwhile selected another one. */
	async function save(data: AccountPreferences): Promise<boolean | null> {
		try {
			const isTaken = await carriedOut(saveUserPreferences(data, workspace));
			return workspace.isCurrent() ? isTaken : null;
		} catch (error) {
			if (!workspace.isCurrent()) return null;
			tellFailure(error);
			return false;
		}
	}

	async function turn(name: Switch, value: boolean, more?: AccountPreferences): Promise<void> {
		const { current } = taken;
		current[name] ??= isOn(name);
		show(name, value);
		const isTaken = await save({ ...more, [name]: value });
		if (isTaken) current[name] = value;
		// The user may have changed their mind since.
		else if (isTaken === false && isOn(name) === value) show(name, !!current[name]);
	}

	return {
		savePreference: (name: 'convertAsciiEmoji' | 'enableMobileRinging', value: boolean) => turn(name, value),
		saveMessageParser: (value: boolean) => turn('enableMessageParserEarlyAdoption', value, { id: present().id }),
		async saveSendToChannel(alsoSendThreadToChannel: string): Promise<boolean> {
			const isTaken = !!(await save({ alsoSendThreadToChannel }));
			if (isTaken) store.dispatch(setUser({ alsoSendThreadToChannel }));
			return isTaken;
		}
	};
}
