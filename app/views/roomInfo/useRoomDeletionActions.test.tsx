/*
 * Checks which channels are offered when a team is deleted, and what the confirmed deletion
 * carries. A small form calls deleteTeam against stored rooms; the test then picks rows in the
 * real selection screen, presses the alert's confirming button by hand and compares the dispatched
 * action. Nothing is deleted, as dispatch is replaced.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { Button } from '@/containers/Button';
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { alert } from '@/platform/window/alert';
import { endSession } from '@/server/testSession';
import { startInRoom } from '@/services/messages/testRoom';
import { deleteRoom } from '@/store/actions/room';
import { ERoomType } from '@/store/enums';
import { store } from '@/store/holder';
import { showScreen } from '@/views/testScreen';
import type { Workspace } from '../../../workspace/startWorkspace';
import { SelectListView } from './SelectListView';
import { useRoomDeletionActions } from './useRoomDeletionActions';

// With the alert mocked, its buttons can be read from the recorded call and pressed without a
// dialog.
jest.mock('@/platform/window/alert');

const room = { rid: 'crew', t: 'c', name: 'crew', teamId: 'crewTeam', teamMain: true };
let workspace: Workspace;
// Each record tries one rule: crew is the team's main room and must not be offered, sails has no
// teamMain, ropes has it as false, and elsewhere belongs to no team.
beforeEach(async () => {
	workspace = await startInRoom();
	const records = [
		room,
		{ rid: 'sails', t: 'c', name: 'sails', teamId: 'crewTeam' },
		{ rid: 'ropes', t: 'p', name: 'ropes', teamId: 'crewTeam', teamMain: false },
		{ rid: 'elsewhere', t: 'c', name: 'elsewhere', teamId: '' }
	].map(record => ({ _id: record.rid, ...record }));
	await storeRecords(activeDatabase().get('subscriptions'), { records, idOf: ({ rid }) => rid });
});
afterEach(() => endSession(workspace));

/**
 * Form reads this when it renders, so a test must set it before showing the screen.
 */
let rights = { deleteCPermission: false, deletePPermission: false };
function Form() {
	const { deleteTeam } = useRoomDeletionActions({ room, ...rights });
	return <Button title='Delete' onPress={deleteTeam} />;
}

// Each row holds the right for public channels, the right for private ones, the rooms offered and
// those picked. An empty array means that the list was shown and nothing was picked; undefined
// means that nothing could be offered, so the question came at once.
test.each([
	[true, true, ['sails', 'ropes'], ['sails']],
	[false, true, ['ropes'], []],
	[false, false, [], undefined]
])('a team goes with those rooms that the user may delete and has picked (%p, %p)', async (...row) => {
	const [deleteCPermission, deletePPermission, offered, selected] = row;
	rights = { deleteCPermission, deletePPermission };
	// Must come before the screen is shown, because the hook takes dispatch out of the store while
	// rendering.
	const dispatch = jest.spyOn(store, 'dispatch').mockImplementation(action => action);
	await showScreen('RoomInfoEditView', Form, { rid: 'crew' }, { SelectListView });
	// The async act lets the database query finish and the selection screen open before the rows
	// are read.
	await act(async () => void fireEvent.click(screen.getByText('Delete')));
	const rows = screen.queryAllByTestId(/^select-list-view-item-/).map(({ textContent }) => textContent);
	// Icons are characters from the private use range and count as text, so they are stripped to
	// leave the names.
	expect(rows.map(text => text?.replace(/[\ue000-\uf8ff]/g, ''))).toEqual(offered);
	for (const name of selected ?? []) fireEvent.click(screen.getByTestId(`select-list-view-item-${name}`));
	if (selected) fireEvent.click(screen.getByTestId('select-list-view-submit'));
	// The third argument of the alert is its buttons, and the second of those confirms.
	jest.mocked(alert).mock.lastCall?.[2]?.[1]?.onPress?.();
	expect(dispatch).toHaveBeenLastCalledWith(deleteRoom(ERoomType.t, room, selected));
	dispatch.mockRestore();
});
