/*
 * Runs the search screen against a test workspace whose room has a long history. The number of
 * `chat.search` calls tells whether the server was asked or the device searched by itself. Each
 * test gets its own workspace, because both interfere with its traffic or its records.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { NavigationService } from '@/lib/navigation/navigationService';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { loadMessagesForRoom } from '@/services/messages/history/history';
import { RID, startInRoom, storedRows } from '@/services/messages/testRoom';
import { showScreen } from '@/views/testScreen';
import { longHistory } from '../../../../workspace/records/large';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { SearchMessagesView } from '.';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom(longHistory(20, ['bob']));
});
afterEach(() => endSession(workspace));

const type = (value: string) =>
	fireEvent.change(screen.getByTestId('search-message-view-input'), { target: { value } });
const asked = () => workspace.traffic.named('chat.search').length;

test('only the answer to the latest text shows, and a result leads to its message', async () => {
	const jump = jest.spyOn(NavigationService, 'setParams').mockReturnValue();
	await showScreen('SearchMessagesView', SearchMessagesView, { rid: RID, t: 'c' });
	// The first answer is held back, so that it arrives when the second search already shows its
	// results.
	const release = workspace.traffic.holdNextAnswer('chat.search');
	type('supplier');
	await waitFor(() => expect(asked()).toBe(1));
	type('7: ');
	const found = await screen.findByText(/^17: /);
	release();
	// A dropped answer leaves nothing to wait for, so a short pause gives it the time to show up
	// wrongly.
	await new Promise(resolve => setTimeout(resolve, 50));
	expect(screen.queryByText(/supplier/)).toBeNull();
	fireEvent.click(found);
	expect(jump).toHaveBeenCalledWith({ jumpToMessageId: 'history0000000017' });
	type('no such words');
	await screen.findByText('No results found');
	type('');
	await waitFor(() => expect(screen.queryByText('No results found')).toBeNull());
	// Four texts but three calls: the empty one asks nothing.
	expect(asked()).toBe(3);
});

test('what only this device can read is searched here', async () => {
	await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
	const locked = (await storedRows())[0];
	await activeDatabase().write(async () => {
		// The text of the locked row begins with 17 too, so only its state can keep it out of the
		// results.
		await locked?.update(() => copyFields(locked, { t: 'e2e', e2e: 'pending', msg: '17: x8Fk' }));
	});
	// The device hasn't heard of it yet.
	const room = workspace.records.rooms.find(RID);
	if (room) workspace.records.rooms.update(room, { encrypted: true });
	await showScreen('SearchMessagesView', SearchMessagesView, { rid: RID });
	// The stored text has a colon where this has a dash, so the search on the device must match
	// signs loosely.
	type('17- ');
	// Fails on more than one match as well, which shows that the locked row was left out.
	await screen.findByText(/^17: /);
	expect(screen.queryByText('Encrypted message')).toBeNull();
	expect(asked()).toBe(0);
});
