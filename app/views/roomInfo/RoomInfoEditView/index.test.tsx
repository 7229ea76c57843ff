/*
 * Drives the edit screen against a test workspace and checks what each save sends and what the
 * form shows afterwards. Every test starts from the same room, and changes made by others are
 * played by writing to its local row. The recorded calls pile up within a test, so the expected
 * counts rise from one save to the next.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LISTENER } from '@/lib/signals/toast';
import { alert } from '@/platform/window/alert';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { setPermissions } from '@/store/actions/permissions';
import { store } from '@/store/holder';
import { showScreen } from '@/views/testScreen';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { RoomInfoEditView } from '.';

jest.mock('@/platform/window/alert');

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom();
	// The room has to be read only, as the switch for reactions is shown only then. The role of
	// owner matches the rights granted below.
	await changeRow({ topic: 'Plants', joinCodeRequired: false, ro: true, roles: ['owner'] });
	const owner = ['owner'];
	const rights = { 'archive-room': owner, 'unarchive-room': owner, 'set-react-when-readonly': owner };
	act(() => void store.dispatch(setPermissions(rights)));
	await showScreen('RoomInfoEditView', RoomInfoEditView, { rid: RID });
	await screen.findByTestId('room-info-edit-view-name');
});
afterEach(() => endSession(workspace));

/**
 * Written inside act, because the open screen follows the row and renders again.
 */
const changeRow = async (fields: object) => {
	const row = await roomRow();
	await act(() => activeDatabase().write(() => row.update(() => copyFields(row, fields))));
};
const part = (name: string) => screen.getByTestId(`room-info-edit-view-${name}`);
const type = (name: string, value: string) => fireEvent.change(part(name), { target: { value } });
/**
 * The settings are the second argument of each recorded call.
 */
const saved = () => workspace.traffic.named('saveRoomSettings').map(({ given }) => (given as readonly unknown[])[1]);
/**
 * The count is the total since the test began, not the number of calls made by this click. Waiting
 * until the button is disabled again makes sure that the form has taken in the save before the
 * test types on.
 */
const save = async (count: number) => {
	fireEvent.click(part('submit'));
	await waitFor(() => expect(saved()).toHaveLength(count));
	await waitFor(() => expect(part('submit').hasAttribute('disabled')).toBe(true));
};

test('saves what the user has changed since the last time, and nothing that others have', async () => {
	expect(part('submit').hasAttribute('disabled')).toBe(true);
	type('description', 'What grows\nwhere');
	type('password', 'rose');
	fireEvent.click(screen.getByRole('switch', { name: /^Allow reactions/ }));
	// Somebody else changes the topic and the encryption while the user's edits are unsaved. The
	// new topic must show up in the field, but neither change may be part of what is sent.
	await changeRow({ topic: 'Trees', encrypted: true });
	await save(1);
	expect(part('topic')).toHaveProperty('value', 'Trees');
	// An emptied field has to be sent as an empty text, since leaving it out would keep the old
	// description.
	type('description', '');
	await save(2);
	expect(saved()).toEqual([
		{ roomDescription: 'What grows\nwhere', joinCode: 'rose', reactWhenReadOnly: true },
		{ roomDescription: '' }
	]);
	expect(workspace.records.rooms.find(RID)?.joinCodeRequired).toBe(true);
});

test('what is written while the form is being saved stays, and can be saved next', async () => {
	// Holds back the answer, so that the following edits fall between the request and its end.
	const answer = workspace.traffic.holdNext('saveRoomSettings');
	type('topic', 'Trees');
	type('description', 'What grows');
	fireEvent.click(part('submit'));
	await waitFor(() => expect(saved()).toHaveLength(1));
	type('description', 'What grows where');
	type('password', 'rose');
	// The listener has to be there before the answer is released, or the toast that marks the end
	// of the save could be missed.
	const isSaved = new Promise<unknown>(resolve => EventEmitter.addEventListener(LISTENER, resolve));
	answer();
	await act(() => isSaved);
	// The request carried the shorter text. Taking that over now would wipe out what was typed
	// since.
	expect(part('description')).toHaveProperty('value', 'What grows where');
	await save(2);
	// The topic is missing here because the first save has already settled it.
	expect(saved()[1]).toEqual({ roomDescription: 'What grows where', joinCode: 'rose' });
});

test('a code that nobody is told stays until another one is typed, and a reset brings back the room as it is', async () => {
	await changeRow({ topic: 'Trees', joinCodeRequired: true });
	type('topic', 'Mine');
	fireEvent.click(part('reset'));
	// The reset goes back to the row as it is now, not to the Plants with which the screen was
	// opened.
	expect(part('topic')).toHaveProperty('value', 'Trees');
	// The row tells only that there is a code, so the field shows 15 characters of filler in its
	// place.
	expect((part('password') as HTMLInputElement).value).toHaveLength(15);
	// Saving another field must not send the filler as a new code.
	type('topic', 'Bushes');
	await save(1);
	// Imitates the first key pressed after the filler, which is to be replaced and not extended.
	// The next line then types the whole word, and only rose is sent.
	type('password', `${(part('password') as HTMLInputElement).value}r`);
	type('password', 'rose');
	await save(2);
	// Taking a single character away removes the code as a whole, so the third save sends an empty
	// one.
	type('password', (part('password') as HTMLInputElement).value.slice(1));
	await save(3);
	expect(saved()).toEqual([{ roomTopic: 'Bushes' }, { joinCode: 'rose' }, { joinCode: '' }]);
});

test('a reset also takes back which messages are to be hidden', async () => {
	fireEvent.click(screen.getByRole('switch', { name: 'Hide system messages' }));
	fireEvent.click(screen.getByRole('button', { name: /^Hide system messages/ }));
	fireEvent.click(await screen.findByText('Hide "User join" messages'));
	// The button's name includes the chosen kinds, so finding it by this name proves that the
	// choice has arrived.
	const field = { name: 'Hide system messages, Hide "User join" messages' };
	expect(screen.getByRole('button', field)).toBeTruthy();
	fireEvent.click(part('reset'));
	await waitFor(() => expect(screen.queryByRole('button', field)).toBeNull());
});

test('to look at the hidden messages changes nothing for the others', async () => {
	await changeRow({ sysMes: ['uj', 'ul'] });
	// Reset can be pressed only in a changed form, hence the topic. Filling the form anew then
	// opens the switch, as the row now has two hidden kinds.
	type('topic', 'Mine');
	fireEvent.click(part('reset'));
	const hidden = screen.getByRole('switch', { name: 'Hide system messages' });
	expect(hidden.getAttribute('aria-checked')).toBe('true');
	fireEvent.click(hidden);
	// Turning it on again restores both codes, so the first save contains nothing but the topic.
	fireEvent.click(hidden);
	type('topic', 'Bulbs');
	await save(1);
	// Left off this time, the switch leads to an empty list, which is a change and is sent.
	fireEvent.click(screen.getByRole('switch', { name: 'Hide system messages' }));
	await save(2);
	expect(saved()).toEqual([{ roomTopic: 'Bulbs' }, { systemMessages: [] }]);
});

test('a refused name is explained beside its field, and the form keeps it', async () => {
	type('name', 'sales');
	const refusal = new Refusal('error-duplicate-channel-name', 'A channel with name sales exists');
	workspace.traffic.refuseNext('saveRoomSettings', refusal);
	fireEvent.click(part('submit'));
	expect(await screen.findByText('Channel name already taken')).toBeTruthy();
	const title = 'There was an error while saving settings!';
	expect(document.activeElement).toBe(part('name'));
	// The alert shows the server's own message, while the field has the translated one.
	await waitFor(() => expect(alert).toHaveBeenCalledWith(title, refusal.message, expect.anything(), expect.anything()));
	expect(part('name')).toHaveProperty('value', 'sales');
	// A blank name is empty once trimmed, so the form's own rule reports it without another save.
	type('name', ' ');
	expect(await screen.findByText('Name required')).toBeTruthy();
});

test('the room is archived after a question, and the button follows it', async () => {
	fireEvent.click(part('archive'));
	// The alert is mocked and nobody answers it, so the test presses the second button of the last
	// one, which confirms.
	await act(async () => jest.mocked(alert).mock.lastCall?.[2]?.[1]?.onPress?.());
	await waitFor(() => expect(workspace.records.rooms.find(RID)?.archived).toBe(true));
	// The button goes by the local row and not by the workspace's record, so the row is changed as
	// well.
	await changeRow({ archived: true });
	expect(part('unarchive')).toBeTruthy();
});
