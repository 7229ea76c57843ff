/*
 * Goes through what people can do from a room's actions and from a person's page, and compares the
 * outcome with the workspace's records or the calls it received. The first two tests start at
 * openActions, which seeds the rooms, signs one person in and stops at the list of actions; the
 * third starts from a message. Who may do what depends on ownership, which the tests set through
 * the order of members or by changing a role while the page is open. Records are read once, so the
 * page must first show that the step is done.
 */
import type { Page } from '@playwright/test';
import type { Workspace, WorkspaceOptions } from '../workspace/startWorkspace';
import { roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const people = ['alice', 'bob'].map(username => ({ username, password: `${username}-demo` }));

/**
 * Options are spread after the two people, so a test can bring its own.
 */
async function openActions(page: Page, options: WorkspaceOptions, user: string, room: string): Promise<Workspace> {
	const workspace = await openWorkspace({ people, ...options });
	await signInTo(page, workspace, user);
	await roomRow(page, room).click();
	await page.getByTestId('room-header').last().click();
	await expect(page.getByTestId('room-actions-view')).toBeVisible();
	return workspace;
}

const dialog = (page: Page) => page.getByRole('alertdialog');
const answer = (page: Page, name: RegExp) => dialog(page).getByRole('button', { name }).click();
/**
 * Several lists may be stacked while choosing, and the button of the topmost is the last in the
 * page.
 */
const next = (page: Page) => page.getByTestId('select-list-view-submit').last().click();

test('a new owner sees at once what they may do, and moves the room into a team', async ({ client }) => {
	// The order of members matters: bob stands second in the garden, where he can't move the room
	// yet, and first in the crew, which he can move it into.
	const rooms = [
		{ _id: 'garden', name: 'garden', members: ['alice', 'bob'] },
		{ _id: 'crew', name: 'crew', teamMain: true, teamId: 'crewTeam', members: ['bob', 'alice'] }
	];
	const { records } = await openActions(client, { rooms }, 'bob', 'garden');
	const move = client.getByTestId('room-actions-move-to-team');
	// Shows that the actions are drawn. Before that, the missing entry below would prove nothing.
	await expect(client.getByTestId('room-actions-leave-channel')).toBeVisible();
	await expect(move).toBeHidden();
	const bob = records.people.named('bob');
	const membership = bob && records.rooms.subscription(bob, 'garden');
	// Changed in the records while the page is open: the entry has to appear without a reload. If
	// the membership were missing, nothing would change and the click below would time out.
	if (membership) records.rooms.updateSubscription(membership, { roles: ['owner'] });

	await move.click();
	await next(client);
	// Without a team there is nowhere to go.
	await next(client);
	// Capitals and just a part of the name, which must still find "crew".
	await client.getByTestId('select-list-view-search').fill('CRE');
	await client.getByTestId('select-list-view-item-crew').click();
	await next(client);
	await answer(client, /move/i);
	// Counts to zero because more than one list was opened; each of them has to be gone, not just
	// the last.
	await expect(client.getByTestId('select-list-view')).toHaveCount(0);
	await expect(client.getByTestId('room-view-messages')).toBeVisible();
	expect(records.rooms.find('garden')?.teamId).toBe('crewTeam');
});

test('who leaves a team chooses which of its rooms go with it, but keeps those that have no other owner', async ({
	client
}) => {
	const teamId = 'crewTeam';
	// bob is named first in "ropes", where he turns out to be the last owner, and second in
	// "sails", which he is free to leave.
	const rooms = [
		{ _id: 'crew', name: 'crew', teamMain: true, teamId, members: ['alice', 'bob'] },
		{ _id: 'sails', name: 'sails', teamId, members: ['alice', 'bob'] },
		{ _id: 'ropes', name: 'ropes', teamId, members: ['bob', 'alice'] }
	];
	const { records } = await openActions(client, { rooms }, 'bob', 'crew');
	await client.getByTestId('room-actions-leave-channel').click();
	// This press brings up a notice, and the room stays out of the choice.
	await client.getByTestId('select-list-view-item-ropes').click();
	await expect(dialog(client)).toContainText('last owner');
	await answer(client, /OK/);
	await client.getByTestId('select-list-view-item-sails').click();
	await expect(client.getByTestId('sails-checked')).toBeVisible();
	await next(client);
	await expect(client.getByText('Left the team successfully')).toBeVisible();
	await expect(roomRow(client, 'crew')).toBeHidden();
	const bob = records.people.named('bob');
	// Exactly one room is left: "crew" went with the team, "sails" because it was chosen, and
	// "ropes" stayed.
	expect(bob && records.rooms.subscriptionsOf(bob).map(({ rid }) => rid)).toEqual(['ropes']);
});

test('from a message to its author: ignored, reported and written to', async ({ client }) => {
	const workspace = await openWorkspace({
		people,
		rooms: [{ _id: 'garden', name: 'garden', members: ['alice', 'bob'], messages: [{ from: 'bob', text: 'Boo!' }] }]
	});
	await signInTo(client, workspace, 'alice');
	await roomRow(client, 'garden').click();
	// Exact, so that it finds the author's name and not a longer text with "bob" in it.
	const author = client.getByTestId('room-view-messages').getByText('bob', { exact: true });
	await author.click();
	const info = client.getByTestId('room-info-view');
	const handle = info.getByTestId('room-info-view-username');
	await expect(handle).toHaveText('@bob');
	// Held for 700 milliseconds, which makes it a long press; that is what copies the name.
	await handle.click({ delay: 700 });
	await expect(client.getByText('Copied to clipboard!')).toBeVisible();
	// Names are otherwise matched by parts and without regard to case, so "Ignore" would also find
	// "Unignore".
	const ignore = info.getByRole('button', { name: 'Ignore', exact: true });
	await ignore.click();
	await info.getByRole('button', { name: 'Unignore' }).click();
	await expect(ignore).toBeVisible();

	await info.getByRole('button', { name: 'Report' }).click();
	// Sent empty at first, which must be stopped with a message.
	await client.getByTestId('report-user-view-submit').click();
	await expect(client.getByText('Reason required')).toBeVisible();
	await client.getByTestId('report-user-view-input').fill(' Shouts ');
	await client.getByTestId('report-user-view-submit').click();
	await expect(client.getByText('Report sent successfully')).toBeVisible();
	// The first call already holds the reason, so the empty attempt never reached the workspace.
	// The blanks around the word are gone as well.
	expect(workspace.traffic.named('moderation.reportUser')[0]?.given).toMatchObject({ description: 'Shouts' });

	await author.click();
	await info.getByRole('button', { name: 'Message' }).click();
	// The title leads from the direct room to its actions, where blocking is offered.
	await client.getByTestId('room-view-title-bob').click();
	await expect(client.getByTestId('room-actions-block-user')).toBeVisible();
});
