/*
 * Runs the search hook inside its provider against a test workspace, from typing to the announced
 * results. Answers to the spotlight call are held back and released by hand, so that each test can
 * look at the state between the stored results and the remote ones. The workspace and its record
 * of calls are shared by all tests here, which therefore build on their order.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import EventEmitter from '@/lib/signals/EventEmitter';
import { endSession } from '@/server/testSession';
import { RID, startInRoom } from '@/services/messages/testRoom';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { RoomsSearchProvider, useRoomsSearch } from './roomsSearch';

let workspace: Workspace;
beforeAll(async () => {
	// Of these, only the room garden is found in the local store. The person gardener and the room
	// gardens-elsewhere come with the workspace's answer.
	workspace = await startInRoom([], {
		people: [
			{ username: 'alice', name: 'Alice', password: 'alice-demo' },
			{ username: 'gardener', name: 'Gard Engel' }
		],
		rooms: [
			{ _id: RID, name: 'garden', members: ['alice'] },
			{ _id: 'other', name: 'gardens-elsewhere', members: ['gardener'] }
		]
	});
});
afterAll(() => endSession(workspace));

/**
 * The result is handed out whole, because its current value is replaced with each render.
 */
const openSearch = () => {
	const { result } = renderHook(useRoomsSearch, { wrapper: RoomsSearchProvider });
	act(() => result.current.startSearch());
	return result;
};
const names = ({ searchResults }: ReturnType<typeof useRoomsSearch>) => searchResults.map(({ name }) => name);
/**
 * The texts asked for so far, over all tests: the first can compare the whole list, later ones
 * look for their own text or at the last.
 */
const asked = () => workspace.traffic.named('spotlight').map(({ given }) => (given as unknown[])[0]);

test('what is stored here shows at once, and what the workspace knows behind it', async () => {
	const search = openSearch();
	expect(search.current).toMatchObject({ searchEnabled: true, searching: true, searchResults: [] });
	// Opening searches for the empty text, which lists the stored room and ends without a
	// spotlight call, as the exact list of calls below shows.
	await waitFor(() => expect(search.current).toMatchObject({ searching: false, searchResults: [{ rid: RID }] }));

	const release = workspace.traffic.holdNextAnswer('spotlight');
	act(() => {
		// All three come within the debounce time, so only the last one, "gard", is looked for.
		for (const text of ['g', 'ga', 'gard']) search.current.search(text);
	});
	await waitFor(() => expect(asked()).toEqual(['gard']));
	// The stored room is already shown while the answer is held, and searching stays true because
	// more may come.
	await waitFor(() => expect([search.current.searching, names(search.current)]).toEqual([true, ['garden']]));
	release();
	await waitFor(() => expect(search.current.searching).toBe(false));
	expect(names(search.current)).toEqual(['garden', 'gardener', 'gardens-elsewhere']);
	expect(document.getElementById('announcements')?.textContent).toContain('3 results found.');
});

test('an answer that comes after the search was closed is not shown when it is opened again', async () => {
	const search = openSearch();
	const release = workspace.traffic.holdNextAnswer('spotlight');
	act(() => search.current.search('elsewhere'));
	await waitFor(() => expect(asked()).toContain('elsewhere'));
	// Closing starts a new run, which makes the held one outdated. Without that, its answer would
	// replace the results of the reopened search.
	act(() => search.current.stopSearch());
	act(() => search.current.startSearch());
	release();
	await waitFor(() => expect(search.current.searching).toBe(false));
	expect(names(search.current)).toEqual(['garden']);
});

test('a room that is lost meanwhile goes from the results', async () => {
	const search = openSearch();
	await waitFor(() => expect(names(search.current)).toEqual(['garden']));
	const release = workspace.traffic.holdNextAnswer('spotlight');
	act(() => search.current.search('gard'));
	await waitFor(() => expect(asked().at(-1)).toBe('gard'));
	await waitFor(() => expect(names(search.current)).toEqual(['garden']));
	// This takes the room out of the results and also notes its id, for the answer still to come
	// was asked for with the room among the local results.
	act(() => EventEmitter.emit('ROOM_REMOVED', { rid: RID }));
	expect(names(search.current)).toEqual([]);
	release();
	await waitFor(() => expect(search.current.searching).toBe(false));
	expect(names(search.current)).toEqual(['gardener', 'gardens-elsewhere']);
});
