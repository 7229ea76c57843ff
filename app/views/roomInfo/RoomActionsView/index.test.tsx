/*
 * Runs the whole screen against a test workspace and the app's database, with the alert and the
 * video conference hook mocked. The tests change the stored row or the store, press a row where
 * one is needed, and then check the screen, the recorded traffic or the workspace's own records.
 * Each test gets a fresh session, which is ended after it.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { useVideoConf } from '@/containers/calls/useVideoConf';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { storeRecords } from '@/database/storeRecords';
import { alert } from '@/platform/window/alert';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { setPermissions } from '@/store/actions/permissions';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { Nothing, showScreen } from '@/views/testScreen';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { RoomActionsView } from '.';

jest.mock('@/platform/window/alert');
jest.mock('@/containers/calls/useVideoConf', () => ({ useVideoConf: jest.fn() }));

let workspace: Workspace;
beforeEach(async () => {
	// Video calls are enabled here so that the call row is drawn and its disabled state depends on
	// the screen alone.
	jest.mocked(useVideoConf).mockReturnValue({
		callEnabled: true,
		disabledTooltip: false,
		showInitCallActionSheet: jest.fn()
	});
	workspace = await startInRoom();
});
afterEach(() => endSession(workspace));

const changeRoom = async (fields: object) => {
	const row = await roomRow();
	// The change goes to the stored row and not to the screen's params, so an open screen has to
	// notice it by itself.
	await act(() => activeDatabase().write(() => row.update(() => copyFields(row, fields))));
};
/**
 * ScreenRow leaves out a row whose screen the app lacks, so MessagesView has to be registered for
 * the Files row to be found.
 */
const show = () =>
	showScreen(
		'RoomActionsView',
		RoomActionsView,
		{ rid: RID, t: 'c' },
		{ RoomMembersView: Nothing, MessagesView: Nothing }
	);
/**
 * Only the start of the name is matched, since a subtitle may follow the title in it.
 */
const isUsable = (name: string) =>
	!screen.getByRole('button', { name: new RegExp(`^${name}`) }).hasAttribute('disabled');

test('counts the members once, and again when there are more or fewer', async () => {
	await show();
	await screen.findByText('3 members');
	// Waits until the count has been written to the row. That write is itself a change of the row,
	// and the next line makes sure that it led to no second request.
	await waitFor(async () => expect((await roomRow()).usersCount).toBe(3));
	expect(workspace.traffic.named('channels.counters')).toHaveLength(1);
	// Differs from the 3 that were counted, which has to bring about a new count.
	await changeRoom({ usersCount: 4 });
	await waitFor(() => expect(workspace.traffic.named('channels.counters')).toHaveLength(2));
});

test('whose key is missing on this device, of that room nothing can be listed nor said in a call', async () => {
	await show();
	// Files gets isWarned directly and the call gets it as its disabled prop, so the two names
	// cover both ways.
	const names = ['Files', 'Video call'];
	expect(names.map(isUsable)).toEqual([true, true]);
	act(() => void store.dispatch(updateSettings('E2E_Enable', true)));
	await changeRoom({ encrypted: true });
	expect(names.map(isUsable)).toEqual([false, false]);
});

test('a refusal is told', async () => {
	// The row needs both rights: edit-room for Conversions to draw anything, and create-team for
	// this button. The role that holds them is given to the user in the next line.
	act(() => void store.dispatch(setPermissions({ 'edit-room': ['owner'], 'create-team': ['owner'] })));
	await changeRoom({ roles: ['owner'] });
	await show();
	fireEvent.click(await screen.findByTestId('room-actions-convert-to-team'));
	// Can be set after the click, because the request goes out only once the alert is confirmed.
	// The next line does that by pressing the second of the buttons in the alert's third argument.
	workspace.traffic.refuseNext('channels.convertToTeam', new Refusal('error-not-allowed', 'Not allowed'));
	await act(async () => jest.mocked(alert).mock.lastCall?.[2]?.[1]?.onPress?.());
	await waitFor(() =>
		expect(alert).toHaveBeenLastCalledWith('Oops!', 'Not allowed', expect.anything(), expect.anything())
	);
});

test('blocks the other person of a direct message', async () => {
	const { records } = workspace;
	const [alice, bob] = ['alice', 'bob'].flatMap(name => records.people.named(name) ?? []);
	if (!alice || !bob) throw new Error('Somebody is missing');
	const { _id: rid } = records.rooms.add([alice, bob], { t: 'd' });
	const row = { _id: 'dm', rid, t: 'd', name: 'bob', uids: [alice._id, bob._id] };
	await storeRecords(activeDatabase().get('subscriptions'), { records: [row], idOf: room => room.rid });
	// No member is passed, so the person to block has to be found through the room's own details.
	await showScreen('RoomActionsView', RoomActionsView, { rid, t: 'd' });
	fireEvent.click(await screen.findByRole('button', { name: 'Block' }));
	// Looks at what the workspace holds for alice, so the request must have arrived with the right
	// room and value.
	await waitFor(() => expect(records.rooms.subscription(alice, rid)?.blocker).toBe(true));
});
