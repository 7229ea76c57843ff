/*
 * Works through the member list of a room and the channel list of a team by pressing what a user
 * would press, and compares the screen with the workspace's records. Each test signs in as alice
 * and reaches its view through the room's title. The records can be read and altered directly from
 * the test, so people leave and rooms vanish behind the client's back. Refusals are queued on the
 * workspace's traffic, each before the step whose call it is to meet.
 */
import type { Page } from '@playwright/test';
import { manyPeople } from '../workspace/records/large';
import { Refusal } from '../workspace/server/refusal';
import { roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const member = (page: Page, username: string) => page.getByTestId(`room-members-view-item-${username}`);

/**
 * Needs the rooms list on screen, since it starts from the room's row there, and ends on the
 * room's actions. Both the member list and the team's channels are entered from that place.
 */
async function openActions(page: Page, room: string): Promise<void> {
	await roomRow(page, room).click();
	await page.getByTestId(`room-view-title-${room}`).click();
}

async function openMembers(page: Page, room: string): Promise<void> {
	await openActions(page, room);
	await page.getByTestId('room-actions-members').click();
}

test('looking after the members of a room', async ({ client, workspace }) => {
	await signInTo(client, workspace, 'alice');
	await openMembers(client, 'design');
	const bob = workspace.records.people.all().find(({ username }) => username === 'bob');
	// A function, so that each use reads the roles as they are then. If bob or his subscription is
	// missing it gives undefined, and toContain fails on that.
	const rolesOfBob = () => bob && workspace.records.rooms.subscription(bob, 'design00000000000')?.roles;

	await member(client, 'bob').click();
	await client.getByTestId('action-sheet-set-moderator').click();
	await expect(client.getByText('User bob is now a moderator of design')).toBeVisible();
	// One read without polling is enough, because the notice on screen has already been awaited.
	expect(rolesOfBob()).toContain('moderator');
	await member(client, 'bob').click();
	// The menu is opened a second time to see the role ticked. The entry keeps its plain test id
	// as well, and the same press now asks to take the role away.
	await expect(client.getByTestId('action-sheet-set-moderator-checked')).toBeVisible();
	workspace.traffic.refuseNext('channels.removeModerator', new Refusal('error-not-allowed', 'Not allowed'));
	await client.getByTestId('action-sheet-set-moderator').click();
	// This press is also the check that the refusal is told: without a dialog there is no OK
	// button, and the click runs out of time.
	await client.getByRole('button', { name: 'OK' }).click();

	await member(client, 'carol').click();
	await client.getByTestId('action-sheet-remove-from-room').click();
	await client.getByRole('button', { name: 'Yes, remove user!' }).click();
	await expect(member(client, 'carol')).toBeHidden();

	await client.getByTestId('room-actions-add-user').click();
	await client.getByTestId('select-users-view-item-carol').click();
	await client.getByTestId('selected-users-view-submit').click();
	// Seen here before the search is filled in, so that her being hidden afterwards can only come
	// from the filter.
	await expect(member(client, 'carol')).toBeVisible();
	await client.getByTestId('room-members-view-search').fill('jun');
	await expect(member(client, 'carol')).toBeHidden();
	await expect(member(client, 'jun')).toBeVisible();
});

test('a long list of members has neither gaps nor doubles', async ({ client }) => {
	const people = [{ username: 'alice', name: 'Alice', password: 'alice-demo' }, ...manyPeople(119)];
	const members = people.map(({ username = '' }) => username);
	const workspace = await openWorkspace({ people, rooms: [{ _id: 'crowd', name: 'crowd', members }] });
	await signInTo(client, workspace, 'alice');
	await openMembers(client, 'crowd');
	// The order the list is expected to have. toSorted leaves members as it was, and the second
	// name is set apart because that person is about to leave.
	const [first, second = '', ...others] = members.toSorted((one, other) => one.localeCompare(other));
	await expect(member(client, first ?? '')).toBeVisible();

	// Somebody leaves before the next page, which first doesn't come.
	const leaver = workspace.records.people.all().find(({ username }) => username === second);
	const room = workspace.records.rooms.find('crowd');
	// Everybody behind the leaver moves up one place. Whoever was number 51 is now number 50, so a
	// next page asked for by a count that still includes the leaver would skip somebody.
	if (leaver && room) workspace.records.rooms.leave(room, leaver);
	await expect(member(client, second)).toBeHidden();
	// Queued only after the first rows are visible; any earlier, it could hit the first page
	// instead of the next one.
	workspace.traffic.refuseNext('channels.members', new Refusal('error-internal', 'Not now'));
	const seen = new Set<string>();
	const look = async () => {
		const rows = client.locator('[data-testid^="room-members-view-item-"]');
		// The prefix 'room-members-view-item-' is 23 characters long, so
		// 'room-members-view-item-bob' gives 'bob'.
		const names = await rows.evaluateAll(all => all.map(row => row.getAttribute('data-testid')?.slice(23) ?? ''));
		// A set drops doubles, so the two sizes differ as soon as one name stands in two rows at
		// the same time.
		expect(new Set(names).size).toBe(names.length);
		for (const name of names) seen.add(name);
	};
	await member(client, first ?? '').hover();
	await client.mouse.wheel(0, 2000);
	await client.getByRole('button', { name: 'Try again' }).click();
	// Each round scrolls on and collects the names, until the last person is in view. The short
	// timeout lets a round fail quickly and the next one scroll further. Steps must stay small
	// enough for every row to turn up in some round.
	await expect(async () => {
		await client.mouse.wheel(0, 600);
		await look();
		await expect(member(client, others.at(-1) ?? '')).toBeInViewport({ timeout: 100 });
	}).toPass();
	// A set keeps the order of first insertion, so this compares order as well as completeness:
	// all but the leaver, sorted.
	expect([...seen]).toEqual([first, ...others]);
});

test('the rooms of a team', async ({ client, workspace }) => {
	await signInTo(client, workspace, 'alice');
	await openActions(client, 'workshop');
	await client.getByTestId('room-actions-teams').click();
	const rooms = client.getByTestId('team-channels-view');
	await roomRow(rooms, 'test-bench').click({ button: 'right' });
	await client.getByTestId('action-sheet-auto-join').click();
	await expect(rooms.getByText('Auto-join')).toBeVisible();

	await client.getByTestId('team-channels-view-create').click();
	await client.getByTestId('add-channel-team-view-add-existing').click();
	await client.getByTestId('add-existing-channel-view-item-design').click();
	const guide = client.getByTestId('add-existing-channel-view-item-writing-guide');
	await guide.click();
	const { rooms: all } = workspace.records;
	const deleted = all.named('writing-guide');
	// What is gone doesn't hold the others back.
	if (deleted) all.remove(deleted);
	// The client must have heard of the deletion before the submit, with the deleted room already
	// ticked.
	await expect(guide).toBeHidden();
	await client.getByTestId('add-existing-channel-view-submit').click();
	await expect(client.getByTestId('add-existing-channel-view')).toBeHidden();
	await client.getByTestId('room-view-title-workshop').click();
	await client.getByTestId('room-actions-teams').click();
	await client.getByTestId('team-channels-view-search').click();
	await client.getByTestId('team-channels-view-search-header').fill('desi');
	await expect(roomRow(rooms, 'test-bench')).toBeHidden();
	// Finding the row here also proves that design was added to the team, although the other
	// ticked room was gone.
	await roomRow(rooms, 'design').click({ button: 'right' });
	await client.getByTestId('action-sheet-remove-from-team').click();
	await client.getByRole('button', { name: 'Yes, remove it!' }).click();
	await expect(roomRow(rooms, 'design')).toBeHidden();
	await client.getByRole('button', { name: 'Close' }).last().click();
	// Closing the search has to bring back the row that the filter 'desi' had hidden.
	await expect(roomRow(rooms, 'test-bench')).toBeVisible();
});
