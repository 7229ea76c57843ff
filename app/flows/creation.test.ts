/*
 * Runs the flows for making channels, teams, direct messages and discussions against a workspace
 * that is started anew for each test, with alice signed in. A test dispatches a request to the
 * real store, waits until the matching part of the state has stopped fetching, and then compares
 * three places: that state, the workspace's own records and the device's database. Opening a room
 * and showing an alert are mocked, so that they can be counted and their arguments read.
 */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { activeDatabase } from '@/database/manager';
import { alert } from '@/platform/window/alert';
import { goRoom } from '@/services/rooms/goRoom';
import { createChannelRequest } from '@/store/actions/createChannel';
import { createDiscussionRequest } from '@/store/actions/createDiscussion';
import { addUser } from '@/store/actions/selectedUsers';
import { selectServerRequest } from '@/store/actions/server';
import { store } from '@/store/holder';
import type { NewChannel } from '@/store/types';
import type { Workspace } from '../../workspace/startWorkspace';
import { add, dispatched, endFlows, openWorkspace, shorten, signInTo, startFlows, until } from './testFlows';

jest.mock('@/platform/window/alert');
// The flow calls catch on what goRoom returns, so the mock has to return a promise. Clearing the
// mocks before each test keeps this implementation.
jest.mock('@/services/rooms/goRoom', () => ({ goRoom: jest.fn(async () => {}) }));

let workspace: Workspace;

beforeEach(async () => {
	jest.clearAllMocks();
	await startFlows();
	workspace = await openWorkspace({
		people: ['alice', 'bob', 'carol'].map(username => ({ username, password: `${username}-demo` })),
		rooms: [{ _id: 'sales', name: 'sales', members: ['alice', 'bob'] }]
	});
	await signInTo(workspace);
	await until(({ rooms }) => !rooms.isFetching);
});
afterEach(endFlows);

/**
 * A private channel, because a true type stands for private. The cases below spread it and change
 * single fields.
 */
const channel = {
	name: 'garden',
	users: ['bob'],
	type: true,
	readOnly: false,
	broadcast: false,
	encrypted: false,
	isTeam: false
} as const;

/**
 * Relies on the request setting isFetching during the dispatch itself. Were it set later, the wait
 * would end at once and the state of the request before would be returned.
 */
async function create(data: NewChannel) {
	store.dispatch(createChannelRequest(data));
	await until(({ createChannel }) => !createChannel.isFetching);
	return store.getState().createChannel;
}

test.each([
	['a private channel', channel, { t: 'p' }],
	['a public channel', { ...channel, type: false, readOnly: true }, { t: 'c', ro: true }],
	['a private team', { ...channel, isTeam: true, encrypted: true }, { t: 'p', teamMain: true, encrypted: true }],
	['a public team', { ...channel, isTeam: true, type: false }, { t: 'c', teamMain: true }]
])('%s has its members, and opens as a stored room', async (_, data, kind) => {
	const { result, failure } = await create(data);
	const room = workspace.records.rooms.named('garden');
	expect(failure).toBe(false);
	// Alice, who creates the room, and bob from the form make 2.
	expect(room).toMatchObject({ ...kind, usersCount: 2 });
	expect(result).toMatchObject({ rid: room?._id, name: 'garden', t: kind.t });
	expect(goRoom).toHaveBeenCalledWith({ item: result });
	const { name, t, open, teamMain, encrypted } =
		(await getSubscriptionByRoomId(room?._id ?? '', activeDatabase())) ?? {};
	// The stored record may lack teamMain and encrypted, so both are turned into booleans before
	// they are compared with the form.
	expect({ name, t, open, teamMain: !!teamMain, encrypted: !!encrypted }).toEqual({
		name: 'garden',
		t: kind.t,
		open: true,
		teamMain: data.isTeam,
		encrypted: data.encrypted
	});
});

test.each([false, true])(
	'a room that the workspace has made is opened, although its answer got lost (team: %s)',
	async isTeam => {
		// The room gets made but the call throws. The flow then looks for a room of that name
		// which alice made less than 120 seconds ago, and takes it for the answer. The second
		// request finds the same room, but its id is already noted as created, so the refusal
		// stands.
		workspace.traffic.cutOffNext(isTeam ? 'teams.create' : 'groups.create');
		const { result, failure } = await create({ ...channel, isTeam });
		expect(failure).toBe(false);
		expect(result.rid).toBe(workspace.records.rooms.named('garden')?._id);
		// Whoever asks for a second one hears that there is one.
		expect((await create({ ...channel, isTeam })).failure).toBe(true);
	}
);

test('a direct message goes to everybody picked', async () => {
	// The request itself carries no names, so the people are picked in the store first. With alice
	// that makes 3.
	for (const name of ['bob', 'carol']) store.dispatch(addUser({ _id: name, name }));
	const { result } = await create({ group: true });
	expect(workspace.records.rooms.find(result.rid ?? '')).toMatchObject({ t: 'd', usersCount: 3 });
});

test.each([
	['a name that is taken', { ...channel, name: 'sales' }, 'Create channel', 'A channel with name sales exists'],
	['an odd name', { ...channel, name: 'a b', isTeam: true }, 'Create team', 'a b is not a valid room name'],
	['a stranger', { group: true } as const, 'Create channel', expect.stringMatching(/./)]
])('%s is refused with the reason', async (_, data, title, text) => {
	// Picked in every case, but it matters only to the group, whose request has no people of its
	// own.
	store.dispatch(addUser({ _id: 'x', name: 'nobody-here' }));
	expect((await create(data)).failure).toBe(true);
	// The alert comes 300 ms after the failure, so the state alone doesn't tell that it has been
	// shown.
	await until(() => jest.mocked(alert).mock.calls.length);
	expect(alert).toHaveBeenCalledWith(title, text, expect.anything(), expect.anything());
	expect(goRoom).not.toHaveBeenCalled();
});

test('a room that is ready only after the user has left the workspace does not open in the next one', async () => {
	const release = workspace.traffic.holdNext('groups.create');
	store.dispatch(createChannelRequest(channel));
	// The request must have reached the workspace before the switch, so that it belongs to the
	// workspace being left. The flow asks whether that one is still current only once the room is
	// there.
	await until(() => workspace.traffic.named('groups.create').length);
	const other = await openWorkspace();
	store.dispatch(selectServerRequest(other.url, '8.4.0', true));
	release();
	await until(({ createChannel }) => !createChannel.isFetching);
	expect(goRoom).not.toHaveBeenCalled();
});

test.each([
	['of another workspace', 10_000, async () => signInTo(await openWorkspace())],
	['that never comes', 10, async () => {}]
])('a login %s creates nothing', async (_, limit, goOn) => {
	// A workspace without a login becomes the current one, so the request has to wait for somebody
	// to sign in.
	await add(await openWorkspace());
	await until(({ login }) => !login.isAuthenticated);
	// With 10000 nothing changes, and the login elsewhere has to end the wait. With 10 the time
	// runs out almost at once.
	shorten({ 10000: limit });
	// Not awaited yet, because the login has to happen while the request is waiting.
	const isOver = create(channel);
	await goOn();
	expect((await isOver).failure).toBe(true);
	expect(dispatched).not.toContain('CREATE_CHANNEL_SUCCESS');
});

test('a discussion is stored below its room, and a refusal is kept for the form', async () => {
	const data = { prid: 'sales', t_name: 'Prices for spring', reply: '', users: ['carol'] };
	store.dispatch(createDiscussionRequest(data));
	await until(({ createDiscussion }) => !createDiscussion.isFetching);
	const { rid = '' } = store.getState().createDiscussion.result;
	expect(await getSubscriptionByRoomId(rid, activeDatabase())).toMatchObject({
		fname: 'Prices for spring',
		prid: 'sales'
	});

	store.dispatch(createDiscussionRequest({ ...data, prid: 'nowhere' }));
	await until(({ createDiscussion }) => !createDiscussion.isFetching);
	expect(store.getState().createDiscussion).toMatchObject({ failure: true, error: { data: { success: false } } });
});

test.each([
	['the answer', 1],
	['the look for it, too', 2]
])('a discussion is there once when %s is lost', async (_, lost) => {
	workspace.traffic.cutOffNext('rooms.createDiscussion');
	if (lost > 1) workspace.traffic.cutOffNext('chat.getDiscussions');
	// As many presses as lost calls. With 2, the first press can't find out whether the discussion
	// was made and fails, and the second has to come upon the one that exists.
	for (let press = 0; press < lost; press++) {
		store.dispatch(createDiscussionRequest({ prid: 'sales', t_name: 'Prices', reply: '', users: [] }));
		await until(({ createDiscussion }) => !createDiscussion.isFetching);
	}
	const { failure, result } = store.getState().createDiscussion;
	// Messages with a drid stand for discussions. Comparing the whole list with the one id in the
	// state shows both that there is no duplicate and that the form got the right one.
	const discussions = [...workspace.records.messages.of('sales')].filter(({ drid }) => drid);
	expect([failure, discussions.map(({ drid }) => drid)]).toEqual([false, [result.rid]]);
});
