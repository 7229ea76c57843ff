/*
 * Runs the forwarding screen against a test workspace with one room that holds a message and two
 * rooms that can receive it. One test refuses a single post and checks that a second attempt
 * reaches just the room that was left out. The other turns the message into an encrypted one and
 * checks that nothing is sent before the user confirms.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { getMessageById } from '@/database/lookups/messages';
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { alert } from '@/platform/window/alert';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { loadMessagesForRoom } from '@/services/messages/history/history';
import { RID, startInRoom } from '@/services/messages/testRoom';
import { showScreen } from '@/views/testScreen';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { ForwardMessageView } from '.';

// With the mock in place the tests can count the alerts, read their text and press their buttons
// themselves.
jest.mock('@/platform/window/alert');

const ROOMS = ['kitchen', 'cellar'];
let workspace: Workspace;
beforeEach(async () => {
	const members = ['alice', 'bob'];
	const rooms = [
		{ _id: RID, name: 'garden', members, messages: [{ _id: 'plants', from: 'bob', text: 'Water the plants' }] },
		...ROOMS.map(name => ({ _id: name, name, members }))
	];
	workspace = await startInRoom([], { rooms });
	// The picker searches the local database, so the two target rooms need subscriptions there
	// besides existing on the server.
	const records = ROOMS.map(name => ({ _id: name, rid: name, t: 'c', name, open: true }));
	await storeRecords(activeDatabase().get('subscriptions'), { records, idOf: ({ rid }) => rid });
	// Brings the message into the local database, where both tests look it up by its id.
	await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
});
afterEach(() => endSession(workspace));

test('after a failure only the rooms that lack the message get it', async () => {
	const message = await getMessageById('plants', null, activeDatabase());
	if (!message) throw new Error('The message is missing');
	await showScreen('ForwardMessageView', ForwardMessageView, { message });
	await screen.findByText('Water the plants');
	const send = screen.getByTestId('forward-message-view-send');
	expect(send.hasAttribute('disabled')).toBe(true);

	fireEvent.click(screen.getByTestId('select-person-or-channel'));
	for (const name of ROOMS) fireEvent.click(await screen.findByTestId(`multi-select-item-${name}`));
	// The two posts start together, and it doesn't matter which of them meets the refusal: the
	// expectations below hold either way.
	workspace.traffic.refuseNext('chat.postMessage', new Refusal('error-not-allowed', 'Not allowed'));
	await act(async () => void fireEvent.click(send));
	await waitFor(() => expect(alert).toHaveBeenCalledTimes(1));
	// The button is enabled again only after the first attempt has ended entirely, so the second
	// click can't be lost to a disabled button.
	await waitFor(() => expect(send.hasAttribute('disabled')).toBe(false));
	fireEvent.click(send);
	const told = () => ROOMS.map(name => workspace.records.messages.of(name).map(({ msg }) => msg));
	const link = `[ ](${workspace.url}/channel/garden?msg=plants)\n`;
	// One link in each room shows that the room which had succeeded got no second copy.
	await waitFor(() => expect(told()).toEqual([[link], [link]]));
	// Two calls in the first attempt, one of them refused, and one more in the second: 2 + 1 = 3.
	expect(workspace.traffic.named('chat.postMessage')).toHaveLength(3);
});

test('whoever forwards an encrypted message is told first who will be able to read it', async () => {
	const message = await getMessageById('plants', null, activeDatabase());
	if (!message) throw new Error('The message is missing');
	await activeDatabase().write(() => message.update(() => Object.assign(message, { t: 'e2e', e2e: 'done' })));
	await showScreen('ForwardMessageView', ForwardMessageView, { message });
	fireEvent.click(screen.getByTestId('select-person-or-channel'));
	fireEvent.click(await screen.findByTestId('multi-select-item-cellar'));
	const told = () => workspace.records.messages.of('cellar');
	fireEvent.click(screen.getByTestId('forward-message-view-send'));
	// The alert takes its title first, then the text and the buttons, and only the latter two
	// matter here.
	const [, words, buttons] = jest.mocked(alert).mock.lastCall ?? [];
	expect([words, told()]).toEqual([expect.stringContaining('Only members of the encrypted room'), []]);
	// The second button is the one that confirms; pressing it is what starts the sending.
	await act(async () => buttons?.[1]?.onPress?.());
	await waitFor(() => expect(told()).toHaveLength(1));
});
