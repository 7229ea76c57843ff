/*
 * The first test opens messages from the search and from the list of threads and checks that each
 * leads to the right place. The second makes list requests fail and counts them, so that a list
 * which asks again by itself is noticed. Screens below the current one can stay in the page, which
 * is why many locators are filtered by visibility.
 */
import { historyId, longHistory } from '../workspace/records/large';
import { Refusal } from '../workspace/server/refusal';
import { roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

test('what is found in a room, and in its threads, shows where it was said', async ({ client: page }) => {
	const messages = longHistory(300, ['alice', 'bob']);
	const workspace = await openWorkspace({
		rooms: [{ _id: 'garden', name: 'garden', members: ['alice', 'bob'], messages }]
	});
	workspace.say('bob', 'garden', 'In the shed', { tmid: historyId(7) });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	const search = async (text: string, found: RegExp) => {
		await page.getByTestId('room-view-search').filter({ visible: true }).click();
		await page.getByTestId('search-message-view-input').fill(text);
		await page.getByTestId('search-messages-view').getByText(found).click();
		await expect(page.getByTestId('search-messages-view')).toBeHidden();
	};
	const shown = page.getByTestId('room-view').filter({ visible: true });

	// The text also stands in "112: " and "212: ", so the result is picked by its beginning.
	await search('12: ', /^12: /);
	await expect(shown.getByText(/^12: /)).toBeInViewport();
	await search('the shed', /^In the shed/);
	// A reply was found, so its thread opens, titled with message 7, to which it belongs.
	await expect(page.getByTestId(/^room-view-title-7: /)).toBeVisible();
	await expect(shown.getByText('In the shed')).toBeInViewport();
	await page.getByTestId('header-back').filter({ visible: true }).click();

	await page.getByTestId('room-view-header-threads').filter({ visible: true }).click();
	await page.getByTestId(/^thread-messages-view-7: /).click();
	await expect(page.getByTestId(/^room-view-title-7: /)).toBeVisible();
});

test('a list whose page fails waits until the user tries again', async ({ client: page }) => {
	const { traffic, ...workspace } = await openWorkspace({
		rooms: [{ _id: 'crew', name: 'crew', teamMain: true, teamId: 'crewTeam', members: ['alice', 'bob'] }]
	});
	await signInTo(page, { traffic, ...workspace }, 'alice');
	await roomRow(page, 'crew').click();
	const fails = async (button: string, call: string) => {
		// Nine refusals are more than the two requests expected, so a list that kept asking would
		// go on failing and be counted, not saved by a good answer.
		for (let time = 0; time < 9; time++) traffic.refuseNext(call, new Refusal('error-internal', 'No'));
		await page.getByTestId(button).filter({ visible: true }).click();
		const tryAgain = page.getByRole('button', { name: 'Try again' }).filter({ visible: true });
		await tryAgain.click();
		await expect(tryAgain).toBeVisible();
		// Long enough for a list that asks by itself.
		await page.waitForTimeout(300);
		// One request from opening the list and one from the press on "Try again". The call's name
		// is passed along to tell in a failure which list it was.
		expect(traffic.named(call), call).toHaveLength(2);
		// Back to the screen with the next button: the room after the threads, its actions after
		// the discussions.
		await page.goBack();
	};

	await fails('room-view-header-threads', 'chat.getThreadsList');
	await page.getByTestId('room-header').filter({ visible: true }).click();
	await fails('room-actions-discussions', 'chat.getDiscussions');
	await fails('room-actions-teams', 'teams.listRooms');
});
