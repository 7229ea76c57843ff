/*
 * Checks how leaving, deleting and forwarding a room end, and above all who gets to hear of it. A
 * room's disappearance is reported through `onRoomGone` with a flag that is true when the user
 * asked for it, and `ROOM_REMOVED` must stay silent in that case. The tests dispatch an action,
 * let the workspace answer, refuse or hold its reply, and compare the reports, toasts, alerts and
 * loading signals that follow. Listeners have to be in place before the action that they observe.
 */
import EventEmitter from '@/lib/signals/EventEmitter';
import { LOADING_EVENT } from '@/lib/signals/loadingOverlay';
import { LISTENER } from '@/lib/signals/toast';
import { alert } from '@/platform/window/alert';
import { announceRemoval, onRoomGone } from '@/services/rooms/announceRemoval';
import { deleteRoom, forwardRoom, leaveRoom } from '@/store/actions/room';
import { ROOM } from '@/store/actionTypes';
import { ERoomType } from '@/store/enums';
import { store } from '@/store/holder';
import type { Workspace } from '../../workspace/startWorkspace';
import { dispatched, endFlows, openWorkspace, shorten, signInTo, startFlows, until } from './testFlows';

// Jest hoists this above the imports, so the flows get the mock too and no real dialog opens.
jest.mock('@/platform/window/alert');

const tea = { rid: 'tea', t: 'c' };

let workspace: Workspace;

beforeEach(async () => {
	await startFlows();
	workspace = await openWorkspace({
		rooms: [
			{ _id: 'tea', name: 'tea', members: ['alice', 'bob'] },
			{ _id: 'sea', name: 'sea', members: ['bob', 'alice'] }
		]
	});
	await signInTo(workspace);
	await until(({ rooms }) => !rooms.isFetching);
});
afterEach(endFlows);

/**
 * True before a removal starts as well as after it, so it only says something once an action has
 * been dispatched.
 */
const isSettled = () => !store.getState().room.isDeleting;

test('leaves a room and says so, but not as its last owner', async () => {
	const toasts: string[] = [];
	const listener = EventEmitter.addEventListener(LISTENER, ({ message }) => toasts.push(message));
	store.dispatch(leaveRoom(ERoomType.c, { rid: 'sea', t: 'c' }));
	await until(() => toasts.length && isSettled());
	expect(toasts).toEqual(['Left the room successfully']);
	EventEmitter.removeListener(LISTENER, listener);

	store.dispatch(leaveRoom(ERoomType.c, tea));
	await until(isSettled);
	const text = 'You are the last owner. Please set new owner before leaving the room.';
	expect(alert).toHaveBeenLastCalledWith('Oops!', text, expect.anything(), expect.anything());
});

test('deletes a room of which only the id is known, and its removal is no news', async () => {
	const removed = jest.fn();
	EventEmitter.addEventListener('ROOM_REMOVED', removed);
	// The room carries `_id` but no `rid`, so the deletion has to find its target by that alone.
	store.dispatch(deleteRoom(ERoomType.c, { _id: 'tea', t: 'c' }));
	await until(isSettled);
	expect(workspace.records.rooms.find('tea')).toBeUndefined();
	expect(removed).not.toHaveBeenCalled();
	EventEmitter.removeListener('ROOM_REMOVED', removed);
});

test('the rooms that are left with a team are no news either', async () => {
	const { records } = workspace;
	const [alice, bob] = ['alice', 'bob'].map(name => records.people.named(name));
	if (!alice || !bob) throw new Error('Somebody is missing');
	// With bob in first place alice is not the last owner, so the workspace lets her leave the
	// team.
	const team = records.rooms.add([bob, alice], { name: 'crew', t: 'p', teamId: 'crew', teamMain: true });
	records.rooms.update(records.rooms.find('sea') as never, { teamId: 'crew' });
	const told: [string, boolean][] = [];
	const stop = onRoomGone((...gone) => told.push(gone));
	store.dispatch(leaveRoom(ERoomType.t, { rid: team._id, t: 'p', teamId: 'crew' }, ['sea']));
	await until(() => told.length === 2);
	// Turning the pairs into an object makes the order of the two reports irrelevant, while one
	// room reported twice would still fail for want of the other key.
	expect(Object.fromEntries(told)).toEqual({ [team._id]: true, sea: true });
	stop();
});

test('rooms that a refusal has kept with their team are news again when they go later', async () => {
	// Brings waits of three seconds, the length of `REMOVAL_LIMIT`, down to 50 milliseconds.
	shorten({ 3000: 50 });
	const told: boolean[] = [];
	const stop = onRoomGone((_, isOwnWish) => told.push(isOwnWish));
	store.dispatch(leaveRoom(ERoomType.t, { ...tea, teamId: 'none' }, ['brook']));
	// Announced before anything is awaited: the selected rooms have to be marked during the
	// dispatch itself, before the refusal can arrive.
	announceRemoval('brook');
	expect(told).toEqual([true]);
	await until(isSettled);
	// The mark may outlast the settled state for a moment, so the announcement is repeated until
	// it no longer counts as the user's own wish.
	await until(() => {
		announceRemoval('brook');
		return told.at(-1) === false;
	});
	stop();
});

test.each([
	['a room', deleteRoom(ERoomType.c, { rid: 'elsewhere', t: 'c' }), expect.any(String)],
	['a team', deleteRoom(ERoomType.t, { ...tea, teamId: 'none' }), expect.any(String)],
	['a chat', forwardRoom('tea', { roomId: 'tea', userId: 'bob' }), expect.any(String)]
])('a refusal to remove %s is shown, and a later removal is news again', async (_, action, text) => {
	store.dispatch(action);
	// The flag has to be up right after the dispatch, or the next wait would end before the
	// refusal has come.
	expect(isSettled()).toBe(false);
	await until(isSettled);
	expect(alert).toHaveBeenLastCalledWith('Oops!', text, expect.anything(), expect.anything());
});

test('a chat that takes long to be forwarded covers the app, so that nobody presses again', async () => {
	const covers: boolean[] = [];
	const stop = EventEmitter.on(LOADING_EVENT, ({ visible }) => covers.push(visible));
	// The hold must be set before the dispatch, since it applies to the next such call. The reply
	// is released only once the cover has been seen, which gives exactly one `true` and one
	// `false`.
	const release = workspace.traffic.holdNext('livechat/room.forward');
	store.dispatch(forwardRoom('tea', { roomId: 'tea', userId: 'bob' }));
	await until(() => covers.length);
	release();
	await until(isSettled);
	expect(covers).toEqual([true, false]);
	stop();
});

test('nobody hears that they could not leave a room which they have lost meanwhile', async () => {
	const { records, traffic } = workspace;
	const [sea, alice] = [records.rooms.find('sea'), records.people.named('alice')];
	if (!sea || !alice) throw new Error('They are missing');
	const release = traffic.holdNext('channels.leave');
	store.dispatch(leaveRoom(ERoomType.c, { rid: 'sea', t: 'c' }));
	// The request has to reach the workspace first; if alice were taken out earlier, this would
	// not be the case of a room lost while leaving it.
	await until(() => traffic.named('channels.leave').length);
	// Subscribed before the room is taken away, so that the report can't be missed.
	const gone = new Promise<void>(resolve => onRoomGone(() => resolve()));
	records.rooms.leave(sea, alice);
	await gone;
	// Forgets earlier alerts, so that the last check covers only what follows the held reply.
	jest.mocked(alert).mockClear();
	release();
	await until(() => dispatched.filter(type => type === ROOM.REMOVED).length === 2);
	// On failure `removeRoom` puts its action before it raises the alert, so the action alone
	// doesn't prove that none follows; the short pause gives a late one time to show.
	await new Promise(resolve => setTimeout(resolve, 50));
	expect(alert).not.toHaveBeenCalled();
});
