/*
 * Follows one private room from two sides. Alice fetches its invite link and later changes its
 * topic, while bob opens the link in a browser context of his own, signs in and lands in the room.
 * His page stays open to the end, so the new topic has to reach it without a reload.
 */
import { roomRow, signIn, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const people = ['alice', 'bob'].map(username => ({
	username,
	password: `${username}-demo`,
	roles: username === 'alice' ? ['user', 'admin'] : ['user']
}));

test('a room gets another topic, and a link leads somebody new through the login into it', async ({
	client: alice,
	browser
}) => {
	// Only alice is a member, so the link is bob's one way in.
	const rooms = [{ _id: 'garden', name: 'garden', type: 'p' as const, members: ['alice'] }];
	const workspace = await openWorkspace({ people, rooms, client: process.env.CLIENT_URL });
	await signInTo(alice, workspace, 'alice');
	await roomRow(alice, 'garden').click();
	await alice.getByTestId('room-header').last().click();
	await alice.getByTestId('room-actions-members').click();
	await alice.getByTestId('room-actions-invite-user').click();
	const link = alice.getByTestId('invite-users-view-link');
	await expect(link).toHaveValue(/invite/);
	const address = await link.inputValue();

	const other = await browser.newContext();
	const bob = await other.newPage();
	await bob.goto(address);
	await bob.getByTestId('workspace-view-login').click();
	await signIn(bob, 'bob', 'bob-demo');
	const header = bob.getByTestId('room-header').filter({ visible: true });
	await expect(header).toContainText('garden');

	const back = alice.getByTestId('custom-header-back').filter({ visible: true });
	// Two steps back, from the invite link over the members to the room's actions, where the entry
	// for the info is.
	await back.click();
	await back.click();
	await alice.getByTestId('room-actions-info').click();
	await alice.getByTestId('room-info-view-edit-button').click();
	await alice.getByTestId('room-info-edit-view-topic').fill('Bulbs for spring');
	await alice.getByTestId('room-info-edit-view-submit').click();
	await expect(alice.getByText('Settings succesfully changed')).toBeVisible();
	await expect(header).toContainText('Bulbs for spring');
	await other.close();
});
