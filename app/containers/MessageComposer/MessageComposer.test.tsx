/*
 * Drives the composer through the DOM against a workspace that is started once, with a local
 * database holding one room, four messages and two commands. The tests share both and run in
 * order, so what one deletes is missing in those after it: m3 goes with the late refusals, m4 with
 * the quotes. Sending and editing end in the mocks that showComposer returns, while commands go to
 * the workspace, whose traffic can be held or refused. After each test the begun texts and the
 * room's draft are cleared.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import database, { activeDatabase, getDatabase } from '@/database/manager';
import { writeChanges } from '@/database/writeChanges';
import { endSession, signIn, startSession } from '@/server/testSession';
import { forgetBegun } from '@/services/messages/sending/begun';
import { loadDraftMessage, saveDraftMessage } from '@/services/messages/sending/drafts';
import { changedMessages } from '@/services/messages/sending/outbox';
import { connectSuccess } from '@/store/actions/connect';
import { loginSuccess } from '@/store/actions/login';
import { userTyping } from '@/store/actions/room';
import { store } from '@/store/holder';
import type { LoginUser } from '@/store/types';
import { Refusal } from '../../../workspace/server/refusal';
import type { Workspace } from '../../../workspace/startWorkspace';
import { input, press, rid, room, showComposer } from './testComposer';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startSession();
	await signIn('alice');
	const db = activeDatabase();
	await writeChanges(db, async () => changes => {
		changes.create(db.get('subscriptions'), rid, row => Object.assign(row, room));
		for (const id of ['m1', 'm2', 'm3', 'm4']) {
			changes.create(db.get('messages'), id, row => {
				row.subscription.id = rid;
				row.msg = `text of ${id}`;
			});
		}
		// This command has no appId and the next one has, which decides whether it runs at once or
		// waits, as the test of the app's command shows.
		changes.create(db.get('slash_commands'), 'shrug', () => {});
		changes.create(db.get('slash_commands'), 'repair', row => {
			row.appId = 'bicycle-workshop';
		});
	});
});
// The composer that has just gone may still be saving its draft; this write comes after that one.
afterEach(() => {
	// What was begun outlasts its composer, as the test with the room's next screen shows, so the
	// next test would otherwise start with it.
	forgetBegun(workspace.url);
	return saveDraftMessage(rid, undefined, '', activeDatabase());
});
afterAll(() => endSession(workspace));

/**
 * Writes straight into the local database, from which the composer learns that a message has gone.
 */
async function deleteMessage(id: string) {
	const db = activeDatabase();
	const row = await db.get('messages').find(id);
	await writeChanges(db, async () => changes => changes.delete(row));
}

test('sends what was typed without the blanks around it, and keeps the focus', async () => {
	const { sent } = showComposer();
	expect(input().placeholder).toBe('Message #general');
	await userEvent.type(input(), '  ');
	// Two blanks trim to an empty text, so there is nothing to send yet.
	expect(screen.queryByRole('button', { name: 'Send message' })).toBeNull();
	await userEvent.type(input(), 'hello{Enter}you ');
	// Enter presses the button here because it has the focus. The button goes away with the text,
	// so the focus would be lost if sending didn't bring it back to the input.
	act(() => screen.getByRole('button', { name: 'Send message' }).focus());
	await userEvent.keyboard('{Enter}');
	expect(sent.mock.calls).toEqual([['hello\nyou', false]]);
	expect([input().value, document.activeElement]).toEqual(['', input()]);
});

test('leads the keyboard into the input at once', async () => {
	showComposer();
	const button = await screen.findByRole('button', { name: 'Actions' });
	act(() => button.focus());
	expect(document.activeElement).toBe(input());
});

test('gives the unsent text back after an edit', async () => {
	const { startEditing, clear, edited, sent } = showComposer();
	await userEvent.type(input(), 'unsent');
	act(() => startEditing('m1'));
	await waitFor(() => expect(input().value).toBe('text of m1'));
	await userEvent.type(input(), '!');
	// The first click sends the edit and brings 'unsent' back into the input. The second one must
	// not send that text, hence one call of `edited` and none of `sent`.
	await userEvent.dblClick(screen.getByRole('button', { name: 'Send message' }));
	expect(edited.mock.calls).toEqual([[{ id: 'm1', msg: 'text of m1!', rid }]]);
	expect(sent).not.toHaveBeenCalled();
	expect(input().value).toBe('unsent');

	act(() => startEditing('m2'));
	await waitFor(() => expect(input().value).toBe('text of m2'));
	await userEvent.type(input(), '?');
	// The edit has already ended on the screen when the refusal comes. Since nothing was begun in
	// between, the composer takes the edit up again with 'text of m2?'.
	edited.mockImplementationOnce(async () => {
		clear();
		throw new Error('Too late to edit');
	});
	await press('Send message');
	await press('OK');
	await waitFor(() => expect(input().value).toBe('text of m2?'));
	// The menu of this message may have been open before the other edit came back.
	act(() => startEditing('m1'));
	expect((await screen.findByRole('alertdialog')).textContent).toContain('text of m2?');
	await press('OK');
	await waitFor(() => expect(input().value).toBe('text of m1'));
	// 'unsent' was put aside before the first edit and has to outlast the later ones, the refused
	// one included.
	await press('Cancel editing');
	expect(input().value).toBe('unsent');
});

test('a correction of a correction goes on from that one, though it is still on its way', async () => {
	const underway = { _id: 'm1', rid, msg: 'corrected', ts: Date.now(), u: { _id: 'alice' } };
	// The row in the database still says 'text of m1'; only this note knows of 'corrected', and
	// the edit has to start from it.
	changedMessages.note(activeDatabase(), underway);
	const { startEditing } = showComposer();
	act(() => startEditing('m1'));
	await waitFor(() => expect(input().value).toBe('corrected'));
	// The notes are shared, so later tests that edit m1 would otherwise find 'corrected' there.
	changedMessages.forget(activeDatabase(), underway);
});

describe('a correction that is refused late', () => {
	// Edits a message and sends it, lets `meanwhile` happen while the answer is outstanding, and
	// only then refuses. In each case the dialog has to offer the corrected text, 'text of m1!'
	// for m1; what the input holds afterwards is for the caller to check.
	async function editRefusedLate(
		meanwhile: (composer: ReturnType<typeof showComposer>) => Promise<unknown>,
		edited = 'm1',
		refusal: unknown = new Error('Too late to edit')
	) {
		const composer = showComposer();
		act(() => composer.startEditing(edited));
		await waitFor(() => expect(input().value).toBe(`text of ${edited}`));
		await userEvent.type(input(), '!');
		// Does nothing until the mock has been called, which puts the real rejection in its place.
		// It is therefore called only after the press.
		let refuse = () => {};
		composer.edited.mockImplementationOnce(async () => {
			// The composer is free again before the answer is there, which leaves room for
			// `meanwhile`.
			composer.clear();
			await new Promise<void>((_, reject) => {
				refuse = () => reject(refusal);
			});
		});
		await press('Send message');
		await meanwhile(composer);
		await act(async () => refuse());
		expect((await screen.findByRole('alertdialog')).textContent).toContain(`text of ${edited}!`);
		await press('OK');
		return composer;
	}

	test('can be copied when the next edit has begun, which stays', async () => {
		await editRefusedLate(async ({ startEditing }) => {
			act(() => startEditing('m2'));
			await waitFor(() => expect(input().value).toBe('text of m2'));
		});
		expect(input().value).toBe('text of m2');
	});

	test('can be copied when the next message is being written, which stays', async () => {
		await editRefusedLate(() => userEvent.type(input(), 'And then'));
		expect(input().value).toBe('And then');
	});

	test('can be copied when somebody has deleted the message meanwhile', async () => {
		// With the message gone there is nothing to go on editing, so the text is only offered for
		// copying and the input stays empty.
		await editRefusedLate(() => deleteMessage('m3'), 'm3');
		expect(input().value).toBe('');
	});

	test('can be copied when the workspace has no such message any more and is yet to tell', async () => {
		// Nothing happens meanwhile and m2 is still in the local database, so the refusal alone
		// has to tell that the edit can't be taken up again. After a plain Error, as in the test
		// further up, the text returns to the input.
		await editRefusedLate(async () => {}, 'm2', { status: 400, data: { success: false, error: 'Wrong room' } });
		expect(input().value).toBe('');
	});
});

test('what was typed last before a switch stays a draft of its own workspace', async () => {
	const { unmount } = showComposer();
	// The stored draft has been read.
	await act(() => new Promise(resolve => setTimeout(resolve, 50)));
	await userEvent.type(input(), 'for here alone');
	// The switch comes before the unmount, so the last save happens while another database is the
	// active one.
	database.setActiveDB('https://other.example');
	const other = activeDatabase();
	// The other workspace gets a room of the same id. Without it a draft saved to the wrong place
	// would find no row, and the test would not notice.
	await writeChanges(other, async () => changes => {
		changes.create(other.get('subscriptions'), rid, row => Object.assign(row, room));
	});
	unmount();
	const draftIn = async (db: typeof other) => (await getSubscriptionByRoomId(rid, db))?.draftMessage;
	await waitFor(async () => expect(await draftIn(getDatabase(workspace.url))).toBe('for here alone'));
	expect(await draftIn(other)).toBeFalsy();
	// The later tests work with the active database, so it has to be the first one again.
	database.setActiveDB(workspace.url);
});

test("all that was begun waits while the room can't be written in for a moment, and for the room's next screen", async () => {
	const { startEditing, hide, unmount } = showComposer();
	// Takes the field away and brings a new one, within the same composer.
	const flicker = async () => {
		act(() => hide(true));
		expect(screen.queryByRole('textbox')).toBeNull();
		await act(async () => hide(false));
	};
	// Time for the stored draft to be read before anything is begun.
	await act(() => new Promise(resolve => setTimeout(resolve, 50)));
	const items = [{ getAsFile: () => new File(['seed'], 'seed.txt', { type: 'text/plain' }) }];
	fireEvent.paste(input(), { clipboardData: { types: ['Files'], items } });
	await screen.findByRole('button', { name: /^seed.txt/ });
	await userEvent.type(input(), 'mind the ');
	await flicker();
	// Typed without a click into the input: it arrives only if the new field has taken over the
	// focus, and behind 'mind the ' only if the cursor has come along too.
	await userEvent.keyboard('step');
	expect(input().value).toBe('mind the step');
	act(() => startEditing('m1'));
	await waitFor(() => expect(input().value).toBe('text of m1'));
	await userEvent.type(input(), ', corrected');
	await flicker();
	expect(input().value).toBe('text of m1, corrected');
	// Leaves in the middle of an edit. The next composer has to resume the edit, and still have
	// the message and its file waiting behind it.
	unmount();
	showComposer();
	await waitFor(() => expect(input().value).toBe('text of m1, corrected'));
	await press('Cancel editing');
	await waitFor(() => expect(input().value).toBe('mind the step'));
	expect(screen.getByRole('button', { name: /^seed.txt/ })).toBeTruthy();
});

test('a draft comes before what somebody is quick to write, also if the field goes for a moment', async () => {
	await saveDraftMessage(rid, undefined, 'Yesterday', activeDatabase());
	const { hide } = showComposer();
	// A single synchronous change, unlike typing, so 'Today' is there before the stored draft has
	// been read. The field goes and returns before that as well.
	fireEvent.change(input(), { target: { value: 'Today' } });
	act(() => hide(true));
	act(() => hide(false));
	await waitFor(() => expect(input().value).toBe('Yesterday\nToday'));
});

test('a quote goes with its message', async () => {
	await writeChanges(activeDatabase(), async () => changes => {
		changes.create(activeDatabase().get('messages'), 'removed', row => Object.assign(row, { t: 'rm' }));
	});
	showComposer(['m2', 'removed', 'm4']);
	// Waiting for the last quote first makes sure that quotes are drawn at all before one is found
	// missing.
	await screen.findByTestId('composer-quote-m4');
	await waitFor(() => expect(screen.queryByTestId('composer-quote-removed')).toBeNull());
	await userEvent.type(input(), 'Both');
	await act(() => deleteMessage('m4'));
	await waitFor(() => expect(screen.queryByTestId('composer-quote-m4')).toBeNull());
	expect(screen.queryByTestId('composer-quote-m2')).not.toBeNull();
});

test('keeps a draft with its quotes until the room is open again', async () => {
	const dispatch = jest.spyOn(store, 'dispatch');
	const first = showComposer();
	// No message has the id 'gone', so the text sent at the end links to m1 and m2 only.
	act(() => first.setQuoteMessageIds(['m1', 'gone']));
	await userEvent.type(input(), 'unsent yet');
	first.unmount();
	expect(dispatch).toHaveBeenLastCalledWith(userTyping(rid, false));
	// Compared by a part only, since the quotes are kept with the text.
	await waitFor(async () =>
		expect((await getSubscriptionByRoomId(rid, activeDatabase()))?.draftMessage).toContain('unsent yet')
	);

	// Opened with a quote of its own, which joins the stored one: the link to m1 comes first, then
	// that to m2.
	const { sent } = showComposer(['m2']);
	await waitFor(() => expect(input().value).toBe('unsent yet'));
	// With the focus, which a quote asks for, another send button takes the place of the first.
	await waitFor(() => expect(document.activeElement).toBe(input()));
	await press('Send message');
	const link = (id: string) => `[ ](${workspace.url}/channel/general?msg=${id}) \n`;
	await waitFor(() => expect(sent.mock.calls).toEqual([[`${link('m1')}${link('m2')}unsent yet`]]));
	await waitFor(async () => expect((await getSubscriptionByRoomId(rid, activeDatabase()))?.draftMessage).toBe(''));
});

// All three are valid JSON, yet have to be taken as plain text, with nothing read out of them.
test.each(['{"msg":"not a quote"}', 'null', '12'])('the draft %s comes back as it was written', async draft => {
	await saveDraftMessage(rid, undefined, draft, activeDatabase());
	showComposer();
	await waitFor(() => expect(input().value).toBe(draft));
});

test('a thread keeps a draft before it has its first reply', async () => {
	// The setup creates the message m1 but no thread for it, so the draft has to be kept without
	// one.
	const save = (draft: string) => saveDraftMessage(rid, 'm1', draft, activeDatabase());
	await save('first');
	showComposer([], 'm1');
	await waitFor(() => expect(input().value).toBe('first'));
	await save('');
	expect(await loadDraftMessage(rid, 'm1', activeDatabase())).toBe('');
});

test('runs commands, and gives the text of a failed one back', async () => {
	const { sent } = showComposer();
	// The last message that the workspace has in this room, so what a command has written and not
	// what the composer shows.
	const said = () => workspace.records.messages.of(rid).at(-1)?.msg;
	await userEvent.type(input(), '/shrug Who{Enter}knows');
	await press('Send message');
	await waitFor(() => expect(said()).toMatch(/^Who\nknows ¯/));

	// Only the next run fails. The input is still empty when the refusal comes, so the text can go
	// back into it.
	workspace.traffic.refuseNext('commands.run', new Refusal('error-not-allowed', 'Not now'));
	await userEvent.type(input(), '/shrug again');
	await press('Send message');
	await waitFor(() => expect(input().value).toBe('/shrug again'));
	await press('OK');

	// Who has gone on, here or elsewhere, can copy it.
	const release = workspace.traffic.holdNext('commands.run');
	// Held and refused: the answer comes only with release(), after 'And then' has been typed, so
	// the command's text can't return to the input.
	workspace.traffic.refuseNext('commands.run', new Refusal('error-not-allowed', 'Not now'));
	await press('Send message');
	await userEvent.type(input(), 'And then');
	release();
	expect((await screen.findByRole('alertdialog')).textContent).toContain('/shrug again');
	await press('OK');
	expect(input().value).toBe('And then');

	await userEvent.clear(input());
	// A capital in the name still finds the command.
	await userEvent.type(input(), '/Shrug secretly');
	await press('Send message');
	await waitFor(() => expect(said()).toMatch(/^secretly/));

	// No command is called 'shru', so this goes out as an ordinary message. It is the only call of
	// `sent`, since the commands before it went another way.
	await userEvent.type(input(), '/shru g');
	await press('Send message');
	await waitFor(() => expect(sent.mock.calls).toEqual([['/shru g', false]]));
});

test('runs a command of an app only when the form that it may bring can be heard of', async () => {
	const ran = () => workspace.traffic.named('commands.run').filter(({ given }) => Object(given).command === 'repair');
	showComposer();
	await userEvent.type(input(), '/repair');
	await press('Send message');
	// The input is emptied though the command hasn't run: it waits, and the text doesn't come back
	// meanwhile.
	await waitFor(() => expect(input().value).toBe(''));
	expect(ran()).toEqual([]);
	// Only after login and connection does the waiting command run, and just once.
	act(() => {
		store.dispatch(loginSuccess(store.getState().login.user as LoginUser));
		store.dispatch(connectSuccess());
	});
	await waitFor(() => expect(ran()).toHaveLength(1));
});

test('formats what is selected', async () => {
	showComposer();
	await userEvent.click(input());
	// As a menu pastes: the field tells of no selection.
	fireEvent.change(input(), { target: { value: 'pasted ' } });
	await press('Mention user');
	expect(input().value).toBe('pasted @');
	await userEvent.clear(input());

	await userEvent.type(input(), ' make it bold');
	// Counted with the blank in front, 9 to 13 is exactly 'bold'; in the trimmed text it would
	// begin one letter too late.
	input().setSelectionRange(9, 13);
	await press('Markdown tools');
	await press('Bold');
	expect(input().value).toBe(' make it *bold*');
	// After formatting, the word between the asterisks is still selected, so typing replaces
	// 'bold' and leaves the asterisks.
	await userEvent.keyboard('so');
	expect(input().value).toBe(' make it *so*');
});
