/** Writing and reading: what one person does, and what the others then see. */
import { longHistory } from '../records/large';
import { startWorkspace, type Workspace, type WorkspaceOptions } from '../startWorkspace';
import { openRealtime, type SignedIn, signInAs } from '../testing/client';

/**
 * Runs a real workspace per test and acts on it as two people, alice and bob, through REST
 * requests and realtime connections. Each test first calls start, which fills the shared
 * workspace, alice and bob; the helpers read those variables, so they work only after it. Most
 * tests let one person act and then check what the other receives, either from answers and frames
 * or straight from the workspace's records. The workspace is closed after each test, so no
 * messages carry over.
 */
type Listed = { _id: string; msg: string; ts: string }[];

let workspace: Workspace;
let alice: SignedIn;
let bob: SignedIn;

/**
 * The options are spread last, so a test can replace the silent report. Signing in needs the
 * workspace to be running already.
 */
const start = async (options: WorkspaceOptions = {}) => {
	workspace = await startWorkspace({ report: () => {}, ...options });
	[alice, bob] = [await signInAs(workspace, 'alice'), await signInAs(workspace, 'bob')];
};
afterEach(() => workspace.close());

/**
 * A room "R" named "tea" that both belong to. Fields given by a test replace these defaults.
 */
const room = (given = {}) => ({ _id: 'R', name: 'tea', members: ['alice', 'bob'], ...given });
const send = (who: SignedIn, message: Record<string, unknown>) =>
	who.ask('POST', 'chat.sendMessage', { message: { rid: 'R', ...message } });
const texts = (list: unknown) => (list as Listed).map(({ msg }) => msg);
/**
 * Reads the subscription from the records, without a request that could itself change what is
 * unread.
 */
const viewOf = (username: string) => {
	const person = workspace.records.people.named(username);
	return person && workspace.records.rooms.subscription(person, 'R');
};

test('people hear of messages as their settings say, and nothing unread outlasts its message', async () => {
	await start({ rooms: [room({ messages: [{ _id: 'H', from: 'bob', text: 'Which tea?' }] })] });
	const publish = jest.spyOn(workspace.records.streams, 'publishToPerson');
	// Saves bob's settings, lets alice write, and tells whether a notification was published. The
	// spy is cleared after the saving, so that only events from the message count. The text
	// doubles as the message id, which the deletions below rely on.
	const isHeard = async (notifications: object, msg: string, tmid?: string) => {
		await bob.ask('POST', 'rooms.saveNotification', { roomId: 'R', notifications });
		publish.mockClear();
		await send(alice, { _id: msg, msg, tmid });
		return publish.mock.calls.some(([, event]) => event === 'notification');
	};
	// With default settings a plain message stays silent, while a reply to bob's own message is
	// heard. The last two cases show that disabling notifications, or choosing "nothing", silences
	// even a mention.
	expect(await isHeard({}, 'Hello')).toBe(false);
	expect(await isHeard({}, 'Green', 'H')).toBe(true);
	expect(await isHeard({ desktopNotifications: 'all' }, 'Anybody?')).toBe(true);
	expect(await isHeard({ disableNotifications: '1' }, '@bob')).toBe(false);
	expect(await isHeard({ disableNotifications: '0', desktopNotifications: 'nothing' }, 'So, @bob')).toBe(false);

	// Five messages were sent, but "Green" went into the thread, so four are unread in the room,
	// two of them with a mention.
	expect(viewOf('bob')).toMatchObject({ unread: 4, userMentions: 2, tunread: ['H'] });
	for (const msgId of ['@bob', 'Green']) await alice.ask('POST', 'chat.delete', { roomId: 'R', msgId });
	expect(viewOf('bob')).toMatchObject({ unread: 3, userMentions: 1, tunread: [] });
});

test('what one writes, changes and deletes stands at the other at once', async () => {
	await start({ rooms: [room()] });
	const screen = await openRealtime(workspace, bob.token);
	const { userId } = bob;
	// The subscriptions come before the first action, because a frame sent earlier wouldn't reach
	// this connection.
	await screen.subscribe('stream-room-messages', 'R');
	await screen.subscribe('stream-notify-room', 'R/user-activity');
	await screen.subscribe('stream-notify-room', 'R/deleteMessage');
	await screen.subscribe('stream-notify-user', `${userId}/subscriptions-changed`);
	await screen.subscribe('stream-notify-user', `${userId}/rooms-changed`);
	await screen.subscribe('stream-notify-user', `${userId}/notification`);
	const sees = (collection: string, ...args: unknown[]) => screen.frame({ collection, fields: { args } });

	const keyboard = await openRealtime(workspace, alice.token);
	await keyboard.call('stream-notify-room', 'R/user-activity', 'alice', ['user-typing'], {});
	await sees('stream-notify-room', 'alice', ['user-typing']);
	// Alice may report activity under her own name, not under bob's.
	expect(await keyboard.call('stream-notify-room', 'R/user-activity', 'bob', [], {})).toHaveProperty('error');

	const { body } = await send(alice, { _id: 'M1', msg: 'Tea, @bob? See #tea' });
	expect(body.message).toMatchObject({ _id: 'M1', mentions: [{ username: 'bob' }], channels: [{ name: 'tea' }] });
	await sees('stream-room-messages', { _id: 'M1', u: { username: 'alice' } });
	// One message with a mention reaches bob in four forms: the message itself, his counters, the
	// room's last message and a notification.
	await sees('stream-notify-user', 'updated', { rid: 'R', alert: true, unread: 1, userMentions: 1 });
	await sees('stream-notify-user', 'updated', { _id: 'R', lastMessage: { _id: 'M1' } });
	await sees('stream-notify-user', { payload: { _id: 'M1', rid: 'R', sender: { username: 'alice' } } });

	await alice.ask('POST', 'chat.update', { roomId: 'R', msgId: 'M1', text: 'Coffee?' });
	// The new text mentions nobody, so the old mention must be gone.
	await sees('stream-room-messages', { _id: 'M1', msg: 'Coffee?', mentions: [], editedBy: { username: 'alice' } });
	await bob.ask('POST', 'chat.react', { messageId: 'M1', emoji: ':coffee:' });
	await sees('stream-room-messages', { reactions: { ':coffee:': { usernames: ['bob'] } } });
	await alice.ask('POST', 'chat.delete', { roomId: 'R', msgId: 'M1' });
	await sees('stream-notify-room', { _id: 'M1' });
	screen.close();
	keyboard.close();
});

test('a message whose answer got lost is there, and is not written twice', async () => {
	await start({ rooms: [room()] });
	// The answer is cut off and not the request: alice's call fails although the message is
	// written. Sending it again must then return the stored one.
	workspace.traffic.cutOffNext('chat.sendMessage');
	await expect(send(alice, { _id: 'M1', msg: 'Once' })).rejects.toThrow();
	expect(await send(alice, { _id: 'M1', msg: 'Once' })).toMatchObject({
		status: 200,
		body: { message: { _id: 'M1' } }
	});
	expect(workspace.records.messages.of('R')).toHaveLength(1);
	// The id already belongs to alice's message, so bob gets a refusal and not her message.
	expect(await send(bob, { _id: 'M1', msg: 'Mine' })).toMatchObject({ status: 403 });
});

test('pages through a long history without a gap or a repetition', async () => {
	await start({ rooms: [room({ messages: longHistory(130, ['alice', 'bob']) })] });
	const seen: string[] = [];
	let latest = '';
	// Three pages cover 130 messages: 50, 50 and 30.
	for (let page = 0; page < 3; page++) {
		const { body } = await bob.ask('GET', `channels.history?roomId=R&count=50&showThreadMessages=false${latest}`);
		const messages = body.messages as Listed;
		seen.push(...texts(messages));
		// One millisecond before the oldest, as a client does from a gap that it has marked.
		latest = `&latest=${new Date(Date.parse(messages.at(-1)?.ts ?? '') - 1).toISOString()}`;
	}
	// The texts begin with their number, so a gap or a repetition would break the run from 130
	// down to 1.
	expect(seen.map(text => Number.parseInt(text, 10))).toEqual(Array.from({ length: 130 }, (_, index) => 130 - index));

	const screen = await openRealtime(workspace, bob.token);
	// Index 60 is the 61st message, which is why the next one loaded after it must begin with
	// "62:".
	const [middle] = workspace.records.messages.of('R').slice(60);
	const around = await screen.call('loadSurroundingMessages', { _id: middle?._id, rid: 'R' }, 50);
	const { messages, moreBefore, moreAfter } = around.result as { messages: Listed; moreBefore: true; moreAfter: true };
	// Asking for 50 around the middle gives 49 here, with more on both sides.
	expect([messages.length, moreBefore, moreAfter]).toEqual([49, true, true]);
	const next = await screen.call('loadNextMessages', 'R', { $date: middle?.ts.getTime() }, 50);
	expect(texts((next.result as { messages: Listed }).messages)[0]).toMatch(/^62:/);
	screen.close();
});

test('tells in steps what was changed and deleted while somebody was away', async () => {
	await start({ rooms: [room({ messages: longHistory(5, ['alice']) })] });
	// Taken before anything is posted, so the five older messages fall outside what is asked for.
	const since = Date.now();
	const posted = Array.from({ length: 70 }, (_, index) => workspace.say('alice', 'tea', `Missed ${index}`));
	await alice.ask('POST', 'chat.delete', { roomId: 'R', msgId: posted[3]?._id });
	// Fetches one step of changes. The first cursor is made from the time and an underscore; the
	// next one is handed back as it was received.
	const step = async (type: string, next: string) => {
		const { body } = await bob.ask('GET', `chat.syncMessages?roomId=R&count=50&type=${type}&next=${next}`);
		return body.result as { updated: Listed; deleted: Listed; cursor: { next: string | null } };
	};
	const first = await step('UPDATED', `${since}_`);
	const second = await step('UPDATED', first.cursor.next ?? '');
	// 70 were posted and one deleted, which leaves 69: 50 in the first step, 19 in the second, and
	// then no further cursor.
	expect([first.updated.length, second.updated.length, second.cursor.next]).toEqual([50, 19, null]);
	expect((await step('DELETED', `${since}_`)).deleted).toMatchObject([{ _id: posted[3]?._id }]);
	// The other form of the request takes a date and no type, and returns the deletions in the
	// same answer. The pattern [{}] asks for exactly one entry, whatever it holds.
	const old = await bob.ask('GET', `chat.syncMessages?roomId=R&lastUpdate=${new Date(since - 1).toISOString()}`);
	expect(old.body.result).toMatchObject({ deleted: [{}] });
});

test('keeps threads apart from the room, with counters of their own', async () => {
	await start({ rooms: [room({ messages: [{ _id: 'T', from: 'bob', text: 'Which tea?', minutesAgo: 5 }] })] });
	await send(alice, { msg: 'Green', tmid: 'T' });
	await send(alice, { msg: 'To all', tmid: 'T', tshow: true });
	// Two replies mark the thread once. Only the one with tshow counts as unread in the room.
	expect(viewOf('bob')).toMatchObject({ tunread: ['T'], unread: 1 });
	const { body } = await bob.ask('GET', 'channels.history?roomId=R&showThreadMessages=false');
	// "Green" is missing from the room's history, yet both replies are in tcount.
	expect(body.messages).toMatchObject([{ msg: 'To all' }, { msg: 'Which tea?', tcount: 2 }]);
	expect((await bob.ask('GET', 'chat.getThreadsList?rid=R&count=10&offset=0')).body.threads).toMatchObject([
		{ _id: 'T' }
	]);

	const screen = await openRealtime(workspace, bob.token);
	expect(texts((await screen.call('getThreadMessages', { tmid: 'T' })).result)).toEqual(['Green', 'To all']);
	// A function and not a value, since the list must be read anew after each call.
	const followers = () => workspace.records.messages.find('T')?.replies;
	await alice.ask('POST', 'chat.unfollowMessage', { mid: 'T' });
	expect(followers()).not.toContain(alice.userId);
	await alice.ask('POST', 'chat.followMessage', { mid: 'T' });
	expect(followers()).toContain(alice.userId);
	await bob.ask('POST', 'subscriptions.read', { rid: 'R' });
	// Reading the room clears its own counter, but the unread thread keeps the alert up until
	// readThreads.
	expect(viewOf('bob')).toMatchObject({ tunread: ['T'], unread: 0, alert: true });
	await screen.call('readThreads', 'T');
	expect(viewOf('bob')).toMatchObject({ tunread: [], alert: false });
	screen.close();
});

test('marks unread from a message on', async () => {
	await start({ rooms: [room({ messages: longHistory(3, ['alice']) })] });
	const [, second] = workspace.records.messages.of('R');
	await bob.ask('POST', 'subscriptions.unread', { firstUnreadMessage: { _id: second?._id } });
	// ls is set one millisecond before the second message, so that it and the third count as
	// unread while the first stays read.
	expect(viewOf('bob')).toMatchObject({ alert: true, ls: new Date(Number(second?.ts) - 1) });
	const own = await alice.ask('POST', 'subscriptions.unread', { firstUnreadMessage: { _id: second?._id } });
	expect(own.body).toMatchObject({ errorType: 'error-action-not-allowed' });
});

test('quotes a linked message, but never one that the author may not see', async () => {
	// A private room that bob doesn't belong to.
	const secret = {
		_id: 'P',
		name: 'plans',
		type: 'p' as const,
		members: ['alice'],
		messages: [{ _id: 'S', from: 'alice', text: 'Secret' }]
	};
	await start({ rooms: [room(), secret] });
	// Built after start, because the workspace's address isn't known before.
	const link = `[ ](${workspace.url}/group/plans?msg=S) What?`;
	expect((await send(alice, { msg: link })).body.message).toMatchObject({ attachments: [{ text: 'Secret' }] });
	// Bob's message is accepted with the same link, but the quote is left out.
	expect((await send(bob, { msg: link })).body.message).toMatchObject({ attachments: [] });
});

test('lists what is pinned and starred, to each person their own stars', async () => {
	await start({ rooms: [room({ messages: longHistory(2, ['bob']) })] });
	const [message] = workspace.records.messages.of('R');
	const messageId = message?._id;
	// Having written the message doesn't give bob the right to pin it.
	expect(await bob.ask('POST', 'chat.pinMessage', { messageId })).toMatchObject({ status: 403 });
	await alice.ask('POST', 'chat.pinMessage', { messageId });
	await alice.ask('POST', 'chat.starMessage', { messageId });
	const stars = `channels.messages?roomId=R&offset=0&starredIds=${alice.userId}`;
	expect((await alice.ask('GET', stars)).body.messages).toMatchObject([{ starred: [{ _id: alice.userId }] }]);
	const pinned = await bob.ask('GET', 'chat.getPinnedMessages?roomId=R&offset=0&count=50');
	// Bob sees the pin, but alice's star isn't shown to him.
	expect(pinned.body).toMatchObject({ total: 1, messages: [{ _id: messageId, starred: [] }] });
});
