/*
 * Runs the user stream against a workspace that is started anew for each test, with alice signed
 * in, and checks what ends up in the database, the store, the alerts and the in-app notifications.
 * `push` publishes an event to her as the workspace would, and since storing follows some time
 * after delivery, the tests poll with `waitFor`. Where nothing is supposed to happen there is
 * nothing to poll for, so they wait a fixed time instead. Requests are cut off, held or refused
 * through `workspace.traffic`, which has to be set up before the call it is meant for.
 */
import { waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { Encryption } from '@/encryption/Encryption';
import EventEmitter from '@/lib/signals/EventEmitter';
import { alert } from '@/platform/window/alert';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { Refusal } from '../../../workspace/server/refusal';
import type { Workspace } from '../../../workspace/startWorkspace';
import { begunAt } from '../messages/sending/begun';
import { allDrafts, saveDraftMessage } from '../messages/sending/drafts';
import { sendMessage } from '../messages/sending/sendMessage';
import { describeUnsent, unsentTexts } from '../messages/sending/unsent';
import { createUploadRecord, getUploadPath, persistUploadError } from '../uploads/uploadRows';
import { mayPartWithChat } from './undelivered';
import { expectRoomList, subscribeRooms, unsubscribeRooms } from './userStream';

jest.mock('@/platform/window/alert');

let workspace: Workspace;
beforeEach(async () => {
	jest.mocked(alert).mockClear();
	workspace = await startSession();
	await signIn('alice');
	// Comes last, as it needs the connected workspace that signing in provides.
	await subscribeRooms(connectedWorkspace());
});
afterEach(async () => {
	// What is followed is kept in the module and outlives a test. Left in place, it would make the
	// next `subscribeRooms` return at once, still bound to the old workspace.
	unsubscribeRooms();
	await endSession(workspace);
});

/**
 * Looked up at each call, so that a polling `expect` sees the latest user and not the one from
 * before the event.
 */
const me = () => store.getState().login.user;
const subscriptions = () => activeDatabase().get('subscriptions').query().fetch();
const earlyRooms = () => activeDatabase().get('rooms').query().fetch();
const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds));

/**
 * The arguments arrive as one tuple, which `userEvents` checks before any handler sees it.
 */
const push = (event: string, ...args: unknown[]) =>
	workspace.records.streams.publishToPerson(me().id ?? '', event, ...args);

test("takes over changes of the user's account", async () => {
	const known = { emails: [{ address: 'alice@example.com' }], bio: 'Gardener', customFields: { desk: '7' } };
	// Three cases in one event: fields with content are taken over, the empty `nickname` is
	// dropped, and the preference counts although it is false. It arrives under a flat, dotted key
	// and is stored under its last part.
	push('userData', {
		diff: { ...known, nickname: '', 'settings.preferences.showMessageInMainThread': false }
	});
	await waitFor(() => {
		expect(me()).toMatchObject({ ...known, showMessageInMainThread: false, username: 'alice' });
	});
	expect(me()).not.toHaveProperty('nickname');
	push('userData', { diff: { avatarETag: 'a' } });
	await waitFor(() => expect(me().avatarETag).toBe('a'));
	// `unset` names the field as a key, and the 1 merely has to be truthy. The stored value
	// becomes an empty string and the key stays.
	push('userData', { unset: { avatarETag: 1 } });
	await waitFor(() => expect(me().avatarETag).toBe(''));
});

test('a room that comes before its subscription waits for it', async () => {
	const room = { _id: 'sea', t: 'c', name: 'sea', encrypted: true, e2eKeyId: 'key', _updatedAt: new Date() };
	push('rooms-changed', 'updated', room);
	// With no subscription to belong to, the room is kept in a table of its own.
	await waitFor(async () => expect(await earlyRooms()).toMatchObject([{ id: 'sea', e2eKeyId: 'key' }]));
	expect(await subscriptions()).toEqual([]);

	// The subscription says nothing of encryption, so the key id expected below can only come from
	// the room that was waiting. Its early row goes once the two are joined.
	push('subscriptions-changed', 'inserted', { _id: 's', rid: 'sea', t: 'c', name: 'sea', ts: new Date(0) });
	await waitFor(async () => expect(await earlyRooms()).toEqual([]));
	const [row] = await subscriptions();
	expect(row?.asPlain()).toMatchObject({ rid: 'sea', encrypted: true, e2eKeyId: 'key', ts: new Date(0) });
	// The row takes the time of the room's own change, which is now, and not the subscription's
	// `ts`, which is 1970.
	expect(Date.now() - Number(row?.roomUpdatedAt)).toBeLessThan(60_000);
});

test("keeps a room's old keys, also when whoever hands out a new one lacks them", async () => {
	const ids = async () => (await subscriptions())[0]?.oldRoomKeys?.map(({ e2eKeyId }) => e2eKeyId);
	const tell = (...oldKeys: string[]) => {
		const oldRoomKeys = oldKeys.map(e2eKeyId => ({ e2eKeyId, E2EKey: `${e2eKeyId}-locked` }));
		push('subscriptions-changed', 'updated', { _id: 's', rid: 'sea', t: 'p', name: 'sea', oldRoomKeys });
	};
	tell('first', 'second');
	await waitFor(async () => expect(await ids()).toEqual(['first', 'second']));
	// The second list lacks `first` and repeats `second`. Joined with the stored one it gives
	// first, second, third: nothing lost, nothing twice, the older ones in front.
	tell('second', 'third');
	await waitFor(async () => expect(await ids()).toEqual(['first', 'second', 'third']));
});

test('of a room that was hidden the subscription comes alone, and the rest is fetched, in the end', async () => {
	// The first fetch of the room fails, so the test passes only if it is tried again.
	workspace.traffic.cutOffNext('rooms.info');
	const { _id: rid = '', topic } = workspace.records.rooms.named('general') ?? {};
	push('subscriptions-changed', 'updated', { _id: 's', rid, t: 'c', name: 'general', open: false });
	// Null shows that the row was stored from the subscription alone, before anything was known of
	// the room.
	await waitFor(async () => expect(await subscriptions()).toMatchObject([{ id: rid, encrypted: null }]));
	const whole = { rid, encrypted: false, ro: false, topic: topic ?? null, open: false };
	const stored = async () => (await subscriptions()).map(row => row.asPlain());
	// `waitFor` gives up after a second by default, which may be too short for a second attempt.
	await waitFor(async () => expect(await stored()).toMatchObject([whole]), { timeout: 5000 });
});

test("leaves a waiting customer's chat alone until its subscription changes too", async () => {
	const room = { _id: 'l', t: 'l', onHold: true, waitingResponse: true, topic: 'Help', _updatedAt: new Date() };
	push('rooms-changed', 'updated', room);
	await wait(600);
	expect(await earlyRooms()).toEqual([]);
	// The first event left no row behind, so the room is sent once more beside the change of its
	// subscription, and now its topic arrives.
	push('rooms-changed', 'updated', room);
	push('subscriptions-changed', 'updated', { _id: 's', rid: 'l', t: 'l', name: 'Vi' });
	await waitFor(async () => expect(await subscriptions()).toMatchObject([{ id: 'l', topic: 'Help' }]));
});

// A room can be lost by an event while connected, or by a list fetched later that no longer has
// it. `removed` holds ids of subscriptions, here `s`, and not of rooms.
test.each([
	['elsewhere', (rid: string) => push('subscriptions-changed', 'removed', { _id: 's', rid })],
	['offline', () => void expectRoomList().storeList({ subscriptions: [], rooms: [], removed: ['s'], replaced: [] })]
])('whoever loses a room while they are %s hears what never arrived there', async (_, lose) => {
	const [rid = '', user] = [workspace.records.rooms.named('general')?._id, me()];
	push('subscriptions-changed', 'inserted', { _id: 's', rid, t: 'c', name: 'general' });
	await waitFor(async () => expect(await subscriptions()).toHaveLength(1));
	// Of the two messages below one is refused and the other is held until `release`, so one has
	// failed and one is still on its way when the room goes.
	const release = workspace.traffic.holdNext('chat.sendMessage');
	workspace.traffic.refuseNext('chat.sendMessage', new Refusal('error-not-allowed', 'Not allowed'));
	// Not awaited, because the held message can't settle before `release` further down.
	for (const text of ['It is refused', 'It arrives late'])
		void sendMessage(rid, text, null, user, undefined, connectedWorkspace());
	const { keepCorrection } = begunAt(workspace.url, rid).getState().actions;
	// A correction that was only begun has no unsent row, hence two texts below and not three. It
	// is told all the same, as `namesOfBegun` is read before the wait.
	keepCorrection({ messageId: 'm', text: 'It is half a correction' });
	await waitFor(async () => expect(await unsentTexts(activeDatabase(), rid)).toHaveLength(2));
	lose(rid);
	await waitFor(async () => expect(await subscriptions()).toEqual([]));
	// Let go only after the row has disappeared, which proves that the telling waits for messages
	// under way. `untilSaid` looks every 100 ms for at most 3000 ms, hence the 5000 below.
	release();
	await waitFor(() => expect(alert).toHaveBeenCalled(), { timeout: 5000 });
	// One alert for everything, with the room's name in front. The late message has arrived by
	// then and isn't in it.
	expect(jest.mocked(alert).mock.calls.map(([, text]) => text)).toEqual([
		"general: The message couldn't be sent\n\nIt is refused\n\nIt is half a correction"
	]);
});

test('what never arrived in a chat that its customer has ended is told of once, and then gone', async () => {
	const rid = workspace.records.rooms.named('general')?._id ?? '';
	// Type `l` is a customer's chat, where drafts are told of as well and the failed rows are
	// deleted.
	push('subscriptions-changed', 'inserted', { _id: 's', rid, t: 'l', name: 'Vi' });
	await waitFor(async () => expect(await subscriptions()).toHaveLength(1));
	workspace.traffic.refuseNext('chat.sendMessage', new Refusal('error-not-allowed', 'Not allowed'));
	await sendMessage(rid, 'Try the other plug', null, me(), undefined, connectedWorkspace());
	await saveDraftMessage(rid, undefined, 'Or the', activeDatabase());
	const [first] = await activeDatabase().get('messages').query().fetch();
	// The second draft belongs to a thread under the failed message, so the drafts of threads are
	// covered too.
	await saveDraftMessage(rid, first?.id, 'To begin with', activeDatabase());
	push('subscriptions-changed', 'removed', { _id: 's', rid });
	await waitFor(() => expect(alert).toHaveBeenCalledTimes(1));
	const [, text] = jest.mocked(alert).mock.calls[0] ?? [];
	for (const words of ['Try the other plug', 'Or the', 'To begin with']) expect(text).toContain(words);
	// No unsent text and no draft is left, so nothing could be told a second time.
	expect([await unsentTexts(activeDatabase(), rid), await allDrafts(activeDatabase())]).toEqual([[], {}]);
});

test('what somebody has agreed to lose goes with its room, and they hear no more of it', async () => {
	const rid = workspace.records.rooms.named('general')?._id ?? '';
	push('subscriptions-changed', 'inserted', { _id: 's', rid, t: 'c', name: 'general' });
	await waitFor(async () => expect(await subscriptions()).toHaveLength(1));
	const failToSay = async (text: string) => {
		// A refusal counts for one request only, so each text needs its own.
		workspace.traffic.refuseNext('chat.sendMessage', new Refusal('error-not-allowed', 'Not allowed'));
		await sendMessage(rid, text, null, me(), undefined, connectedWorkspace());
	};
	await failToSay('Never mind');
	const id = getUploadPath('file:///plan.txt', rid);
	await createUploadRecord(rid, { path: 'file:///plan.txt', name: 'plan.txt' }, undefined, false, activeDatabase());
	// The error makes the upload count as settled. Without it `untilSaid` would wait out its full
	// three seconds.
	await persistUploadError(id, activeDatabase());
	// Answers the first alert by pressing its last button, which agrees to the loss. Later alerts
	// get no answer.
	jest.mocked(alert).mockImplementationOnce((_, __, buttons) => buttons?.at(-1)?.onPress?.());
	expect(await mayPartWithChat(rid, connectedWorkspace())).toBe(true);
	// `givenUp` holds single rows and not the room, so the consent doesn't extend to what is
	// written afterwards.
	await failToSay('Written later');
	push('subscriptions-changed', 'removed', { _id: 's', rid });
	// The first alert was the question, the second tells of the loss. Neither the given-up text
	// nor the upload is described any more.
	await waitFor(() => expect(alert).toHaveBeenCalledTimes(2));
	await waitFor(async () => expect(await describeUnsent(activeDatabase(), rid)).toEqual(['Written later']));
});

test('notifies by the name of the room, with the text of an encrypted message once it can be read', async () => {
	const shown = jest.fn();
	EventEmitter.addEventListener('NotificationInApp', shown);
	const table = activeDatabase().get('subscriptions');
	const records = [
		{ rid: 'd', t: 'd', name: 'bob' },
		{ rid: 'p', t: 'p', name: 'cellar' }
	];
	await storeRecords(table, { records, idOf: ({ rid }) => rid });
	const sender = { username: 'bob', name: 'Bob Lindqvist' };
	const notify = async (rid: string, message: object) => {
		// Otherwise the wait below would be satisfied by the banner of an earlier call.
		shown.mockClear();
		push('notification', { title: 'From afar', text: 'Sent', payload: { rid, sender, message }, customComponent: {} });
		await waitFor(() => expect(shown).toHaveBeenCalled());
		return shown.mock.lastCall?.[0];
	};
	// No row is stored for this room, so the title that the workspace sent stands.
	expect(await notify('nowhere', {})).toMatchObject({ title: 'From afar', text: 'Sent' });
	// It was pushed along with the notification, but doesn't get through to the banner.
	expect(shown.mock.lastCall?.[0]).not.toHaveProperty('customComponent');
	// The message couldn't be decrypted, so only title and avatar improve and the text remains the
	// workspace's.
	expect(await notify('p', { t: 'e2e' })).toMatchObject({ title: 'cellar', avatar: 'cellar', text: 'Sent' });

	const decrypt = jest.spyOn(Encryption, 'decryptMessage');
	decrypt.mockImplementation(async message => ({ ...message, msg: 'Psst', e2e: 'done' }));
	store.dispatch(updateSettings('UI_Use_Real_Name', true));
	expect(await notify('d', { t: 'e2e' })).toMatchObject({ text: 'Psst' });
	// Outside a direct chat the sender is named before the words, here by the real name because of
	// the setting above.
	expect(await notify('p', { t: 'e2e' })).toMatchObject({ text: 'Bob Lindqvist: Psst' });
	// A quote is a link at the head of the text. It is cut off, so the banner shows just the words
	// that follow.
	const quote = '[ ](https://chat.example/group/cellar?msg=1) \n';
	decrypt.mockImplementation(async message => ({ ...message, msg: `${quote}Me too`, e2e: 'done' }));
	expect(await notify('d', { t: 'e2e' })).toMatchObject({ text: 'Me too' });
	decrypt.mockImplementation(async message => ({ ...message, msg: '', attachments: [{ title: 'a' }], e2e: 'done' }));
	expect(await notify('p', { t: 'e2e' })).toMatchObject({ text: 'Bob Lindqvist sent an attachment' });
	decrypt.mockRestore();
	EventEmitter.removeListener('NotificationInApp', shown);
});

test('a message that takes long to decrypt is not told in the next workspace', async () => {
	const shown = jest.fn();
	EventEmitter.addEventListener('NotificationInApp', shown);
	await storeRecords(activeDatabase().get('subscriptions'), { records: [{ rid: 'd' }], idOf: ({ rid }) => rid });
	// A promise runs its executor at once, so `finish` is already the resolver when it is called
	// below.
	let finish = () => {};
	const decrypting = new Promise<void>(resolve => {
		finish = resolve;
	});
	const decrypt = jest.spyOn(Encryption, 'decryptMessage').mockImplementation(async message => {
		await decrypting;
		return message;
	});
	push('notification', { payload: { rid: 'd', message: { t: 'e2e' } } });
	// Makes sure that the workspace is left in the middle of decrypting. Left earlier, the test
	// would pass without trying the case.
	await waitFor(() => expect(decrypt).toHaveBeenCalled());
	await currentWorkspace()?.leave();
	finish();
	// A turn of the event loop lets `notify` run to its end, where `isCurrent` keeps the banner
	// back.
	await wait(0);
	expect(shown).not.toHaveBeenCalled();
	decrypt.mockRestore();
	EventEmitter.removeListener('NotificationInApp', shown);
});

test('hands on what is told about a video call, with the whole message as its first part', async () => {
	const dispatch = jest.spyOn(store, 'dispatch');
	const message = { action: 'call', params: { uid: 'bob', rid: 'd', callId: 'c' } };
	push('video-conference', message);
	await waitFor(() => {
		// The event has a single argument, so the whole object becomes `action` and `params` stays
		// undefined.
		expect(dispatch).toHaveBeenCalledWith({
			type: 'VIDEO_CONF_HANDLE_INCOMING_WEBSOCKET_MESSAGES',
			data: { action: message, params: undefined }
		});
	});
	dispatch.mockRestore();
});

test('keeps a message that nobody else gets', async () => {
	push('message', { _id: 'm', rid: 'GENERAL', msg: 'No such command', ts: new Date(0) });
	await waitFor(async () => {
		const [message] = await activeDatabase().get('messages').query().fetch();
		expect(message?.asPlain()).toMatchObject({ rid: 'GENERAL', ts: new Date(0), u: { username: 'corvane.cat' } });
	});
});

test('hears nothing more once it has stopped, not even of what waits to be stored', async () => {
	push('rooms-changed', 'updated', { _id: 'sea', t: 'c', _updatedAt: new Date() });
	// Long enough for the event to arrive and short enough that it isn't stored yet, so stopping
	// has to discard it.
	await wait(100);
	unsubscribeRooms();
	push('userData', { diff: { bio: 'Late' } });
	await wait(600);
	expect(await earlyRooms()).toEqual([]);
	expect(me()).not.toHaveProperty('bio');
});
