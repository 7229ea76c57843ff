/*
 * Checks that the members screen's button for inviting does nothing but give the reason in a room
 * with access attributes. The same room is shown with an empty list of attributes and with one
 * attribute, and the toasts that follow a press are compared.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LISTENER } from '@/lib/signals/toast';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { setPermissions } from '@/store/actions/permissions';
import { store } from '@/store/holder';
import { Nothing, showScreen } from '@/views/testScreen';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { RoomMembersView } from '.';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom();
	// The invite button needs this permission together with the owner role, which each case writes
	// into the room's row.
	store.dispatch(setPermissions({ 'create-invite-links': ['owner'] }));
});
afterEach(() => endSession(workspace));

test.each([
	['has none any more', [], []],
	['has some', [{ key: 'Clearance', values: ['High'] }], ['Not available in ABAC-managed rooms']]
])('nobody is invited past the attributes that a room asks for; this one %s', async (_, abacAttributes, told) => {
	const onToast = jest.fn();
	EventEmitter.addEventListener(LISTENER, onToast);
	const row = await roomRow();
	// Written before the screen is shown, and into the stored row, since the screen prefers that
	// to the room in its params.
	await activeDatabase().write(() => row.update(() => copyFields(row, { roles: ['owner'], abacAttributes })));
	const params = { rid: RID, room: { rid: RID, t: 'c' }, joined: true };
	// InviteUsersView has to be among the screens, as the button isn't drawn without a screen to
	// open.
	await showScreen('RoomMembersView', RoomMembersView, params, { InviteUsersView: Nothing });
	const invite = await screen.findByRole('button', { name: 'Invite users' });
	await act(async () => void fireEvent.click(invite));
	// Comparing the whole list also fails the first case if any toast appears.
	expect(onToast.mock.calls.map(([{ message }]) => message)).toEqual(told);
	EventEmitter.removeListener(LISTENER, onToast);
});
