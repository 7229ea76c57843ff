import type { Page } from '@playwright/test';
import { named } from '../workspace/records/seeding';
import { inClient, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const RID = 'room0000000000001';
const SECRET = /The key is under the pot|spare-key/;

const people = ['alice', 'bob'].map(username => ({ username, password: `${username}-demo`, roles: ['user'] }));
const garden = { _id: RID, name: 'garden', type: 'p' as const, members: ['alice', 'bob'] };

const shown = (page: Page) => page.getByTestId('room-view-messages').filter({ visible: true });
const send = async (page: Page, text: string) => {
	await page.getByTestId('message-composer-input').fill(text);
	await page.getByRole('button', { name: 'Send message' }).click();
};

test('a room is encrypted, its members talk, and a further device reads all of it with the password', async ({
	client: alice,
	browser
}) => {
	const workspace = await openWorkspace({ people, rooms: [garden], settings: { E2E_Enable: true } });
	const sent: string[] = [];
	const open = async (user: string) => {
		const context = await browser.newContext();
		await context.addInitScript(() => Object.assign(globalThis, { RUNNING_E2E_TESTS: 'true' }));
		const page = await context.newPage();
		page.on('request', request => sent.push(request.url(), request.postDataBuffer()?.toString('latin1') ?? ''));
		await page.goto(alice.url());
		await signInTo(page, workspace, user);
		return page;
	};
	const [bob] = await Promise.all([open('bob'), signInTo(alice, workspace, 'alice')]);

	await alice.getByTestId('listheader-encryption').click();
	const key = `${workspace.url}-VQ_E2E_RANDOM_PASSWORD_KEY`;
	const password = (await inClient(alice, ({ preferences }, name) => preferences.getString(name), key)) ?? '';
	await expect(alice.getByText(password)).toBeVisible();
	await alice.getByTestId('e2e-save-password-view-saved-password').click();
	await expect(alice.getByTestId('listheader-encryption')).toBeHidden();

	await roomRow(alice, 'garden').click();
	await alice.getByTestId('room-header').click();
	await alice.getByText('End-to-end encryption').click();
	await alice.getByTestId('e2ee-toggle-room-switch').click();
	await alice.getByRole('button', { name: 'Enable', exact: true }).click();
	await expect.poll(() => workspace.records.rooms.find(RID)?.encrypted).toBe(true);

	// Until a member has handed over the key, the room only says that it waits for it.
	const { records } = workspace;
	const bobsRoom = () => records.rooms.subscription(named(records, 'bob'), RID);
	await expect.poll(() => bobsRoom()?.E2EKey).toBeTruthy();
	await roomRow(bob, 'garden').click();
	await expect(shown(bob).getByText('enabled E2E encryption for this room')).toBeVisible();
	await bob.evaluate(() => {
		const dataTransfer = new DataTransfer();
		dataTransfer.items.add(new File(['brass'], 'spare-key.txt', { type: 'text/plain' }));
		const room = document.querySelector('[data-testid="room-view-messages"]');
		room?.dispatchEvent(new DragEvent('drop', { bubbles: true, cancelable: true, dataTransfer }));
	});
	await expect(bob.getByRole('button', { name: 'spare-key.txt' })).toBeVisible();
	await send(bob, 'The key is under the pot');
	await expect(shown(bob).getByText('spare-key.txt').first()).toBeVisible();

	const second = await open('alice');
	await roomRow(second, 'garden').click();
	await expect(second.getByText('garden is encrypted')).toBeVisible();
	await expect(second.getByTestId('message-composer-input')).toBeHidden();
	await second.getByTestId('room-view-encrypted-room').getByRole('button', { name: 'Enter E2EE password' }).click();
	const field = second.getByTestId('e2e-enter-your-password-view-password');
	await field.fill('wrong');
	await field.press('Enter');
	await second.getByRole('button', { name: 'OK' }).click();
	await field.fill(password);
	await field.press('Enter');
	await expect(shown(second).getByText('The key is under the pot')).toBeVisible();
	await expect(shown(second).getByText('spare-key.txt').first()).toBeVisible();

	const messages = workspace.records.messages.of(RID).filter(({ t }) => t === 'e2e');
	expect(messages).toHaveLength(1);
	expect(JSON.stringify(messages)).not.toMatch(SECRET);
	expect(sent.join('\n')).not.toMatch(SECRET);
	expect(sent.join('\n')).not.toContain(password);
	await Promise.all([bob.context().close(), second.context().close()]);
});
