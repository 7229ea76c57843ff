import { useEffect, useState } from 'react';
import log from '@/lib/log';
import { useWorkspace } from '@/server/useWorkspace';
import { usePermissions } from '@/services/workspace/usePermissions';
import { useRoomContext } from '../../room/RoomContext';
import type { AutocompleteEntry } from '../autocomplete';
import { useAutocompleteParams } from '../composerStore';
import { sources } from './sources';

const NONE: readonly AutocompleteEntry[] = [];
const LOADING: AutocompleteEntry = { id: 'loading', type: 'loading' };

/** What completes the word that is being typed. A late answer never takes the place of a newer one. */
export function useAutocomplete(): readonly AutocompleteEntry[] {
	const { text, type, params = '' } = useAutocompleteParams();
	const { rid } = useRoomContext();
	const workspace = useWorkspace();
	const [all = false, here = false] = usePermissions(['mention-all', 'mention-here']);
	const [entries, setEntries] = useState(NONE);

	useEffect(() => {
		if (!rid || !type) {
			setEntries(NONE);
			return;
		}
		let isWanted = true;
		const show = (found: readonly AutocompleteEntry[]) => {
			// A command may offer the same thing twice.
			if (isWanted) setEntries([...new Map(found.map(entry => [entry.id, entry])).values()]);
		};
		// What was found for the word so far stays in sight until there is something newer.
		setEntries(before => [LOADING, ...before.filter(entry => entry.type === type)]);
		const request = { text, params, rid, mayMention: { all, here }, workspace };
		sources[type](request, first => show([...first, LOADING])).then(show, error => {
			log(error);
			show(NONE);
		});
		return () => {
			isWanted = false;
		};
	}, [all, here, params, rid, text, type, workspace]);

	return entries;
}
