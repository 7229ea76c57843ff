/*
 * Runs the threads screen against a test workspace whose room holds two threads, and reads the
 * result from the rows' test IDs. The first test walks through the filters and changes the room's
 * row on the way; the second replaces navigation with a spy to count what opens.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { NavigationService } from '@/lib/navigation/navigationService';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { showScreen } from '@/views/testScreen';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { ThreadMessagesView } from '.';

/**
 * The only reply comes one minute after the thread began: beans, begun 30 minutes ago, was
 * answered 29 minutes ago, and peas 19 minutes ago. That is why peas is expected first.
 */
const thread = (_id: string, from: string, answeredBy: string, minutesAgo: number) => ({
	_id,
	from,
	text: `About ${_id}`,
	minutesAgo,
	replies: [{ from: answeredBy, text: 'Yes', minutesAgo: minutesAgo - 1 }]
});

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom([thread('beans', 'bob', 'carol', 30), thread('peas', 'bob', 'alice', 20)]);
});
afterEach(() => endSession(workspace));

/**
 * "thread-messages-view-About " is 27 characters long, so the slice leaves the thread's id, such
 * as "beans".
 */
const listed = () => screen.queryAllByTestId(/^thread-messages-view-About/).map(row => row.dataset.testid?.slice(27));
const choose = async (filter: string) => {
	fireEvent.click(screen.getByRole('button', { name: 'Filter' }));
	fireEvent.click(await screen.findByText(filter));
};

// Alice answered only peas, so Following leaves that one. Unread starts out empty and must fill by
// itself once the room's row names beans, without the screen being opened again.
test('shows the threads by their last reply, and those that the user chooses', async () => {
	await showScreen('ThreadMessagesView', ThreadMessagesView, { rid: RID, t: 'c' });
	await waitFor(() => expect(listed()).toEqual(['peas', 'beans']));
	await choose('Following');
	await waitFor(() => expect(listed()).toEqual(['peas']));
	await choose('Unread');
	await screen.findByText('There are no unread threads');
	const row = await roomRow();
	await act(() => activeDatabase().write(() => row.update(() => copyFields(row, { tunread: ['beans'] }))));
	await waitFor(() => expect(listed()).toEqual(['beans']));
	await choose('All');
	await waitFor(() => expect(listed()).toEqual(['peas', 'beans']));
});

test('two taps open one thread', async () => {
	// The stub opens nothing, so the list stays in place for the second tap.
	const push = jest.spyOn(NavigationService, 'push').mockReturnValue();
	await showScreen('ThreadMessagesView', ThreadMessagesView, { rid: RID, t: 'c' });
	const row = await screen.findByTestId('thread-messages-view-About beans');
	for (let taps = 0; taps < 2; taps++) fireEvent.click(row);
	// Comparing the whole list of calls makes a second push fail the test, which a check of the
	// last call would miss.
	expect(push.mock.calls).toEqual([
		['RoomView', expect.objectContaining({ rid: RID, tmid: 'beans', name: 'About beans', t: 'thread' })]
	]);
});
