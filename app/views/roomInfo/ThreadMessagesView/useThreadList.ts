import { Q } from '@nozbe/watermelondb';
import { useCallback, useEffect, useState } from 'react';
import type { Thread } from '@/database/models/workspace/Thread';
import { sanitizeLikeString } from '@/database/nameSearch';
import { THREADS_TABLE } from '@/database/tables';
import { isRoomEncrypted } from '@/encryption/encryptedRooms';
import { usePages } from '@/lib/react/usePages';
import { useWorkspace } from '@/server/useWorkspace';
import type { ListedMessage } from '@/services/messages/listedMessages';
import { loadThreads, THREADS_PAGE } from '@/services/messages/threads/threadLists';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useStoredRoom } from '../useStoredRoom';
import { useThreadsSync } from './useThreadsSync';

/** The values are the titles' keys, and are what the device remembers. */
export enum Filter {
	All = 'All',
	Following = 'Following',
	Unread = 'Unread'
}

export type ListedThread = Thread | ListedMessage;

const UNREAD_THREADS = ['tunread', 'tunread_user', 'tunread_group'];

/** The room's threads that begin with the text and pass the filter, the latest reply first. */
export function useThreadList(rid: string, text: string, filter: string) {
	const workspace = useWorkspace();
	const room = useStoredRoom(rid, UNREAD_THREADS);
	const { sync, syncAgain } = useThreadsSync(rid);
	const stored = useStoredThreads(rid, text);
	const userId = useAppSelector(state => getUserSelector(state).id) ?? '';
	const load = useCallback(
		async (offset: number) => {
			// The workspace can't find anything by words that it can't read.
			if (text && (await isRoomEncrypted(rid, workspace))) return { items: [], isLast: true };
			return loadThreads({ rid, offset, text }, workspace);
		},
		[workspace, rid, text]
	);
	const { pages, ...list } = usePages(load, THREADS_PAGE, sync !== 'new' && !text);

	// Those of a room to which the user doesn't belong are nowhere but in the answers.
	const threads: readonly ListedThread[] = room === null ? list.items : stored;
	const unread = room?.tunread ?? [];
	const shown = threads.filter(({ id, replies }) => {
		if (filter === Filter.Following) return !!replies?.includes(userId);
		return filter !== Filter.Unread || unread.includes(id);
	});

	// There is no end of a list to come to, but what is looked for may stand on a later page.
	const isSought = filter === Filter.Following || (filter === Filter.Unread && unread.length > 0);
	const looksOn = isSought && !shown.length && sync !== 'unknown' && sync !== 'failed' && !list.hasFailed;
	// biome-ignore lint/correctness/useExhaustiveDependencies: each page is a reason to look again
	useEffect(() => {
		if (looksOn) pages.loadMore();
	}, [looksOn, pages, list.items]);

	const isLoading = list.isLoading || sync === 'unknown' || sync === 'running';
	if (sync !== 'failed') return { ...list, pages, isLoading, shown, room };
	// Without what has changed since, the list may lack its latest threads.
	const retry = { loadMore: syncAgain, reachEnd: pages.reachEnd };
	return { ...list, pages: retry, isLoading, shown, room, isComplete: false, hasFailed: true };
}

function useStoredThreads(rid: string, text: string): readonly Thread[] {
	const { database } = useWorkspace();
	const [threads, setThreads] = useState<readonly Thread[]>([]);
	useEffect(() => {
		const sought = sanitizeLikeString(text.trim());
		const rows = database
			.get(THREADS_TABLE)
			.query(Q.where('rid', rid), ...(sought ? [Q.where('msg', Q.like(`%${sought}%`))] : []), Q.sortBy('tlm', Q.desc))
			.observeWithColumns(['_updated_at', 'tlm', 'replies'])
			.subscribe(found => setThreads([...found]));
		return () => rows.unsubscribe();
	}, [database, rid, text]);
	return threads;
}
