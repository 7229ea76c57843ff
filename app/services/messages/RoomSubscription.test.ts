/*
 * Runs a room's subscription against a test workspace and compares three places: the rows on the
 * device, the store, and the records that the workspace itself keeps of what is unread. Most tests
 * open the room, let others write, edit or delete, and disturb the traffic by holding, refusing or
 * cutting off calls or by pausing the connection. The workspace and the room are shared variables
 * that are set when a test enters the room and torn down after it, so nothing can use them
 * earlier. Fixed waits stand where something must not happen, as there is no condition to wait
 * for.
 */
import { waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { storeRecords } from '@/database/storeRecords';
import UserPreferences from '@/database/userPreferences';
import { writeChanges } from '@/database/writeChanges';
import EventEmitter from '@/lib/signals/EventEmitter';
import { sendLoadingEvent } from '@/lib/signals/loadingOverlay';
import { SESSION_KEY, TOKEN_KEY } from '@/lib/storageKeys';
import { connectedWorkspace, currentWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession, pretendVersion } from '@/server/testSession';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { longHistory } from '../../../workspace/records/large';
import type { Message } from '../../../workspace/records/messages';
import { change, edit, remove } from '../../../workspace/records/posting';
import { markRead, markUnread } from '../../../workspace/records/readState';
import { named } from '../../../workspace/records/seeding';
import { Refusal } from '../../../workspace/server/refusal';
import type { Workspace } from '../../../workspace/startWorkspace';
import { toggleRead } from '../rooms/roomListActions';
import { subscribeRooms, unsubscribeRooms } from '../rooms/userStream';
import { loadMessagesForRoom } from './history/history';
import { loadMissedMessages } from './history/missedMessages';
import { RoomSubscription } from './RoomSubscription';
import { beginReading, markUnreadFrom, readAgain, readMessages } from './reading/readMessages';
import { messagesStatus } from './status';
import { RID, roomRow, shown, startInRoom, storedRows } from './testRoom';
import { readThread } from './threads/readThread';
import { loadThreadMessages } from './threads/threads';

/**
 * Kept from before any test replaces the timer. The replacements start their other timers with it,
 * and the teardown puts it back even when a test has failed halfway.
 */
const startTimer = window.setTimeout;

let workspace: Workspace;
let room: RoomSubscription;
afterEach(async () => {
	void room.unsubscribe();
	await endSession(workspace);
	window.setTimeout = startTimer;
});

/**
 * Makes the subscription without starting it, so that a test can still change the version, hold a
 * call or remove the room's row before the room opens.
 */
async function enter(...options: Parameters<typeof startInRoom>) {
	workspace = await startInRoom(...options);
	room = new RoomSubscription(RID, connectedWorkspace());
}

/**
 * The texts of the history begin with their number. Of 60 messages the device loads the last 50,
 * so 11 is the oldest one shown and a "load_more" row stands before it. With the default of 3
 * there is no such row, and later messages begin at index 3.
 */
async function open(count = 3) {
	await enter(longHistory(count, ['bob']));
	await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
	await room.subscribe();
	// The room is read once it has caught up.
	const row = await roomRow();
	await waitFor(() => expect(row.open).toBe(true));
}

function gardenOf({ records }: Workspace) {
	const garden = records.rooms.find(RID);
	if (!garden) throw new Error('There is no garden');
	return garden;
}

/**
 * The order matters: the workspace has to be within reach before the socket is reopened, and the
 * login has to be repeated before the catch-ups begin, as their requests are made in the user's
 * name.
 */
async function reconnect() {
	await workspace.resume();
	await currentWorkspace()?.client.ddp.reopenNow();
	// As the app does after each reconnect.
	await currentWorkspace()?.client.resume({ token: store.getState().login.user.token ?? '' });
	connectedWorkspace().catchUps.begin();
}

/** As the app does for each workspace. */
function keepLogin() {
	// The user's id is stored under TOKEN_KEY and the token under SESSION_KEY. Tests call this
	// before they go elsewhere and still expect the workspace left behind to be told something.
	const { id, token } = store.getState().login.user;
	UserPreferences.setString(`${TOKEN_KEY}-${workspace.url}`, id ?? '');
	UserPreferences.setString(`${SESSION_KEY}-${workspace.url}`, token ?? '');
}

async function goElsewhere() {
	// Taken hold of first, because after the next line the connected workspace is the other one.
	const left = connectedWorkspace();
	openWorkspace('http://localhost:1');
	await left.leave();
}

const publish = (event: string, ...args: unknown[]) =>
	workspace.records.streams.publish('stream-notify-room', `${RID}/${event}`, ...args);
const typing = () => store.getState().usersTyping;
const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds));

/** A burst of messages then lasts until the returned function runs, however long a busy machine takes for them. */
function holdReading(): () => void {
	let read = () => {};
	const hold = (run: () => void, time?: number) => {
		// The room is read after a timer of 300 milliseconds, and just that one is held; others
		// run as usual. A later timer of this length replaces the one held before. No id is
		// returned, so clearing the timer has no effect on what is held.
		if (time !== 300) return startTimer(run, time);
		read = run;
		return undefined;
	};
	// No mock function: those who wait for something would take it for a clock that stands still.
	window.setTimeout = hold as typeof setTimeout;
	// The variable is looked up when the test calls this. Returning read itself would hand out the
	// empty function from before any timer was held.
	return () => read();
}

it('follows what is written, edited and deleted, and reads it once', async () => {
	await open();
	const db = activeDatabase();
	const row = await roomRow();
	// Gives each of the fields that a reading resets a value to be reset from; otherwise the
	// checks below could pass without any reading.
	await db.write(() => row.update(() => copyFields(row, { unread: 2, alert: true, userMentions: 1 })));
	const read = holdReading();

	const { records } = workspace;
	const messages = ['One', 'Two', 'Three'].map(text => workspace.say('bob', RID, text));
	await waitFor(async () => expect((await shown()).slice(3)).toEqual(['One', 'Two', 'Three']));
	const [first, second] = messages as [Message, Message];
	edit(records, gardenOf(workspace), named(records, 'bob'), first, 'Edited');
	remove(records, gardenOf(workspace), second);
	await waitFor(async () => expect((await shown()).slice(3)).toEqual(['Edited', 'Three']));

	read();
	await waitFor(() => expect(row.unread).toBe(0));
	expect(row).toMatchObject({ alert: false, userMentions: 0, open: true });
	// The workspace has just been told of the opening.
	const tellings = () => workspace.traffic.named('subscriptions.read').length;
	// The row on the device is cleared at once, but the workspace is told later, since it was told
	// of the opening a moment ago. So the count is still 1 here and reaches 2 within the seconds
	// allowed below.
	expect(tellings()).toBe(1);
	await waitFor(() => expect(tellings()).toBe(2), { timeout: 8000 });
});

it('tells who else is typing, as long as the room is open', async () => {
	await open();
	publish('user-activity', 'bob', ['user-typing']);
	// The user of the session is alice, so her own typing must not be shown to her. Carol is left
	// out as well, because she is recording and not typing.
	publish('user-activity', 'alice', ['user-typing']);
	publish('user-activity', 'carol', ['user-recording']);
	await waitFor(() => expect(typing()).toEqual(['bob']));
	// A sign that names another activity doesn't take bob off the list. The empty list further
	// down does.
	publish('user-activity', 'bob', ['user-recording']);
	publish('user-activity', 'carol', ['user-typing']);
	await waitFor(() => expect(typing()).toEqual(['bob', 'carol']));
	publish('user-activity', 'bob', []);
	await waitFor(() => expect(typing()).toEqual(['carol']));

	expect(store.getState().room.subscribedRoom).toBe(RID);
	await room.unsubscribe();
	expect(typing()).toEqual([]);
	expect(store.getState().room.subscribedRoom).toBe('');
	publish('user-activity', 'bob', ['user-typing']);
	workspace.say('bob', RID, 'Is anybody there?');
	await wait(100);
	expect(typing()).toEqual([]);
	expect(await shown()).toHaveLength(3);
});

it('forgets who was typing when no further sign comes', async () => {
	await open();
	const runOut: (() => void)[] = [];
	// Holds the timers of 12 seconds after which a typing person is forgotten, so that the test
	// can let the time run out at once. The new length that push returns passes for the timer's
	// id.
	const hold = (run: () => void, time?: number) => (time === 12_000 ? runOut.push(run) : startTimer(run, time));
	window.setTimeout = hold as typeof setTimeout;
	publish('user-activity', 'bob', ['user-typing']);
	await waitFor(() => expect(typing()).toEqual(['bob']));
	runOut.at(-1)?.();
	expect(typing()).toEqual([]);
});

it.each([
	['3.9.0', 'typing'],
	['4.0.0', 'user-activity']
])('listens to what a workspace %s sends of a room', async (version, typingEvent) => {
	await enter();
	// Has to come before subscribing, which picks the name of the typing event by version:
	// "typing" for 3.9.0 and "user-activity" for 4.0.0.
	pretendVersion(workspace, version);
	await room.subscribe();
	// The messages themselves come under the bare id of the room, the rest under the id and the
	// name of an event. The comparison is exact, so a sixth subscription or another order would
	// fail too.
	const keys = [
		RID,
		...[typingEvent, 'deleteMessage', 'deleteMessageBulk', 'messagesRead'].map(name => `${RID}/${name}`)
	];
	const subscribed = () => workspace.traffic.calls.filter(({ kind }) => kind === 'subscription');
	await waitFor(() => {
		expect(subscribed().map(({ given }) => given)).toEqual(
			keys.map(key => [key, { useCollection: false, args: [RID] }])
		);
	});
});

it('leaves nothing behind when it is closed before it has begun', async () => {
	await enter();
	const subscribing = room.subscribe();
	await room.unsubscribe();
	await subscribing;
	// A subscription that was closed stays closed: subscribing once more has no effect either.
	// Tests that open the room again therefore make a new object.
	await room.subscribe();
	expect(store.getState().room.subscribedRoom).toBe('');
	await waitFor(() => expect(currentWorkspace()?.client.ddp.ddp.subscriptions.size).toBe(0));
});

it('is complete and in order after an hour offline', async () => {
	await open(60);
	const { records } = workspace;
	const garden = gardenOf(workspace);
	await workspace.pause();

	for (let number = 1; number <= 500; number++) workspace.say('bob', RID, `Missed ${number}`);
	const texts = () => records.messages.of(RID);
	// Finds a message by the beginning of its text. The colon in "5: " matters, as "5" alone would
	// also fit 50 to 59. The fallback writes a message and merely satisfies the type, since the
	// texts asked for exist.
	const at = (text: string) => texts().find(({ msg }) => msg.startsWith(text)) ?? workspace.say('bob', RID, text);
	edit(records, garden, named(records, 'bob'), at('Missed 250'), 'Edited');
	edit(records, garden, named(records, 'bob'), at('30: '), 'Old and edited');
	// Comes with the history, and would stand alone until then.
	edit(records, garden, named(records, 'bob'), at('5: '), 'Not loaded and edited');
	// The oldest one loaded has its loader beside it, which must survive.
	change(records, at('11: '), { pinned: true });
	for (const text of ['Missed 100', '40: ', 'Missed 499']) remove(records, garden, at(text));

	// Three requests break off and the rest meet a limit of 10 calls in 2 seconds, so the catch-up
	// has to repeat and to wait. That is why the check below is given 30 seconds.
	for (let times = 0; times < 3; times++) workspace.traffic.cutOffNext('chat.syncMessages');
	workspace.traffic.rateLimits = { 'chat.syncMessages': { calls: 10, seconds: 2 } };
	await reconnect();
	const expected = texts().map(({ msg }) => msg);
	// The first ten messages were not loaded, and the edit of number 5 must not bring it in alone.
	// The loader takes their place, and from 11 on the device must match the workspace, without
	// the three deleted ones.
	const all = ['load_more', ...expected.slice(10)];
	await waitFor(async () => expect(await shown()).toEqual(all), { timeout: 30_000 });
	// The next catch-up begins at lastOpen, so it has to equal the time of the latest change that
	// the workspace knows, not the time of the device.
	const latest = Math.max(...texts().map(({ _updatedAt }) => _updatedAt.getTime()));
	await waitFor(async () => expect((await roomRow()).lastOpen?.getTime()).toBe(latest));
});

it.each(['7.0.0', '8.0.0'])('misses nothing after a message from a clock that was ahead (%s)', async version => {
	await open();
	pretendVersion(workspace, version);
	const { records } = workspace;
	const year = 365 * 24 * 3_600_000;
	await workspace.pause();
	// The time of this message lies a year ahead. If the next catch-up began there, it would ask
	// for changes after that time and find neither the new message nor the edit made below.
	Object.assign(workspace.say('bob', RID, 'From the future'), { _updatedAt: new Date(Date.now() + year) });
	await reconnect();
	await waitFor(async () => expect((await roomRow()).lastOpen?.getTime()).toBeGreaterThan(Date.now() - 5000));
	await workspace.pause();
	workspace.say('bob', RID, 'Missed');
	edit(records, gardenOf(workspace), named(records, 'bob'), records.messages.of(RID)[0] as Message, 'Edited');
	await reconnect();
	await waitFor(async () => expect(await shown()).toEqual(records.messages.of(RID).map(({ msg }) => msg)));
	expect(await shown()).toEqual(expect.arrayContaining(['Edited', 'From the future', 'Missed']));
});

it('misses nothing when the connection breaks while the room opens', async () => {
	await enter(longHistory(3, ['bob']));
	await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
	// Holds the subscription to the room's messages on its way. It is let go after the connection
	// has broken, so it gets no answer on that connection, and the message written meanwhile can
	// arrive through the reconnect alone.
	const release = workspace.traffic.holdNext('stream-room-messages');
	await room.subscribe();
	await waitFor(() => expect(workspace.traffic.named('stream-room-messages')).toHaveLength(1));
	await workspace.pause();
	release();
	workspace.say('bob', RID, 'Missed');
	await reconnect();
	await waitFor(async () => expect(await shown()).toContain('Missed'));
	await room.unsubscribe();
	// Neither the attempt that broke off nor the one after the reconnect may remain once the room
	// is closed.
	expect(currentWorkspace()?.client.ddp.ddp.subscriptions.size).toBe(0);
});

it('asks only for what was missed, however long the room has been open', async () => {
	await open();
	const before = (await roomRow()).lastOpen;
	const { _updatedAt } = workspace.say('bob', RID, 'Live');
	await waitFor(async () => expect(await shown()).toContain('Live'));
	// A live message leaves lastOpen alone. It is the loss of the connection that moves it, to the
	// time of the last message received, so that the next catch-up starts there and not at the
	// opening of the room.
	expect((await roomRow()).lastOpen).toEqual(before);
	await workspace.pause();
	await waitFor(async () => expect((await roomRow()).lastOpen).toEqual(_updatedAt));
	await workspace.resume();
});

it('misses nothing in a room that was opened before its user joined it', async () => {
	await enter(longHistory(3, ['bob']));
	const row = await roomRow();
	await row.database.write(() => row.destroyPermanently());
	// There is no row from which to learn the type of the room, so it is passed in.
	room = new RoomSubscription(RID, connectedWorkspace(), 'c');
	await room.subscribe();
	await waitFor(async () => expect(await shown()).toHaveLength(3));
	// In the first round the device has no row that could keep lastOpen. The row stored at the end
	// of that round has none either, and the message of the second round must be found all the
	// same.
	for (const text of ['Before joining', 'After joining']) {
		await workspace.pause();
		workspace.say('bob', RID, text);
		await reconnect();
		await waitFor(async () => expect(await shown()).toContain(text));
		const joined = { _id: 'subscription', rid: RID, t: 'c', name: 'garden' };
		await storeRecords(activeDatabase().get('subscriptions'), { records: [joined], idOf: ({ rid }) => rid });
	}
});

it('keeps out what was deleted while an answer was on its way', async () => {
	await open();
	const { records, traffic } = workspace;
	const deleteNow = (message: Message) => remove(records, gardenOf(workspace), message);
	const asked = () => traffic.named('chat.syncMessages').length;

	// Heard of before the older answer comes.
	const first = workspace.say('bob', RID, 'First');
	await waitFor(async () => expect(await shown()).toContain('First'));
	const before = asked();
	const releaseAnswer = traffic.holdNextAnswer('chat.syncMessages');
	const loading = loadMissedMessages({ rid: RID }, connectedWorkspace());
	// A catch-up makes two requests. The answer held back was given while the message still
	// existed, so it contains it. The deletion is heard live in between and has to outweigh the
	// older answer.
	await waitFor(() => expect(asked()).toBe(before + 2));
	deleteNow(first);
	await waitFor(async () => expect(await shown()).not.toContain('First'));
	releaseAnswer();
	await loading;
	expect(await shown()).toHaveLength(3);

	// Not heard of, and between the answers to the two requests of a catch-up.
	const second = workspace.say('bob', RID, 'Second');
	await waitFor(async () => expect(await shown()).toContain('Second'));
	await room.unsubscribe();
	let release = () => {};
	const isReleased = new Promise<void>(resolve => {
		release = resolve;
	});
	const arrived = traffic.arrived.bind(traffic);
	jest.spyOn(traffic, 'arrived').mockImplementation(async call => {
		// Lets the request for deletions through and holds the one for updates. The first is thus
		// answered before the deletion and the second after it, so neither of the answers mentions
		// that the message is gone.
		if (JSON.stringify(call.given).includes('UPDATED')) await isReleased;
		return arrived(call);
	});
	const catchingUp = loadMissedMessages({ rid: RID }, connectedWorkspace());
	// Two requests belong to the catch-up before and one to this one. The request for updates is
	// not counted yet, as it is held before its arrival is recorded.
	await waitFor(() => expect(asked()).toBe(before + 3));
	await wait(50);
	deleteNow(second);
	await wait(10);
	// This message is newer than the deletion. If its time became the start for deletions too, the
	// next catch-up would skip the one missed here, and "Second" would stay for good.
	workspace.say('bob', RID, 'Third');
	release();
	await catchingUp;
	await loadMissedMessages({ rid: RID }, connectedWorkspace());
	expect((await shown()).slice(3)).toEqual(['Third']);
});

describe('a bulk deletion', () => {
	const clear = (deletion: object) => publish('deleteMessageBulk', { rid: RID, ...deletion });
	// Turns "13: ..." into 13 and leaves texts without a number, such as "load_more", as they are.
	const left = async () => (await shown()).map(text => Number.parseInt(text, 10) || text);
	const sparesAll = async (deletion: object) => {
		const before = await left();
		clear(deletion);
		await wait(100);
		expect(await left()).toEqual(before);
	};
	const timeOf = async (index: number) => (await storedRows())[index]?.ts;

	it('keeps to each bound of time and spares what it has to', async () => {
		await open(60);
		const { records } = workspace;
		change(records, records.messages.of(RID)[12] ?? workspace.say('bob', RID, ''), { pinned: true });
		await waitFor(async () => expect((await storedRows())[3]?.pinned).toBe(true));
		// Index 0 is the loader, so index 48 is message 58. The bound itself is spared by $gt: 59
		// and 60 go, and 58 is the last one left.
		clear({ ts: { $gt: await timeOf(48) } });
		await waitFor(async () => expect((await left()).at(-1)).toBe(58));
		// Index 46 is message 56, which $lte includes. Of 11 to 56 just the pinned 13 remains,
		// followed by 57 and 58, and the loader stays in place.
		clear({ ts: { $lte: await timeOf(46) }, excludePinned: true });
		await waitFor(async () => expect(await left()).toEqual(['load_more', 13, 57, 58]));
		// An empty list of ids selects nothing. It must not be taken for a missing condition,
		// although bob wrote all that is left.
		await sparesAll({ ids: [], users: ['bob'] });
	});

	it('takes the names of people literally', async () => {
		await open();
		const u = { _id: 'x', name: 'John', username: 'john.doe' };
		workspace.say('bob', RID, 'Mine', { u });
		await waitFor(async () => expect(await shown()).toContain('Mine'));
		// In a LIKE pattern the underscore stands for any character, so "john_doe" would also hit
		// "john.doe" if it weren't taken literally.
		await sparesAll({ users: ['john_doe'] });
		clear({ users: ['john.doe'] });
		await waitFor(async () => expect(await left()).toHaveLength(3));
	});

	it('spares what has never been sent', async () => {
		await open();
		const [row] = await storedRows();
		// The first message is made to look like one that failed to be sent. It exists on the
		// device alone, so even a deletion without any condition has to leave it.
		await activeDatabase().write(async () => row?.update(() => copyFields(row, { status: messagesStatus.ERROR })));
		clear({});
		await waitFor(async () => expect(await left()).toEqual([1]));
	});

	it('may take the files only', async () => {
		await open();
		const attachments = [{ type: 'file', title: 'a.pdf' }, { text: 'A quote' }];
		workspace.say('bob', RID, 'File', { attachments });
		await waitFor(async () => expect(await shown()).toContain('File'));
		// The message stays and so does its quote. The replacement takes the place of the
		// attachment whose type is "file", at the same position.
		clear({ filesOnly: true, replaceFileAttachmentsWith: { text: 'Removed' } });
		await waitFor(async () => {
			expect((await storedRows()).at(-1)?.attachments).toMatchObject([{ text: 'Removed' }, { text: 'A quote' }]);
		});
	});
});

it('keeps the count of what comes in while the workspace marks the room as read', async () => {
	await enter();
	const row = await roomRow();
	const release = workspace.traffic.holdNext('subscriptions.read');
	const reading = readMessages(RID, connectedWorkspace());
	await waitFor(() => expect(workspace.traffic.named('subscriptions.read')).toHaveLength(1));
	workspace.say('bob', RID, 'One more thing');
	await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
	// Written by hand, as the list of rooms isn't followed in this test. The reading is still on
	// its way at this moment, and its answer must not set the new count to zero.
	await activeDatabase().write(() => row.update(() => copyFields(row, { unread: 1, alert: true })));
	release();
	await reading;
	expect(row).toMatchObject({ unread: 1, alert: true });
});

it('counts as read in the end, however few readings the workspace takes, but not what has come in since', async () => {
	await enter();
	const row = await roomRow();
	const count = (unread: number) => row.database.write(() => row.update(() => copyFields(row, { unread })));
	workspace.traffic.rateLimits = { 'subscriptions.read': { calls: 1, seconds: 1 } };
	const tellings = () => workspace.traffic.named('subscriptions.read').length;
	const open = () => {
		beginReading(RID, connectedWorkspace());
		return readMessages(RID, connectedWorkspace());
	};
	await open();
	await open();
	// The workspace counts what has been seen a moment later.
	await count(1);
	// The second telling goes beyond the limit of one call in a second. The count therefore stands
	// at 1 until the telling has been repeated, which brings it to 0.
	expect([row.unread, tellings()]).toEqual([1, 2]);
	await waitFor(() => expect(row.unread).toBe(0), { timeout: 3000 });

	await count(2);
	await open();
	workspace.say('bob', RID, 'Something new');
	await count(3);
	await wait(1500);
	// The third telling was the repeated one and the fourth belongs to the opening just before. A
	// fifth would count the new message as read, so it must not come.
	expect([row.unread, tellings()]).toEqual([3, 4]);
});

it.each([
	['leaves', () => room.unsubscribe()],
	['opens a thread', () => room.lookAway()]
])(
	'counts as read as soon as the user %s, though the workspace has only just been told of an earlier reading',
	async (_, go) => {
		await open();
		const alice = named(workspace.records, 'alice');
		const isUnread = () => workspace.records.rooms.subscription(alice, RID)?.alert;
		const row = await roomRow();
		await subscribeRooms(connectedWorkspace());
		workspace.say('bob', RID, 'One more thing');
		await waitFor(async () => expect(await shown()).toContain('One more thing'));
		// The row follows the workspace's own count later than the message.
		await waitFor(() => expect(row.lastMessage?.msg).toBe('One more thing'));
		// The device already counts the message as read, while the workspace still has it as
		// unread. Leaving or looking away has to close this gap without the usual delay.
		expect([isUnread(), row.alert]).toEqual([true, false]);
		void go();
		await waitFor(() => expect(isUnread()).toBe(false));
		unsubscribeRooms();
	}
);

it.each([
	['takes no more readings for now', false],
	['is out of reach', true]
])('counts as read although the workspace %s, and the user goes on to another one', async (_, isAway) => {
	await open();
	const alice = named(workspace.records, 'alice');
	const isUnread = () => workspace.records.rooms.subscription(alice, RID)?.alert;
	keepLogin();
	workspace.say('bob', RID, 'One more thing');
	await waitFor(async () => expect(await shown()).toContain('One more thing'));
	// Outlasts the 300 milliseconds after which the room is read, so that the device has taken the
	// message as read before the user leaves.
	await wait(400);
	const tooMany = new Refusal('error-too-many-requests', 'Not now', 429, { timeToReset: 500 });
	if (isAway) await workspace.pause();
	else workspace.traffic.refuseNext('subscriptions.read', tooMany);
	await room.unsubscribe();
	await wait(100);
	await goElsewhere();
	// The telling is still owed at this point. It has to be made up for although another workspace
	// is open by then, after the refusal's 500 milliseconds or once the workspace can be reached.
	expect(isUnread()).toBe(true);
	if (isAway) await workspace.resume();
	await waitFor(() => expect(isUnread()).toBe(false), { timeout: 8000 });
});

it.each([
	['before the workspace has been told', true],
	['right after the workspace has been told', false]
])('stays unread for what came in meanwhile when the user goes on to another workspace %s', async (_, isEarly) => {
	await open();
	const alice = named(workspace.records, 'alice');
	const isUnread = () => workspace.records.rooms.subscription(alice, RID)?.alert;
	keepLogin();
	workspace.say('bob', RID, 'One more thing');
	await waitFor(async () => expect(await shown()).toContain('One more thing'));
	await wait(400);
	if (isEarly) await goElsewhere();
	// Held so that "And now?" is written before the workspace handles the reading. The reading
	// then covers a message that the user hasn't seen, which has to be corrected with a call to
	// mark the room as unread.
	const release = workspace.traffic.holdNext('subscriptions.read');
	const readings = workspace.traffic.named('subscriptions.read').length;
	await room.unsubscribe();
	await waitFor(() => expect(workspace.traffic.named('subscriptions.read').length).toBeGreaterThan(readings));
	workspace.say('bob', RID, 'And now?');
	release();
	if (!isEarly) {
		await waitFor(() => expect(isUnread()).toBe(false));
		await wait(200);
		await goElsewhere();
	}
	await waitFor(() => expect(workspace.traffic.named('subscriptions.unread')).toHaveLength(1));
	await waitFor(() => expect(isUnread()).toBe(true));
});

it('stays unread for what was written after the user had left, while nobody could be told of their reading', async () => {
	await open();
	const alice = named(workspace.records, 'alice');
	const unread = () => workspace.records.rooms.subscription(alice, RID)?.unread;
	// In the first round nothing is missed, so the reading is told after the reconnect and the
	// count falls to 0. In the second "And now?" arrives in between; telling would cover it as
	// well, so both messages stay unread, which makes 2.
	for (const [seen, missed, expected] of [
		['One more thing', '', 0],
		['And another', 'And now?', 2]
	] as const) {
		workspace.say('bob', RID, seen);
		await waitFor(async () => expect((await shown()).at(-1)).toBe(seen));
		await waitFor(() => expect(unread()).toBe(1));
		await wait(400);
		await workspace.pause();
		await room.unsubscribe();
		// They look in once more, but nothing can be got.
		beginReading(RID, connectedWorkspace());
		if (missed) workspace.say('bob', RID, missed);
		const asked = workspace.traffic.named('rooms.info').length;
		await reconnect();
		await waitFor(() => expect(workspace.traffic.named('rooms.info').length).toBeGreaterThan(asked));
		await waitFor(() => expect(unread()).toBe(expected));
		// A reading that is told late would show by now, so the count is checked a second time.
		await wait(500);
		expect(unread()).toBe(expected);
		room = new RoomSubscription(RID, connectedWorkspace());
		await room.subscribe();
	}
});

it('stays unread for what came in after the user had left, while the workspace was being told of their reading', async () => {
	await open();
	await subscribeRooms(connectedWorkspace());
	const alice = named(workspace.records, 'alice');
	const isUnread = () => workspace.records.rooms.subscription(alice, RID)?.alert;
	// Lets the user see a message and leave while the telling is held. What is passed as then
	// happens before the workspace handles the reading, afterwards once it has done so. The long
	// wait at the end leaves time for a correction to be sent, or to fail to appear.
	const leave = async (text: string, then = () => {}, afterwards = () => {}) => {
		workspace.say('bob', RID, text);
		await waitFor(async () => expect((await shown()).at(-1)).toBe(text));
		await wait(400);
		const release = workspace.traffic.holdNext('subscriptions.read');
		await room.unsubscribe();
		then();
		await wait(700);
		release();
		await waitFor(() => expect(isUnread()).toBe(false));
		await wait(400);
		afterwards();
		await wait(2500);
	};
	await leave('One more thing', undefined, () => {
		// On another device they are still there.
		workspace.say('bob', RID, 'Still there?');
		markRead(workspace.records, gardenOf(workspace), alice);
	});
	expect(isUnread()).toBe(false);
	const reopen = () => {
		room = new RoomSubscription(RID, connectedWorkspace());
		return room.subscribe();
	};
	await reopen();
	await leave('And another', () => {
		workspace.say('bob', RID, 'Do you see that there?');
		markRead(workspace.records, gardenOf(workspace), alice);
	});
	expect(isUnread()).toBe(false);
	await reopen();
	// Here nobody has seen the message that came in during the telling, unlike in the two rounds
	// before, where another device had read it. So this is the one round that ends unread.
	await leave('And a last one', () => workspace.say('bob', RID, 'And now?'));
	expect(isUnread()).toBe(true);
	unsubscribeRooms();
}, 15_000);

it.each([
	['unread for that', true],
	['read, once another device has shown that,', false]
])(
	'stays %s also when the connection is lost again before anybody has noticed',
	async (_, expected) => {
		await open();
		await subscribeRooms(connectedWorkspace());
		const alice = named(workspace.records, 'alice');
		const isUnread = () => workspace.records.rooms.subscription(alice, RID)?.alert;
		workspace.say('bob', RID, 'One more thing');
		await waitFor(async () => expect((await shown()).at(-1)).toBe('One more thing'));
		await wait(400);
		const release = workspace.traffic.holdNext('subscriptions.read');
		await room.unsubscribe();
		workspace.say('bob', RID, 'And now?');
		const row = await roomRow();
		await waitFor(() => expect(row.lastMessage?.msg).toBe('And now?'));
		release();
		await waitFor(() => expect(isUnread()).toBe(false));
		await wait(400);
		// The reading has been counted, including the message that the user hasn't seen, but the
		// correction hasn't been sent yet. It has to outlast the lost connection and be checked
		// again afterwards.
		await workspace.pause();
		await wait(2500);
		if (!expected) {
			markRead(workspace.records, gardenOf(workspace), alice);
			// As the list of rooms tells after the reconnect.
			await activeDatabase().write(() => row.update(() => copyFields(row, { ls: new Date() })));
		}
		await reconnect();
		if (expected) await waitFor(() => expect(isUnread()).toBe(true), { timeout: 8000 });
		else await wait(3500);
		expect(isUnread()).toBe(expected);
		unsubscribeRooms();
	},
	20_000
);

it('stays unread while the way to a message is looked for, which may lead past the room into a thread', async () => {
	await enter(longHistory(3, ['bob']));
	const reads = () => workspace.traffic.named('subscriptions.read').length;
	// While the loading overlay is visible the room loads its messages but isn't read. The reading
	// is put off, not dropped: it follows as soon as the overlay goes.
	sendLoadingEvent({ visible: true });
	await room.subscribe();
	await waitFor(async () => expect(await shown()).toHaveLength(3));
	await wait(1000);
	expect(reads()).toBe(0);
	sendLoadingEvent({ visible: false });
	await waitFor(() => expect(reads()).toBe(1));
});

it('stays unread when the user wants that, until the room is opened anew', async () => {
	await open();
	const [, message] = await storedRows();
	if (!message) throw new Error('There is no message');
	const reads = () => workspace.traffic.named('subscriptions.read').length;
	const before = reads();
	// When the workspace refuses, the wish to keep the room unread must not remain in force on the
	// device. The reading that follows has to go through, which makes one call more.
	workspace.traffic.refuseNext('subscriptions.unread', new Refusal('error-internal', 'Not now'));
	await expect(markUnreadFrom(message, RID, connectedWorkspace())).rejects.toMatchObject({ status: 400 });
	await readMessages(RID, connectedWorkspace());
	expect(reads()).toBe(before + 1);

	workspace.say('bob', RID, 'Meanwhile');
	await markUnreadFrom(message, RID, connectedWorkspace());
	// The row's ls moves back to the time of the chosen message. From here on new messages don't
	// cause a reading, until beginReading lifts the mark as an opening does.
	expect((await roomRow()).ls).toEqual(message.ts);
	await waitFor(async () => expect(await shown()).toContain('Meanwhile'));
	await wait(400);
	expect(reads()).toBe(before + 1);
	beginReading(RID, connectedWorkspace());
	await readMessages(RID, connectedWorkspace());
	expect(reads()).toBe(before + 2);
});

it('stays unread after a lost connection when the user, or another device of theirs, wants that', async () => {
	await open();
	await subscribeRooms(connectedWorkspace());
	const alice = named(workspace.records, 'alice');
	const isUnread = () => workspace.records.rooms.subscription(alice, RID)?.alert;
	const loseConnection = async () => {
		await workspace.pause();
		const asked = workspace.traffic.named('chat.syncMessages').length;
		await reconnect();
		// More than one further request means that both halves of a catch-up have been asked for.
		// The wait after it gives a wrong reading time to reach the workspace.
		await waitFor(() => expect(workspace.traffic.named('chat.syncMessages').length).toBeGreaterThan(asked + 1));
		await wait(600);
	};
	// The first way is the user's own choice on this device, the second changes the workspace's
	// records as another device would. Neither may be undone by the reading that follows a
	// reconnect.
	for (const mark of [() => toggleRead(RID, true), () => markUnread(workspace.records, gardenOf(workspace), alice)]) {
		await mark();
		expect(isUnread()).toBe(true);
		await loseConnection();
		expect(isUnread()).toBe(true);
		// What comes in before the user's eyes is read.
		workspace.say('bob', RID, 'Something new');
		await waitFor(() => expect(isUnread()).toBe(false), { timeout: 8000 });
	}
	await toggleRead(RID, true);
	expect(isUnread()).toBe(true);
	await readAgain(RID, connectedWorkspace());
	expect(isUnread()).toBe(false);
	unsubscribeRooms();
}, 20_000);

it('tells that a thread was read as soon as it can, unless there are new replies by then', async () => {
	const replies = [{ from: 'bob', text: 'Tulips?' }];
	await enter([{ _id: 'head', from: 'alice', text: 'What shall we plant?', replies }]);
	await room.subscribe();
	const alice = named(workspace.records, 'alice');
	const unread = () => workspace.records.rooms.subscription(alice, RID)?.tunread;
	const reply = async (text: string) => {
		workspace.say('bob', RID, text, { tmid: 'head' });
		// The device has to know of the reply before the thread is read. Otherwise it would count
		// as one that came in later, and the telling would be held back.
		await loadThreadMessages({ rid: RID, tmid: 'head' }, connectedWorkspace());
		expect(unread()).toEqual(['head']);
	};
	await reply('Or lilies?');
	// Somebody has read many threads in a row.
	workspace.traffic.refuseNext('readThreads', new Refusal('too-many-requests', 'Not now', 429, { timeToReset: 6000 }));
	readThread('head', connectedWorkspace());
	await waitFor(() => expect(unread()).toEqual([]), { timeout: 8000 });
	for (const [missed, expected] of [
		['', []],
		['Or herbs?', ['head']]
	] as const) {
		await reply('Or roses?');
		await workspace.pause();
		readThread('head', connectedWorkspace());
		if (missed) workspace.say('bob', RID, missed, { tmid: 'head' });
		const asked = workspace.traffic.named('chat.getMessage').length;
		await reconnect();
		// After the reconnect the device first asks for the thread's message and then decides.
		// With "Or herbs?" written in the meantime the thread stays unread; without it the telling
		// is made up for.
		await waitFor(() => expect(workspace.traffic.named('chat.getMessage').length).toBeGreaterThan(asked));
		await wait(300);
		expect(unread()).toEqual(expected);
	}
});

it('marks what everybody has read', async () => {
	await open();
	store.dispatch(updateSettings('Message_Read_Receipt_Enabled', true));
	const db = activeDatabase();
	const rows = await storedRows();
	await writeChanges(db, async () => changes => {
		// On a message, unread means that not everybody has read it yet. It is set on the three
		// rows by hand so that the event has something to clear.
		for (const row of rows) changes.update(row, () => copyFields(row, { unread: true }));
	});
	// The bound includes the message written at that very time: the first two rows are cleared and
	// the third keeps its mark.
	publish('messagesRead', { until: rows[1]?.ts });
	await waitFor(() => expect(rows.map(({ unread }) => unread)).toEqual([false, false, true]));
});

it('tells which conference has changed, and after a lost connection that any may have', async () => {
	await open();
	const heard: unknown[] = [];
	const listener = EventEmitter.addEventListener('CONFERENCE_CHANGED', id => heard.push(id));
	publish('videoconf', 'call');
	await waitFor(() => expect(heard).toEqual(['call']));
	await workspace.pause();
	await reconnect();
	// What happened to conferences during the gap can't be known, so the event comes without an
	// id, and listeners have to take any of them as changed.
	await waitFor(() => expect(heard).toEqual(['call', undefined]));
	EventEmitter.removeListener('CONFERENCE_CHANGED', listener);
});
