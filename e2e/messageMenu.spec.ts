/*
 * Opens the menu of a message in a small seeded room and follows each entry to its effect, on the
 * page and in the workspace's records. Every test opens its own workspace, since messages are
 * changed and deleted, and enters the room as alice. Most go on through one helper that opens the
 * menu by the text of a message and presses one entry. Where the effect reaches the records later
 * than the screen, they are polled.
 */
import type { Page } from '@playwright/test';
import { change, remove } from '../workspace/records/posting';
import { Refusal } from '../workspace/server/refusal';
import type { Workspace } from '../workspace/startWorkspace';
import { roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const RID = 'room0000000000001';

/**
 * The fixed ids are what the tests look up in the records and in the test ids of quotes. The
 * messages run from oldest to newest, so 'dutch' is the last one until somebody writes. Alice
 * reads this room translated into English.
 */
const open = () =>
	openWorkspace({
		rooms: [
			{
				_id: RID,
				name: 'garden',
				members: ['alice', 'bob'],
				messages: [
					{ _id: 'question', from: 'bob', text: 'Who waters the plants?', minutesAgo: 9 },
					{ _id: 'mine', from: 'alice', text: 'I do', minutesAgo: 8 },
					{ _id: 'dutch', from: 'bob', text: 'Bedankt!', minutesAgo: 7 }
				],
				translatedFor: { alice: 'en' }
			}
		]
	});

async function enter(page: Page, workspace: Workspace): Promise<void> {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
}

/**
 * Only the visible list counts, so a list that is in the document but not shown can't make the
 * locator ambiguous.
 */
const list = (page: Page) => page.getByTestId('room-view-messages').filter({ visible: true });
const composer = (page: Page) => page.getByTestId('message-composer-input');
const stored = ({ records }: Workspace, id: string) => records.messages.find(id);

/** By the ends of the entry's test id. */
async function choose(page: Page, text: string, entry: string): Promise<void> {
	// Exact, so that 'I do' doesn't also match 'I do it'. Where the same text stands twice,
	// first() takes the upper one, as a click on two matches would throw.
	await list(page).getByText(text, { exact: true }).first().click({ button: 'right' });
	await page.getByTestId(`message-actions-${entry}`).click();
	// Waits until the entry is gone, so that the next call doesn't find the entry of the menu
	// before.
	await expect(page.getByTestId(`message-actions-${entry}`)).toBeHidden();
}

test('quotes wait in the composer, also for a reload, and go with the answer', async ({ client: page }) => {
	const workspace = await open();
	await enter(page, workspace);
	await choose(page, 'Bedankt!', 'quote');
	// The press makes the composer smaller, and another message comes under the pointer.
	await choose(page, 'I do', 'quote');
	// Of the three quotes chosen in this test, 'dutch' and 'question' remain for the reload.
	await page.getByTestId('composer-quote-remove-mine').click();
	await choose(page, 'Who waters the plants?', 'quote');
	// At once, while the menu is still closing.
	await page.keyboard.type('Both of us');
	await expect(page.getByTestId('composer-quote-dutch')).toBeInViewport();
	await page.reload();

	await roomRow(page, 'garden').click();
	await expect(composer(page)).toHaveValue('Both of us');
	await page.getByTestId('composer-quote-remove-dutch').click();
	await page.getByRole('button', { name: 'Send message' }).click();
	await expect(page.getByTestId('composer-quote-question')).toBeHidden();
	// Until the answer is stored, the last message is still an old one, hence the poll. An array
	// in toMatchObject must also agree in length, so exactly one quote went along, and not the
	// removed ones.
	await expect
		.poll(() => workspace.records.messages.of(RID).at(-1)?.attachments)
		.toMatchObject([{ text: 'Who waters the plants?' }]);
});

test('a message is changed, marked and deleted, and a refusal is told', async ({ client: page }) => {
	const workspace = await open();
	await enter(page, workspace);
	await choose(page, 'I do', 'edit');
	// Adds to the text that editing has put into the composer: 'I do' becomes 'I do it' only if
	// the focus is there and the caret stands at the end.
	await page.keyboard.type(' it');
	await expect(composer(page)).toHaveValue('I do it');
	await page.getByRole('button', { name: 'Send message' }).click();
	await expect(list(page).getByText('I do it')).toBeVisible();

	workspace.traffic.refuseNext('chat.starMessage', new Refusal('error-internal', 'Not today'));
	await choose(page, 'I do it', 'star');
	await expect(page.getByText('Not today')).toBeVisible();
	await page.getByRole('button', { name: 'OK' }).click();
	// The refusal was good for one call, so the same entry now succeeds and the message has one
	// star.
	await choose(page, 'I do it', 'star');
	await expect.poll(() => workspace.records.messages.stars.get('mine')?.size).toBe(1);
	await choose(page, 'I do it', 'pin');
	await expect.poll(() => stored(workspace, 'mine')?.pinned).toBe(true);

	await choose(page, 'I do it', 'delete');
	await page.getByRole('button', { name: 'Delete' }).click();
	await expect.poll(() => stored(workspace, 'mine')).toBeUndefined();
});

test('a menu does what it says, whatever others do meanwhile, and closes with its message', async ({
	client: page
}) => {
	const workspace = await open();
	await enter(page, workspace);
	const { records, traffic } = workspace;
	const [message, room] = [stored(workspace, 'question'), records.rooms.find(RID)];
	// Narrows both types for the calls below, and stops early if the seed has changed.
	if (!message || !room) throw new Error('It has just been written');
	const text = list(page).getByText(message.msg);
	await text.click({ button: 'right' });
	change(records, message, { pinned: true });
	// The client has to know of the pin before the entry is pressed, otherwise the press would
	// prove nothing.
	await expect(list(page).getByTestId(`${message.msg}-pinned`)).toBeVisible();
	// The open menu still offers 'pin' although the message is pinned by now. The press must send
	// what the entry said, chat.pinMessage, and not turn into its opposite.
	await page.getByTestId('message-actions-pin').click();
	await expect.poll(() => traffic.named('chat.pinMessage')).toHaveLength(1);
	expect(message.pinned).toBe(true);

	await text.click({ button: 'right' });
	// Opened afresh, the menu follows the current state.
	await expect(page.getByTestId('message-actions-unpin')).toBeVisible();
	// Removed while its menu is open, which has to close the menu too.
	remove(records, room, message);
	await expect(page.getByTestId('action-sheet')).toBeHidden();
});

test('a message is read in the language of the reader, or as it was written', async ({ client: page }) => {
	const workspace = await open();
	await enter(page, workspace);
	await choose(page, 'Bedankt!', 'toggle-translation');
	// Finding 'Thanks!' shows that the first press translated the message. The second goes back to
	// the original without another request, which is why one call is counted at the end.
	await choose(page, 'Thanks!', 'toggle-translation');
	await expect(list(page).getByText('Bedankt!')).toBeVisible();
	expect(workspace.traffic.named('autotranslate.translateMessage')).toHaveLength(1);
});

test('a room marked as unread stays so, and an author is answered alone', async ({ client: page }) => {
	const workspace = await open();
	await enter(page, workspace);
	await choose(page, 'Who waters the plants?', 'mark-unread');
	await expect(composer(page)).toBeHidden();
	// Leaves time for a late report that the room was read. It would clear the alert, and the
	// check below would come too early to notice.
	await page.waitForTimeout(500);
	const person = workspace.records.people.named('alice');
	expect(person && workspace.records.rooms.subscription(person, RID)?.alert).toBe(true);

	await roomRow(page, 'garden').click();
	await choose(page, 'Who waters the plants?', 'reply-in-dm');
	await expect(page.getByTestId('composer-quote-question')).toBeVisible();
	// The placeholder tells that this is the conversation with bob and no longer the garden, with
	// the quote taken along.
	await expect(composer(page)).toHaveAttribute('placeholder', 'Message @bob');
});

test('the keyboard alone opens the menu, and comes back to the message', async ({ client: page }) => {
	await enter(page, await open());
	// Matches the accessible name of the whole row, which begins with the author and has the text
	// before a full stop.
	const row = page.getByRole('button', { name: /^alice .* I do\./ });
	await row.focus();
	await page.keyboard.press('Enter');
	await expect(page.getByTestId('message-actions-edit')).toBeVisible();
	await page.keyboard.press('Escape');
	// The focus must be back on the row, since the next key is sent to whatever has it.
	await expect(row).toBeFocused();
	await page.keyboard.press('ContextMenu');
	await expect(page.getByTestId('message-actions-edit')).toBeVisible();
});
