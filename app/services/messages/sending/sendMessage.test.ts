/*
 * Runs sending, resending, editing and deleting of messages against a test workspace and a real
 * local database. A test usually steers the workspace first: it holds, refuses, cuts off or pauses
 * calls. Then it acts as alice and compares three places: the rows on the device, what the
 * workspace has got, and the notes that outlive a closed app. Rows are live records, so one
 * fetched early shows later changes of status without being fetched again. The workspace is shared
 * by the helpers and made anew before each test, which has to come before any call that reads it.
 */
import { waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import type { Message } from '@/database/models/workspace/Message';
import { findNotes, readNote, writeNote } from '@/database/notes';
import { storeRecords } from '@/database/storeRecords';
import * as unsentText from '@/helpers/unsentText';
import { E2E_BANNER_TYPE } from '@/lib/e2eConstants';
import * as accessibility from '@/platform/accessibility';
import * as databaseAdapter from '@/platform/storage/databaseAdapter';
import { alert } from '@/platform/window/alert';
import { connectedWorkspace, currentWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import { connectSuccess } from '@/store/actions/connect';
import { encryptionSet } from '@/store/actions/encryption';
import { loginSuccess } from '@/store/actions/login';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { LoginUser } from '@/store/types';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { removeServerData } from '../../session/removeWorkspace';
import { storeSession } from '../../session/storedSession';
import * as seen from '../reading/whenSeen';
import { messagesStatus } from '../status';
import { updateMessages } from '../updateMessages';
import * as changes from './changeMessage';
import * as sending from './sendMessage';

// No alert is shown here. A test that expects a question gives its answer beforehand with
// mockImplementationOnce; without one the alert does nothing and no button is pressed.
jest.mock('@/platform/window/alert');

const { takeUpChanges } = changes;
const { resendMessage, takeUpMessages } = sending;

/**
 * The connected workspace is looked up at the call, so a message begun before a switch keeps
 * belonging to the workspace in which it was written.
 */
const sendMessage = (
	rid: string,
	text: string,
	tmid: string | null | undefined,
	user: Partial<LoginUser>,
	tshow?: boolean,
	isAnswer?: boolean
) => sending.sendMessage(rid, text, tmid, user, tshow, connectedWorkspace(), isAnswer);
const editMessage = (edit: Parameters<typeof changes.editMessage>[0]) =>
	changes.editMessage(edit, connectedWorkspace());
const deleteMessage = (id: string, rid: string) => changes.deleteMessage(id, rid, connectedWorkspace());

const { SENT, TEMP, ERROR } = messagesStatus;
/**
 * The thread's first message is bob's and has one reply, which is why storeHead stores it with a
 * tcount of 1.
 */
const HEAD = { _id: 'T', from: 'bob', text: 'Which tea?', replies: [{ from: 'bob', text: 'Green?' }] };
const alice = { id: 'alice', username: 'alice', name: 'Alice' };

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession({ rooms: [{ _id: 'tea', name: 'tea', members: ['alice', 'bob'], messages: [HEAD] }] });
	await signIn('alice');
	const records = [{ rid: 'tea', t: 'c', name: 'tea', draftMessage: 'Hel' }];
	await storeRecords(activeDatabase().get('subscriptions'), { records, idOf: ({ rid }) => rid });
});
afterEach(() => endSession(workspace));

const inRoom = (text: string) => rowWith('messages', text);
const inThread = (text: string) => rowWith('thread_messages', text);
/**
 * Rows are found by their exact text, so a text should occur once per test. Gives undefined when
 * there is none yet. The cast lets both tables share one type, as only fields that they have in
 * common are read.
 */
const rowWith = async (table: 'messages' | 'thread_messages', text: string) => {
	const rows = await activeDatabase()
		.get(table as 'messages')
		.query()
		.fetch();
	return rows.find(({ msg }) => msg === text);
};
const draft = async () => (await activeDatabase().get('subscriptions').find('tea')).draftMessage;
/**
 * Bob's messages are left out, so the thread's head and its first reply don't count in the
 * expectations.
 */
const delivered = () => workspace.records.messages.of('tea').filter(({ u }) => u.username === 'alice');
/**
 * Puts the thread's first message on the device. Tests that don't call this have it on the
 * workspace alone.
 */
const storeHead = () =>
	updateMessages(
		{ rid: 'tea', update: [{ _id: 'T', rid: 'tea', msg: 'Which tea?', tcount: 1 }] },
		connectedWorkspace().database
	);

test('a message stands in its room at once, then the workspace confirms it', async () => {
	// The answer is held back, so that the row can be looked at while it still waits. Without this
	// it might already be sent when the test finds it.
	const release = workspace.traffic.holdNext('chat.sendMessage');
	const sending = sendMessage('tea', 'Hello @bob', undefined, alice);
	const row = await inRoomSoon('Hello @bob');
	expect(row).toMatchObject({ status: TEMP, u: { _id: 'alice', name: 'Alice' }, tmid: null });
	// The id is made on the device, as long as MESSAGE_ID_LENGTH says, and line by line the same
	// one is expected on the workspace below.
	expect(row.id).toMatch(/^[A-Za-z0-9]{17}$/);
	expect(await draft()).toBeNull();

	release();
	await sending;
	expect(row).toMatchObject({ status: SENT, mentions: [{ username: 'bob' }] });
	// Id and time are the same on both sides, so the confirmed message is the row that already
	// stood there and keeps its place.
	expect(delivered()).toMatchObject([{ _id: row.id, ts: row.ts }]);
});

test('whoever writes more in a while than the workspace takes has all of it sent, in order', async () => {
	// Two calls a second for five messages: at least three have to wait for a later second. They
	// must neither fail for it nor change places.
	workspace.traffic.rateLimits = { 'chat.sendMessage': { calls: 2, seconds: 1 } };
	const texts = ['1', '2', '3', '4', '5'];
	await Promise.all(texts.map(text => sendMessage('tea', text, undefined, alice)));
	expect(delivered().map(({ msg }) => msg)).toEqual(texts);
	for (const text of texts) expect(await inRoom(text)).toMatchObject({ status: SENT });
});

test('what is being written in a room stays there when another text is sent', async () => {
	await sendMessage('tea', 'Yes', undefined, alice);
	expect(await draft()).toBe('Hel');
});

test('a reply stands in its thread too, which begins with it', async () => {
	await storeHead();
	// The user is empty, so sendMessage falls back to the author id '1', which the thread's row
	// shows below. The workspace goes by the session instead and still counts the reply as
	// alice's.
	await sendMessage('tea', 'Black!', 'T', {}, true);
	const head = await activeDatabase().get('messages').find('T');
	const thread = await activeDatabase().get('threads').find('T');
	expect(await inRoom('Black!')).toMatchObject({ status: SENT, tmid: 'T', tmsg: 'Which tea?', tshow: true });
	// In this table rid holds the thread's id, not the room's. resendMessage relies on that when
	// it finds only the thread's row.
	expect(await inThread('Black!')).toMatchObject({ status: SENT, rid: 'T', u: { _id: '1' } });
	// The head was stored with one reply, and this one makes two.
	expect(head).toMatchObject({ tcount: 2, tlm: expect.any(Date) });
	expect(thread.asPlain()).toMatchObject({ tmid: 'T', msg: 'Which tea?', status: SENT });
	expect(delivered()).toMatchObject([{ tmid: 'T', tshow: true }]);
	// What the user has begun to write in the room is still there.
	expect(await draft()).toBe('Hel');
});

test('a reply can be copied when somebody has deleted the first message of its thread', async () => {
	const told = jest.spyOn(unsentText, 'tellUnsentText').mockImplementation(() => {});
	const head = workspace.records.messages.of('tea').find(({ _id }) => _id === 'T');
	if (head) workspace.records.messages.remove(head);
	await sendMessage('tea', 'Black, please', 'T', alice);
	// send starts the check of the thread without waiting for it, so the word to the user may come
	// after sendMessage has resolved.
	await waitFor(() => expect(told).toHaveBeenCalledWith('Black, please', expect.stringContaining('deleted')));
	told.mockRestore();
});

describe('a message that failed', () => {
	test('goes where it was meant to go when it is sent again, wherever the user finds it', async () => {
		await workspace.pause();
		// The thread was opened from elsewhere, so its first message isn't known here.
		// The user may be faster than the database, which stores the failure only after a moment.
		const untilStored = jest.spyOn(databaseAdapter, 'untilStored').mockReturnValueOnce(new Promise(() => {}));
		// Not awaited, because the promise put in place above never settles. That the message can
		// be sent again all the same is the point: send waits for storage only after the message
		// has stopped being under way.
		void sendMessage('tea', 'Black!', 'T', alice, true);
		await waitFor(() => expect(untilStored).toHaveBeenCalled(), { timeout: 15_000 });
		const [row, reply] = [await inRoom('Black!'), await inThread('Black!')];
		expect([row?.status, reply?.status]).toEqual([ERROR, ERROR]);

		await workspace.resume();
		// Two taps at once. The first marks the id as under way, and the second finds it so and
		// returns without sending.
		if (row) await Promise.all([resendMessage(row), resendMessage(row)]);
		expect([row?.status, reply?.status]).toEqual([SENT, SENT]);
		expect(delivered()).toMatchObject([{ _id: row?.id, tmid: 'T', tshow: true }]);
		expect(workspace.traffic.named('chat.sendMessage')).toHaveLength(1);
	});

	test('is not there twice when only its answers got lost', async () => {
		// Here one connection breaks, and sendMessage itself tries again, so the user has nothing
		// to do.
		workspace.traffic.cutOffNext('chat.sendMessage');
		await sendMessage('tea', 'At the second try', null, alice);
		expect((await inRoom('At the second try'))?.status).toBe(SENT);

		// Now the workspace takes the message, but no answer gets through. The row counts as
		// failed although the message has arrived.
		const findAnswers = loseAnswers();
		await sendMessage('tea', 'Once', null, alice);
		findAnswers();
		const row = await inRoom('Once');
		expect(row?.status).toBe(ERROR);
		if (row) await resendMessage(row);
		expect(row?.status).toBe(SENT);
		// One is 'At the second try', the other 'Once'. The repeated message kept its id, so the
		// workspace didn't add a third.
		expect(delivered()).toHaveLength(2);
	});

	test('has not failed if the workspace has sent it back meanwhile', async () => {
		const release = workspace.traffic.holdNext('chat.sendMessage');
		loseAnswers();
		const sending = sendMessage('tea', 'Here', null, alice);
		const row = await inRoomSoon('Here');
		// Plays the workspace bringing the message back while its own call is still held. The lost
		// answers that follow must not turn a delivered message into a failed one.
		await updateMessages(
			{ rid: 'tea', update: [{ _id: row.id, rid: 'tea', msg: 'Here' }] },
			connectedWorkspace().database
		);
		release();
		await sending;
		expect(row.status).toBe(SENT);
	});

	test('can be sent again after the app was closed while it waited', async () => {
		const release = workspace.traffic.holdNext('chat.sendMessage');
		const sending = sendMessage('tea', 'Still waiting', null, alice);
		const waiting = await inRoomSoon('Still waiting');
		// A waiting row without a note, and not under way: what an earlier run of the app may
		// leave behind.
		const records = [{ _id: 'old', msg: 'Left behind', status: TEMP }];
		await storeRecords(activeDatabase().get('messages'), { records, idOf: ({ _id }) => _id });
		await takeUpMessages(connectedWorkspace());
		// Both rows were waiting, but takeUpMessages passes over the ids that are under way. Only
		// the one nobody works on any more becomes a failed one.
		expect([waiting.status, (await inRoom('Left behind'))?.status]).toEqual([TEMP, ERROR]);
		release();
		await sending;
	});
});

test("whoever comes back hears of a failed message only if it hasn't been sent again meanwhile", async () => {
	// Collects the work that is put off until the user looks, so that the test can decide when
	// they come back, and do so twice.
	const comeBack: (() => void)[] = [];
	jest.spyOn(seen, 'whenSeen').mockImplementation(work => {
		comeBack.push(work);
		return () => {};
	});
	const told = jest.spyOn(accessibility, 'announce');
	workspace.traffic.refuseNext('chat.sendMessage', new Refusal('error-internal', 'Down', 500));
	await sendMessage('tea', 'Green?', null, alice);
	comeBack[0]?.();
	await waitFor(() => expect(told).toHaveBeenCalledTimes(1));
	await resendMessage((await inRoom('Green?')) as Message);
	// The same work runs again, but hasFailed reads the status afresh and finds the message sent,
	// so nothing is announced.
	comeBack[0]?.();
	// That something doesn't happen can't be waited for, so a wrong announcement gets 50 ms to
	// show up before the calls are counted.
	await new Promise(resolve => setTimeout(resolve, 50));
	expect(told).toHaveBeenCalledTimes(1);
	jest.restoreAllMocks();
});

test('messages stand in the order in which they were sent, however slow the first one is', async () => {
	const release = workspace.traffic.holdNext('chat.sendMessage');
	const texts = ['One', 'Two', 'Three'];
	const sending = texts.map(text => sendMessage('tea', text, null, alice));
	await inRoomSoon('Three');
	// All three are stored by now. The pause gives the later ones time to overtake the held one,
	// if anything let them.
	await new Promise(resolve => setTimeout(resolve, 50));
	release();
	await Promise.all(sending);
	expect(delivered().map(({ msg }) => msg)).toEqual(texts);
	const rows = await Promise.all(texts.map(inRoom));
	// timeOfNext puts each message at least 1 ms after the one before: three written at 1000 get
	// 1000, 1001 and 1002. So sorting by time keeps their order on both sides.
	expect(rows.map(row => row?.ts)).toEqual(delivered().map(({ ts }) => ts));
});

test('a short outage neither fails a message nor lets the next one overtake it', async () => {
	// The workspace has got the first one, and is slow with it.
	const release = workspace.traffic.holdNext('chat.sendMessage');
	const sending = ['One', 'Two'].map(text => sendMessage('tea', text, null, alice));
	await waitFor(() => expect(workspace.traffic.named('chat.sendMessage')).toHaveLength(1));
	await workspace.pause();
	await new Promise(resolve => setTimeout(resolve, 1500));
	await workspace.resume();
	await Promise.all(sending);
	// Released only when both messages have settled, so the first was confirmed without the answer
	// that had been held.
	release();
	expect(delivered().map(({ msg }) => msg)).toEqual(['One', 'Two']);
	expect((await inRoom('One'))?.status).toBe(SENT);
});

test('of two edits the later one counts, however slow the first one is', async () => {
	await sendMessage('tea', 'Blakc', null, alice);
	const id = delivered()[0]?._id ?? '';
	const release = workspace.traffic.holdNext('chat.update');
	const editing = ['Blak', 'Black'].map(msg => editMessage({ id, rid: 'tea', msg }));
	await waitFor(() => expect(workspace.traffic.named('chat.update')).not.toEqual([]));
	// Time for the second edit to overtake the held first one. If it did, the late 'Blak' would
	// have the last word.
	await new Promise(resolve => setTimeout(resolve, 100));
	release();
	await Promise.all(editing);
	expect(delivered().map(({ msg }) => msg)).toEqual(['Black']);
});

describe('what hangs when the user selects another workspace', () => {
	/** The network is back only after the switch. */
	async function switchDuring(write: () => Promise<unknown>, meanwhile = () => {}) {
		await workspace.pause();
		const writing = write();
		// The switch must come when the message is stored but can't have left. The paused network
		// sees to the one, this wait to the other.
		await inRoomSoon('Milk?');
		await currentWorkspace()?.leave();
		// Happens after the user has left and before the network is back, so whatever is sent
		// afterwards meets the changed state.
		meanwhile();
		await workspace.resume();
		await writing;
	}
	const ask = () => sendMessage('tea', 'Milk?', null, store.getState().login.user);

	test('goes on: messages and edits', async () => {
		// A workspace that isn't in use is reached with the stored session, so there has to be one
		// before the user leaves.
		await storeSession(workspace.url, store.getState().login.user as LoginUser);
		await sendMessage('tea', 'Blakc', null, alice);
		const id = delivered()[0]?._id ?? '';
		await switchDuring(() => Promise.all([editMessage({ id, rid: 'tea', msg: 'Black' }), ask()]));
		expect(delivered().map(({ msg }) => msg)).toEqual(['Black', 'Milk?']);
		expect((await inRoom('Milk?'))?.status).toBe(SENT);
	});

	test.each([
		['they have signed out there', () => removeServerData({ server: workspace.url })],
		['the room has been encrypted', () => Object.assign(workspace.records.rooms.find('tea') ?? {}, { encrypted: true })]
	])('stays on the device when %s', async (_, happen) => {
		await storeSession(workspace.url, store.getState().login.user as LoginUser);
		await switchDuring(ask, happen);
		// Still waiting rather than failed, and still noted: the next login there can take it up,
		// and the user is told of no failure.
		expect([delivered(), (await inRoom('Milk?'))?.status]).toEqual([[], TEMP]);
		expect(findNotes(activeDatabase())).toHaveLength(1);
		// Searches all calls, not just those that send messages, so the text can't have left by
		// another way either.
		expect(JSON.stringify(workspace.traffic.calls)).not.toContain('Milk?');
	});
});

/** Closes the page right after the act: notes are all that outlives it. Then the user is back. */
async function closeRightAfter(act: () => Promise<unknown>) {
	// The page is gone, so nobody waits for the act. Its rejection is swallowed, as it may well
	// fail once the database is emptied under it.
	void act().catch(() => {});
	// Read before anything is awaited. This holds the code to its promise that a text is noted by
	// the time the call returns.
	const notes = findNotes(activeDatabase()).map(name => [name, readNote(activeDatabase(), name) ?? ''] as const);
	await currentWorkspace()?.leave();
	// Empties the tables, so that what a test finds afterwards can't come from rows of the time
	// before.
	await activeDatabase().write(() => activeDatabase().unsafeResetDatabase());
	openWorkspace(workspace.url);
	await signIn('alice');
	// Written back after signing in, so the login itself can't have used them and each test starts
	// the taking up on its own.
	for (const [name, note] of notes) writeNote(activeDatabase(), name, note);
}

describe('when the app is closed right after a message was sent', () => {
	const close = (text: string) => closeRightAfter(() => sendMessage('tea', text, null, store.getState().login.user));

	test('the next start sends it', async () => {
		await close('Off I go');
		await takeUpMessages(connectedWorkspace());
		// takeUpMessages starts the sending without awaiting it, so the row may not be there yet,
		// or still be waiting.
		await waitFor(async () => expect((await inRoom('Off I go'))?.status).toBe(SENT));
		// The abandoned first attempt and the new one share the id from the note, so even if both
		// arrived there would be one message.
		expect(delivered()).toHaveLength(1);
		await waitFor(() => expect(findNotes(activeDatabase())).toEqual([]));
	});

	test('a much later start leaves it to the user', async () => {
		await close('Back in five minutes');
		// An hour ahead, 3,600,000 ms against the 300,000 of STILL_MEANT. The real time is read
		// before the spy takes over, so the clock then stands still at that value.
		jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 3_600_000);
		await takeUpMessages(connectedWorkspace());
		await waitFor(async () => expect((await inRoom('Back in five minutes'))?.status).toBe(ERROR));
		expect(delivered()).toEqual([]);
		jest.restoreAllMocks();
	});
});

test.each([
	['when its author opens the app', (open: () => void) => open()],
	['with the next login', () => takeUpMessages(connectedWorkspace())]
])('a reply typed on a notification that has failed goes out %s, however late that is', async (_, go) => {
	// Catches the work that send leaves for when the app is opened, without running it.
	const whenSeen = jest.spyOn(seen, 'whenSeen').mockReturnValue(() => {});
	workspace.traffic.refuseNext('chat.sendMessage', new Refusal('error-internal', 'Down', 500));
	// A failed answer isn't noted as failed, unlike other messages. That is what lets
	// takeUpMessages send it again later.
	expect(await sendMessage('tea', 'Coming', 'T', store.getState().login.user, undefined, true)).toBe('failed');
	// The same hour would leave an ordinary message to the user, but for an answer the age doesn't
	// count.
	jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 3_600_000);
	// The first case runs the caught work. The second ignores what it is given and takes the
	// messages up directly.
	await go(() => whenSeen.mock.calls[0]?.[0]());
	await waitFor(() => expect(delivered()).toMatchObject([{ msg: 'Coming', tmid: 'T' }]));
	jest.restoreAllMocks();
});

describe('when the app is closed right after a message was changed', () => {
	let id = '';
	beforeEach(async () => {
		await sendMessage('tea', 'Blakc', null, alice);
		id = delivered()[0]?._id ?? '';
	});
	const edit = () => editMessage({ id, rid: 'tea', msg: 'Black' });

	test.each([
		['an edit', edit, ['Black']],
		['an edit that leaves no text', () => editMessage({ id, rid: 'tea', msg: '' }), ['']],
		['a deletion', () => deleteMessage(id, 'tea'), []]
	])('the next login takes up %s', async (_, act, texts) => {
		await closeRightAfter(act);
		// The edit or deletion hasn't reached the workspace yet, so the change seen next is the
		// work of takeUpChanges. An emptied text must then leave [''], a message without words,
		// where a deletion leaves [].
		expect(delivered().map(({ msg }) => msg)).toEqual(['Blakc']);
		await takeUpChanges(connectedWorkspace());
		expect(delivered().map(({ msg }) => msg)).toEqual(texts);
		expect(findNotes(activeDatabase())).toEqual([]);
	});

	test('an edit that was made meanwhile on another device stays', async () => {
		await closeRightAfter(edit);
		const message = workspace.records.messages.find(id);
		// Edited a minute later than now, and so after the noted edit, which has to give way.
		Object.assign(message ?? {}, { msg: 'Green', editedAt: new Date(Date.now() + 60_000) });
		await takeUpChanges(connectedWorkspace());
		expect(delivered().map(({ msg }) => msg)).toEqual(['Green']);
	});

	test('an edit from before its room was opened leaves only with a word of its author', async () => {
		await closeRightAfter(edit);
		// The message is now an encrypted one on the workspace, while the noted edit holds plain
		// text.
		Object.assign(workspace.records.messages.find(id) ?? {}, { t: 'e2e' });
		jest.mocked(alert).mockImplementationOnce((_title, _message, buttons) => {
			// Checked while the question is open: no edit may have left before its author has
			// answered.
			expect(workspace.traffic.named('chat.update')).toEqual([]);
			buttons?.find(({ text }) => text === 'Send unencrypted')?.onPress?.();
		});
		await takeUpChanges(connectedWorkspace());
		expect(delivered().map(({ msg }) => msg)).toEqual(['Black']);
	});

	test('an edit whose message is gone gives its words back', async () => {
		const told = jest.spyOn(unsentText, 'tellUnsentText').mockImplementation(() => {});
		await closeRightAfter(edit);
		store.dispatch(loginSuccess(store.getState().login.user as LoginUser));
		store.dispatch(connectSuccess());
		const message = workspace.records.messages.find(id);
		if (message) workspace.records.messages.remove(message);
		await takeUpChanges(connectedWorkspace());
		// The user gets back the new words, not the 'Blakc' they were to replace. The note is then
		// dropped, or every login would tell them again.
		expect(told).toHaveBeenCalledWith('Black', 'message removed');
		told.mockRestore();
		expect(findNotes(activeDatabase())).toEqual([]);
	});
});

test('a deletion that the workspace hears twice has worked', async () => {
	await sendMessage('tea', 'Oops', null, alice);
	const id = delivered()[0]?._id ?? '';
	await deleteMessage(id, 'tea');
	// The message is already gone. The call is awaited, so a rejection would fail the test.
	await deleteMessage(id, 'tea');
	expect(delivered()).toEqual([]);
});

test('nothing leaves the device in the clear for an encrypted room', async () => {
	store.dispatch(updateSettings('E2E_Enable', true));
	// Encryption is switched on but still asks for its password, so there is no key to encrypt
	// with. The message has to fail rather than go out as plain text.
	store.dispatch(encryptionSet(false, E2E_BANNER_TYPE.REQUEST_PASSWORD));
	const room = await activeDatabase().get('subscriptions').find('tea');
	await activeDatabase().write(() => room.update(() => copyFields(room, { encrypted: true })));
	await sendMessage('tea', 'Secret', null, alice);
	const row = (await inRoom('Secret')) as Message;
	expect(row.status).toBe(ERROR);

	// The room's encryption is switched off. What was written before needs a word of its author.
	await activeDatabase().write(() => room.update(() => copyFields(room, { encrypted: false })));
	// Answers the next question only, by pressing the button of that name, so it has to be called
	// before each resendMessage.
	const answer = (name: string) =>
		jest.mocked(alert).mockImplementationOnce((_title, _message, buttons) => {
			buttons?.find(({ text }) => text === name)?.onPress?.();
		});
	answer('Cancel');
	// After a refusal resendMessage returns before it touches the row, which stays failed and can
	// be sent again below.
	await resendMessage(row);
	// Covers the first sending as well as the cancelled one: neither made a call.
	expect(workspace.traffic.named('chat.sendMessage')).toEqual([]);
	answer('Send unencrypted');
	await resendMessage(row);
	expect(delivered()).toMatchObject([{ msg: 'Secret' }]);
});

/** Until the returned function is called, every connection breaks after the workspace has acted. */
function loseAnswers(): () => void {
	const { traffic } = workspace;
	// Bound before the spy replaces it; looked up later, it would be the spy calling itself.
	const arrived = traffic.arrived.bind(traffic);
	const losing = jest.spyOn(traffic, 'arrived').mockImplementation(async call => {
		// The workspace acts first, and the connection breaks afterwards. The other way round, the
		// message would be lost and not just its answer.
		await arrived(call);
		return 'cut-off';
	});
	return () => losing.mockRestore();
}

/**
 * Looks again every millisecond, since the row is written while sendMessage is still running. It
 * sets no limit of its own: if the row doesn't come, the test runs into its timeout.
 */
async function inRoomSoon(text: string) {
	for (;;) {
		const row = await inRoom(text);
		if (row) return row;
		await new Promise(resolve => setTimeout(resolve, 1));
	}
}
