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

	/** Does one of the two, unless the user has meanwhile selected another workspace. */
	async function send(data: AccountPreferences, undo: () => void, then: () => void): Promise<void> {
		const settle = (step: () => void) => workspace.isCurrent() && step();
		try {
			settle((await carriedOut(saveUserPreferences(data, workspace))) ? then : undo);
		} catch (error) {
			settle(() => {
				undo();
				tellFailure(error);
			});
		}
	}

	function turn(name: Switch, value: boolean, more?: AccountPreferences): void {
		const { current } = taken;
		current[name] ??= isOn(name);
		show(name, value);
		const undo = () => {
			// The user may have changed their mind since.
			if (isOn(name) === value) show(name, !!current[name]);
		};
		void send({ ...more, [name]: value }, undo, () => {
			current[name] = value;
		});
	}

	return {
		savePreference: (name: 'convertAsciiEmoji' | 'enableMobileRinging', value: boolean) => turn(name, value),
		saveMessageParser: (value: boolean) => turn('enableMessageParserEarlyAdoption', value, { id: present().id }),
		saveSendToChannel: (change: { readonly alsoSendThreadToChannel?: string }, revert: () => void) =>
			void send(change, revert, () => store.dispatch(setUser(change)))
	};
}
