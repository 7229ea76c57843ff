/*
 * These tests type into the composer and read back its exact value, spaces and line breaks
 * included. They cover completion and undo, commands and drafts that outlive a reload, and a
 * message whose sender leaves at once. Where something has to be still under way, `holdNext` is
 * called before the press that sends it. What was really sent is read from the workspace's
 * records.
 */
import type { Page } from '@playwright/test';
import { pressTwice, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const input = (page: Page) => page.getByTestId('message-composer-input');

test('names are completed by keyboard and by touch, among a hundred thousand people', async ({ client: page }) => {
	const workspace = await openWorkspace({ crowd: 100_000 });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'general').click();
	await input(page).pressSequentially('Ask @kenji.ber');
	const people = page.getByRole('option', { name: /^Kenji Berg/ });
	await expect(people).toHaveCount(5);
	await page.keyboard.press('ArrowDown');
	const label = await page.getByRole('option', { selected: true }).getAttribute('aria-label');
	// The last word of the option's label is taken as the username: "Kenji Berg kenji.berg7" would
	// give "kenji.berg7". The test therefore needn't know which of the five people comes first.
	const username = label?.split(' ').at(-1);
	await page.keyboard.press('Tab');
	await expect(input(page)).toHaveValue(`Ask @${username} `);
	// The completion is undone as one step, back to what was typed and not to an empty field, and
	// can be redone as one.
	await page.keyboard.press('Control+z');
	await expect(input(page)).toHaveValue('Ask @kenji.ber');
	await page.keyboard.press('Control+Shift+z');
	await expect(input(page)).toHaveValue(`Ask @${username} `);
	await input(page).pressSequentially('in #gene');
	await page.getByTestId('autocomplete-item-general').tap();
	await expect(input(page)).toHaveValue(`Ask @${username} in #general `);
	// A tap on an option must not take the focus away, or the user couldn't simply go on writing.
	await expect(input(page)).toBeFocused();

	// Such a text comes from a menu or a microphone, without any key.
	await page.keyboard.insertText('and @ju');
	await page.getByRole('option', { name: /^Jun/ }).click();
	await expect(input(page)).toHaveValue(/and @jun $/);
	// Pressed twice, the button that sends is followed by the one that records.
	await pressTwice(page, page.getByTestId('message-composer-send'));
	await expect(input(page)).toHaveValue('');
	// A second press that reached the recording button could bring up a question, so none may be
	// there.
	await expect(page.getByRole('alertdialog')).toHaveCount(0);

	// What was cut out of a message that has been sent doesn't come back into the next one.
	await input(page).pressSequentially('Old');
	for (const keys of ['Control+a', 'Control+x', 'N', 'Enter']) await page.keyboard.press(keys);
	await page.getByTestId('message-composer-send').click();
	// First nothing is typed after sending, then "Young". Four undos are tried each time.
	for (const next of ['', 'Young']) {
		await input(page).pressSequentially(next);
		for (let times = 0; times < 4; times++) {
			await input(page).press('Control+z');
			// The value has to be a part of `next`: for "" only an empty field will do, for
			// "Young" also "You" or nothing. "Old" fails in both rounds.
			expect(next).toContain(await input(page).inputValue());
		}
	}
	// Yet what has been written since does.
	await input(page).pressSequentially('Newest');
	// "Newest" is cut and "x" typed. The first undo takes back the "x", the second the cut, which
	// leaves "Newest".
	for (const keys of ['Control+a', 'Control+x', 'x', 'Control+z', 'Control+z']) await page.keyboard.press(keys);
	await expect(input(page)).toHaveValue('Newest');
});

test('a command that is still on its way when the page closes stands in the composer again', async ({
	client: page,
	workspace
}) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'general').click();
	workspace.traffic.holdNext('commands.run');
	await input(page).fill('/shrug Who knows');
	await page.getByTestId('message-composer-send').click();
	await expect(input(page)).toHaveValue('');
	// The composer is already in use again when the page closes, so the command may not overwrite
	// this text. It comes back on a line below it.
	await input(page).fill('And then');
	await page.reload();
	await roomRow(page, 'general').click();
	await expect(input(page)).toHaveValue('And then\n/shrug Who knows');

	// Once, also where nothing else has been written since.
	await input(page).fill('/shrug Nobody');
	workspace.traffic.holdNext('commands.run');
	await page.getByTestId('message-composer-send').click();
	await expect(input(page)).toHaveValue('');
	await page.reload();
	await roomRow(page, 'general').click();
	// The exact value shows that the command stands there once and that nothing of the earlier
	// draft has returned.
	await expect(input(page)).toHaveValue('/shrug Nobody');
});

test('a room and its thread keep a draft each, with its quotes, over a reload', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'general').click();
	await page.getByText('Good morning, everybody!').click({ button: 'right' });
	await page.getByText('Quote', { exact: true }).click();
	await input(page).fill('for the room');
	await page.getByRole('button', { name: 'View thread' }).click();
	// A test id given as a string has to match in full, so `input` finds the room's composer only,
	// even while the thread's is there.
	const reply = page.getByTestId('message-composer-input-thread');
	await reply.fill('for the thread');
	await page.reload();

	await roomRow(page, 'general').click();
	await expect(input(page)).toHaveValue('for the room');
	// The pattern leaves out ids that go on with "remove", so that it finds the quote and not the
	// control belonging to it.
	await expect(page.getByTestId(/^composer-quote-(?!remove)/)).toContainText('Good morning, everybody!');
	await page.getByRole('button', { name: 'View thread' }).click();
	await expect(reply).toHaveValue('for the thread');
});

test('what is sent goes whole, though its sender leaves the room in the same moment', async ({ client: page }) => {
	const workspace = await openWorkspace({
		rooms: ['garden', 'kitchen'].map(name => ({ _id: name, name, members: ['bob', 'alice'] }))
	});
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	await input(page).fill('Look');
	// The wait for the file chooser has to begin before the clicks that open it.
	const choosing = page.waitForEvent('filechooser');
	await page.getByTestId('message-composer-actions').click();
	await page.getByText('Choose file').click();
	await (await choosing).setFiles({ name: 'seed.txt', mimeType: 'text/plain', buffer: Buffer.from('seed') });
	await expect(page.getByRole('button', { name: /^seed.txt/ })).toBeVisible();

	// Both clicks happen in one run of script in the page. Two separate clicks from the test would
	// give the app time in between to finish sending.
	await page.evaluate(() => {
		// The last visible Back button is pressed. Where none is visible, the row of the other
		// room is pressed instead, which leaves the room just as well.
		const seen = [...document.querySelectorAll<HTMLElement>('[aria-label="Back"]')].filter(one =>
			one.checkVisibility()
		);
		const other = document.querySelector<HTMLElement>('[data-testid="rooms-list-view-item-kitchen"]');
		// The one of this moment: another one takes its place when the text field gets the focus back.
		document.querySelector<HTMLElement>('[data-testid="message-composer-send"]')?.click();
		(seen.at(-1) ?? other)?.click();
	});
	// Text and file are read from the same last message, so a text that went without its file
	// fails too.
	const last = () => workspace.records.messages.of('garden').at(-1);
	await expect.poll(() => [last()?.msg, last()?.file?.name]).toEqual(['Look', 'seed.txt']);
});
