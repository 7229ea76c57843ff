/*
 * Renders the room screen inside a navigation container and drives it against a test workspace
 * whose requests can be refused, held back and counted. State reaches the screen by three ways:
 * messages said in the workspace, fields written to the local room record, and actions dispatched
 * to the store. The tests then check what is on the screen, which route is current and which
 * requests the workspace has received. Workspace, database and store are shared by all tests, so
 * what one leaves behind is there for the next; this is why several of them put back the fields or
 * the store state they have changed.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, cleanup, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { ComponentFrame } from '@/containers/ComponentFrame';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { NavigationService as navigation } from '@/lib/navigation/navigationService';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LISTENER } from '@/lib/signals/toast';
import { connectedWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { connectSuccess, disconnect } from '@/store/actions/connect';
import { encryptionSet } from '@/store/actions/encryption';
import { loginRequest, setUser } from '@/store/actions/login';
import { updateSettings } from '@/store/actions/settings';
import { setSupportedVersions } from '@/store/actions/supportedVersions';
import { store } from '@/store/holder';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import type { RoomViewParams } from '../params';
import { RoomView } from '.';

const Stack = createNativeStackNavigator();

let workspace: Workspace;
beforeAll(async () => {
	// The two messages lie 1999 minutes apart, which is more than a day, so they fall on different
	// dates at whatever hour the tests run.
	workspace = await startInRoom([
		{ from: 'bob', text: 'Yesterday', minutesAgo: 2000 },
		{ from: 'bob', text: 'Today', minutesAgo: 1 }
	]);
});
afterAll(() => endSession(workspace));

/**
 * Mounts the room on top of the rooms list, so that going back or being put out of the room has a
 * route to land on. The list renders nothing, which keeps its content out of the queries. Without
 * params the room screen gets no rid and shows its empty pane.
 */
function open(params?: RoomViewParams) {
	const ref = navigation.navigationRef as { current: never };
	return render(
		<ComponentFrame>
			<NavigationContainer
				ref={value => {
					// The tests and the screen navigate through the service, not through this
					// container, so the service has to hold the container's ref. React calls this
					// with null when the tree is unmounted.
					ref.current = value as never;
				}}
				initialState={{ routes: [{ name: 'RoomsListView' }, { name: 'RoomView', params }] }}
			>
				<Stack.Navigator>
					<Stack.Screen name='RoomsListView'>{() => null}</Stack.Screen>
					<Stack.Screen name='RoomView' component={RoomView} />
				</Stack.Navigator>
			</NavigationContainer>
		</ComponentFrame>
	);
}

const changeRoom = async (fields: object) => {
	// Writes to the local record only, without a word to the workspace, as if the change had
	// already arrived. The write runs inside act, so the screen has rendered the new state when
	// this resolves and the callers can query without waiting.
	const row = await roomRow();
	await act(() => activeDatabase().write(() => row.update(() => copyFields(row, fields))));
};

test('loads the room again after a failure, and follows what becomes of it', async () => {
	// Has to be set up before the room opens, because opening is what sends the request.
	workspace.traffic.refuseNext('channels.history', new Refusal('error-internal', 'Not now'));
	open({ rid: RID, t: 'c', name: 'garden' });
	await waitFor(() => expect(screen.getByText('Today')).toBeTruthy());
	// In the DOM standard 4 means that the argument follows the node, so "Today" stands below
	// "Yesterday".
	expect(screen.getByText('Yesterday').compareDocumentPosition(screen.getByText('Today'))).toBe(4);
	expect(screen.getByTestId('message-composer-input')).toBeTruthy();

	await changeRoom({ ro: true });
	expect(screen.getByText('This room is read only')).toBeTruthy();
	expect(screen.queryByTestId('message-composer-input')).toBeNull();
	act(() => void store.dispatch(updateSettings('E2E_Enable', true)));
	// The room is now encrypted and an invitation at once. The invitation has to win, because
	// OpenRoom checks for it before it looks at the encryption; only when the next write takes the
	// invitation away does the notice about encryption show.
	await changeRoom({ ro: false, encrypted: true, status: 'INVITED', inviter: { _id: 'bob', username: 'bob' } });
	expect(screen.getByText('Invitation to join garden')).toBeTruthy();
	await changeRoom({ status: null, inviter: null });
	expect(screen.getByTestId('room-view-encrypted-room')).toBeTruthy();

	// The room names a key and the user has encryption switched on, but the record has no key of
	// the user's own yet. That is a different state from the one before, and it gets its own
	// screen.
	await changeRoom({ e2eKeyId: 'key' });
	act(() => void store.dispatch(encryptionSet(true)));
	expect(screen.getByText('Check back in a few moments')).toBeTruthy();
	const readings = () => workspace.traffic.named('subscriptions.read').length;
	// Counted just before the key is written, so that earlier readings can't pass for the one that
	// the key brings about.
	const before = readings();
	// Once the key is there the messages can be read, so the composer comes back and the room is
	// reported as read once more.
	await changeRoom({ E2EKey: 'key of alice' });
	expect(screen.getByTestId('message-composer-input')).toBeTruthy();
	await waitFor(() => expect(readings()).toBeGreaterThan(before));
	// Later tests open the same room and expect to see its messages, so the encryption fields are
	// cleared again.
	await changeRoom({ encrypted: false, e2eKeyId: null, E2EKey: null });

	act(() => EventEmitter.emit('ROOM_REMOVED', { rid: RID }));
	await waitFor(() => expect(navigation.getCurrentRoute()?.name).toBe('RoomsListView'));
	expect(await screen.findByText('You were removed from garden')).toBeTruthy();
	await userEvent.click(screen.getByRole('button', { name: 'OK' }));
});

test('an app hears of each press once the connection is back, also where its buttons share one action', async () => {
	// Collects the value of each interaction that the workspace has received for the app. The path
	// ends with the appId of the block below.
	const heard = () =>
		workspace.traffic.named('/api/apps/ui.interaction/list/').map(({ given }) => Object(given).payload.value);
	const items = ['Milk', 'Bread', 'Salt'];
	// The buttons share one actionId and differ in their value alone, so a queue that told presses
	// apart by the action would lose two of the three.
	const elements = items.map(text => ({ type: 'button', actionId: 'tick', text, value: text }));
	workspace.say('bob', RID, '', { blocks: [{ type: 'actions', appId: 'list', blockId: 'items', elements }] });
	open({ rid: RID, t: 'c', name: 'garden' });
	await screen.findByRole('button', { name: 'Milk' });
	// From here on the presses can't be sent and have to wait for the connection.
	act(() => void store.dispatch(disconnect()));
	for (const name of items) await userEvent.click(screen.getByRole('button', { name }));
	// Whoever comes back doesn't see that they have pressed, and means the same.
	cleanup();
	open({ rid: RID, t: 'c', name: 'garden' });
	// "Milk" is pressed a second time, on a freshly mounted screen. Four presses in all must still
	// arrive as three values, each of them once.
	await userEvent.click(await screen.findByRole('button', { name: 'Milk' }));
	act(() => void store.dispatch(connectSuccess()));
	// They leave side by side.
	await waitFor(() => expect(heard().sort()).toEqual(['Bread', 'Milk', 'Salt']));
});

test('loads the replies of a thread again after a failure', async () => {
	// The first message becomes the head of the thread: its id is the tmid of the reply and of the
	// route.
	const { _id: tmid } = workspace.say('bob', RID, 'Where is the hose?');
	workspace.say('bob', RID, 'In the shed', { tmid });
	workspace.traffic.refuseNext('getThreadMessages', new Refusal('error-internal', 'Not now'));
	open({ rid: RID, t: 'thread', tmid, name: 'Where is the hose?' });
	expect(await screen.findByText('In the shed')).toBeTruthy();
});

// The second value is the room's lastOpen. Null stands for a room that hasn't been opened yet; the
// other lies 3,600,000 ms, one hour, ahead, so the message said in the test is older than it
// although it is new.
test.each([
	['loaded for the first time', null],
	['loaded anew after the clock of the workspace was ahead', new Date(Date.now() + 3_600_000)]
])('a room that was being %s when the connection broke loads as soon as that is back', async (text, lastOpen) => {
	// The record has to carry the value before the screen mounts, since loading begins with the
	// opening.
	const row = await roomRow();
	await activeDatabase().write(() => row.update(() => copyFields(row, { lastOpen })));
	workspace.say('bob', RID, text);
	// Keeps the first request without an answer until release is called, like one that was lost
	// with its connection.
	const release = workspace.traffic.holdNext('channels.history');
	open({ rid: RID, t: 'c', name: 'garden' });
	const asked = workspace.traffic.named('channels.history').length;
	// Wait until the request is really under way; a catch-up that began earlier would not meet a
	// hanging load.
	await waitFor(() => expect(workspace.traffic.named('channels.history').length).toBe(asked + 1));
	// The text has to show while the first request is still held, so it can't come from that
	// request's answer. Only afterwards is the request let go, so that it doesn't stay open.
	connectedWorkspace().catchUps.begin();
	expect(await screen.findByText(text)).toBeTruthy();
	release();
});

test('a room that the user is not in can be read and joined', async () => {
	// Bob is the only member, so alice, who is logged in, has no subscription to this room.
	const room = workspace.records.rooms.add([workspace.records.people.named('bob') as never], { name: 'lobby', t: 'c' });
	workspace.say('bob', room._id, 'Come in');
	open({ rid: room._id, t: 'c', name: 'lobby' });
	expect(await screen.findByText('Come in')).toBeTruthy();
	expect(screen.getByText('You are in preview mode')).toBeTruthy();
	// Two quick clicks must lead to a single request to join, which is counted below.
	await userEvent.dblClick(await screen.findByRole('button', { name: 'Join' }));
	expect(await screen.findByTestId('message-composer-input')).toBeTruthy();
	expect(workspace.traffic.named('channels.join')).toHaveLength(1);
	// Asks the workspace itself, since the composer alone would only show that the screen believes
	// in the joining.
	expect(workspace.records.rooms.subscription(workspace.records.people.named('alice') as never, room._id)).toBeTruthy();
});

test.each(['c', 'p'] as const)('a room of type %s with a code asks for it until it is right', async t => {
	const { rooms } = workspace.records;
	// Who sees a room sees the discussions in it, also private ones.
	const { _id: rid } = rooms.add([], { name: 'cellar', t, prid: RID });
	// The code is known to the workspace only; the room handed over in the params says nothing of
	// it, as the next comment explains.
	rooms.joinCodes.set(rid, 'wine');
	// A search doesn't tell that there is a code.
	open({ rid, t, name: 'cellar', room: { rid, t, name: 'cellar' } });
	// A click on a disabled button does nothing, so the test waits until the button can be used.
	await waitFor(() => expect(screen.getByTestId('room-view-join-button').hasAttribute('disabled')).toBe(false));
	await userEvent.click(screen.getByTestId('room-view-join-button'));
	// The wrong code is sent with the Enter key and the right one with the button, so both ways
	// are covered.
	await userEvent.type(await screen.findByTestId('join-code-input'), 'beer{Enter}');
	expect(await screen.findByText('Code or password invalid')).toBeTruthy();
	await userEvent.clear(screen.getByTestId('join-code-input'));
	// Changing the input takes the complaint about the former code away before anything is sent
	// again.
	expect(screen.queryByText('Code or password invalid')).toBeNull();
	await userEvent.type(screen.getByTestId('join-code-input'), 'wine');
	await userEvent.click(screen.getByTestId('join-code-submit'));
	await waitFor(() => expect(screen.queryByTestId('join-code')).toBeNull());
	expect(screen.queryByTestId('room-view-join')).toBeNull();
});

test('the announcement shows until the user has closed it', async () => {
	await changeRoom({ announcement: '**Frost** tonight', bannerClosed: false });
	open({ rid: RID, t: 'c', name: 'garden' });
	await userEvent.click(screen.getByTestId('room-view-banner'));
	// Title and text run together in textContent. The asterisks are gone because the dialog
	// renders the markup.
	expect((await screen.findByTestId('room-view-banner-dialog')).textContent).toBe('AnnouncementFrost tonight');
	// Taking the announcement away while its dialog is open closes the dialog. The new one brings
	// the banner back, but must not open the dialog by itself.
	await changeRoom({ announcement: null });
	await changeRoom({ announcement: 'Thaw' });
	expect(screen.queryByTestId('room-view-banner-dialog')).toBeNull();
	await userEvent.click(screen.getByTestId('room-view-banner-close'));
	await waitFor(() => expect(screen.queryByTestId('room-view-banner')).toBeNull());
	// The closing is kept in the room's record, not just in the state of the screen.
	expect((await roomRow()).bannerClosed).toBe(true);
});

test('an invitation can be answered again after a failure, and a rejected room goes without a word', async () => {
	await changeRoom({ status: 'INVITED', inviter: { _id: 'bob', username: 'bob', name: '' } });
	open({ rid: RID, t: 'c', name: 'garden' });
	// Set up before the click, because accepting sends this request. After the failure both
	// answers must be open to the user again, hence the look at the other button.
	workspace.traffic.refuseNext('rooms.invite', new Refusal('error-internal', 'Not now'));
	await userEvent.click(screen.getByRole('button', { name: 'Accept' }));
	expect(await screen.findByText('Error while sending invitation reply')).toBeTruthy();
	await userEvent.click(screen.getByRole('button', { name: 'OK' }));
	expect(screen.getByRole('button', { name: 'Reject' }).hasAttribute('disabled')).toBe(false);

	// The same event as in the first test, where it brought up a notice. For somebody who was only
	// invited, the screen closes without one.
	act(() => EventEmitter.emit('ROOM_REMOVED', { rid: RID }));
	await waitFor(() => expect(navigation.getCurrentRoute()?.name).toBe('RoomsListView'));
	expect(screen.queryByText('You were removed from garden')).toBeNull();
	await changeRoom({ status: null, inviter: null });
});

test('a jump that the user has turned away from leads nowhere', async () => {
	// The target is a reply inside a thread, while the screen shows the room itself.
	const head = workspace.say('bob', RID, 'Who waters the plants?');
	const { _id: jumpToMessageId } = workspace.say('bob', RID, 'Not me', { tmid: head._id });
	open({ rid: RID, t: 'c', name: 'garden' });
	await screen.findByText('Who waters the plants?');
	// The jump begins on the open screen, and the user goes back before it can have finished.
	act(() => navigation.setParams({ jumpToMessageId }));
	act(() => navigation.back());
	// There is no event to wait for when nothing is supposed to happen, so a late jump gets 300 ms
	// of real time in which it would show.
	await act(() => new Promise(resolve => setTimeout(resolve, 300)));
	expect(navigation.getCurrentRoute()?.name).toBe('RoomsListView');
});

// Each row holds the words for the title, the action that bars the user and the one that lifts the
// bar. The last is dispatched at the end because the store outlives the test.
test.each([
	[
		'the password has to be changed',
		setUser({ requirePasswordChange: true }),
		setUser({ requirePasswordChange: false })
	],
	[
		'the app is too old for the workspace',
		setSupportedVersions({ status: 'expired' }),
		setSupportedVersions({ status: 'supported' })
	]
])('an open room closes when it turns out that %s', async (_, bar, admit) => {
	open({ rid: RID, t: 'c', name: 'garden' });
	expect(await screen.findByTestId('room-view')).toBeTruthy();
	act(() => void store.dispatch(bar));
	await waitFor(() => expect(navigation.getCurrentRoute()?.name).toBe('RoomsListView'));
	act(() => void store.dispatch(admit));
});

test('whoever is led to a message by a notification before anybody can be asked for it learns why they do not get there', async () => {
	const told = jest.fn();
	EventEmitter.addEventListener(LISTENER, told);
	const start = window.setTimeout;
	// Only a delay of exactly 30 seconds is cut to 10 ms; all other timers keep their time.
	const shorten = (run: () => void, time?: number) => start(run, time === 30_000 ? 10 : time);
	// No mock function: those who wait for something would take it for a clock that stands still.
	window.setTimeout = shorten as typeof setTimeout;
	// Leaves the workspace and opens it anew, so that the login has merely been asked for when the
	// screen starts to look for the message.
	await connectedWorkspace().leave();
	openWorkspace(workspace.url);
	act(() => void store.dispatch(loginRequest({ resume: 'token' })));
	const { _id: jumpToMessageId } = workspace.say('bob', RID, 'Rain at last');
	open({ rid: RID, t: 'c', name: 'garden', jumpToMessageId });
	await waitFor(() => expect(told).toHaveBeenCalled());
	expect(told).toHaveBeenCalledWith({ message: "The workspace can't be reached. Check your connection." });
	// The timer function and the emitter are global, so both are put back.
	window.setTimeout = start;
	EventEmitter.removeListener(LISTENER, told);
});
