import 'fake-indexeddb/auto';
import { waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import type { Attachment } from '@/database/models/values';
import { findNotes } from '@/database/notes';
import { Encryption } from '@/encryption/Encryption';
import type { ReceivedMessage } from '@/encryption/formats/messages';
import { formatAttachmentUrl } from '@/helpers/attachmentUrl';
import { E2E_BANNER_TYPE } from '@/lib/e2eConstants';
import { deleteFile, getFileInfo } from '@/platform/files/files';
import { addFile, readFile } from '@/platform/files/files.web';
import { alert } from '@/platform/window/alert';
import {
	type ConnectedWorkspace,
	connectedWorkspace,
	currentWorkspace,
	openWorkspace
} from '@/server/connectedWorkspace';
import { endSession, pretendVersion, signIn } from '@/server/testSession';
import { downloadMediaFile } from '@/services/media/downloads';
import { keepSentFile } from '@/services/media/mediaCache';
import { loadMessagesForRoom } from '@/services/messages/history/history';
import { sendMessage } from '@/services/messages/sending/sendMessage';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { removeServerDatabase } from '@/services/session/removeWorkspace';
import { encryptionSet } from '@/store/actions/encryption';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import { cancelUpload, isUploading, sendFileMessage, takeUpUploads, UploadNotStarted } from './sendFileMessage';
import { createUploadRecord, getUploadPath, noteUpload, readUploadNote } from './uploadRows';

jest.mock('@/platform/window/alert');

let workspace: Workspace;
let connected: ConnectedWorkspace;
beforeEach(async () => {
	workspace = await startInRoom();
	connected = connectedWorkspace();
});
afterEach(() => endSession(workspace));

/**
 * Each call puts another file on the disk, so several notes can be on their way at once without
 * being taken for the same file. The size counts characters, which equals bytes only for plain
 * ASCII content: 'hello' gives 5.
 */
const note = (content = 'hello') => ({
	path: addFile(new Blob([content]), 'note.txt'),
	name: 'note.txt',
	type: 'text/plain',
	size: content.length,
	msg: 'read this'
});
/**
 * Reads the connection at the time of the call, so it follows a test that assigns a new one.
 */
const send = (file = note(), isAgain = false) => sendFileMessage(RID, file, undefined, connected, isAgain);
const rows = async () => (await activeDatabase().get('uploads').query().fetch()).map(row => row.asPlain());
/**
 * Taken from the workspace's own records and not from the app's database, so it shows what has
 * really arrived.
 */
const received = () => workspace.records.messages.of(RID).map(({ msg, attachments }) => [msg, attachments?.[0]?.title]);

// The two versions stand for the two ways of sending: below 6.10.0 one call brings file and
// message together, above it the file goes first and a second call confirms it.
it.each(['6.9.0', '8.4.0'])(
	'to a workspace of version %s the file comes with its text, and leaves nothing behind',
	async version => {
		pretendVersion(workspace, version);
		const file = note();
		await send(file);
		expect(received()).toEqual([['read this', 'note.txt']]);
		// Row, note and file are kept in three places and removed by separate steps, so each is
		// checked by itself.
		expect([await rows(), findNotes(activeDatabase(), 'upload'), (await getFileInfo(file.path)).exists]).toEqual([
			[],
			[],
			false
		]);
	}
);

it('a file whose confirmation is refused can be tried again from its row, with its text', async () => {
	const file = note();
	// Only the answer is held: the workspace has the file already, while the app can't ask for the
	// confirmation yet. Muting alice in this gap makes the second call fail and not the first.
	const release = workspace.traffic.holdNextAnswer(`rooms.media/${RID}`);
	const sending = send(file);
	await waitFor(() => expect(workspace.traffic.named(`rooms.media/${RID}`)).toHaveLength(1));
	const room = workspace.records.rooms.find(RID);
	if (room) room.muted = ['alice'];
	release();
	// Matches as part of the message, so any status from 400 to 409 will do.
	await expect(sending).rejects.toThrow('Error: 40');
	const [row] = await activeDatabase().get('uploads').query().fetch();
	expect([row?.error, isUploading(), received()]).toEqual([true, false, []]);

	// The row has no place for the text, so the words 'read this' that arrive in the end must come
	// from the note beside the database.
	const tryAgain = () => sendFileMessage(RID, { ...row?.asPlain(), path: file.path }, undefined, connected, true);
	if (room) room.muted = [];
	// The room becomes encrypted while the key is still locked behind its password. The new
	// attempt has to fail then, as it would otherwise send in plain what the room now wants
	// secret.
	store.dispatch(encryptionSet(false, E2E_BANNER_TYPE.REQUEST_PASSWORD));
	await setEncrypted(true);
	await expect(tryAgain()).rejects.toThrow();
	expect(received()).toEqual([]);

	await setEncrypted(false);
	await tryAgain();
	expect([received(), await rows()]).toEqual([[['read this', 'note.txt']], []]);
});

it('a file that is chosen anew after a failure goes with its new words to its new place', async () => {
	const file = note();
	const room = workspace.records.rooms.find(RID);
	if (room) room.muted = ['alice'];
	await expect(sendFileMessage(RID, file, 'thread', connected)).rejects.toThrow('Error: 40');
	await expect(send({ ...file, msg: 'or that' })).rejects.toThrow('Error: 40');
	// createUploadRecord resets only progress and error on a row it finds. A null here therefore
	// shows that the row of the attempt in the thread didn't simply live on.
	expect(await rows()).toMatchObject([{ tmid: null }]);
	if (room) room.muted = [];
	// An empty text is a choice, too. Were the old note still there, '' || 'or that' would bring
	// back the words of the failed attempt.
	await send({ ...file, msg: '' });
	expect([received(), await rows()]).toEqual([[['', 'note.txt']], []]);
});

it('a file that is no longer on the disk says so', async () => {
	const file = note();
	await deleteFile(file.path);
	await expect(send(file)).rejects.toThrow();
	// The reason lies in the note under the id made of path and room, since the row itself records
	// only that there was an error.
	expect(readUploadNote(getUploadPath(file.path, RID), connected.database).reason).toMatch('no longer on this device');
});

it('a running upload can be called off, and the same file is sent only once at a time', async () => {
	const file = note();
	const release = workspace.traffic.holdNext(`rooms.media/${RID}`);
	const sending = send(file);
	// Checked without any wait in between: the upload has to count as running from the call
	// itself, or a quick second tap could start it twice.
	expect(isUploading()).toBe(true);
	await expect(send(file)).rejects.toThrow(UploadNotStarted);
	// Calling off before the row is written would prove nothing about its removal.
	await waitFor(async () => expect(await rows()).toMatchObject([{ name: 'note.txt', rid: RID }]));
	await cancelUpload(file, RID, connected);
	// A cancelled upload resolves and doesn't reject. The call is still held here, so the end
	// can't depend on its answer.
	await sending;
	release();
	expect([received(), await rows(), isUploading()]).toEqual([[], [], false]);
});

it('a file that is called off while the workspace puts it into the room is taken out again', async () => {
	const file = note();
	// The message stands in the room by now, but the app hasn't heard of it and can't know whether
	// there is something to delete.
	const release = workspace.traffic.holdNextAnswer('rooms.mediaConfirm');
	const sending = send(file);
	await waitFor(() => expect(received()).toHaveLength(1));
	await cancelUpload(file, RID, connected);
	await sending;
	release();
	// takeBack looks after 500 ms and again 5000 ms later, so a limit of 3000 ms passes only if
	// the first look finds the message.
	await waitFor(() => expect(received()).toEqual([]), { timeout: 3000 });
});

it('many files go one after the other, in their order, and leave connections to the messages', async () => {
	const [first, second] = [1, 2].map(() => workspace.traffic.holdNext(`rooms.media/${RID}`));
	const begun = () => workspace.traffic.named(`rooms.media/${RID}`).length;
	const sending = [1, 2, 3, 4].map(() => send(note()));
	// All four have their rows at once, but only two transfers have begun.
	await waitFor(async () => expect([begun(), (await rows()).length]).toEqual([2, 4]));
	first?.();
	// The second file is still held, so a stuck transfer blocks its own place and lets the others
	// through the remaining one.
	await waitFor(() => expect(begun()).toBe(4));
	second?.();
	await Promise.all(sending);
	expect(received()).toHaveLength(4);
});

it('files wait while the workspace takes no more of them', async () => {
	// Five files at two calls a second need at least three rounds (2 + 2 + 1), so some must be
	// turned away and wait instead of failing.
	workspace.traffic.rateLimits = { [`rooms.media/${RID}`]: { calls: 2, seconds: 1 } };
	await Promise.all([1, 2, 3, 4, 5].map(() => send(note())));
	expect(received()).toHaveLength(5);
});

it.each(['6.9.0', '8.4.0'])(
	'to version %s what the network loses goes again by itself, in order and once',
	async version => {
		pretendVersion(workspace, version);
		// Below 6.10.0 it has arrived by then, and only the answer is lost.
		workspace.traffic.hangUpOnNext(version === '8.4.0' ? 'rooms.media' : 'rooms.upload');
		await Promise.all(['a.txt', 'b.txt', 'c.txt'].map(name => send({ ...note(), name })));
		// With 6.9.0 the first file is in the room before its answer is lost. Sending it again
		// blindly would give four entries here.
		expect([received().map(([, name]) => name), await rows()]).toEqual([['a.txt', 'b.txt', 'c.txt'], []]);
	}
);

it('what the end of the app has cut short goes on after the next login, unless that was long ago', async () => {
	const files = ['a.txt', 'b.txt', 'old.txt'].map(name => ({ ...note(), name }));
	// Rows without a running upload are what an app leaves behind when it ends halfway.
	for (const file of files) await createUploadRecord(RID, file, undefined, false, connected.database);
	const old = getUploadPath(files[2]?.path ?? '', RID);
	// createUploadRecord has just noted the present time, so the old date must be written after
	// it. A value of 1 is one millisecond after the start of 1970.
	noteUpload(old, { ...readUploadNote(old, connected.database), begun: 1 }, connected.database);
	await takeUpUploads(connected);
	await waitFor(async () => expect(await rows()).toMatchObject([{ name: 'old.txt' }]));
	expect(received()).toEqual([
		['read this', 'a.txt'],
		['read this', 'b.txt']
	]);
});

it.each([
	['6.9.0', 'rooms.upload'],
	['8.4.0', 'rooms.mediaConfirm']
])(
	'in version %s a file that the browser has posted twice by itself stands there once, and quotes of it stay',
	async (version, call) => {
		pretendVersion(workspace, version);
		const release = workspace.traffic.holdNext(call);
		const sending = send(note());
		await waitFor(() => expect(workspace.traffic.calls.at(-1)?.name).toMatch(call));
		// Where the held call is the one that brings the file, there may be no record of it yet,
		// and a made-up id takes its place.
		const id = workspace.records.files.of(RID)[0]?._id ?? 'unknown';
		const attachments = [{ type: 'file', title: 'note.txt', title_link: `/file-upload/${id}/note.txt`, size: 5 }];
		workspace.say('alice', RID, 'read this', { attachments });
		// The quote carries the same attachment one level deeper. A search for doubles that looked
		// into quotes would delete this message as well.
		workspace.say('alice', RID, 'Look', { attachments: [{ message_link: '?msg=1', attachments }] });
		release();
		await sending;
		expect(received()).toHaveLength(3);
		await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
		// Of 'read this', 'Look', 'read this' the earlier copy goes, once the history has been
		// loaded.
		await waitFor(() => expect(received().map(([msg]) => msg)).toEqual(['Look', 'read this']));
	}
);

it('a photo that the end of the app has cut short goes anew when the workspace has forgotten it', async () => {
	const file = { ...note(), name: 'photo.png', type: 'image/png' };
	await createUploadRecord(RID, file, undefined, false, connected.database);
	// The note claims that only the room still has to get the file, but the workspace has no file
	// with this id. Going on from there can't work, so the file must be sent from the disk again.
	const uploaded = { fileId: 'gone', url: '/file-upload/gone/photo.png', message: { msg: file.msg }, ts: Date.now() };
	noteUpload(getUploadPath(file.path, RID), { uploaded }, connected.database);
	// The room was about to show it.
	await keepSentFile(file, uploaded.url, workspace.url);
	await takeUpUploads(connected);
	await waitFor(() => expect(received()).toEqual([['read this', 'photo.png']]));
	await waitFor(async () => expect(await rows()).toEqual([]));
});

it('what nobody can ask in a workspace that was left goes on once its user is back', async () => {
	const release = workspace.traffic.holdNext('rooms.mediaConfirm');
	workspace.traffic.hangUpOnNext('rooms.mediaConfirm');
	const sending = send();
	await waitFor(() => expect(workspace.traffic.calls.at(-1)?.name).toMatch('rooms.mediaConfirm'));
	await currentWorkspace()?.leave();
	release();
	await sending;
	// The send has ended without an error although nothing was settled. The row has to stay, as it
	// is all that the next login can go on from.
	expect(await rows()).toHaveLength(1);
	openWorkspace(workspace.url);
	await signIn('alice');
	// The connection from before was left, so the new one has to be asked for here.
	await takeUpUploads(connectedWorkspace());
	await waitFor(async () => expect([received(), await rows()]).toEqual([[['read this', 'note.txt']], []]));
});

it('what a lost network has swallowed goes again soon after the next login', async () => {
	// Nobody keeps the release, so this call never gets an answer. The hold covers one call only,
	// and the repeated one passes.
	workspace.traffic.holdNext(`rooms.media/${RID}`);
	const sending = send(note());
	await waitFor(() => expect(workspace.traffic.named(`rooms.media/${RID}`)).toHaveLength(1));
	const { client, catchUps } = connected;
	// A copy with the same contents is enough for another login, because unlessSwallowed compares
	// the objects themselves. It remembers the login when the transfer begins, hence the wait
	// before this line.
	client.currentLogin = client.currentLogin && { ...client.currentLogin };
	catchUps.begin();
	// The watch gives up only after more than 4000 ms without progress, and despiteLosses then
	// waits another 500 ms. That exceeds Jest's usual five seconds, so this test has a longer
	// limit.
	await sending;
	expect([received(), await rows()]).toEqual([[['read this', 'note.txt']], []]);
}, 15_000);

it.each(['6.9.0', '8.4.0'])('files sent at once to version %s stand in their order', async version => {
	pretendVersion(workspace, version);
	const release = workspace.traffic.holdNext(version === '8.4.0' ? `rooms.media/${RID}` : `rooms.upload/${RID}`);
	const names = ['a.txt', 'b.txt', 'c.txt'];
	const sending = names.map(name => send({ ...note(), name, msg: name === 'a.txt' ? 'All' : '' }));
	// Time enough for the second and third file to overtake the held first one, if nothing kept
	// them in order.
	await new Promise(resolve => setTimeout(resolve, 200));
	release();
	await Promise.all(sending);
	expect(received()).toEqual([
		['All', 'a.txt'],
		['', 'b.txt'],
		['', 'c.txt']
	]);
});

it('a file stands behind what was written before it, however long that takes', async () => {
	const release = workspace.traffic.holdNext('chat.sendMessage');
	const writing = sendMessage(RID, 'Here it comes', undefined, connected.user, undefined, connectedWorkspace());
	const sending = send(note());
	// The transfer begins while the message before it is still held, so only the place in the room
	// waits and not the file's bytes.
	await waitFor(() => expect(workspace.traffic.named(`rooms.media/${RID}`)).toHaveLength(1));
	await new Promise(resolve => setTimeout(resolve, 200));
	release();
	await Promise.all([writing, sending]);
	expect(received().map(([msg]) => msg)).toEqual(['Here it comes', 'read this']);
});

it('uploads that stall hold up none of another workspace', async () => {
	const stalled = workspace;
	// Two held transfers take up all the places that a workspace has for them, as the test with
	// four files shows.
	const releases = [1, 2].map(() => stalled.traffic.holdNext(`rooms.media/${RID}`));
	const sending = [1, 2].map(() => send(note()));
	await waitFor(() => expect(stalled.traffic.named(`rooms.media/${RID}`)).toHaveLength(2));
	await connected.leave();
	workspace = await startInRoom();
	connected = connectedWorkspace();
	await send(note());
	expect(received()).toHaveLength(1);
	for (const release of releases) release();
	await Promise.all(sending);
	// The shared variable names the second workspace by now, so afterEach wouldn't end this one.
	await stalled.close();
});

it('whoever signs out leaves no file behind, and sends none any more', async () => {
	const file = note();
	const release = workspace.traffic.holdNext(`rooms.media/${RID}`);
	const sending = send(file);
	await waitFor(async () => expect(await rows()).toHaveLength(1));
	await removeServerDatabase({ server: workspace.url });
	// The held call is released only afterwards, so signing out itself must end the upload.
	await sending;
	release();
	expect([received(), await rows(), (await getFileInfo(file.path)).exists]).toEqual([[], [], false]);
});

it('an upload goes on when the user selects another workspace', async () => {
	const release = workspace.traffic.holdNext(`rooms.media/${RID}`);
	const sending = send(note());
	await waitFor(() => expect(workspace.traffic.named(`rooms.media/${RID}`)).toHaveLength(1));
	// The transfer is under way on this connection, and it must finish all the same.
	await connected.leave();
	release();
	await sending;
	expect(received()).toEqual([['read this', 'note.txt']]);
});

/**
 * Changes the app's own row only. What the workspace records about the room stays as it was, so a
 * test that needs both must change both.
 */
async function setEncrypted(encrypted: boolean) {
	const row = await roomRow();
	await activeDatabase().write(() => row.update(() => Object.assign(row, { encrypted })));
}

describe('in an encrypted room', () => {
	const sent = () => workspace.records.messages.of(RID);
	const held = () => Buffer.from(JSON.stringify([sent(), workspace.records.files.of(RID)])).toString();

	beforeEach(async () => {
		// The outer beforeEach has already started a workspace with a plain room. It is closed
		// here, as the variable is about to name another one.
		await workspace.close();
		const room = { _id: RID, name: 'garden', type: 'p', members: ['alice', 'bob'], encrypted: true } as const;
		workspace = await startInRoom([], { rooms: [room], settings: { E2E_Enable: true } });
		connected = connectedWorkspace();
		store.dispatch(updateSettings('E2E_Enable', true));
		await setEncrypted(true);
	});
	afterEach(() => Encryption.stop());

	it('the workspace learns nothing of a file, and the members get it back', async () => {
		store.dispatch(updateSettings('FileUpload_ProtectFiles', true));
		await Encryption.createKeys(connected);
		Encryption.initialize(connected);
		// The spy lets the real method run and only keeps its result, which tells the path of the
		// encrypted copy.
		const encryptFile = jest.spyOn(Encryption, 'encryptFile');
		await send(note());
		const outgoing = await encryptFile.mock.results[0]?.value;
		encryptFile.mockRestore();
		const [message] = sent();
		expect(message).toMatchObject({ t: 'e2e', msg: '', file: { name: expect.stringMatching(/^[\da-f]{64}$/) } });
		// One pattern for each secret: the text, the file's name and its type text/plain.
		expect(held()).not.toMatch(/read this|note|plain/);
		// The encrypted copy is an extra file on the disk that no row names, so it has to be gone
		// after the send.
		expect((await getFileInfo(outgoing.file.path)).exists).toBe(false);

		const { msg, attachments } = await Encryption.decryptMessage({ ...message, e2e: 'pending' } as ReceivedMessage);
		const [{ encryption, hashes, title_link }] = attachments as [Attachment];
		const { id = '', token = '' } = connected.user;
		const downloadUrl = formatAttachmentUrl(title_link ?? '', id, token, workspace.url);
		const media = { messageId: '', type: 'image', downloadUrl, encryption, originalChecksum: hashes?.sha256 } as const;
		const copy = await readFile(await downloadMediaFile(media, connectedWorkspace()));
		// The full way back: the message yields the key, the address and the checksum, and the
		// downloaded bytes become 'hello' again.
		expect([msg, await copy?.text()]).toEqual(['read this', 'hello']);
	});

	it('the text stays secret where the workspace wants its files plain', async () => {
		await Encryption.createKeys(connected);
		Encryption.initialize(connected);
		store.dispatch(updateSettings('E2E_Enable_Encrypt_Files', false));
		await send(note());
		// The text can't go along with a plain file, so it follows as an encrypted message of its
		// own, perhaps after the send has resolved.
		await waitFor(() => expect(sent()).toHaveLength(2));
		expect(sent().map(({ t, msg, file }) => [t, msg, file?.name])).toEqual([
			[undefined, '', 'note.txt'],
			['e2e', '', undefined]
		]);
		expect(held()).not.toContain('read this');
	});

	it('nothing leaves the device without the key', async () => {
		store.dispatch(encryptionSet(false, E2E_BANNER_TYPE.REQUEST_PASSWORD));
		const file = note();
		await expect(send(file)).rejects.toThrow();
		// Nor once the room's encryption is switched off, unless its author agrees.
		await setEncrypted(false);
		// Now the app's row and the workspace agree that the room is plain. Only the note of the
		// first attempt still knows that the file was meant to be locked, since createUploadRecord
		// prefers the earlier isLocked.
		Object.assign(workspace.records.rooms.find(RID) ?? {}, { encrypted: false });
		// Presses the first button, and the send is then expected to fail, so that button is the
		// one that declines.
		jest.mocked(alert).mockImplementationOnce((_title, _message, buttons) => buttons?.[0]?.onPress?.());
		await expect(send(file, true)).rejects.toThrow();
		expect(alert).toHaveBeenCalled();
		// Not even a transfer may have begun, since the file's contents would already have left
		// the device with it.
		expect([sent(), workspace.traffic.named(`rooms.media/${RID}`)]).toEqual([[], []]);
	});
});
