/*
 * Runs the app's flows against a simulated workspace and checks what reaches the local database,
 * the store and the event emitter. Signing in brings the first sync. A test then changes the
 * workspace's records, with or without the app hearing of it, and compares the stored rows and the
 * requests that were sent. `open` sets the shared `workspace`, `alice` and `tea`, so it has to run
 * before the helpers that read them. Held answers and short waits fix the order in which live
 * events and fetched lists arrive.
 */
import { waitFor } from '@testing-library/react';
import database, { activeDatabase, getDatabase } from '@/database/manager';
import { writeChanges } from '@/database/writeChanges';
import EventEmitter from '@/lib/signals/EventEmitter';
import { createInRoom } from '@/services/messages/createInRoom';
import { loadDraftMessage, saveDraftMessage } from '@/services/messages/sending/drafts';
import { messagesStatus } from '@/services/messages/status';
import { storeCreatedRoom } from '@/services/rooms/storeCreatedRoom';
import { unsubscribeRooms } from '@/services/rooms/userStream';
import { background, foreground } from '@/store/actions/appState';
import { leaveRoom, subscribeRoom } from '@/store/actions/room';
import { roomsRequest } from '@/store/actions/rooms';
import { ROOM, ROOMS } from '@/store/actionTypes';
import { ERoomType } from '@/store/enums';
import { store } from '@/store/holder';
import { manyRooms } from '../../workspace/records/large';
import type { Person } from '../../workspace/records/people';
import { markRead } from '../../workspace/records/readState';
import type { Room, Subscription } from '../../workspace/records/rooms';
import { named, type RoomSeed } from '../../workspace/records/seeding';
import { Refusal } from '../../workspace/server/refusal';
import type { Workspace, WorkspaceOptions } from '../../workspace/startWorkspace';
import { dispatched, endFlows, openWorkspace, shorten, signInTo, startFlows, until } from './testFlows';

/**
 * Alice wrote in tea and Bob in garden, so a 'Green?' or 'Rain' that is left in the database tells
 * whose messages survived.
 */
const ROOM_SEEDS: readonly RoomSeed[] = [
	{ _id: 'tea', name: 'tea', members: ['alice', 'bob'], messages: [{ from: 'alice', text: 'Green?', minutesAgo: 9 }] },
	{ _id: 'garden', name: 'garden', members: ['bob', 'alice'], messages: [{ from: 'bob', text: 'Rain', minutesAgo: 5 }] }
];

let workspace: Workspace;
let alice: Person;
let tea: Room;

beforeEach(startFlows);
afterEach(endFlows);

async function open(options: WorkspaceOptions = {}) {
	// The options come last, so a test can replace both seeds with its own. `tea` is of use only
	// where the seeds hold that room.
	workspace = await openWorkspace({ rooms: ROOM_SEEDS, ...options });
	alice = named(workspace.records, 'alice');
	tea = workspace.records.rooms.find('tea') as Room;
}

/**
 * Signing in starts a sync by itself, so one request for everything has been sent when this
 * returns, and a test's own requests begin with the second.
 */
async function openAndSync(options?: WorkspaceOptions) {
	await open(options);
	await signInTo(workspace);
	await until(isDone);
}

async function sync(allData = false) {
	// Counted before the dispatch; a request that went out ahead of the count would leave the wait
	// below without an end.
	const before = asked().length;
	store.dispatch(roomsRequest({ allData }));
	// Another sync may still be running, as after a connection that was lost on a busy machine. Its end isn't this one's.
	await until(() => asked().length > before);
	// A failure clears `isFetching` as well, so this says that the sync has ended, not that it
	// went well.
	await until(isDone);
}

const isDone = ({ rooms }: ReturnType<typeof store.getState>) => !rooms.isFetching;
const rows = () => activeDatabase().get('subscriptions').query().fetch();
/**
 * `id` is the room's id, while `_id` is that of the user's subscription, which changes when they
 * leave and join again.
 */
const row = async (rid: string) => (await rows()).find(({ id }) => id === rid)?.asPlain();
const messages = async () => (await activeDatabase().get('messages').query().fetch()).map(({ msg }) => msg);
/**
 * What the subscription requests asked for, in order: `{}` means everything, `updatedSince` only
 * what has changed after that time.
 */
const asked = () => workspace.traffic.named('subscriptions.get').map(({ given }) => given as { updatedSince?: string });
const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds));

test('stores 2,000 rooms part by part, the latest first, later only what has changed', async () => {
	await open({ rooms: manyRooms(2000, ['alice', 'bob']) });
	const batch = jest.spyOn(getDatabase(workspace.url), 'batch');
	// Writes of 100 changes or fewer are left out, so that small ones beside the list don't
	// disturb the count.
	const batches = () => batch.mock.calls.map(([changes]) => [changes].flat()).filter(({ length }) => length > 100);
	await signInTo(workspace);
	await until(isDone);
	expect(await rows()).toHaveLength(2000);
	expect(await messages()).toHaveLength(2000);
	// 2,000 subscriptions and 2,000 last messages make 4,000 changes, so 20 batches of 200 hold
	// 100 rooms each.
	expect(batches().map(({ length }) => length)).toEqual(Array(20).fill(200));
	// A batch mixes subscriptions with messages, and the empty arrays drop whatever isn't a
	// subscription.
	const first = batches()[0]?.flatMap(changed => (changed && changed.table === 'subscriptions' ? changed.id : []));
	expect(first).toEqual(manyRooms(100, ['alice']).map(({ _id }) => _id));

	await sync();
	await sync(true);
	// The first sync finds an empty database and asks for everything, the second names the time of
	// the first, and the third was told to fetch all.
	expect(asked()).toEqual([{}, { updatedSince: expect.any(String) }, {}]);
	// The workspace sends everything again, and nothing of it is new.
	expect(batches()).toHaveLength(20);
	expect(await rows()).toHaveLength(2000);
});

test('what changes while a long list is stored counts, and a list that was not stored whole is fetched again', async () => {
	await openAndSync({ rooms: manyRooms(300, ['alice', 'bob']) });
	const db = getDatabase(workspace.url);
	// Without rooms the next sync counts the database as empty, forgets the stored time and
	// fetches the whole list, which the mock below then interrupts.
	await db.write(() => db.unsafeResetDatabase());
	const { rooms } = workspace.records;
	const find = (number: number) => rooms.find(`room${String(number).padStart(13, '0')}`) as Room;
	// Taken before the spy replaces it, so that the mock can still do the real write.
	const { batch } = db;
	let isStopping = false;
	// The first full batch is followed by changes in the workspace, the second by the end of the
	// subscription, which stops the storing. Smaller writes pass through untouched.
	jest.spyOn(db, 'batch').mockImplementation(async (...changes) => {
		await batch.apply(db, changes);
		if (changes.flat().length < 200) return;
		if (isStopping) return unsubscribeRooms();
		// One that is stored already, and two that are still to come.
		for (const number of [1, 299]) rooms.update(find(number), { topic: 'New' });
		rooms.leave(find(300), alice);
		// Gives the events time to arrive while the list is only partly stored.
		await wait(50);
		isStopping = true;
	});
	await sync();
	// Two batches of 100 rooms were written before the stop.
	expect(await rows()).toHaveLength(200);

	await sync();
	// The sync time is written only after the list has been stored, so the interrupted sync left
	// none, and the third request asks for everything although 200 rooms are there.
	expect(asked()).toEqual([{}, {}, {}]);
	// All 300 but the one that Alice has left.
	expect(await rows()).toHaveLength(299);
	for (const number of [1, 299]) expect(await row(find(number)._id)).toMatchObject({ topic: 'New' });
	expect(await row(find(300)._id)).toBeUndefined();
});

test('finds the rooms that were left, and those that were left and joined again', async () => {
	await openAndSync();
	await saveDraftMessage('garden', undefined, 'Half an answer', activeDatabase());
	// From here on no event reaches the app, so the sync alone has to find out what happened.
	unsubscribeRooms();
	const { rooms } = workspace.records;
	const before = (await row('tea'))?._id;
	const removed = jest.fn();
	EventEmitter.addEventListener('ROOM_REMOVED', removed);
	rooms.leave(tea, alice);
	rooms.join(tea, alice);
	rooms.leave(rooms.find('garden') as Room, alice);
	await wait(50);
	await sync();
	expect((await rows()).map(({ id }) => id)).toEqual(['tea']);
	// The answer reports the old subscription of tea as removed and also brings a new one. The
	// room must stay, with the new `_id` and without a ROOM_REMOVED.
	expect((await row('tea'))?._id).not.toBe(before);
	expect(removed.mock.calls).toEqual([[{ rid: 'garden' }]]);
	// A draft outlives the removal of its room.
	expect(await loadDraftMessage('garden', undefined, activeDatabase())).toBe('Half an answer');
	EventEmitter.removeListener('ROOM_REMOVED', removed);
});

test('a list of all rooms of which one part can not be read ends none of them', async () => {
	await openAndSync();
	const [damaged] = workspace.records.rooms.subscriptionsOf(alice);
	// A number in place of the text makes this one entry unreadable. If its absence from the list
	// counted as having left, the room would be deleted.
	Object.assign(damaged as Subscription, { _id: 7 });
	await sync(true);
	expect((await rows()).map(({ id }) => id).sort()).toEqual(['garden', 'tea']);
});

test('a list of all rooms ends those that it does not name, unless the workspace has told of them since', async () => {
	await openAndSync();
	const { rooms } = workspace.records;
	const garden = rooms.find('garden') as Room;
	const removed = jest.fn();
	EventEmitter.addEventListener('ROOM_REMOVED', removed);
	// The connection has died without a sign, and nothing tells of this.
	unsubscribeRooms();
	rooms.leave(tea, alice);
	rooms.leave(garden, alice);
	await wait(50);
	// Both answers are held back, so that they are older than the changes made further down.
	const releases = ['rooms.get', 'subscriptions.get'].map(name => workspace.traffic.holdNextAnswer(name));
	store.dispatch(roomsRequest({ allData: true }));
	// The first request came with signing in, the second belongs to this sync. The wait after it
	// lets the answers be made while Alice is in neither room.
	await waitFor(() => expect(workspace.traffic.named('rooms.get')).toHaveLength(2));
	await wait(50);
	rooms.join(garden, alice);
	// The room is stored by the app itself, and the held list can't know of it.
	await storeCreatedRoom({ rid: 'sea', t: 'c', name: 'sea' }, activeDatabase());
	await wait(50);
	for (const release of releases) release();
	await until(isDone);
	// Tea ends because neither the list nor an event names it. Garden was joined again and sea was
	// created after the list was made, so both stay.
	expect((await rows()).map(({ id }) => id).sort()).toEqual(['garden', 'sea']);
	expect(await messages()).toEqual(['Rain']);
	expect(removed.mock.calls).toEqual([[{ rid: 'tea' }]]);
	EventEmitter.removeListener('ROOM_REMOVED', removed);
});

test('tells of what was read elsewhere while nobody could hear of it', async () => {
	await openAndSync();
	workspace.say('bob', 'tea', 'Black!');
	// Needed again before the second sync, since each sync subscribes anew.
	unsubscribeRooms();
	const read = jest.fn();
	EventEmitter.addEventListener('ROOM_READ', read);
	await sync();
	// Bob's message is still unread at this point, so there is nothing to tell.
	expect(read).not.toHaveBeenCalled();
	unsubscribeRooms();
	markRead(workspace.records, tea, alice);
	await sync();
	expect(read).toHaveBeenCalledWith({ server: workspace.url, rid: 'tea' });
	EventEmitter.removeListener('ROOM_READ', read);
});

test('fetches all rooms when the database was emptied from elsewhere', async () => {
	await openAndSync();
	const db = getDatabase(workspace.url);
	// The sync time lies in another database and survives this. Going by it would bring only
	// changes, and the list would stay empty.
	await db.write(() => db.unsafeResetDatabase());
	await sync();
	expect((await rows()).length).toBeGreaterThan(1);
});

test('fetches all rooms after an update of the app that brought new columns', async () => {
	await openAndSync();
	await sync();
	// With this value noted, the next sync asks for everything. It then notes the present columns,
	// so the one after it asks for changes again.
	await activeDatabase().localStorage.set('rooms schema', 30);
	await sync();
	await sync();
	expect(asked().map(({ updatedSince }) => Boolean(updatedSince))).toEqual([false, true, false, true]);
});

test('goes by the latest change when the workspace does not tell the time', async () => {
	await open();
	// Has to be in place before signing in, because the sync that follows takes the time first.
	workspace.traffic.refuseNext('/_timesync', new Refusal('x', 'No'));
	await signInTo(workspace);
	await until(isDone);
	const { rooms } = workspace.records;
	const times = [...rooms.of(alice), ...rooms.of(alice).map(room => rooms.subscription(alice, room._id))];
	// Without a clock, the newest `_updatedAt` among the fetched rooms and subscriptions becomes
	// the time from which the next sync asks.
	const latest = Math.max(...times.map(record => Number(record?._updatedAt)));
	const { roomsUpdatedAt } = await database.servers.get('servers').find(workspace.url);
	expect(roomsUpdatedAt?.getTime()).toBe(latest);
});

describe('follows live', () => {
	test('what others write and change', async () => {
		await openAndSync();
		const { rooms } = workspace.records;
		rooms.updateSubscription(rooms.subscription(alice, 'tea') as Subscription, { ignored: ['carol'] });
		await activeDatabase().write(async () => {
			const room = await activeDatabase().get('subscriptions').find('tea');
			// Both values exist only in the app, so a change from the workspace could wipe them
			// out unnoticed.
			await room.update(() => Object.assign(room, { bannerClosed: true, draftMessage: 'I' }));
		});
		workspace.say('bob', 'tea', 'Black!');
		await waitFor(async () => {
			expect(await row('tea')).toMatchObject({ unread: 1, alert: true, lastMessage: { msg: 'Black!' } });
			expect(await messages()).toContain('Black!');
		});
		const { lastMessage, roomUpdatedAt } = (await row('tea')) ?? {};
		expect(roomUpdatedAt?.toISOString()).toBe(lastMessage?.ts);

		// Here only the room changes, and all that belongs to the user stays.
		rooms.update(tea, { announcement: 'Tea at four', encrypted: true });
		await waitFor(async () => {
			// A new announcement opens the banner again, while the unread count, the ignored users
			// and the draft stay.
			expect(await row('tea')).toMatchObject({ announcement: 'Tea at four', bannerClosed: false, unread: 1 });
		});
		expect(await row('tea')).toMatchObject({ ignored: ['carol'], draftMessage: 'I', encrypted: true });
	});

	test('but leaves the messages of the open room alone', async () => {
		await openAndSync();
		store.dispatch(subscribeRoom('tea'));
		workspace.say('bob', 'tea', 'Black!');
		// Waiting for the row first proves that the event has arrived; otherwise the missing
		// message below would mean nothing.
		await waitFor(async () => expect((await row('tea'))?.lastMessage?.msg).toBe('Black!'));
		expect(await messages()).not.toContain('Black!');
	});

	test('new rooms and removals, whatever is still to be stored', async () => {
		await openAndSync();
		const removed = jest.fn();
		EventEmitter.addEventListener('ROOM_REMOVED', removed);
		const { rooms } = workspace.records;
		rooms.add([named(workspace.records, 'bob'), alice], { _id: 'sea', t: 'c', name: 'sea' });
		await waitFor(async () => expect(await row('sea')).toMatchObject({ name: 'sea', t: 'c' }));

		await writeChanges(activeDatabase(), async () => changes => {
			// A message that failed to send exists nowhere but here.
			const fields = { msg: 'Nobody has got this', ts: new Date(), status: messagesStatus.ERROR };
			createInRoom(changes, activeDatabase().get('messages'), 'tea', { id: 'unsent', fields });
		});
		workspace.say('bob', 'tea', 'Bye');
		rooms.leave(tea, alice);
		await waitFor(async () => expect(removed).toHaveBeenCalledWith({ rid: 'tea' }));
		// Long enough for a delayed write of 'Bye' to happen, which must not bring tea back.
		await wait(600);
		expect((await rows()).map(({ id }) => id)).toEqual(['garden', 'sea']);
		// Who is let in again can still send it.
		expect((await messages()).sort()).toEqual(['Nobody has got this', 'Rain']);

		// This time the user asks for it, so the removal is noted in the store but no second
		// ROOM_REMOVED is emitted.
		store.dispatch(leaveRoom(ERoomType.c, { rid: 'sea', t: 'c' }));
		rooms.leave(rooms.find('sea') as Room, alice);
		await until(() => dispatched.includes(ROOM.REMOVED));
		expect(removed).toHaveBeenCalledTimes(1);
		EventEmitter.removeListener('ROOM_REMOVED', removed);
	});

	test('without bringing back what was so before a sync', async () => {
		await openAndSync();
		workspace.records.rooms.update(tea, { topic: 'Old' });
		// The event has arrived by now, but its change may still wait to be stored when the sync
		// begins.
		await wait(50);
		// As if the connection had been lost for a moment: no event tells of this.
		Object.assign(tea, { topic: 'New', _updatedAt: new Date() });
		await sync();
		// Outlasts that delay: a late write of 'Old' would show by now.
		await wait(700);
		expect((await row('tea'))?.topic).toBe('New');
	});

	test('at once during a long sync, and without losing to it', async () => {
		await openAndSync();
		const { rooms } = workspace.records;
		const garden = rooms.find('garden') as Room;
		rooms.add([named(workspace.records, 'bob'), alice], { _id: 'sea', t: 'c', name: 'sea' });
		await waitFor(async () => expect(await row('sea')).toBeDefined());

		const releases = ['rooms.get', 'subscriptions.get'].map(name => workspace.traffic.holdNextAnswer(name));
		store.dispatch(roomsRequest({ allData: true }));
		await waitFor(() => expect(workspace.traffic.named('rooms.get')).toHaveLength(2));
		await wait(50);
		workspace.say('bob', 'tea', 'Black!');
		rooms.leave(rooms.find('sea') as Room, alice);
		rooms.leave(garden, alice);
		rooms.join(garden, alice);
		// Checked twice, once while the answers are held and once after they have come, as these
		// still describe the state before the changes.
		const isRight = async () => {
			expect(await row('tea')).toMatchObject({ unread: 1, lastMessage: { msg: 'Black!' } });
			expect(await row('sea')).toBeUndefined();
			expect((await row('garden'))?._id).toBe(rooms.subscription(alice, 'garden')?._id);
		};
		await waitFor(isRight);
		// Proves that the live changes were stored while the sync was still running.
		expect(isDone(store.getState())).toBe(false);

		for (const release of releases) release();
		await until(isDone);
		await isRight();
	});
});

test('a connection that broke during a sync is followed by another one, however long the first takes', async () => {
	await openAndSync();
	// The workspace takes long, and only its silence may end a request.
	shorten({ 30000: 100 });
	const release = workspace.traffic.holdNextAnswer('rooms.get');
	store.dispatch(roomsRequest());
	await until(() => workspace.traffic.named('rooms.get').length === 2);
	// Lets the held answer be made before the topic changes, so that only a further request can
	// bring 'New'.
	await wait(50);
	// As if the connection had been lost for a moment: no event tells of this.
	Object.assign(tea, { topic: 'New', _updatedAt: new Date() });
	store.dispatch(roomsRequest());
	await wait(200);
	// The login and the held sync. The new request waits its turn instead of starting a second
	// sync beside the first.
	expect(asked()).toHaveLength(2);
	jest.restoreAllMocks();
	release();
	await waitFor(async () => expect((await row('tea'))?.topic).toBe('New'));
	expect(asked()).toHaveLength(3);
});

describe('ends every request', () => {
	test('which the app has left, once it is back', async () => {
		await openAndSync();
		const release = workspace.traffic.holdNext('rooms.get');
		store.dispatch(roomsRequest({ allData: true }));
		await waitFor(async () => expect(asked()).toHaveLength(2));
		store.dispatch(background());
		release();
		await wait(50);
		// Going to the background cancels the sync without success or failure, so the store still
		// waits for an end.
		expect(store.getState().rooms.refreshing).toBe(true);
		store.dispatch(foreground());
		await until(isDone);
		// The login, the sync that was cut short, and its repetition on return.
		expect(asked()).toHaveLength(3);
	});

	test('that fails or finds nobody signed in', async () => {
		store.dispatch(roomsRequest());
		// Can be checked right after the dispatch, as the flow answers without waiting for
		// anything.
		expect(store.getState().rooms).toMatchObject({ isFetching: false, failure: true });
		await openAndSync();
		const syncTime = async () => (await database.servers.get('servers').find(workspace.url)).roomsUpdatedAt;
		const before = await syncTime();
		workspace.traffic.cutOffNext('rooms.get');
		await sync();
		expect(store.getState().rooms.failure).toBe(true);
		expect(dispatched).toContain(ROOMS.FAILURE);
		// A failed sync must not move the time forward, or the changes it missed would never be
		// asked for again.
		expect(await syncTime()).toEqual(before);
		// Nobody has to ask for the next attempt.
		await waitFor(async () => expect(await syncTime()).not.toEqual(before));
	});
});
