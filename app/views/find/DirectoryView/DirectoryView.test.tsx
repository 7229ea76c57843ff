/*
 * Checks the directory's search and the opening of its results against a test workspace with sixty
 * extra rooms. Both tests share one session, so records and logged calls carry over from the first
 * to the second. Answers of the workspace can be held back and released later, which is how late
 * replies are staged.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { endSession } from '@/server/testSession';
import { startInRoom } from '@/services/messages/testRoom';
import { goRoom } from '@/services/rooms/goRoom';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { Nothing, showScreen } from '@/views/testScreen';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { DirectoryView } from '.';

// Opening a room is only recorded, so the tests can check what it was called with without leaving
// the directory.
jest.mock('@/services/rooms/goRoom', () => ({ goRoom: jest.fn(async () => {}) }));

let workspace: Workspace;
beforeAll(async () => {
	const rooms = Array.from({ length: 60 }, (_, index) => ({
		_id: `room${index}`,
		name: `room-${index}`,
		members: index === 7 ? ['alice', 'bob'] : ['bob']
	}));
	workspace = await startInRoom([], { rooms });
	store.dispatch(updateSettings('FEDERATION_Enabled', true));
});
afterAll(() => endSession(workspace));

/**
 * Puts each request into one line of type, text, scope and offset, such as 'channels room-1 all
 * 0'. An empty text leaves two spaces in a row, as in 'users  local 0'.
 */
const asked = () =>
	workspace.traffic.named('directory').map(({ given }) => {
		const { type, text, workspace: where, offset } = given as Record<string, unknown>;
		return [type, text, where, Number(offset)].join(' ');
	});

test('lists what is looked for, and nothing of an older question', async () => {
	await showScreen('DirectoryView', DirectoryView, undefined);
	await screen.findByTestId('directory-view-item-room-7');
	// The text of the row is joined without a gap: 'room-7' and '2 users'. It is the room with two
	// members, and it comes first.
	expect(screen.getAllByTestId(/^directory-view-item/)[0]?.textContent).toContain('room-72 users');

	const release = workspace.traffic.holdNextAnswer('directory');
	await userEvent.type(screen.getByTestId('directory-view-search'), 'room-1');
	await waitFor(() => expect(asked()).toContain('channels room-1 all 0'));
	await userEvent.click(screen.getByTestId('directory-view-filter'));
	await userEvent.click(await screen.findByText('Search for global users'));
	await userEvent.click(await screen.findByTestId('directory-switch-users'));
	await userEvent.clear(screen.getByTestId('directory-view-search'));
	expect((await screen.findByTestId('directory-view-item-Bob Lindqvist')).textContent).toContain('bob');
	release();
	// Gives the released answer time to arrive; checking at once would pass even if it replaced
	// the newer list.
	await new Promise(resolve => setTimeout(resolve, 50));
	expect(screen.queryByTestId('directory-view-item-room-1')).toBeNull();
	expect(asked().at(-1)).toBe('users  local 0');
});

/**
 * The navigation is only to be had inside a component, so rendering Directory hands the test a way
 * to leave.
 */
let leave = () => {};
function Directory() {
	const navigation = useAppNavigation();
	leave = () => navigation.navigate('SettingsView');
	return <DirectoryView />;
}

test('a room opens, also one that has been renamed since, unless the user has gone on before the workspace told of it', async () => {
	await showScreen('DirectoryView', Directory, undefined, { SettingsView: Nothing });
	const row = await screen.findByTestId('directory-view-item-room-8');
	const { rooms } = workspace.records;
	// Renamed after the row was listed, so the row still carries the old name. The room must be
	// opened with the new one.
	rooms.update(rooms.find('room8') as never, { name: 'renamed' });
	await userEvent.click(row);
	await waitFor(() => expect(goRoom).toHaveBeenCalledTimes(1));
	expect(goRoom).toHaveBeenCalledWith(expect.objectContaining({ item: expect.objectContaining({ name: 'renamed' }) }));

	// Further taps count again.
	await new Promise(resolve => setTimeout(resolve, 1000));
	const release = workspace.traffic.holdNextAnswer('getRoomByTypeAndName');
	await userEvent.click(row);
	act(leave);
	release();
	await act(() => new Promise(resolve => setTimeout(resolve, 100)));
	// The second tap did ask the workspace, but its answer came after the user had left, so goRoom
	// stays at one call.
	expect(workspace.traffic.named('getRoomByTypeAndName')).toHaveLength(2);
	expect(goRoom).toHaveBeenCalledTimes(1);
});
