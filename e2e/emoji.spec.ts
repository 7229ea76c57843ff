/*
 * Checks emoji in two places, as reactions to a message and as text in the composer, with pointer
 * and keyboard. Every test opens its own workspace from the same room, whose one message already
 * carries a reaction by bob, and signs in as alice. Reactions go through a picker that closes
 * after a choice, while the keyboard under the composer stays open for more.
 */
import { roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const rooms = [
	{
		_id: 'garden',
		name: 'garden',
		members: ['alice', 'bob'],
		messages: [{ _id: 'seeds', from: 'bob', text: 'The seeds are here', reactions: { ':tada:': ['bob'] } }]
	}
];

test('people react with any emoji, and see who else did', async ({ client: page }) => {
	const workspace = await openWorkspace({ rooms });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	const tada = page.getByTestId('message-reaction-:tada:');
	await tada.click();
	// Bob's reaction from the room's data counts 1, and alice's click on it makes 2.
	await expect(tada).toHaveAccessibleName(':tada:, 2');

	await page.getByTestId('message-add-reaction').click();
	const picker = page.getByTestId('reaction-picker');
	// Escape in the search field has to close the picker without leaving a reaction.
	await picker.getByTestId('emoji-searchbar-input').press('Escape');
	await expect(picker).toBeHidden();
	await page.getByTestId('message-add-reaction').click();
	await picker.getByTestId('emoji-searchbar-input').fill('thumbs up');
	await picker.getByTestId('emoji-thumbsup').click();
	await expect(picker).toBeHidden();
	await expect(page.getByTestId('message-reaction-:thumbsup:')).toHaveAccessibleName(':thumbsup:, 1');
	// Reactions are stored with colons around the name, although the picker's test ids go without
	// them.
	expect(workspace.records.messages.find('seeds')?.reactions).toHaveProperty(':thumbsup:');

	// Holding for 700 ms opens the list of who reacted. A short click would take alice's own
	// reaction back.
	await tada.click({ delay: 700 });
	await expect(page.getByTestId('reactionsListAllTab')).toContainText('bob and you');
	// The first tab holds all reactions, so index 1 is the first single emoji. Its people stand in
	// the order in which they reacted, bob before alice.
	await page.getByTestId('reactionsList').getByRole('tab').nth(1).click();
	await expect(page.getByTestId('usersList-:tada:').getByTestId('userItem')).toHaveText(['bob', 'alice']);
	await page.keyboard.press('Escape');

	// Without a pointer nobody presses long.
	await tada.focus();
	await page.keyboard.press('ContextMenu');
	await expect(page.getByTestId('reactionsListAllTab')).toBeVisible();
});

test('the emoji keyboard writes where the cursor is, by pointer and by keys', async ({ client: page }) => {
	const workspace = await openWorkspace({ rooms });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	const input = page.getByTestId('message-composer-input');
	await input.fill('Look ');
	await page.getByTestId('message-composer-open-emoji').click();
	await page.getByTestId('emoji-picker-tab-leaf').click();
	await page.getByTestId('emoji-monkey_face').click();
	await expect(input).toBeFocused();
	// The pattern has no end, as something may follow the emoji. The u flag makes it match whole
	// characters instead of halves of a surrogate pair.
	await expect(input).toHaveValue(/^Look 🐵/u);

	await page.getByTestId('emoji-monkey_face').focus();
	// The arrow moves the focus from one emoji to its neighbour, and Enter must add that one
	// behind the first rather than replace it.
	await page.keyboard.press('ArrowRight');
	await page.keyboard.press('Enter');
	await expect(input).toHaveValue(/^Look 🐵.*🐒/u);

	await page.getByTestId('emoji-picker-backspace').click();
	await page.getByTestId('emoji-picker-search').click();
	await page.getByTestId('emoji-searchbar-input').fill('no such thing');
	await expect(page.getByTestId('no-results-found')).toBeVisible();
	await page.getByTestId('emoji-searchbar-input').press('Escape');
	// What was picked leads the picker that opens next.
	await expect(page.getByRole('button', { name: /^mon/ }).first()).toBeVisible();
});

test('the usual emoji stay beside one that was picked, and their keyboard makes way for a voice message', async ({
	client: page
}) => {
	const workspace = await openWorkspace({ rooms });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	const input = page.getByTestId('message-composer-input');
	await input.click();
	await page.getByTestId('message-composer-open-emoji').click();
	await page.getByTestId('emoji-picker-tab-leaf').click();
	await page.getByTestId('emoji-monkey_face').click();
	await page.getByTestId('message-composer-close-emoji').click();
	// Emptying the input brings the composer back to the state in which it offers a voice message.
	await input.fill('');
	await page.getByTestId('message-composer-open-emoji').click();
	// Other tabs may hold the same emoji out of sight, so only visible ones count. The picked
	// monkey must stand beside the usual thumbsup and not push it out.
	await expect(page.getByTestId('emoji-monkey_face').filter({ visible: true })).toBeVisible();
	await expect(page.getByTestId('emoji-thumbsup').filter({ visible: true })).toBeVisible();
	await page.getByTestId('message-composer-send-audio').click();
	await expect(page.getByTestId('message-composer-delete-audio')).toBeVisible();
	// This passes whether the keyboard was removed or just concealed.
	await expect(page.getByTestId('emoji-picker-tab-leaf').filter({ visible: true })).toBeHidden();
	await page.getByTestId('message-composer-delete-audio').click();
	await expect(input).toBeVisible();
});
