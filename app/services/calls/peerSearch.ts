/** Whom a new voice call goes to: the search for people, and the one who was chosen. */
import { create } from 'zustand';
import log from '@/lib/log';
import { type UserInfo, usersAutoComplete } from '@/server/calls/users';
import { connectedWorkspace } from '@/server/connectedWorkspace';

export interface PeerOption {
	/** "sip" for a telephone number. */
	readonly type: 'user' | 'sip';
	/** The user's id, or the number as it was typed. */
	readonly value: string;
	readonly label: string;
	readonly username?: string;
	/** The user's own telephone number within the workspace. */
	readonly callerId?: string;
}

interface Seeker {
	/** The signed-in user, who isn't looked for. */
	readonly username?: string;
	/** The workspace rings everybody by telephone, so that only people with a number can be called. */
	readonly sipEnabled: boolean;
}

interface PeerSearch {
	readonly options: readonly PeerOption[];
	readonly selectedPeer: PeerOption | null;
	/** The text of the search field. */
	readonly filter: string;
	fetchOptions(text: string, seeker: Seeker): Promise<void>;
	setFilter(filter: string): void;
	setSelectedPeer(peer: PeerOption | null): void;
	reset(): void;
}

/** Whatever the user does next makes the answer that is on its way a thing of the past. */
let latestRequest = 0;

export const usePeerAutocompleteStore = create<PeerSearch>((set, get) => {
	const change = (fields: Partial<PeerSearch>) => {
		latestRequest++;
		set({ options: [], ...fields });
	};
	return {
		options: [],
		selectedPeer: null,
		filter: '',
		async fetchOptions(text, seeker) {
			const request = ++latestRequest;
			const options = await getPeerAutocompleteOptions({ filter: text, peerInfo: get().selectedPeer, ...seeker }).catch(
				(error): PeerOption[] => {
					log(error);
					return [];
				}
			);
			if (request === latestRequest) set({ options });
		},
		setFilter: filter => change({ filter, selectedPeer: null }),
		setSelectedPeer: selectedPeer => change({ selectedPeer, ...(selectedPeer && { filter: '' }) }),
		reset: () => change({ filter: '', selectedPeer: null })
	};
});

/** What was typed may be a number to call, so it stands before the people found. */
export async function getPeerAutocompleteOptions({
	filter,
	peerInfo,
	username,
	sipEnabled
}: Seeker & { readonly filter: string; readonly peerInfo?: PeerOption | null }): Promise<PeerOption[]> {
	const workspace = connectedWorkspace();
	const term = filter.trim();
	if (!term) return [];
	const known = peerInfo?.type === 'user' ? peerInfo : undefined;
	const extensions = [
		...(sipEnabled ? [{ freeSwitchExtension: { $exists: true } }] : []),
		...(known?.callerId ? [{ freeSwitchExtension: { $ne: known.callerId } }] : [])
	];
	const { success, items = [] } = await usersAutoComplete(
		{
			term,
			exceptions: [username, known?.username].filter(name => name !== undefined),
			...(extensions.length > 0 && { conditions: { $and: extensions } })
		},
		workspace
	);
	const people = success === false ? [] : items.filter(({ _id }) => _id && _id !== workspace.user.id).flatMap(toOption);
	return [{ type: 'sip', value: term, label: term }, ...people];
}

function toOption({ _id: value, name, username, freeSwitchExtension: callerId }: UserInfo): PeerOption[] {
	const label = name || username;
	return label ? [{ type: 'user', value, label, username, callerId }] : [];
}
