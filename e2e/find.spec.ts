/*
 * Finds a room through the search of the list, opens it before joining and enters its join code by
 * typing alone, which works only because the code field takes the focus by itself.
 */
import { roomRow, signInTo } from './client';
import { expect, test } from './fixtures';

test('a room found by its name is joined with its code', async ({ client, workspace }) => {
	await signInTo(client, workspace, 'alice');
	await roomRow(client, 'general').waitFor();
	await client.getByTestId('rooms-list-view-search').click();
	await client.keyboard.type('surprise');
	await roomRow(client, 'surprise-party').click();
	await client.getByTestId('room-view-join-button').click();
	await expect(client.getByTestId('join-code-input')).toBeFocused();
	await client.keyboard.type('confetti');
	await client.keyboard.press('Enter');
	await expect(client.getByTestId('message-composer-input')).toBeVisible();
});
