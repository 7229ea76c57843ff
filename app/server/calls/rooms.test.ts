/*
 * Runs the room calls against a workspace started for this file, with alice signed in, and checks
 * both ends: the answers that come back and the parameters that the workspace's traffic has
 * recorded. The workspace and the store are shared by the tests, so rooms, settings and selected
 * users from one test are still there in the next.
 */
import { Sdk } from '@/server/service';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import { addUser } from '@/store/actions/selectedUsers';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import {
	createChannel,
	createGroupChat,
	getDirectory,
	getRoomByTypeAndName,
	getRoomCounters,
	hideRoom,
	joinRoom,
	leaveRoom,
	saveRoomSettings,
	spotlight,
	toggleReadStatus
} from './rooms';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startSession();
	await signIn('alice');
});
// A pretended version belongs to the shared workspace, so without this the '6.9.0' of one test
// would decide what the next one sends.
afterEach(() => pretendVersion(workspace, workspace.records.version));
afterAll(() => endSession(workspace));

/**
 * Looks only at the latest call of that name, so check it before the same call is made again. REST
 * calls give an object, methods an array of arguments.
 */
const sent = (name: string) => workspace.traffic.named(name).at(-1)?.given;

test('creates rooms', async () => {
	const options = { users: ['bob'], readOnly: false, broadcast: false, encrypted: false };
	const { channel } = await createChannel({ ...options, name: 'harbour', type: false }, Sdk);
	expect(channel).toMatchObject({ name: 'harbour', t: 'c' });
	const { group } = await createChannel({ ...options, name: 'cellar', type: true }, Sdk);
	expect(group).toMatchObject({ name: 'cellar', t: 'p' });
	// Both values of the setting have to bring the same room, with `_updatedAt` as a Date. The
	// last pass leaves the setting at false.
	for (const overRest of [true, false]) {
		store.dispatch(updateSettings('API_Use_REST_For_DDP_Calls', overRest));
		const found = { _id: group?._id, _updatedAt: expect.any(Date) };
		await expect(getRoomByTypeAndName('p', 'cellar', Sdk)).resolves.toMatchObject(found);
	}
	expect(sent('groups.create')).toEqual({
		name: 'cellar',
		members: ['bob'],
		readOnly: false,
		extraData: { broadcast: false, encrypted: false }
	});

	// The call takes no names: it reads the selection in the store and joins it with commas.
	for (const name of ['bob', 'carol']) store.dispatch(addUser({ _id: name, name }));
	await expect(createGroupChat(Sdk)).resolves.toMatchObject({ success: true, room: { t: 'd' } });
	expect(sent('im.create')).toEqual({ usernames: 'bob,carol' });
});

test('joins, changes and leaves a room by the path of its kind', async () => {
	const { channel } = await createChannel(
		{
			name: 'attic',
			type: false,
			users: [],
			readOnly: false,
			broadcast: false,
			encrypted: false
		},
		Sdk
	);
	const rid = channel?._id ?? '';
	await saveRoomSettings(rid, { roomTopic: 'Old things' }, Sdk);
	expect(workspace.records.rooms.find(rid)?.topic).toBe('Old things');
	// The given type alone picks the way, though the room is a public channel throughout: 'l'
	// posts to "channels.join" with the null code, while 'p' uses the method and drops it.
	await joinRoom(rid, null, 'l', Sdk);
	expect(sent('channels.join')).toEqual({ roomId: rid, joinCode: null });
	await joinRoom(rid, null, 'p', Sdk);
	expect(sent('joinRoom')).toEqual([rid]);
	await expect(getRoomCounters(rid, 'c', Sdk)).resolves.toMatchObject({ members: 1 });
	await hideRoom(rid, 'c', Sdk);
	// 'team' is no key of `types`, so `roomPath` throws; as `leaveRoom` is async, that arrives as
	// a rejection.
	await expect(leaveRoom(rid, 'team', Sdk)).rejects.toThrow('no rooms of type "team"');
});

test('marks rooms read and unread', async () => {
	await toggleReadStatus(false, 'GENERAL', false, Sdk);
	expect(sent('subscriptions.read')).toEqual({ rid: 'GENERAL' });
	await toggleReadStatus(false, 'GENERAL', true, Sdk);
	expect(sent('subscriptions.read')).toEqual({ rid: 'GENERAL', readThreads: true });
	// Threads count only for marking as read, so the second true changes nothing here.
	await toggleReadStatus(true, 'GENERAL', true, Sdk);
	expect(sent('subscriptions.unread')).toEqual({ roomId: 'GENERAL' });
});

test('searches as the version of the workspace wants it', async () => {
	const kinds = { users: true, rooms: true, mentions: true };
	await expect(spotlight('bob', [], kinds, undefined, Sdk)).resolves.toMatchObject({ users: [{ username: 'bob' }] });
	await spotlight('b', ['alice'], kinds, 'GENERAL', Sdk);
	expect(sent('spotlight')).toEqual(['b', ['alice'], kinds, 'GENERAL']);

	const query = { text: 'gen', type: 'channels', workspace: 'local' } as const;
	const page = { count: 50, offset: 0, sort: { usersCount: -1 } } as const;
	await expect(getDirectory({ ...query, ...page }, Sdk)).resolves.toMatchObject({ result: [{ name: 'general' }] });
	// Below 7.0.0 the search is nested under `query`. The expected string depends on the order of
	// the keys: text, type, workspace.
	pretendVersion(workspace, '6.9.0');
	await getDirectory({ ...query, ...page }, Sdk).catch(() => {});
	expect(sent('directory')).toEqual({
		query: JSON.stringify(query),
		count: '50',
		offset: '0',
		sort: '{"usersCount":-1}'
	});
});
