/*
 * Tests the suggestions through the real composer against a workspace started for the tests. One
 * session and one room serve the whole run, so a test that changes the room's record has to put it
 * back, and counts of requests are compared with an earlier count. The workspace's traffic can be
 * held or refused, which lets a test decide the order in which answers arrive. What the user sees
 * is read from the options' labels and the field, and what reached the room from the workspace's
 * records.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { activeDatabase } from '@/database/manager';
import { writeChanges } from '@/database/writeChanges';
import { NoAnswerError } from '@/platform/lostNetwork';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import { saveDraftMessage } from '@/services/messages/sending/drafts';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { input, press, rid, room, showComposer } from '../testComposer';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startSession();
	await signIn('alice');
	const database = activeDatabase();
	await writeChanges(database, async () => changes => {
		// The room and an own emoji are written straight to the local database, so the sources
		// find them without a request.
		changes.create(database.get('subscriptions'), rid, row => Object.assign(row, room));
		changes.create(database.get('custom_emojis'), 'e1', row => Object.assign(row, { name: 'smirk', extension: 'svg' }));
	});
});

test('what is meant for a command waits in the field until the commands are known, and never goes to the room', async () => {
	const { sent } = showComposer();
	await userEvent.type(input(), '/shrug secretly');
	// Fails once only, so the later attempts in this test reach the workspace again.
	jest.spyOn(connectedWorkspace(), 'get').mockRejectedValueOnce(new NoAnswerError());
	await press('Send message');
	await press('OK');
	expect(input().value).toBe('/shrug secretly');

	// Who gives it up meanwhile and writes something else hasn't sent that yet.
	const release = workspace.traffic.holdNext('commands.list');
	await press('Send message');
	await userEvent.clear(input());
	await userEvent.type(input(), 'Good morning');
	act(release);
	// The click is repeated until the expectation holds. As the whole list of calls is compared,
	// this also fails if the given-up command was sent as a message or the greeting was sent
	// twice.
	await waitFor(() => {
		fireEvent.click(screen.getByRole('button', { name: 'Send message' }));
		expect(sent.mock.calls).toEqual([['Good morning', false]]);
	});

	await userEvent.clear(input());
	await userEvent.type(input(), '/shrug secretly');
	await press('Send message');
	await waitFor(() => expect(workspace.records.messages.of(rid).at(-1)?.msg).toMatch(/^secretly/));
	// Still the one call from the greeting: the command put its message into the room without
	// passing through onSendMessage.
	expect(sent).toHaveBeenCalledTimes(1);
});
// The composer stores what is left in the field as a draft and would put it back into the field of
// the next test.
afterEach(() => saveDraftMessage(rid, undefined, '', activeDatabase()));
afterAll(() => endSession(workspace));

/**
 * Gives the labels in the order shown, and an empty list when nothing is offered, where
 * getAllByRole would throw.
 */
const shown = () => screen.queryAllByRole('option').map(option => option.getAttribute('aria-label'));

test.each([
	['hi @fara', 'Farah Rahimi. Username farah', 'hi @farah '],
	['#gener', 'general. general', '#general '],
	['so :smir', ':smirk:', 'so :smirk: '],
	['/shr', '/shrug. Displays ¯\\_(ツ)_/¯ after your message', '/shrug ']
])('%j offers %j', async (typed, label, completed) => {
	showComposer();
	await userEvent.type(input(), typed);
	await userEvent.click(await screen.findByRole('option', { name: label }));
	expect(input().value).toBe(completed);
	expect(shown()).toEqual([]);
});

test('in an encrypted room people and rooms are offered without a question about what is written', async () => {
	const { traffic } = workspace;
	const row = await activeDatabase().get('subscriptions').find(rid);
	const encrypt = (encrypted: boolean) =>
		writeChanges(activeDatabase(), async () => changes => changes.update(row, () => Object.assign(row, { encrypted })));
	await encrypt(true);
	// Earlier tests have searched too, so what counts is that the number doesn't grow.
	const asked = traffic.named('spotlight').length;
	showComposer();
	await userEvent.type(input(), '@fara');
	await screen.findByRole('option', { name: 'Farah Rahimi. Username farah' });
	await userEvent.clear(input());
	await userEvent.type(input(), '#gener');
	await screen.findByRole('option', { name: 'general. general' });
	expect(traffic.named('spotlight')).toHaveLength(asked);
	// The tests that follow use the same room and expect it to be unencrypted.
	await encrypt(false);
});

test("keys choose among the suggestions, and are the text's own again without them", async () => {
	showComposer();
	await userEvent.type(input(), '@ar');
	await waitFor(() => expect(shown()).toEqual(['Carol Adeyemi. Username carol', 'Farah Rahimi. Username farah']));
	// Two presses end on the second option. The focus stays in the field, which names the chosen
	// option by its id for screen readers.
	await userEvent.keyboard('{ArrowDown}{ArrowDown}');
	const chosen = screen.getByRole('option', { selected: true });
	expect([chosen.getAttribute('aria-label'), input().getAttribute('aria-activedescendant')]).toEqual([
		'Farah Rahimi. Username farah',
		chosen.id
	]);
	await userEvent.keyboard('{Enter}');
	expect(input().value).toBe('@farah ');
	// With the list closed, Enter breaks the line. Escape then closes the new list and leaves the
	// text as it was.
	await userEvent.keyboard('{Enter}@ar');
	await screen.findAllByRole('option');
	await userEvent.keyboard('{Escape}');
	expect(shown()).toEqual([]);
	expect(input().value).toBe('@farah \n@ar');

	// Only a hardware keyboard has this key. With one the first suggestion is chosen by itself.
	fireEvent.keyDown(window, { key: 'Tab' });
	// Enter must break the line after a smiley, though :smirk: has been offered, and complete the
	// name when one is being typed.
	for (const [typed, written] of [
		[':-)', ':-)\n'],
		[':smir', ':smirk: ']
	] as const) {
		await userEvent.clear(input());
		await userEvent.type(input(), typed);
		await screen.findByRole('option', { name: ':smirk:' });
		await userEvent.keyboard('{Enter}');
		expect(input().value).toBe(written);
	}
});

test('a late answer does not replace a newer one', async () => {
	showComposer();
	const release = workspace.traffic.holdNextAnswer('spotlight');
	await userEvent.type(input(), '@car');
	await screen.findByRole('option', { name: 'Loading' });
	// The held answer has to belong to "car", so the test goes on only when that request has gone
	// out.
	await waitFor(() => expect(workspace.traffic.named('spotlight').at(-1)?.given).toContain('car'));
	await userEvent.type(input(), '{Backspace}{Backspace}{Backspace}jun');
	await screen.findByRole('option', { name: /^Jun/ });
	release();
	// That nothing changes can't be waited for, so the late answer gets 100 ms in which it could
	// do harm.
	await new Promise(resolve => setTimeout(resolve, 100));
	expect(shown()).toEqual(['Jun Watanabe. Username jun']);
});

test('what a command would bring is shown before it is sent', async () => {
	showComposer();
	await userEvent.type(input(), '/sticker ship');
	const sticker = await screen.findByRole('option', { name: '/sticker ship' });
	// The first pick is refused. Its text returns to the field because nothing else has been
	// written there meanwhile.
	workspace.traffic.refuseNext('commands.preview', new Refusal('error-not-allowed', 'Not now'));
	await userEvent.click(sticker);
	await press('OK');
	await waitFor(() => expect(input().value).toBe('/sticker ship'));

	// Typing the last letter again changes the text and so brings back the list that the pick had
	// closed.
	await userEvent.type(input(), '{Backspace}p');
	await userEvent.click(await screen.findByRole('option', { name: '/sticker ship' }));
	expect(input().value).toBe('');
	await waitFor(() => expect(workspace.records.messages.of(rid).at(-1)?.msg).toBe(':shipit:'));
});
