import { useCallback, useEffect, useRef, useState } from 'react';
import { announceSearchResultsForAccessibility } from '@/helpers/announceSearchResults';
import { events, logEvent } from '@/lib/log';
import { usePages } from '@/lib/react/usePages';
import { useDebounce } from '@/lib/waits/debounce';
import { getDirectory } from '@/server/calls/rooms';
import { useWorkspace } from '@/server/useWorkspace';

const PAGE_SIZE = 50;

/** Milliseconds in which several changes make one search. */
const PAUSE = 200;

export type DirectoryType = 'channels' | 'users' | 'teams';

const searchEvents = {
	channels: events.DIRECTORY_SEARCH_CHANNELS,
	users: events.DIRECTORY_SEARCH_USERS,
	teams: events.DIRECTORY_SEARCH_TEAMS
};

interface Question {
	readonly text: string;
	readonly type: DirectoryType;
	/** Also asks the workspaces that this one is connected with. */
	readonly globalUsers: boolean;
}

/** The workspace's people, channels or teams that fit the text, page by page. */
export function useDirectorySearch(defaultType: string | undefined) {
	const workspace = useWorkspace();
	/** What the rows answer. */
	const [question, setQuestion] = useState<Question>({ text: '', type: typeOf(defaultType), globalUsers: true });
	/** What the user has asked for last. Nothing shows it, so typing redraws no row. */
	const wanted = useRef(question);

	const load = useCallback(
		async (offset: number) => {
			const { text, type, globalUsers } = question;
			const { success, result, total } = await getDirectory(
				{
					text,
					type,
					workspace: globalUsers ? 'all' : 'local',
					offset,
					count: PAGE_SIZE,
					sort: type === 'users' ? { username: 1 } : { usersCount: -1 }
				},
				workspace
			);
			if (!success || !result) throw new Error('The directory did not come');
			return total === undefined ? result : { items: result, total };
		},
		[question, workspace]
	);
	const list = usePages(load, PAGE_SIZE);
	const { total, pages } = list;

	const isAnswered = total !== undefined;
	// biome-ignore lint/correctness/useExhaustiveDependencies: each question's number is told once, though it may change with a later page.
	useEffect(() => {
		if (total !== undefined) announceSearchResultsForAccessibility(total);
	}, [pages, isAnswered]);

	const search = useDebounce(() => setQuestion({ ...wanted.current }), PAUSE);
	const change = (changes: Partial<Question>) => {
		wanted.current = { ...wanted.current, ...changes };
		search();
	};

	return {
		list,
		/** Of the rows. */
		type: question.type,
		wanted,
		search,
		onSearchChangeText: (text: string) => change({ text }),
		changeType(type: DirectoryType): void {
			logEvent(searchEvents[type]);
			change({ type });
		},
		toggleWorkspace: () => change({ globalUsers: !wanted.current.globalUsers })
	};
}

/** A workspace may have no setting for it. */
const typeOf = (setting: string | undefined): DirectoryType =>
	setting === 'users' || setting === 'teams' ? setting : 'channels';
