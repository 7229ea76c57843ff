/*
 * Plays a user of an app whose messages and forms appear in the room "design", and checks what
 * passes between the two. A command sent by call() brings up a message or a form; what is chosen
 * there goes to the workspace at APP, and the answer comes back as text in the room or as another
 * form. By holding, refusing or aborting requests to that path the tests decide when an answer
 * comes and whether it does, and what was typed has to survive it.
 */
import type { Page } from '@playwright/test';
import { Refusal } from '../workspace/server/refusal';
import { followLink, pressTwice, roomRow, signInTo } from './client';
import { expect, test } from './fixtures';

/**
 * Both the browser's route and the workspace's traffic are matched by this path.
 */
const APP = '/api/apps/ui.interaction/bicycle-workshop/';

async function call(page: Page, command: string): Promise<void> {
	await page.getByTestId('message-composer-input').fill(command);
	await page.getByTestId('message-composer-send').click();
}

test("an app's message asks in every way, and the app hears what was chosen", async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'design').click();
	await call(page, '/workshop');
	const list = page.getByTestId('room-view-messages');
	/** The app writes what it got below its message. */
	const heard = (text: string) => expect(list.getByText(text)).toBeAttached();

	await page.getByTestId('select-bicycle').click();
	await page.getByTestId('multi-select-item-road bike').click();
	// The item is found as "road bike", but what reaches the app is its value, "road-bike".
	await heard('bicycle: "road-bike"');

	// By keyboard: a menu, and a switch that was hidden at first.
	await page.getByTestId('overflow-more').focus();
	await page.keyboard.press('Enter');
	await page.getByRole('button', { name: 'Way here' }).press('Enter');
	await heard('more: "way-here"');
	await expect(page.getByRole('switch', { name: /^Tell me/ })).toBeHidden();
	await page.getByRole('button', { name: 'Show more' }).press('Enter');
	await page.getByRole('switch', { name: /^Tell me/ }).press('Space');
	await heard('notice: ["tell-me-when-it-is-done"]');

	await page.getByRole('button', { name: 'Choose a day' }).click();
	await page.getByLabel('Choose a day').locator('input').fill('2030-04-01');
	// Without `exact`, "Choose" would also match "Choose a day".
	await page.getByRole('button', { name: 'Choose', exact: true }).click();
	await heard('day: "2030-04-01"');

	// Only one request is aborted, and it never reaches the workspace; the refusal placed below
	// therefore meets the second press. The two failures must be told apart on the screen.
	await page.route(`**${APP}`, route => route.abort(), { times: 1 });
	await page.getByRole('button', { name: 'Book a repair' }).click();
	await expect(page.getByText("The workspace can't be reached.")).toBeVisible();
	workspace.traffic.refuseNext(APP, new Refusal('', 'Too much to do', 503));
	await page.getByRole('button', { name: 'Book a repair' }).click();
	await expect(page.getByText('That didn’t work. Please try again.')).toBeVisible();

	await page.getByRole('button', { name: 'Take this back' }).click();
	await page.getByRole('button', { name: 'Leave it' }).click();
	await page.getByRole('button', { name: 'Wait for ever' }).click();
	// One form, though the app answers twice, and while it still thinks about something else.
	await page.getByRole('button', { name: 'Book twice' }).click();
	// On a phone the room's own back button lies below it.
	await pressTwice(page, page.getByTestId('close-modal-uikit'));
	// A second form would still be showing here, and a second press that went through to the room
	// would have left it, with no message to take back.
	await expect(page.getByTestId('modal-block-view')).toBeHidden();
	await page.getByRole('button', { name: 'Take this back' }).click();
	await page.getByRole('button', { name: 'Take it back' }).click();
	await expect(list.getByText('Which bicycle is it?')).toBeHidden();
});

test('a form keeps what is typed through refusals and steps, and brings it all to the app', async ({
	client: page,
	workspace
}) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'design').click();
	await call(page, '/repair');
	// Looked up anew at each use: forms can lie on top of one another, and the visible one is
	// meant.
	const submit = page.getByTestId('submit-modal-uikit').filter({ visible: true });

	await page.getByRole('textbox', { name: 'Your name' }).fill('Alice');
	await submit.click();
	await expect(page.getByRole('textbox', { name: /What is wrong\?.*What shall we mend\?/ })).toBeVisible();
	await page.getByTestId('input-fault').fill('A noise');
	await page.getByTestId('select-parts').click();
	for (const part of ['chain', 'tyres']) await page.getByTestId(`multi-select-item-${part}`).click();
	await page.keyboard.press('Escape');

	await page.getByTestId('select-person').filter({ visible: true }).click();
	await page.getByTestId('multi-select-search').fill('farah');
	await page.getByRole('checkbox', { name: /^farah/i }).click();

	const release = workspace.traffic.holdNextAnswer(APP);
	await page.getByRole('button', { name: 'Add a bicycle' }).click();
	// Typed key by key while the answer is held, as fill() would replace "A noise". The second
	// bicycle's field comes with the answer, and by then both halves must stand.
	await page.getByTestId('input-fault').pressSequentially(' and a smell');
	release();
	await page.getByTestId('input-bicycle-2').fill('The blue one');
	await expect(page.getByTestId('input-fault')).toHaveValue('A noise and a smell');

	await page.getByRole('button', { name: 'Show the prices' }).click();
	await expect(page.getByText('A new chain')).toBeVisible();
	await page.getByTestId('close-modal-uikit').filter({ visible: true }).click();
	await pressTwice(page, submit);
	await page.getByTestId('input-telephone').fill('12 34');
	// The second press was no answer to the next step.
	await expect(page.getByText('How can we call you?')).toBeHidden();
	await submit.click();

	const booked = page.getByTestId('room-view-messages').getByText('Booked a repair');
	await expect(booked).toBeVisible();
	// Whole lines are compared, since toContain looks for an equal element in the array. The date,
	// the hour, the payment and the language are not touched above, so they show that untouched
	// fields are sent with their initial values.
	const message = workspace.records.rooms.named('design')?.lastMessage?.msg.split('\n');
	for (const line of [
		'name: "Alice"',
		'fault: "A noise and a smell"',
		'date: "2030-03-05"',
		'hour: "09:30"',
		'parts: ["chain","tyres"]',
		'payment: "card"',
		`person: "${workspace.records.people.named('farah')?._id}"`,
		'bicycle-2: "The blue one"',
		'telephone: "12 34"',
		'language: "English"'
	]) {
		expect(message).toContain(line);
	}
});

test('a form that comes late covers nothing that its user has gone on to, and waits where they asked for it', async ({
	client: page,
	workspace
}) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'design').click();
	await call(page, '/workshop');
	const release = workspace.traffic.holdNextAnswer(APP);
	await page.getByRole('button', { name: 'Book a repair' }).click();
	// The request has to have arrived before the room changes, or there would be no late answer to
	// test.
	await expect.poll(() => workspace.traffic.named(APP).length).toBe(1);

	const lead = (room: string) =>
		followLink(page, `room?${new URLSearchParams({ host: workspace.url, path: `channel/${room}` })}`);
	await lead('general');
	await expect(page.getByTestId('room-view-title-general')).toBeVisible();
	const composer = page.getByTestId('message-composer-input').filter({ visible: true });
	await composer.fill('Good');
	release();
	// Nothing is supposed to appear, so there is nothing to wait for but time. The keys then go to
	// whatever has the focus, which must still be the composer.
	await page.waitForTimeout(1000);
	await page.keyboard.type(' morning');
	await expect(composer).toHaveValue('Good morning');
	await lead('design');
	await page.getByTestId('input-name').fill('Alice');

	// A sheet may hold a text that is being written, or a call that is being placed.
	await page.getByTestId('close-modal-uikit').click();
	// Closing asks first because something was typed; the untouched form further down closes
	// without the question.
	await page.getByRole('button', { name: 'Discard' }).click();
	const releaseNext = workspace.traffic.holdNextAnswer(APP);
	await page.getByRole('button', { name: 'Book a repair' }).click();
	await page.getByTestId('message-composer-actions').filter({ visible: true }).click();
	await expect(page.getByTestId('action-sheet')).toBeVisible();
	releaseNext();
	await page.waitForTimeout(700);
	await expect(page.getByTestId('action-sheet')).toBeVisible();
	await page.keyboard.press('Escape');
	await expect(page.getByTestId('input-name')).toBeVisible();

	// Nor does it take the letters of somebody who has begun to write.
	await page.getByTestId('close-modal-uikit').click();
	const releaseLast = workspace.traffic.holdNextAnswer(APP);
	await page.getByRole('button', { name: 'Book a repair' }).click();
	await composer.fill('');
	await composer.pressSequentially('See');
	releaseLast();
	// Ten characters 100 ms apart take about a second, so the answer has time to come in the
	// middle of the typing.
	await composer.pressSequentially(' you there', { delay: 100 });
	await expect(composer).toHaveValue('See you there');

	// The workspace may end the session, but what was written in the form is offered.
	await page.getByTestId('input-name').fill('Alice');
	workspace.forceLogout('alice');
	await expect(page.getByRole('button', { name: 'Copy my text' })).toBeVisible();
});
