/*
 * Follows customer chats from the question to the close, with agents working in the client and
 * customers either on their own page or written straight into the records. The usual path is that
 * an agent goes on duty, looks at a waiting chat from the queue, takes it and then writes,
 * forwards, holds or closes it. The helpers must be called in that order, because the queue
 * appears only on duty and a chat can be taken only from its preview. Where two things happen at
 * once, the workspace's traffic holds back a chosen request so that their order is fixed. Results
 * are read both on the screens and in the workspace's records.
 */
import type { Browser, Page } from '@playwright/test';
import { close, forward, openChat, take as takeChat, write } from '../workspace/records/customerChats';
import type { Workspace } from '../workspace/startWorkspace';
import { openClient, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const composer = (page: Page) => page.getByTestId('message-composer-input');
const queue = (page: Page) => page.getByTestId('omnichannel-queue');

/**
 * The change of status is confirmed in a dialog, and the queue appearing shows that it took
 * effect. Everything that reads the queue depends on this wait.
 */
async function goOnDuty(page: Page): Promise<void> {
	await page.getByTestId('omnichannel-status').click();
	await page.getByRole('button', { name: 'Yes' }).click();
	await expect(queue(page)).toBeVisible();
}

/**
 * The customer gets a browser context of their own, so nothing stored is shared with the agents.
 * Without a department the choice falls on 'Anything else'. The page is returned once it says that
 * the chat is queued, and afterwards it shows what the customer is told.
 */
async function askAs(
	browser: Browser,
	{ url }: Workspace,
	name: string,
	question: string,
	department = ''
): Promise<Page> {
	const page = await (await browser.newContext()).newPage();
	await page.goto(`${url}/customers`);
	await page.getByLabel('Your name').fill(name);
	await page.getByLabel('What is it about?').selectOption({ label: department || 'Anything else' });
	await page.getByLabel('Your question').fill(question);
	await page.getByRole('button', { name: 'Send' }).click();
	await expect(page.getByRole('status')).toContainText('in the queue');
	return page;
}

/**
 * Only the message list is searched, so the same words in the composer or in the list of rooms
 * don't count.
 */
const message = (page: Page, text: string | RegExp) => page.getByTestId('room-view-messages').getByText(text);

/**
 * Opens a waiting chat without taking it. Any unread count will do, and the row must show the
 * given text, which is the latest message rather than always the first question. The join button
 * at the end proves that the agent sees a preview, and a call of take can follow.
 */
async function look(page: Page, name: string, question: string): Promise<void> {
	await expect(queue(page).getByTestId(/^unread-badge/)).toBeVisible();
	await queue(page).click();
	const row = page.getByTestId('queue-list-view').getByTestId(`rooms-list-view-item-${name}`);
	await expect(row).toContainText(question);
	await row.click();
	await expect(page.getByTestId('room-view-join-button')).toBeVisible();
}

/**
 * Clicks and doesn't wait for an outcome, because that differs between callers: one of two agents
 * gets the chat and the other is refused.
 */
const take = (page: Page) => page.getByTestId('room-view-join-button').click();

async function openMenu(page: Page, entry: string): Promise<void> {
	await page.getByTestId('room-view-header-omnichannel-kebab').click();
	await page.getByTestId('action-sheet').getByText(entry).click();
}

test('a customer is helped by two agents, from the queue to the end', async ({ client: nora, browser, workspace }) => {
	// The second agent needs a separate context, as two people can't be signed in with the same
	// storage. The same viewport gives both the same layout.
	const tomas = await (await browser.newContext({ viewport: nora.viewportSize(), colorScheme: 'dark' })).newPage();
	await openClient(tomas);
	await Promise.all([signInTo(nora, workspace, 'nora'), signInTo(tomas, workspace, 'tomas')]);
	await goOnDuty(nora);
	await goOnDuty(tomas);
	await expect(queue(nora)).toContainText('Empty');

	const ida = await askAs(browser, workspace, 'Ida', 'My lamp flickers');
	// Nora's badge is awaited before Tomas's queue is checked. The other way round 'Empty' would
	// pass simply because the question had not arrived yet.
	await expect(queue(nora).getByTestId('unread-badge-1')).toBeVisible({ timeout: 5000 });
	await expect(queue(tomas)).toContainText('Empty');

	await look(nora, 'Ida', 'My lamp flickers');
	await expect(message(nora, 'My lamp flickers')).toBeVisible();
	await take(nora);
	await expect(ida.getByRole('status')).toHaveText('Nora Haddad is here for you.');

	await nora.getByTestId('message-composer-actions').click();
	await nora.getByText('Canned responses').click();
	await nora.getByTestId('canned-response-flicker').click();
	await nora.getByTestId('canned-response-detail-use').click();
	// A canned response only fills the composer. The customer gets it after it has been sent like
	// any other text.
	await expect(composer(nora)).toHaveValue(/loose contact/);
	await nora.getByRole('button', { name: 'Send message' }).click();
	await expect(ida.getByText(/loose contact/)).toBeVisible();
	await ida.getByLabel('Your message').fill('It still does');
	await ida.getByRole('button', { name: 'Send' }).click();
	await expect(message(nora, 'It still does')).toBeVisible();

	await nora.getByTestId('room-header').click();
	await nora.getByTestId('room-actions-info').click();
	await nora.getByTestId('room-info-view-edit-button').click();
	const city = nora.getByTestId('livechat-edit-view-visitorFields-city');
	const save = nora.getByTestId('livechat-edit-view-submit');
	await city.fill('Ghent');
	// Holding the answer keeps the first save under way while the field is edited again.
	const release = workspace.traffic.holdNextAnswer('livechat/room.saveInfo');
	await save.click();
	// The request must have been made before the field changes, or the first save could already
	// carry the second text.
	await expect.poll(() => workspace.traffic.named('livechat/room.saveInfo').length).toBe(1);
	await city.fill('Ghent, Belgium');
	release();
	await expect(nora.getByText('Saved')).toBeVisible();
	// The late answer to 'Ghent' must not overwrite what was typed meanwhile, so this second save
	// has to store 'Ghent, Belgium'.
	await save.click();
	await expect(nora.getByTestId('room-info-view')).toContainText('Ghent, Belgium');

	await nora.keyboard.press('Escape');
	await nora.getByText('Forward', { exact: true }).click();
	await nora.getByTestId('forward-livechat-view-department').click();
	await nora.getByTestId('picker-view-Repairs').click();
	await expect(ida.getByRole('status')).toHaveText('Repairs: you are in the queue.');
	// The forwarded chat must leave Nora's list, and she lands at the queue again.
	await expect(nora.getByTestId('rooms-list-view-item-Ida')).toHaveCount(0);
	await expect(queue(nora)).toBeVisible();

	await expect(queue(tomas).getByTestId('unread-badge-1')).toBeVisible();
	// The row in the queue now shows Ida's later message, not the question she began with.
	await look(tomas, 'Ida', 'It still does');
	await take(tomas);
	await expect(queue(nora)).toContainText('Empty');
	await expect(ida.getByRole('status')).toHaveText('Tomás Silva is here for you.');
	await openMenu(tomas, 'Close');
	// Within this test the name hides the imported close function, which therefore can't be called
	// here.
	const close = tomas.getByTestId('close-livechat-view-submit');
	await tomas.getByTestId('close-livechat-view-comment').fill('Contacts cleaned');
	// A comment alone is not enough to close this chat: the button stays disabled until a tag is
	// chosen as well.
	await expect(close).toBeDisabled();
	await tomas.getByTestId('close-livechat-view-tags').click();
	await tomas.getByText('Warranty', { exact: true }).click();
	// Escape puts away the list of tags, which would otherwise lie over the button.
	await tomas.keyboard.press('Escape');
	await close.click();
	await expect(ida.getByRole('status')).toHaveText('This chat is closed.');
	await expect(queue(tomas)).toBeVisible();
	await expect(tomas.getByTestId('rooms-list-view-item-Ida')).toHaveCount(0);
	const chat = workspace.records.rooms.all().find(({ fname }) => fname === 'Ida');
	// The records are checked too, as the screens don't show whether the tag and the comment were
	// stored. The comment is the last message of the chat.
	expect(chat).toMatchObject({ tags: ['Warranty'] });
	expect(workspace.records.messages.of(chat?._id ?? '').at(-1)).toMatchObject({ msg: 'Contacts cleaned' });
});

test('of two agents who take the same chat one gets it, and the other is told', async ({
	client: nora,
	browser,
	workspace
}) => {
	const tomas = await (await browser.newContext({ viewport: nora.viewportSize() })).newPage();
	await openClient(tomas);
	await Promise.all([signInTo(nora, workspace, 'nora'), signInTo(tomas, workspace, 'tomas')]);
	await goOnDuty(nora);
	await goOnDuty(tomas);
	await askAs(browser, workspace, 'Max', 'Is it ready?', 'Repairs');
	// Both agents must have the preview open before either takes the chat, since a chat that is
	// taken leaves the queue.
	await Promise.all([look(nora, 'Max', 'Is it ready?'), look(tomas, 'Max', 'Is it ready?')]);
	// Only the next request is held. Nora's is recorded before Tomas clicks, so it is hers that
	// waits and his that passes.
	const release = workspace.traffic.holdNext('livechat/inquiries.take');
	await take(nora);
	await expect.poll(() => workspace.traffic.named('livechat/inquiries.take').length).toBe(1);
	await take(tomas);
	await expect(composer(tomas)).toBeVisible();
	// Tomas already has his composer, so Nora's request now surely comes too late.
	release();
	await expect(nora.getByText('Somebody else has already taken this chat')).toBeVisible();
	await nora.getByRole('button', { name: 'OK' }).click();
	// The loser may neither write nor try again, so the composer and the join button must both be
	// gone.
	await expect(composer(nora)).toHaveCount(0);
	await expect(nora.getByTestId('room-view-join-button')).toHaveCount(0);
});

test('an agent who is given a chat while looking at it sees all that was said in between', async ({
	client: nora,
	workspace
}) => {
	const { records } = workspace;
	// Tomas has no page in this test and acts through the records alone. Either lookup may find
	// nobody, which is why both are checked before use.
	const [person, tomas] = ['nora', 'tomas'].map(name => records.people.named(name));
	await signInTo(nora, workspace, 'nora');
	await goOnDuty(nora);
	// With no client to switch him on duty, his status is set on the record itself.
	if (tomas) tomas.statusLivechat = 'available';
	const departmentId = records.customers.departments.find(({ name }) => name === 'Repairs')?._id;
	const ann = openChat(records, { name: 'Ann', text: 'My lamp is broken', departmentId });
	await look(nora, 'Ann', 'My lamp is broken');

	const chat = records.rooms.find(ann.rid);
	const inquiry = records.customers.inquiryOf(ann.rid);
	if (!person || !tomas || !chat || !inquiry) throw new Error('Ann has no chat');
	// The chat passes to Tomas and Ann writes again while Nora only has the preview open, so the
	// new message falls into the time when the chat isn't hers.
	takeChat(records, tomas, inquiry._id);
	write(records, ann, 'It is on fire');
	// The vanished button shows that Nora's client has noticed the taking. Forwarding earlier
	// could let both changes arrive as one.
	await expect(nora.getByTestId('room-view-join-button')).toHaveCount(0);
	forward(records, chat, tomas, { userId: person._id });
	await expect(composer(nora)).toBeVisible();
	await expect(message(nora, 'It is on fire')).toBeVisible();
	// The message before this one had to be caught up with, while this one must arrive live.
	write(records, ann, 'Hello?');
	await expect(message(nora, 'Hello?')).toBeVisible();
});

test('an agent whose customer leaves hears of it, and can copy what they were writing', async ({
	client: nora,
	workspace
}) => {
	await signInTo(nora, workspace, 'nora');
	await goOnDuty(nora);
	const { records } = workspace;
	// Brings a chat from the queue to the composer and returns a function that ends it in the
	// customer's name. The caller decides when that happens, after leaving a draft or opening a
	// form.
	const meet = async (name: string) => {
		const { person, rid } = openChat(records, { name, text: 'My lamp flickers' });
		await look(nora, name, 'My lamp flickers');
		await take(nora);
		await expect(composer(nora)).toBeVisible();
		const chat = records.rooms.find(rid);
		return () => chat && close(records, chat, person, 'It works again');
	};
	const alert = (name: string) => nora.getByRole('alertdialog', { name });

	const loseIda = await meet('Ida');
	// The pointer is held down for 700 ms, which is a long press and opens the actions of the
	// message.
	await message(nora, 'My lamp flickers').click({ delay: 700 });
	await nora.getByTestId('message-actions-reply-in-thread').click();
	await nora.getByPlaceholder('Add thread reply').fill('Flickering lamps mostly');
	// Headers of covered screens may still be in the page, so the last visible back button is
	// used.
	await nora.getByTestId('header-back').filter({ visible: true }).last().click();
	await composer(nora).fill('Please switch it off and');
	// Two drafts are open at this point, one in the thread and one in the room. Each must be
	// shown, the thread's in a second alert that follows the first.
	loseIda();
	await expect(alert('Ida')).toContainText('You are no longer in this conversation.');
	await expect(alert('Ida')).toContainText('Please switch it off and');
	await expect(alert('Ida').getByRole('button', { name: 'Copy my text' })).toBeVisible();
	await alert('Ida').getByRole('button', { name: 'OK' }).click();
	await expect(alert('Oops!')).toContainText('Flickering lamps mostly');
	await alert('Oops!').getByRole('button', { name: 'OK' }).click();

	const loseMax = await meet('Max');
	await openMenu(nora, 'Close');
	await nora.getByTestId('close-livechat-view-comment').fill('Contacts cleaned');
	loseMax();
	await expect(alert('Max')).toContainText('You are no longer in this conversation.');
	await alert('Max').getByRole('button', { name: 'OK' }).click();
	// The alert must not cost the agent the comment already typed in the form beneath it.
	await expect(nora.getByTestId('close-livechat-view-comment')).toHaveValue('Contacts cleaned');
	// There is nothing left to close.
	await nora.getByTestId('close-livechat-view-submit').click();
	await expect(queue(nora)).toBeVisible();
});

test('a flood of messages leaves the chat open, and what its agent is writing there', async ({
	client: nora,
	workspace
}) => {
	await signInTo(nora, workspace, 'nora');
	await goOnDuty(nora);
	const ida = openChat(workspace.records, { name: 'Ida', text: 'My lamp flickers' });
	await look(nora, 'Ida', 'My lamp flickers');
	await take(nora);
	await composer(nora).fill('Please switch it off and');
	// The lines are written without waiting in between, so they reach the client as a burst and
	// not one by one.
	for (let line = 1; line <= 100; line++) write(workspace.records, ida, `Line ${line}`);
	// The newest line must be in view and the draft untouched, which a room that was reloaded or
	// closed would not manage.
	await expect(message(nora, 'Line 100')).toBeInViewport();
	await expect(composer(nora)).toHaveValue('Please switch it off and');
});

test('a chat waits on hold for the customer, and goes back to the queue', async ({ client: nora, browser }) => {
	// The setting is needed from the start, so this test opens its own workspace instead of using
	// the shared fixture.
	const workspace = await openWorkspace({ settings: { Livechat_allow_manual_on_hold: true } });
	await signInTo(nora, workspace, 'nora');
	await goOnDuty(nora);
	const ida = await askAs(browser, workspace, 'Ida', 'My lamp flickers');
	await look(nora, 'Ida', 'My lamp flickers');
	await take(nora);
	// The text is typed key by key, as a person would, to bring up the suggestions. No response
	// matches 'zebra', and the entry that says so leads to the whole list.
	await composer(nora).pressSequentially('!zebra');
	await nora.getByTestId('autocomplete-item-no-canned-responses').click();
	await nora.getByTestId('canned-response-use-hello').click();
	await expect(composer(nora)).toHaveValue('Good day! What can I do for you?');
	await nora.getByRole('button', { name: 'Send message' }).click();

	// Nobody is put on hold before the list knows of the answer.
	const back = nora.getByTestId('header-back').filter({ visible: true });
	// Whether there is a way back depends on the layout: the button is clicked only where it is
	// visible at this moment.
	if (await back.isVisible()) await back.click();
	await expect(roomRow(nora, 'Ida')).toContainText('Good day');
	await roomRow(nora, 'Ida').click();
	await openMenu(nora, 'Place chat on hold');
	// The next request to hold the chat is cut off, yet Ida must still be told that the agent
	// waits for her.
	workspace.traffic.cutOffNext('livechat/room.onHold');
	await nora.getByRole('button', { name: 'Yes' }).click();
	await expect(ida.getByRole('status')).toHaveText('Nora Haddad waits for your answer.');
	await expect(nora.getByText('Omnichannel chats on hold')).toBeVisible();
	await roomRow(nora, 'Ida').click();
	const resume = nora.getByTestId('room-view-chat-on-hold-button');
	// Until the room has loaded it takes no focus, and the key would go elsewhere.
	await expect(resume).toBeEnabled();
	await nora.keyboard.press('Tab');
	// Resuming by key must leave the focus in the composer, so that the agent can go on typing
	// without a pointer.
	await resume.press('Enter');
	await expect(composer(nora)).toBeFocused();

	await openMenu(nora, 'Return to waiting line');
	await nora.getByRole('button', { name: 'Yes' }).click();
	await expect(roomRow(nora, 'Ida')).toHaveCount(0);
	await expect(queue(nora).getByTestId('unread-badge-1')).toBeVisible();
});

test('what an agent says last reaches the customer before the chat closes', async ({ client: nora }) => {
	// With the comment switched off, closing asks for no form and can meet a message that is still
	// being sent.
	const workspace = await openWorkspace({ settings: { Livechat_request_comment_when_closing_conversation: false } });
	const { records, traffic } = workspace;
	await signInTo(nora, workspace, 'nora');
	await goOnDuty(nora);
	const { rid } = openChat(records, { name: 'Ida', text: 'My lamp flickers' });
	await look(nora, 'Ida', 'My lamp flickers');
	await take(nora);
	// The hold is set before the message is sent, and the menu entry is used while the message is
	// still on its way. The caller gets the release and chooses when the message may pass.
	const sayAndClose = async (text: string) => {
		const release = traffic.holdNext('chat.sendMessage');
		await composer(nora).fill(text);
		await nora.getByRole('button', { name: 'Send message' }).click();
		await openMenu(nora, 'Close');
		return release;
	};
	const releaseFirst = await sayAndClose('A new one is on its way');
	const question = nora.getByRole('alertdialog');
	await expect(question).toContainText('A new one is on its way');
	// Cancel keeps the chat open, and the first message then goes out as usual.
	await question.getByRole('button', { name: 'Cancel' }).click();
	releaseFirst();
	const releaseLast = await sayAndClose('Good ride!');
	// The count covers both messages, so 2 means that the second has been sent and is being held.
	// Closing has to wait for it.
	await expect.poll(() => traffic.named('chat.sendMessage').length).toBe(2);
	releaseLast();
	// The closing notice comes after 'Good ride!' in the records, which proves the order and not
	// merely that both arrived.
	await expect
		.poll(() => records.messages.of(rid).map(({ msg }) => msg))
		.toEqual(['', 'My lamp flickers', 'A new one is on its way', 'Good ride!', 'Chat closed by agent']);
});
