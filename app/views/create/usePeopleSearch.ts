import { useEffect, useEffectEvent, useState } from 'react';
import log from '@/lib/log';
import { useLatest } from '@/lib/react/useLatest';
import { useWorkspace } from '@/server/useWorkspace';
import { type Found, searchLocal, searchRemote } from '@/services/rooms/search';
import { useAppSelector } from '@/store/useAppSelector';

interface PeopleSearch {
	search: (text: string) => void;
	isSearching: boolean;
	/** Absent until somebody has been looked for: the screen then shows whom it proposes itself. */
	found?: readonly Found[];
}

/** Finds people as the user types: at once those with whom they have a conversation, then all others. */
export function usePeopleSearch(): PeopleSearch {
	const workspace = useWorkspace();
	const startRun = useLatest();
	const [text, setText] = useState('');
	const [found, setFound] = useState<readonly Found[]>([]);
	const [isSearching, setSearching] = useState(false);

	async function search(typed: string): Promise<void> {
		const isLatest = startRun();
		const sought = { text: typed, filterRooms: false };
		setText(typed);
		setSearching(true);
		try {
			const localData = await searchLocal(sought, workspace);
			if (isLatest()) setFound(localData);
			const everybody = await searchRemote({ ...sought, localData }, workspace);
			if (isLatest()) setFound(everybody);
		} catch (error) {
			log(error);
		}
		if (isLatest()) setSearching(false);
	}

	const isConnected = useAppSelector(({ meteor }) => meteor.connected);
	const searchAgain = useEffectEvent(() => void (text && search(text)));
	// biome-ignore lint/correctness/useExhaustiveDependencies: without a connection much isn't found.
	useEffect(() => searchAgain(), [isConnected]);

	return { search, isSearching, found: text.trim() || found.length > 0 ? found : undefined };
}
