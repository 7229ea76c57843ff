/*
 * Renders the right side of the header inside a test workspace and compares the buttons by their
 * spoken labels. Settings, rows and the room's fields are changed from case to case, and the order
 * of the labels is checked along with their presence. The last test goes through the real
 * database, so that the follow button must react to stored changes by itself.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { RID, startInRoom } from '@/services/messages/testRoom';
import { updateSettings } from '@/store/actions/settings';
import { setTroubleshootingNotification } from '@/store/actions/troubleshootingNotification';
import { store } from '@/store/holder';
import { Nothing, showScreen } from '@/views/testScreen';
import type { Workspace } from '../../../../../workspace/startWorkspace';
import type { Room } from '../useRoom';
import { RightButtonsContainer } from './RightButtons';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom();
	// Threads are switched on for every test, since their button depends on this setting.
	act(() => void store.dispatch(updateSettings('Threads_enabled', true)));
});
afterEach(() => endSession(workspace));

const toggleFollowThread = jest.fn();
/**
 * Only these screens can be opened. A button that needs another one, such as that for encryption,
 * therefore doesn't appear.
 */
const others = { ThreadMessagesView: Nothing, SearchMessagesView: Nothing, NotificationPrefView: Nothing };
/**
 * `Buttons` takes no props as a screen, so `show` leaves them here and must set them before it
 * renders.
 */
let shown: Pick<ComponentProps<typeof RightButtonsContainer>, 'room' | 'tmid'>;
const Buttons = () => (
	<RightButtonsContainer
		{...shown}
		omnichannelPermissions={{ canReturnQueue: true }}
		toggleFollowThread={toggleFollowThread}
		closeEmojiAndAction={action => action()}
	/>
);
function show(room: Partial<Room>, tmid?: string) {
	shown = { room: { id: RID, rid: RID, t: 'c', name: 'garden', ...room }, tmid };
	return showScreen('RoomView', Buttons, { rid: RID }, others);
}
/**
 * `queryAllByRole` gives an empty list where `getAllByRole` would throw, which the cases without
 * buttons rely on.
 */
const buttons = () => screen.queryAllByRole('button').map(button => button.getAttribute('aria-label'));

// The last three rows fix the order of precedence: of three unread threads, two with a group
// mention give "2 unread", and one with a mention of the user gives "1 unread" even beside those
// two.
test.each<[string, Partial<Room>, string[]]>([
	['a room', {}, ['Threads', 'Search messages']],
	['a room that stays silent', { disableNotifications: true }, ['Notifications', 'Threads', 'Search messages']],
	['an invitation', { status: 'INVITED', inviter: { _id: 'bob', username: 'bob' } }, []],
	['a chat that nobody has taken', { t: 'l', status: 'queued' }, []],
	['a chat of a customer', { t: 'l' }, ['More']],
	['unread threads', { tunread: ['a', 'b', 'c'] }, ['Threads, 3 unread', 'Search messages']],
	[
		'unread threads with a mention of a group',
		{ tunread: ['a', 'b', 'c'], tunreadGroup: ['a', 'b'] },
		['Threads, 2 unread, group mention', 'Search messages']
	],
	[
		'unread threads with a mention of the user',
		{ tunread: ['a', 'b', 'c'], tunreadGroup: ['a', 'b'], tunreadUser: ['c'] },
		['Threads, 1 unread, direct mention', 'Search messages']
	]
])('%s', async (_, room, names) => {
	await show(room);
	expect(buttons()).toEqual(names);
});

// The buttons stay in place but can't be pressed, so the header doesn't hide what the room would
// offer.
test('of a room that can not be read nothing is listed', async () => {
	act(() => void store.dispatch(updateSettings('E2E_Enable', true)));
	await show({ encrypted: true });
	for (const name of ['Threads', 'Search messages']) {
		expect(screen.getByRole('button', { name }).hasAttribute('disabled')).toBe(true);
	}
});

// Neither button is shown: the trouble rules out the way to the preferences, though that screen
// exists here.
test('trouble with notifications goes before what the room has set', async () => {
	act(() => void store.dispatch(setTroubleshootingNotification({ issuesWithNotifications: true })));
	await show({ disableNotifications: true });
	// There is no screen yet that would help.
	expect(buttons()).toEqual(['Threads', 'Search messages']);
});

test('a thread is followed and left, also one whose first message stands among the threads alone', async () => {
	await show({}, 'thread');
	// With no row in either table the thread counts as followed.
	expect(buttons()).toEqual(['Unfollow thread']);
	// The head is stored among the threads alone, with a follower who isn't the user, so the label
	// has to turn to "Follow thread".
	const head = { _id: 'thread', rid: RID, msg: 'Who?', replies: ['somebody'], tlm: new Date() };
	const threads = activeDatabase().get('threads');
	await act(() => storeRecords(threads, { records: [head], idOf: ({ _id }) => _id }));
	fireEvent.click(await screen.findByRole('button', { name: 'Follow thread' }));
	expect(toggleFollowThread).toHaveBeenLastCalledWith(false, 'thread');
	const row = await threads.find('thread');
	// The handler is a mock and changes nothing, so the test writes the new follower itself. The
	// row already exists, which makes this a check that changes of `replies` are watched, not only
	// new rows.
	await act(() =>
		activeDatabase().write(() =>
			row.update(() => {
				row.replies = [connectedWorkspace().user.id ?? ''];
			})
		)
	);
	await waitFor(() => expect(buttons()).toEqual(['Unfollow thread']));
});
