/*
 * Drives the lists of a room against a test workspace: the words for an empty list, a retry after
 * the channel turned private, unpinning, and the way from a file to its message. Most tests open
 * the view through show, which first starts a workspace with the messages below and keeps it in a
 * shared variable, so that afterEach can end its session. The last table checks mediaFields by
 * itself.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { NavigationService } from '@/lib/navigation/navigationService';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { setUser } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { store } from '@/store/holder';
import { showScreen } from '@/views/testScreen';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace, WorkspaceOptions } from '../../../../workspace/startWorkspace';
import type { MessageListName } from '../params';
import { MessagesView } from '.';
import { mediaFields } from './fileMessage';

/**
 * Two pinned messages, so that unpinning one can be seen to leave the other, and one message with
 * a file for the Files list.
 */
const MESSAGES = [
	{ _id: 'pinned1', from: 'bob', text: 'Water the plants', pinned: true, minutesAgo: 9 },
	{ _id: 'pinned2', from: 'bob', text: 'Close the gate', pinned: true, minutesAgo: 8 },
	{ _id: 'poster', from: 'carol', text: 'The poster', file: 'poster.jpg', minutesAgo: 7 }
];

let workspace: Workspace;
const show = async (name: MessageListName, options?: WorkspaceOptions) => {
	workspace = await startInRoom(MESSAGES, options);
	await showScreen('MessagesView', MessagesView, { rid: RID, t: 'c', name });
};
afterEach(() => endSession(workspace));

test.each([
	['Mentions', 'mentioned-messages-view', 'No mentioned messages'],
	['Starred', 'starred-messages-view', 'No starred messages']
] as const)('%s says that there are none', async (name, testID, text) => {
	await show(name);
	await waitFor(() => expect(screen.getByTestId(testID).textContent).toBe(text));
});

test('a channel that turns private under its open list is asked for as a private one', async () => {
	workspace = await startInRoom();
	// Only the next call of this name is refused. The list then fails to load, which brings up the
	// button to try again.
	workspace.traffic.refuseNext('channels.messages', new Refusal('error-room-not-found', 'No'));
	await showScreen('MessagesView', MessagesView, { rid: RID, t: 'c', name: 'Mentions' });
	const tryAgain = await screen.findByRole('button', { name: 'Try again' });
	const row = await roomRow();
	// The route's parameters still say t: 'c', so the stored row is the only source from which the
	// view can learn of 'p'. The retry must come after this write, or it would ask for a channel
	// again.
	await act(() => activeDatabase().write(() => row.update(() => copyFields(row, { t: 'p' }))));
	fireEvent.click(tryAgain);
	await waitFor(() => expect(workspace.traffic.named('groups.messages')).toHaveLength(1));
});

test('what is unpinned leaves the list, for those who may do it', async () => {
	await show('Pinned');
	const message = await screen.findByText('Close the gate');
	fireEvent.contextMenu(message);
	// Without the permission a long press has no handler in the pinned list, so no menu opens.
	expect(screen.queryByText('Unpin')).toBeNull();
	const { roles } = workspace.records.people.named('alice') ?? {};
	// The role and the permission are set while the list is open. The same row must then offer the
	// menu without being loaded again.
	act(() => {
		store.dispatch(setUser({ roles }));
		store.dispatch(setPermissions({ 'pin-message': ['user'] }));
	});
	fireEvent.contextMenu(message);
	fireEvent.click(await screen.findByText('Unpin'));
	await waitFor(() => expect(screen.queryByText('Close the gate')).toBeNull());
	expect(screen.queryByText('Water the plants')).not.toBeNull();
	// The row could vanish from the screen alone, so the workspace's own record is looked at too.
	expect(workspace.records.messages.find('pinned2')?.pinned).toBe(false);
});

test('a file leads to the message that brought it, however much was said in the same minute', async () => {
	// Replaced by a mock, so that the jump is seen in its arguments and nothing navigates.
	const setParams = jest.spyOn(NavigationService, 'setParams').mockReturnValue();
	await show('Files');
	const [poster] = workspace.records.files.of(RID);
	// The messages are one millisecond apart, starting at the very time of the upload. All 130
	// fall within 0.13 seconds, so closeness in time does not single out the poster's message.
	for (let count = 0; count < 130; count++) {
		workspace.say('bob', RID, 'So do I', { ts: new Date(Number(poster?.uploadedAt) + count) });
	}
	fireEvent.click(await screen.findByLabelText(/^carol \d/));
	await waitFor(() => expect(setParams).toHaveBeenCalledWith({ jumpToMessageId: 'poster' }));
});

// A type that is neither image, audio nor video, or is absent, becomes a plain link of type file.
test.each([
	['image/png', { image_url: '/f', image_type: 'image/png' }],
	['audio/mpeg', { audio_url: '/f', audio_type: 'audio/mpeg' }],
	['video/mp4', { video_url: '/f', video_type: 'video/mp4' }],
	['application/pdf', { title_link: '/f', type: 'file' }],
	[undefined, { title_link: '/f', type: 'file' }]
])('a file of type %s', (type, fields) => {
	expect(mediaFields({ type, url: '/f' })).toEqual(fields);
});
