/** Rooms come and go, and only those who belong to them get to see and do things there. */
import { startWorkspace, type Workspace, type WorkspaceOptions } from '../startWorkspace';
import { openRealtime, type Reply, type SignedIn, signInAs } from '../testing/client';

/**
 * Filled by start, which each test calls for itself because the options differ. No test may touch
 * these before that.
 */
let workspace: Workspace;
let alice: SignedIn;
let bob: SignedIn;

const start = async (options: WorkspaceOptions = {}) => {
	workspace = await startWorkspace({ report: () => {}, ...options });
	// The logins run one after the other, and both people are signed in before the test goes on.
	[alice, bob] = [await signInAs(workspace, 'alice'), await signInAs(workspace, 'bob')];
};
afterEach(() => workspace.close());

const codeOf = ({ body }: Reply) => body.errorType;
/**
 * Reads the records directly, so a test sees what was really written and not just what a reply
 * claims.
 */
const last = (rid: string) => workspace.records.messages.of(rid).at(-1);

test('who is not in a private room learns nothing of it', async () => {
	await start();
	const rid = 'launchTeam0000000';
	const messageId = 'launchChecklist00';
	// None of these calls may change anything, so they can run at once without getting in each
	// other's way.
	const refused = await Promise.all([
		bob.ask('GET', `rooms.info?roomId=${rid}`),
		bob.ask('GET', `groups.history?roomId=${rid}`),
		bob.ask('GET', `groups.members?roomId=${rid}`),
		bob.ask('GET', `chat.syncMessages?roomId=${rid}&type=UPDATED&next=0_`),
		bob.ask('GET', `chat.search?roomId=${rid}&searchText=e`),
		bob.ask('POST', 'chat.sendMessage', { message: { rid, msg: 'Hello' } }),
		bob.ask('POST', 'rooms.createDiscussion', { prid: rid, t_name: 'In' }),
		bob.ask('GET', 'rooms.info?roomId=no-such-room')
	]);
	// The last call asks for a room that doesn't exist. A set with a single code shows that the
	// private room is answered just like it, so bob can't tell that it is there.
	expect(new Set(refused.map(codeOf))).toEqual(new Set(['error-room-not-found']));
	// Calls that name a message instead of a room are refused with a code of their own.
	expect(codeOf(await bob.ask('GET', `chat.getMessage?msgId=${messageId}`))).toBe('error-not-allowed');
	expect(codeOf(await bob.ask('POST', 'chat.react', { messageId, emoji: ':eyes:' }))).toBe('error-not-allowed');

	const screen = await openRealtime(workspace, bob.token);
	// The streams have to be closed as well, or new messages would reach him without any call.
	expect(await screen.subscribe('stream-room-messages', rid)).toHaveProperty('error');
	expect(await screen.subscribe('stream-notify-room', `${rid}/deleteMessage`)).toHaveProperty('error');
	for (const [method, ...parameters] of [
		['joinRoom', rid],
		['loadNextMessages', rid, { $date: 0 }, 50],
		['loadSurroundingMessages', { _id: messageId, rid }, 50],
		['saveRoomSettings', rid, { roomTopic: 'Mine' }]
	] as const) {
		// Only the presence of an error is checked here, because the methods differ in how they
		// fail.
		expect(await screen.call(method, ...parameters)).toHaveProperty('error');
	}
	// The search stays empty instead of failing, as an error would itself give the room away.
	const found = await screen.call('spotlight', 'launch', [], { users: true, rooms: true });
	expect(found.result).toEqual({ users: [], rooms: [] });
	screen.close();
});

test('stops sending to somebody who has been removed', async () => {
	await start({ rooms: [{ _id: 'P', name: 'plans', type: 'p', members: ['alice', 'bob'] }] });
	const screen = await openRealtime(workspace, bob.token);
	// Subscribed while bob still belongs to the room, so the test is about a stream that was
	// allowed once and must fall silent.
	await screen.subscribe('stream-room-messages', 'P');
	await screen.subscribe('stream-notify-user', `${bob.userId}/subscriptions-changed`);
	await alice.ask('POST', 'groups.kick', { roomId: 'P', userId: bob.userId });
	// The message may only be written after the removal has reached bob, or it could rightly have
	// been sent to him.
	await screen.frame({ collection: 'stream-notify-user', fields: { args: ['removed', { rid: 'P' }] } });
	workspace.say('alice', 'P', 'Now we can talk');
	// A round trip on the same connection. Once its answer is there, a frame sent for the message
	// would have arrived before it, so its absence below means something.
	await screen.call('UserPresence:online');
	expect(JSON.stringify(screen.frames)).not.toContain('Now we can talk');
	screen.close();
});

test('creates channels, groups, conversations and discussions', async () => {
	await start();
	const { body } = await bob.ask('POST', 'channels.create', { name: 'tea', members: ['alice'], extraData: {} });
	const rid = (body.channel as { _id: string })._id;
	// Channels and groups share one space of names, so a private group can't take the name of the
	// public channel.
	expect(codeOf(await bob.ask('POST', 'groups.create', { name: 'tea', members: [] }))).toBe(
		'error-duplicate-channel-name'
	);
	expect(codeOf(await bob.ask('POST', 'channels.create', { name: 'green tea' }))).toBe('error-invalid-room-name');

	const direct = await bob.ask('POST', 'im.create', { username: 'alice' });
	// Asking for a conversation that exists gives back that one instead of a second with the same
	// people.
	expect(direct.body.room).toMatchObject({ _id: 'aliceAndBob000000', rid: 'aliceAndBob000000' });
	// Bob isn't named in the call but counts as a member, which makes three.
	expect((await bob.ask('POST', 'im.create', { usernames: 'alice,jun' })).body.room).toMatchObject({
		t: 'd',
		usersCount: 3
	});

	const given = { prid: rid, t_name: 'Which pot?', users: ['alice'], reply: '' };
	const discussion = (await bob.ask('POST', 'rooms.createDiscussion', given)).body.discussion as { _id: string };
	const { _id: pmid } = workspace.say('alice', discussion._id, 'The blue one');
	// The message in the parent room keeps count of the discussion: the one that alice has just
	// written there makes dcount 1.
	expect(last(rid)).toMatchObject({ t: 'discussion-created', drid: discussion._id, msg: 'Which pot?', dcount: 1 });
	// What begins with a message in a discussion stands beside it.
	expect(await bob.ask('POST', 'rooms.createDiscussion', { prid: rid, pmid, t_name: 'Blue' })).toMatchObject({
		status: 200
	});
});

test('joins with the code, and keeps a last owner', async () => {
	await start();
	const join = (joinCode: string | null) => bob.ask('POST', 'channels.join', { roomId: 'surprise000000000', joinCode });
	// A missing code is answered like a wrong one, not as a malformed call.
	expect(codeOf(await join(null))).toBe('error-code-invalid');
	expect(await join('confetti')).toMatchObject({ status: 200 });
	expect(last('surprise000000000')).toMatchObject({ t: 'uj', u: { username: 'bob' } });
	expect(await bob.ask('POST', 'channels.leave', { roomId: 'surprise000000000' })).toMatchObject({ status: 200 });
	// Bob could leave just before because he owns nothing there. Alice is the only owner of
	// GENERAL, and a room mustn't be left without one.
	expect(codeOf(await alice.ask('POST', 'channels.leave', { roomId: 'GENERAL' }))).toBe('error-you-are-last-owner');
});

test('shows an invited person the room once they accept', async () => {
	const messages = [{ from: 'alice', text: 'Secret' }];
	await start({ rooms: [{ _id: 'P', name: 'plans', type: 'p', members: ['alice'], messages }] });
	const { rooms, people } = workspace.records;
	const [room, person] = [rooms.find('P'), people.named('bob')];
	// The invitation is put straight into the records, so the test begins in the state between
	// being invited and having answered.
	if (room && person) rooms.join(room, person, [], { status: 'INVITED', inviter: room.u });
	const history = () => bob.ask('GET', 'groups.history?roomId=P');
	// Until he accepts, the room is neither in his list nor open to him by its id.
	expect((await bob.ask('GET', 'rooms.get')).body.update).toEqual([]);
	expect(codeOf(await history())).toBe('error-room-not-found');
	await bob.ask('POST', 'rooms.invite', { roomId: 'P', action: 'accept' });
	// The history gives the newest first: his joining, then the message that was written before he
	// came, which he may read now.
	expect((await history()).body.messages).toMatchObject([{ t: 'uj' }, { msg: 'Secret' }]);
});

test('lets only some write, edit and delete', async () => {
	const members = ['alice', 'bob'];
	// Editing ends after 5 minutes. The message B below is 9 minutes old and so is past it, while
	// A is recent.
	await start({
		settings: { Message_AllowEditing_BlockEditInMinutes: 5 },
		rooms: [
			{ _id: 'N', name: 'news', ro: true, members },
			{
				_id: 'T',
				name: 'tea',
				members,
				messages: [
					{ _id: 'A', from: 'alice', text: 'Mine' },
					{ _id: 'B', from: 'bob', text: 'Old', minutesAgo: 9 }
				]
			}
		]
	});
	const send = (rid: string) => bob.ask('POST', 'chat.sendMessage', { message: { rid, msg: 'Hello' } });
	expect(codeOf(await send('N'))).toBe('error-not-allowed');
	// In a read-only room, unmuting one person is what lets that person write.
	await alice.ask('POST', 'rooms.unmuteUser', { roomId: 'N', userId: bob.userId });
	expect(await send('N')).toMatchObject({ status: 200 });
	await alice.ask('POST', 'rooms.muteUser', { roomId: 'T', userId: bob.userId });
	expect(codeOf(await send('T'))).toBe('error-not-allowed');
	// Two reasons lead to one code: A belongs to alice, so bob may neither edit nor delete it, and
	// B is his own but too old to edit.
	for (const [call, msgId] of [
		['chat.update', 'A'],
		['chat.delete', 'A'],
		['chat.update', 'B']
	] as const) {
		expect(codeOf(await bob.ask('POST', call, { roomId: 'T', msgId, text: 'Changed' }))).toBe(
			'error-action-not-allowed'
		);
	}
	// The limit holds for editing alone, so the same old message can still be deleted by its
	// writer.
	expect(await bob.ask('POST', 'chat.delete', { roomId: 'T', msgId: 'B' })).toMatchObject({ status: 200 });
});

test('changes settings all together or not at all, and says so in the room', async () => {
	await start({ rooms: [{ _id: 'T', name: 'tea', members: ['bob', 'alice'] }] });
	const screen = await openRealtime(workspace, bob.token);
	const save = (settings: Record<string, unknown>) => screen.call('saveRoomSettings', 'T', settings);
	// The topic is fine and stands before the bad name. If settings were applied one by one, it
	// would already be saved when the name is refused.
	expect(await save({ roomTopic: 'Hot', roomName: 'two words' })).toHaveProperty('error');
	expect(workspace.records.rooms.find('T')).toMatchObject({ name: 'tea' });
	expect(workspace.records.rooms.find('T')?.topic).toBeUndefined();
	expect(await save({ roomTopic: 'Hot', roomName: 'coffee' })).toMatchObject({ result: { result: true, rid: 'T' } });
	// Both changes are told in the room, and the new name comes last.
	expect(last('T')).toMatchObject({ t: 'r', msg: 'coffee' });
	// The name is kept in the subscription of each member too, so the change has to reach alice
	// and not only bob, who made it.
	expect((await alice.ask('GET', 'subscriptions.get')).body.update).toMatchObject([{ name: 'coffee' }]);
	screen.close();
});

test('runs slash commands', async () => {
	await start();
	const run = (command: string, params: string) =>
		bob.ask('POST', 'commands.run', { command, roomId: 'GENERAL', params });
	await run('shrug', 'Who knows');
	expect(last('GENERAL')?.msg).toBe('Who knows ¯\\_(ツ)_/¯');
	await run('msg', '@alice psst');
	// The command is run in GENERAL, yet its message goes to the conversation that bob and alice
	// already have.
	expect(last('aliceAndBob000000')).toMatchObject({ msg: 'psst', u: { username: 'bob' } });
	// A command doesn't get around rights: bob may not set the topic of GENERAL this way either.
	expect(codeOf(await run('topic', 'Mine'))).toBe('error-not-allowed');
	// Every plain object inherits a property of this name, so looking commands up carelessly in
	// one would find something to run.
	expect(codeOf(await run('constructor', ''))).toBe('error-invalid-command');
});

test('leaves a team with the chosen rooms of it', async () => {
	await start();
	const teamId = 'workshopTeam00000';
	const rooms = (await bob.ask('GET', `teams.listRooms?teamId=${teamId}&count=25&offset=0&type=all`)).body.rooms;
	expect(rooms).toMatchObject([{ name: 'test-bench' }]);
	// The listed rooms are left together with the team, and they are named by id, not by name.
	expect(await bob.ask('POST', 'teams.leave', { teamId, rooms: ['testBench00000000'] })).toMatchObject({ status: 200 });
	const left = (await bob.ask('GET', 'subscriptions.get')).body.update as { name: string }[];
	// Checked one at a time on purpose. A negated arrayContaining with both names would already
	// pass if only one of them were gone.
	expect(left.map(({ name }) => name)).not.toEqual(expect.arrayContaining(['workshop']));
	expect(left.map(({ name }) => name)).not.toEqual(expect.arrayContaining(['test-bench']));
});
