/*
 * Each test signs alice in, opens a room and then works only through what its messages show. The
 * first runs on the shared workspace and follows a folded quote, a reply button, a link card and a
 * quote within a quote. The second opens its own workspace, lets bob post one message with extreme
 * attachments, presses them, and then checks that the room still takes a new message.
 */
import { roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

test('quotes, links and cards show what they bring, and lead on', async ({ client: page, workspace, context }) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'writing-guide').click();
	const list = page.getByTestId('room-view-messages');

	// By keyboard, as everything in a row.
	const folded = page.getByTestId('collapsibleQuoteTouchable-All values of run 214');
	// Focus and Enter take the place of a click, so this passes only if the quote can be focused
	// and answers to keys.
	await folded.focus();
	await page.keyboard.press('Enter');
	await expect(folded).toContainText('0.42 A');

	await list.getByRole('button', { name: 'Yes, please' }).click();
	await expect(list.getByText('Yes, run it again.')).toBeInViewport();

	// The wait starts before the click, because an event that fires earlier would be missed. It is
	// awaited only after the click.
	const opened = context.waitForEvent('page');
	const card = list.getByRole('link', { name: 'Riding at night: what a good lamp has to do' });
	await expect(card.locator('img')).toBeVisible();
	await card.click();
	expect((await opened).url()).toBe(`${workspace.url}/pages/night-riding`);

	const quote = page.getByTestId(/^reply-alice-.*A quote keeps the words/);
	await expect(quote).toContainText('A quote keeps the words and the picture together.');
	await expect(quote.getByTestId(/^reply-jun-/)).toContainText('Three drafts');
});

test('a card from somebody who means harm runs nothing and leaves the room usable', async ({ client: page }) => {
	const rooms = [{ _id: 'garden', name: 'garden', members: ['alice', 'bob'] }];
	const workspace = await openWorkspace({ rooms });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();

	const script = 'javascript:globalThis.isHarmed = true';
	let nested = { text: 'Innermost' };
	// Each pass wraps the last result once more, so "Innermost" ends up 300 levels deep.
	for (let depth = 0; depth < 300; depth++) nested = { text: '', attachments: [nested] } as typeof nested;
	workspace.say('bob', 'garden', 'Cards', {
		attachments: [
			nested,
			{ title: 'Card', title_link: script, thumb_url: script, color: 'red;position:fixed' },
			{ title: 'x'.repeat(100_000), text: 'y'.repeat(100_000), author_name: 'z'.repeat(100_000) },
			{ title: 'Fields', fields: Array.from({ length: 5000 }, () => ({ title: 'A', value: 'B' })) },
			{ text: 'Buttons', actions: [{ type: 'button', text: 'Press me', url: script }] }
		]
	});
	await page.getByRole('button', { name: 'Press me' }).click();
	await page.getByTestId('reply--').getByText('Card').first().click();
	await page.getByTestId('nav-jump-to-bottom').click();
	workspace.say('bob', 'garden', 'Still here');
	await expect(page.getByTestId('room-view-messages').getByText('Still here')).toBeInViewport();
	// The script would create this global. `in` asks whether it exists at all, whatever its value,
	// and comes last so that both presses have had their effect.
	expect(await page.evaluate(() => 'isHarmed' in globalThis)).toBe(false);
});
