/*
 * Takes one encrypted room through two devices of the same person and proves that the password
 * carries the key from one to the other. The first device shows its generated password, confirms
 * it as saved, then writes a text and attaches a file. The second starts with empty storage and
 * can read both only after the password is entered. All requests of both pages are collected along
 * the way and searched at the end, together with the stored message, for anything readable.
 */
import type { Page } from '@playwright/test';
import { inClient, openClient, openSettings, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const RID = 'room0000000000001';
/**
 * Matches either the written text or the name of the file, so a leak of one is enough to fail.
 */
const SECRET = /The key is under the pot|spare-key/;

const people = [{ username: 'alice', password: 'alice-demo', roles: ['user'] }];
const garden = { _id: RID, name: 'garden', type: 'p' as const, members: ['alice'], encrypted: true };

const shown = (page: Page) => page.getByTestId('room-view-messages').filter({ visible: true });

/** All that leaves the page by request. */
function watch(page: Page): string[] {
	// The array is returned at once and goes on filling with later requests. Reading bodies as
	// latin1 turns each byte into one character, so binary uploads can be searched for plain text
	// as well.
	const sent: string[] = [];
	page.on('request', request => sent.push(request.url(), request.postDataBuffer()?.toString('latin1') ?? ''));
	return sent;
}

test('what is written and sent in an encrypted room is read on a further device, with the password', async ({
	client: first,
	browser
}) => {
	const workspace = await openWorkspace({ people, rooms: [garden], settings: { E2E_Enable: true } });
	const sent = watch(first);
	await signInTo(first, workspace, 'alice');
	await first.getByTestId('listheader-encryption').waitFor();
	// The generated password is kept in the client's preferences under a name that begins with the
	// workspace's url.
	const key = `${workspace.url}-VQ_E2E_RANDOM_PASSWORD_KEY`;
	const password = (await inClient(first, ({ preferences }, name) => preferences.getString(name), key)) ?? '';
	await openSettings(first);
	// The first attempt to log out shows the password instead of leaving. Only the second asks for
	// confirmation, and cancelling it keeps the session for the steps below.
	await first.getByTestId('settings-logout').click();
	await expect(first.getByText(password)).toBeVisible();
	await first.getByTestId('e2e-save-your-password-view-close').click();
	await first.getByTestId('settings-logout').click();
	await first.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
	await first.reload();

	// After the reload the reminder must still be there, because the password was seen but not yet
	// confirmed as saved.
	await first.getByTestId('listheader-encryption').click();
	await expect(first.getByText(password)).toBeVisible();
	await first.getByTestId('e2e-save-password-view-saved-password').click();
	await expect(first.getByTestId('listheader-encryption')).toBeHidden();

	await roomRow(first, 'garden').click();
	await first.getByTestId('message-composer-input').fill('The key is under the pot');
	// The file is built inside the page, where the drop needs a real DataTransfer. The event
	// bubbles so that a listener further up receives it too.
	await first.evaluate(() => {
		const dataTransfer = new DataTransfer();
		dataTransfer.items.add(new File(['brass'], 'spare-key.txt', { type: 'text/plain' }));
		const room = document.querySelector('[data-testid="room-view-messages"]');
		room?.dispatchEvent(new DragEvent('drop', { bubbles: true, cancelable: true, dataTransfer }));
	});
	// Sending waits for the attachment to be listed, or the text could go out without it.
	await expect(first.getByRole('button', { name: 'spare-key.txt' })).toBeVisible();
	await first.getByRole('button', { name: 'Send message' }).click();
	await expect(shown(first).getByText('spare-key.txt').first()).toBeVisible();

	const context = await browser.newContext();
	const second = await context.newPage();
	// Watching starts before the client is opened, so its first requests are collected too.
	const sentBySecond = watch(second);
	await openClient(second);
	await signInTo(second, workspace, 'alice');
	await roomRow(second, 'garden').click();
	await expect(second.getByText('garden is encrypted')).toBeVisible();
	await expect(second.getByTestId('message-composer-input')).toBeHidden();
	await second.getByTestId('room-view-encrypted-room').getByRole('button', { name: 'Enter E2EE password' }).click();
	const field = second.getByTestId('e2e-enter-your-password-view-password');
	// A wrong password must be refused with a notice and leave the field ready for another try.
	await field.fill('wrong');
	await field.press('Enter');
	await second.getByRole('button', { name: 'OK' }).click();
	await field.fill(password);
	await field.press('Enter');
	await expect(shown(second).getByText('The key is under the pot')).toBeVisible();
	await expect(shown(second).getByText('spare-key.txt').first()).toBeVisible();

	const [message] = workspace.records.messages.of(RID);
	expect(message).toMatchObject({ t: 'e2e', content: { ciphertext: expect.any(String) } });
	// Put together only now, after both devices have finished, so that the collected requests are
	// complete.
	const known = [JSON.stringify(message), ...sent, ...sentBySecond].join('\n');
	expect(known).not.toMatch(SECRET);
	expect(known).not.toContain(password);
	await context.close();
});
