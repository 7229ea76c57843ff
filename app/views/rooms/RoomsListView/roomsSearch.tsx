/** The search that takes the place of the rooms list and of its title. */
import {
	createContext,
	type ReactNode,
	startTransition,
	useCallback,
	useContext,
	useEffect,
	useMemo,
	useReducer,
	useRef
} from 'react';
import type { ListedRoom } from '@/containers/RoomItem';
import { announceSearchResultsForAccessibility } from '@/helpers/announceSearchResults';
import log from '@/lib/log';
import { useLatest } from '@/lib/react/useLatest';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { nextPicture } from '@/platform/window/nextPicture';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { onRoomGone } from '@/services/rooms/announceRemoval';
import { type Found, searchLocal, searchRemote } from '@/services/rooms/search';

/** A room that is stored here, or a room or person that only the workspace knows. */
export type FoundRoom = Found & ListedRoom;

interface SearchState {
	readonly searchEnabled: boolean;
	/** More may come. */
	readonly searching: boolean;
	readonly searchResults: readonly FoundRoom[];
}

type SearchAction =
	| { readonly type: 'START_SEARCH' | 'STOP_SEARCH' | 'SEARCH_FAILURE' | 'SET_SEARCHING' }
	| { readonly type: 'ROOM_LOST'; readonly rid: string }
	| { readonly type: 'SEARCH_LOCAL' | 'SEARCH_SUCCESS'; readonly payload: readonly FoundRoom[] };

const noSearch: SearchState = { searchEnabled: false, searching: false, searchResults: [] };

function searchReducer(state: SearchState, action: SearchAction): SearchState {
	switch (action.type) {
		case 'START_SEARCH':
			return { ...state, searchEnabled: true, searching: true };
		case 'SET_SEARCHING':
			return { ...state, searching: true };
		case 'SEARCH_LOCAL':
			return { ...state, searching: true, searchResults: action.payload };
		case 'SEARCH_SUCCESS':
			return { ...state, searching: false, searchResults: action.payload };
		case 'ROOM_LOST':
			return { ...state, searchResults: state.searchResults.filter(({ rid }) => rid !== action.rid) };
		case 'SEARCH_FAILURE':
			return { ...state, searching: false };
		case 'STOP_SEARCH':
			return noSearch;
		default:
			return state;
	}
}

interface RoomsSearch extends SearchState {
	startSearch(): void;
	stopSearch(): void;
	/** Looks for the text once the user has stopped typing. */
	search(text: string): void;
}

const nothing = () => {};

const RoomsSearchContext = createContext<RoomsSearch>({
	...noSearch,
	startSearch: nothing,
	stopSearch: nothing,
	search: nothing
});

export const useRoomsSearch = (): RoomsSearch => useContext(RoomsSearchContext);

export const RoomsSearchProvider = ({ children }: { children: ReactNode }) => (
	<RoomsSearchContext value={useSearch()}>{children}</RoomsSearchContext>
);

function useSearch(): RoomsSearch {
	const [{ searchEnabled, searching, searchResults }, dispatch] = useReducer(searchReducer, noSearch);
	const startRun = useLatest();

	/** An answer may be older than their removal. */
	const lostMeanwhile = useRef(new Set<string>());

	useEffect(
		() =>
			onRoomGone(rid => {
				lostMeanwhile.current.add(rid);
				dispatch({ type: 'ROOM_LOST', rid });
			}),
		[]
	);

	async function find(text: string): Promise<void> {
		if (!searchEnabled) return;
		const isLatest = startRun();
		lostMeanwhile.current.clear();
		const isStillRoom = (found: Found): found is FoundRoom => isRoom(found) && !lostMeanwhile.current.has(found.rid);
		// What is found here comes sooner than a spinner would.
		startTransition(() => dispatch({ type: 'SET_SEARCHING' }));
		try {
			const workspace = connectedWorkspace();
			const localData = await searchLocal({ text }, workspace);
			if (!isLatest()) return;
			dispatch({ type: 'SEARCH_LOCAL', payload: localData.filter(isStillRoom) });
			// The question to the workspace is work as well, which what was found here needn't wait for.
			await nextPicture();
			if (!isLatest()) return;
			const found = (await searchRemote({ text, localData }, workspace)).filter(isStillRoom);
			if (!isLatest()) return;
			dispatch({ type: 'SEARCH_SUCCESS', payload: found });
			announceSearchResultsForAccessibility(found.length);
		} catch (error) {
			log(error);
			if (isLatest()) dispatch({ type: 'SEARCH_FAILURE' });
		}
	}

	const search = useDebounce(find, textInputDebounceTime);
	const startSearch = useCallback(() => {
		dispatch({ type: 'START_SEARCH' });
		search('');
	}, [search]);
	const stopSearch = useCallback(() => {
		search.stop();
		// An answer that is still to come would show when the search is opened again.
		startRun();
		dispatch({ type: 'STOP_SEARCH' });
	}, [search, startRun]);

	return useMemo(
		() => ({ searching, searchEnabled, searchResults, startSearch, stopSearch, search }),
		[searching, searchEnabled, searchResults, startSearch, stopSearch, search]
	);
}

const isRoom = (found: Found): found is FoundRoom => !!found.rid && !!found.t;
