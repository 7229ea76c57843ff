import { tellFailure } from '@/helpers/alerts';
import { carriedOut } from '@/server/reply';
import { saveUserPreferences } from '@/server/users';
import { useWorkspace } from '@/server/useWorkspace';
import { setPreference, setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import type { AccountPreferences } from '@/store/types';

const present = () => getUserSelector(store.getState());

/** Each change shows at once, and is taken back when the workspace doesn't accept it. */
export function useSavePreferences() {
	const workspace = useWorkspace();

	/** Does one of the two, unless the user has meanwhile selected another workspace. */
	async function send(data: AccountPreferences, undo: () => void, then?: () => void): Promise<void> {
		const settle = (step?: () => void) => workspace.isCurrent() && step?.();
		try {
			settle((await carriedOut(saveUserPreferences(data))) ? then : undo);
		} catch (error) {
			settle(() => {
				undo();
				tellFailure(error);
			});
		}
	}

	return {
		savePreference(name: 'convertAsciiEmoji' | 'enableMobileRinging', value: boolean): void {
			store.dispatch(setPreference({ [name]: value }));
			void send({ [name]: value }, () => {
				// The user may have changed their mind since.
				if (present().settings?.preferences?.[name] === value) store.dispatch(setPreference({ [name]: !value }));
			});
		},
		saveMessageParser(enableMessageParserEarlyAdoption: boolean): void {
			store.dispatch(setUser({ enableMessageParserEarlyAdoption }));
			void send({ id: present().id, enableMessageParserEarlyAdoption }, () =>
				store.dispatch(setUser({ enableMessageParserEarlyAdoption: !enableMessageParserEarlyAdoption }))
			);
		},
		saveSendToChannel(change: { readonly alsoSendThreadToChannel?: string }, revert: () => void): void {
			void send(change, revert, () => store.dispatch(setUser(change)));
		}
	};
}
