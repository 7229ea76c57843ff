/*
 * Drives the room flows by dispatching actions against a workspace opened anew for every test,
 * then checks what comes out: calls that the workspace received, toasts, alerts, store state and
 * rows of the local database. The setup signs in and waits for the rooms, so a test can act at
 * once. Results arrive later than the dispatch, hence the waiting with `until`; for removals the
 * sign is that `isDeleting` has dropped. Only the typing test runs on a fake clock.
 */
import { activeDatabase } from '@/database/manager';
import EventEmitter from '@/lib/EventEmitter';
import { LISTENER } from '@/lib/toast';
import { alert } from '@/platform/alert';
import { loadMessagesForRoom } from '@/services/messages/history';
import { deleteRoom, forwardRoom, leaveRoom, roomHistoryRequest, userTyping } from '@/store/actions/room';
import { ROOM } from '@/store/actionTypes';
import { ERoomType } from '@/store/enums';
import { store } from '@/store/holder';
import { longHistory } from '../../workspace/records/large';
import type { Workspace } from '../../workspace/startWorkspace';
import { dispatched, endFlows, openWorkspace, signInTo, startFlows, until } from './testFlows';

jest.mock('@/platform/alert');

const members = ['alice', 'bob'];
const tea = { rid: 'tea', t: 'c' };

let workspace: Workspace;
beforeEach(async () => {
	await startFlows();
	// The order of the members matters: alice is first in tea and counts as its last owner, but
	// second in sea, which she can leave.
	workspace = await openWorkspace({
		rooms: [
			{ _id: 'tea', name: 'tea', members, messages: longHistory(120, members) },
			{ _id: 'sea', name: 'sea', members: ['bob', 'alice'] }
		]
	});
	await signInTo(workspace);
	await until(({ rooms }) => !rooms.isFetching);
});
afterEach(endFlows);

const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds));
const isSettled = () => !store.getState().room.isDeleting;

test('others see that the user writes, until they stop', async () => {
	const notices = () =>
		workspace.traffic.named('stream-notify-room').flatMap(({ kind, given }) => (kind === 'method' ? [given] : []));
	const typing = ['tea/user-activity', 'alice', ['user-typing'], { tmid: 'T' }];
	const stopped = ['tea/user-activity', 'alice', [], {}];

	jest.useFakeTimers();
	try {
		// Notices go out at 0, 3 and 6 seconds, because the throttle keeps only the latest action
		// it holds back: the one of second 4 is sent at 6. Each notice restarts the five-second
		// idle timer, so the stop comes at 11 seconds, just within the 11.1 that pass.
		for (let second = 0; second < 5; second++) {
			store.dispatch(userTyping('tea', true, { tmid: 'T' }));
			await jest.advanceTimersByTimeAsync(1000);
		}
		await jest.advanceTimersByTimeAsync(6100);
		store.dispatch(userTyping('tea', true, { tmid: 'T' }));
		store.dispatch(userTyping('tea', false));
		// Outlasts both the throttle, which still hands the held-back `false` to `startTyping`,
		// and the idle timer that `stopTyping` has cancelled. Neither may add a notice.
		await jest.advanceTimersByTimeAsync(9000);
	} finally {
		jest.useRealTimers();
	}
	await wait(50);
	// One in three seconds, and none once the message is out.
	expect(notices()).toEqual([typing, typing, typing, stopped, typing, stopped]);
});

test('leaves a room and says so, but not as its last owner', async () => {
	const toasts: string[] = [];
	const listener = EventEmitter.addEventListener(LISTENER, ({ message }: { message: string }) => toasts.push(message));
	store.dispatch(leaveRoom(ERoomType.c, { rid: 'sea', t: 'c' }));
	// The toast comes before the flow ends, and `takeLatest` would cancel a flow still waiting for
	// the announcement once the next leave is dispatched.
	await until(() => toasts.length && isSettled());
	expect(toasts).toEqual(['Left the room successfully']);
	EventEmitter.removeListener(LISTENER, listener);

	store.dispatch(leaveRoom(ERoomType.c, tea));
	await until(isSettled);
	const text = 'You are the last owner. Please set new owner before leaving the room.';
	expect(alert).toHaveBeenLastCalledWith('Oops!', text, expect.anything(), expect.anything());
});

test.each([
	['a room', deleteRoom(ERoomType.c, { rid: 'elsewhere', t: 'c' }), 'There was an error while deleting room!'],
	['a team', deleteRoom(ERoomType.t, { ...tea, teamId: 'none' }), 'There was an error while deleting team!'],
	['a chat', forwardRoom('tea', { roomId: 'tea', userId: 'bob' }), expect.any(String)]
])('a refusal to remove %s is shown, and a later removal is news again', async (_, action, text) => {
	store.dispatch(action);
	expect(isSettled()).toBe(false);
	await until(isSettled);
	expect(alert).toHaveBeenLastCalledWith('Oops!', text, expect.anything(), expect.anything());
});

test('loads the gaps of the history one after the other, and ends every request', async () => {
	await loadMessagesForRoom(tea);
	const rows = () => activeDatabase().get('messages').query().fetch();
	const loader = async () => (await rows()).find(({ t }) => t === 'load_more')?.id ?? '';
	const first = await loader();
	store.dispatch(roomHistoryRequest({ ...tea, loaderId: first }));
	// No message has this id, yet the request must be reported as finished, or its loader would
	// stay in the list.
	store.dispatch(roomHistoryRequest({ ...tea, loaderId: 'gone' }));
	expect(store.getState().room.historyLoaders).toEqual([first, 'gone']);
	await until(({ room }) => !room.historyLoaders.length);
	// Holds whether the first gap gave way to another or to none.
	expect(await loader()).not.toBe(first);
	expect((await rows()).length).toBeGreaterThan(100);
	expect(dispatched.filter(type => type === ROOM.HISTORY_FINISHED)).toHaveLength(2);
});
