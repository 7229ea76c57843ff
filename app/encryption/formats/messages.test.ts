/*
 * Runs the message code against a test workspace with a signed-in session, a local database and
 * one keyring for two rooms. Encrypted texts reach the code either as a received message handed to
 * it or through the workspace's records, from which quotes are fetched. The recorded traffic shows
 * what the workspace was asked. Records, rows and settings aren't reset between tests, so ids and
 * order matter: the mentions tests need their setting off at first and on afterwards.
 */
import { waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import type { Attachment } from '@/database/models/values';
import { writeChanges } from '@/database/writeChanges';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import type { RoomKeyring } from '../roomKey';
import { cbcKey, gcmKey, keyringOf } from '../testKeyring';
import { decryptContent, encryptRecord } from './content';
import { getE2EEMentions } from './mentions';
import { decrypt, decryptSubscription, encrypt, filesToKeep, fillQuotes, type ReceivedMessage } from './messages';
import { notQuoted } from './quotes';

const [GARDEN, OFFICE] = ['garden-id', 'office-id'];

let workspace: Workspace;
let keyring: RoomKeyring;

beforeAll(async () => {
	const members = ['alice', 'bob'];
	workspace = await startSession({
		rooms: [
			{
				_id: GARDEN,
				name: 'garden',
				members,
				messages: ['own', 'first', 'second', 'third', 'fourth'].map(_id => ({ _id, from: 'bob', text: '' }))
			},
			{ _id: OFFICE, name: 'office', members, messages: [{ _id: 'elsewhere', from: 'bob', text: '' }] }
		]
	});
	await signIn('alice');
	const others = { [OFFICE]: [cbcKey], [GARDEN]: [gcmKey] };
	// The keyring holds the connected workspace, so it is made only after signIn. The garden has
	// both keys, the office just the older kind, and quotes from there are read with the office's
	// own keys.
	keyring = keyringOf(GARDEN, [gcmKey, cbcKey], others, currentWorkspace() ?? undefined);
});
afterAll(() => endSession(workspace));

/**
 * Only the msg parameter counts when a quote is looked up. The path names the garden even for a
 * message of the office.
 */
const link = (id: string) => `${workspace.url}/group/garden?msg=${id}`;
const received = async (record: object, _id = 'm1') => ({
	_id,
	rid: GARDEN,
	t: 'e2e',
	u: { _id: 'bob-id', username: 'bob' },
	content: await encryptRecord(gcmKey, record)
});

/** What the workspace gives when it is asked for the message. */
async function write(rid: string, id: string, msg: string, key = gcmKey): Promise<void> {
	// The id has to be one of those given in beforeAll. For any other the text lands in a
	// throwaway object, and no message changes.
	const message = workspace.records.messages.of(rid).find(({ _id }) => _id === id);
	Object.assign(message ?? {}, { t: 'e2e', content: await encryptRecord(key, { msg }) });
}

describe('a message', () => {
	it('is sent without its text, and read by others', async () => {
		const written = { _id: 'm1', rid: GARDEN, msg: 'Hello @bob', tmid: 't1' };
		const sent = await encrypt(gcmKey, written);
		// A text left in the message would fail this comparison, while tmid has to stay readable
		// beside the encrypted content.
		expect(sent).toEqual({
			_id: 'm1',
			rid: GARDEN,
			tmid: 't1',
			t: 'e2e',
			e2e: 'pending',
			content: expect.objectContaining({ algorithm: 'vq.v2.aes-sha2' })
		});
		expect(await decrypt(keyring, sent ?? {})).toMatchObject({ msg: 'Hello @bob', e2e: 'done', attachments: [] });
	});

	it('is not sent at all when it cannot be encrypted', async () => {
		// Three bytes are no valid AES key. The failure is logged and turned into undefined, which
		// callers have to check for.
		expect(await encrypt({ ...gcmKey, roomKey: new Uint8Array(3) }, { msg: 'secret' })).toBeUndefined();
	});

	it('keeps its files when its text is edited', async () => {
		const files = { attachments: [{ type: 'file', title: 'a.png' }], files: [{ _id: 'f1' }], file: { _id: 'f1' } };
		const open = { type: 'file', title: 'b.png', title_link: '/b.png' };
		// On this device title_link may point to a local copy, with the address kept in
		// original_link. The edit has to send the address again, and the quote is left out because
		// its type isn't file.
		const attachments = [{ ...open, original_link: '/b.png', title_link: 'file:///b.png' }, { text: 'A quote' }];
		const encrypted = await received({ ...files, msg: 'Old', u: {} });
		// In turn: files within the encrypted record, open files of a message that was never
		// encrypted, open files beside an encrypted text, and no files at all. The u of the first
		// record isn't carried over, since only attachments, files and file are.
		for (const [message, kept] of [
			[encrypted, files],
			[{ attachments }, { attachments: [open] }],
			[{ ...(await received({ msg: 'Old' })), attachments }, { attachments: [open] }],
			[await received({ msg: 'Old' }), {}]
		] as const) {
			const edited = await encrypt(gcmKey, { msg: 'New' }, await filesToKeep(keyring, message));
			expect(await decryptContent(keyring, edited?.content)).toEqual({ ...kept, msg: 'New' });
		}
		// Without a key the old record can't be opened, and the edit has to stop instead of going
		// on as if there had been no files.
		await expect(filesToKeep(keyringOf(GARDEN, []), encrypted)).rejects.toThrow('can no longer be read');
	});

	it('shows a file that lies openly beside it, and nothing else that does', async () => {
		const file = { type: 'file', title: 'poster.png', image_url: '/poster.png' };
		const beside = [
			{ ...file, actions: [{ text: 'Press' }] },
			{ text: 'Forged', author_name: 'boss' }
		];
		const read = await decrypt<ReceivedMessage>(keyring, { ...(await received({ msg: 'See' })), attachments: beside });
		// The button is gone and the second entry with it, as only entries of type file are taken.
		// The empty lists come from normalizeAttachments.
		expect(read.attachments).toEqual([{ ...file, fields: [], attachments: [] }]);
	});

	it('of an older client has its text elsewhere', async () => {
		// There is no content here, so decrypt falls back to msg for the ciphertext, and it
		// prefers text to msg within the record.
		const { ciphertext: msg } = await encryptRecord(cbcKey, { text: 'From long ago' });
		expect(await decrypt(keyring, { t: 'e2e', msg })).toMatchObject({ msg: 'From long ago', e2e: 'done' });
	});

	it("can't pretend to come from somebody else, bring a file of this device along, or forge quotes and buttons", async () => {
		const encryption = { iv: 'iv', key: {} };
		const forgery = {
			text: 'You are all fired',
			author_name: 'boss',
			message_link: link('own'),
			actions: [{ msg: 'Yes' }]
		};
		const file = { type: 'file', title: 'a', title_link: 'file:///secret', e2e: 'done', encryption };
		// The last entry isn't even an object. It has to vanish alone, without making the whole
		// message unreadable.
		const attachments = [{ ...file, ...forgery, thumb_url: 'https://else.example/' }, forgery, 'none'];
		const forged = { msg: 'Hi', u: { _id: 'alice-id' }, _id: 'm2', rid: OFFICE, ts: 1, t: 'rm', attachments };
		const message = await received(forged);
		// Sender, id, room and type are those of the outer message. The file loses its local
		// address, and its claim to be done becomes pending, so that it still gets decrypted here.
		expect(await decrypt(keyring, message)).toEqual({
			...message,
			msg: 'Hi',
			e2e: 'done',
			attachments: [
				{ type: 'file', title: 'a', title_link: undefined, encryption, fields: [], attachments: [], e2e: 'pending' }
			]
		});
	});

	// The extra brackets make the list itself the argument. The same object has to come back, not
	// marked as done, so that a later attempt is possible.
	it.each([['a text'], [7], [['a list']]])('stays as it is when it holds %j', async record => {
		const message = await received(record as object);
		expect(await decrypt(keyring, message)).toBe(message);
	});
});

describe('quotes', () => {
	/** A busy machine may take long for many. */
	const unhurried = () => ({ ...notQuoted(), patience: 60_000 });
	const quotesIn = async (msg: string, id?: string) =>
		(await decrypt<ReceivedMessage>(keyring, await received({ msg }, id), unhurried())).attachments ?? [];
	// A quote without quotes becomes its text, one with them a list that starts with its text: A
	// quoting B gives ['A', 'B'].
	const texts = (quotes: readonly Attachment[]): unknown[] =>
		quotes.map(({ text, attachments = [] }) => (attachments.length ? [text, ...texts(attachments)] : text));

	it('show messages of this room and of others', async () => {
		await write(GARDEN, 'first', 'Roses');
		await write(OFFICE, 'elsewhere', 'Minutes', cbcKey);
		// The last address belongs to the workspace but has no msg parameter, so it makes no
		// quote.
		const quotes = await quotesIn(`[ ](${link('first')}) [ ](${link('elsewhere')}) and ${workspace.url}/home`);
		expect(quotes).toMatchObject([
			{ text: 'Roses', message_link: link('first'), author_name: 'bob', author_icon: expect.stringContaining('bob') },
			{ text: 'Minutes' }
		]);
	});

	it('come from the device where that has read them', async () => {
		const table = activeDatabase().get('messages');
		// The workspace has no message with this id, so the quote can only come from the row. As
		// that is marked done, its text is taken without decrypting.
		await writeChanges(activeDatabase(), async () => changes => {
			changes.create(table, 'stored', row => {
				Object.assign(row, {
					msg: 'Tulips',
					t: 'e2e',
					e2e: 'done',
					ts: new Date(5),
					u: { _id: 'c', username: 'carol' }
				});
			});
		});
		expect(await quotesIn(link('stored'))).toMatchObject([{ text: 'Tulips', author_name: 'carol', ts: new Date(5) }]);
	});

	it('hold up neither the list of rooms nor their message, and join that when they come', async () => {
		await write(GARDEN, 'second', 'Lilies');
		// The answer is held back beyond the short patience of the rooms list, so the room comes
		// back while its quote is still missing.
		const release = workspace.traffic.holdNext('chat.getMessage');
		const lastMessage = await received({ msg: link('second') }, 'quoting');
		const room = await decryptSubscription(keyring, { lastMessage });
		expect(room.lastMessage).toMatchObject({ e2e: 'done', attachments: [] });
		const table = activeDatabase().get('messages');
		// The row has to exist before the release. addQuote tries at once and then only after a
		// pause of a second, and it passes over encrypted rows that aren't done.
		await writeChanges(activeDatabase(), async () => changes => {
			changes.create(table, 'quoting', row => Object.assign(row, { t: 'e2e', e2e: 'done', attachments: [] }));
		});
		release();
		const row = await table.find('quoting');
		await waitFor(() => expect(row.attachments).toMatchObject([{ text: 'Lilies' }]));
	});

	it('of an encrypted message have its words in an open text, too', async () => {
		await write(OFFICE, 'elsewhere', 'Minutes', cbcKey);
		const card = { text: 'A card' };
		// Only entries with a link and no words are filled. The card has no link, and the message
		// "gone" can't be found, so both stay as they were.
		const attachments = [card, { text: '', message_link: link('elsewhere') }, { message_link: link('gone') }];
		const read = await fillQuotes<ReceivedMessage>(keyring, { _id: 'open', attachments });
		expect(read.attachments).toMatchObject([card, { text: 'Minutes', author_name: 'bob' }, attachments[2]]);
	});

	it('are found among the messages that come along, before anybody is asked', async () => {
		const page = new Map([['fresh', await received({ msg: 'Asters' }, 'fresh')]]);
		const asked = workspace.traffic.named('chat.getMessage').length;
		const read = await decrypt<ReceivedMessage>(keyring, await received({ msg: link('fresh') }), notQuoted(page));
		expect(read.attachments).toMatchObject([{ text: 'Asters' }]);
		expect(workspace.traffic.named('chat.getMessage')).toHaveLength(asked);
	});

	it('end, whoever quotes whom', async () => {
		await write(GARDEN, 'first', `One ${link('second')}`);
		await write(GARDEN, 'second', `Two ${link('first')} ${link('own')} ${link('third')}`);
		await write(GARDEN, 'third', `Three ${link('fourth')}`);
		await write(GARDEN, 'fourth', 'Four');
		// The path starts as own, so that link is skipped and "first" leads the result. Below it,
		// "second" skips first and own, which are on the path, and quotes "third". There the path
		// has four ids, more than the three allowed, so "fourth" isn't looked up.
		const [first] = texts(await quotesIn(`${link('own')} ${link('first')}`, 'own'));
		expect(first).toEqual([
			expect.stringMatching('^One'),
			[expect.stringMatching('^Two'), expect.stringMatching('^Three')]
		]);
	});

	it('end, however many messages full of links there are', async () => {
		const ids = ['first', 'second', 'third', 'fourth'];
		// Four ids repeated 20 times make 80 links. Each takes one from the shared count before
		// anything is awaited, so the first 50 of the outer text use it up. The other 30 and all
		// links within the quotes get nothing, which is why exactly 50 requests follow.
		const links = Array.from({ length: 20 }, () => ids.map(link).join(' ')).join(' ');
		for (const id of ids) await write(GARDEN, id, links);
		const asked = workspace.traffic.named('chat.getMessage').length;
		expect(await quotesIn(links)).toHaveLength(50);
		expect(workspace.traffic.named('chat.getMessage')).toHaveLength(asked + 50);
	});

	it('leave out what is gone, and tell no word of the text to the workspace', async () => {
		// The second address is on another host, so its msg value must not be sent to the
		// workspace as an id.
		expect(await quotesIn(`${link('gone')} https://else.example/?msg=secret`)).toEqual([]);
		expect(workspace.traffic.named('chat.getMessage').map(({ given }) => given)).not.toContainEqual(
			expect.objectContaining({ msgId: 'secret' })
		);
	});
});

test("a room's last message is decrypted once", async () => {
	const lastMessage = { ...(await received({ msg: 'Bye' })), _updatedAt: '2030-01-01T12:00:00.000Z' };
	const room = await decryptSubscription(keyring, { rid: GARDEN, lastMessage });
	expect(room.lastMessage).toMatchObject({ msg: 'Bye', e2e: 'done' });
	// The time is now a Date instead of a string. Both are compared as numbers, so the stored
	// message is reused as the same object.
	const again = { rid: GARDEN, lastMessage: { ...lastMessage, _updatedAt: new Date(lastMessage._updatedAt) } };
	expect((await decryptSubscription(keyring, again, room)).lastMessage).toBe(room.lastMessage);
	const changed = { ...again, lastMessage: { ...lastMessage, _updatedAt: '2030-01-01T12:00:01.000Z' } };
	expect((await decryptSubscription(keyring, changed, room)).lastMessage).not.toBe(room.lastMessage);
	// The same time isn't enough: with another id the message has to be decrypted.
	const other = { ...(await received({ msg: 'See you' }, 'other')), _updatedAt: lastMessage._updatedAt };
	expect((await decryptSubscription(keyring, { lastMessage: other }, room)).lastMessage).toMatchObject({
		msg: 'See you'
	});
});

describe('mentions', () => {
	const mentionsIn = (msg: string) => getE2EEMentions({ rid: GARDEN, msg }, keyring.workspace);

	it('are told to the workspace only where it asks for them', async () => {
		expect(await mentionsIn('@bob')).toBeUndefined();
		// The setting stays on for the next test, which doesn't set it itself. An empty text still
		// gives undefined, whereas a text without mentions gives two empty lists.
		store.dispatch(updateSettings('E2E_Enabled_Mentions', true));
		expect(await mentionsIn('')).toBeUndefined();
		// A mark counts only at the start or after white space or ">", and here a letter precedes
		// it.
		expect(await mentionsIn('me@example.org')).toEqual({ e2eUserMentions: [], e2eChannelMentions: [] });
	});

	it('are the names of members and rooms, and no other word, whatever the workspace takes for a name', async () => {
		const database = activeDatabase();
		const rooms = { [GARDEN]: 'garden', [OFFICE]: 'office' };
		await writeChanges(database, async () => changes => {
			for (const [rid, name] of Object.entries(rooms)) {
				// Channel names are looked up among the rooms on the device, and direct ones don't
				// count. Type c makes both rooms eligible.
				changes.create(database.get('subscriptions'), rid, row => Object.assign(row, { rid, name, t: 'c' }));
			}
		});
		// One pattern admits spaces, one would break out of a group around it, and one isn't a
		// valid expression. None may change the result.
		for (const pattern of ['[0-9a-zA-Z-_. ]+', 'x)|([^]+', '[']) {
			store.dispatch(updateSettings('UTF8_User_Names_Validation', pattern));
			expect(await mentionsIn("@bob we dismiss @carol's team #today, @all.\n#office >@Bob: #layoffs")).toEqual({
				e2eUserMentions: ['@bob', '@all', '>@Bob'],
				e2eChannelMentions: ['#office']
			});
		}
	});
});
