/*
 * Checks that messages survive reloads, broken connections and wrong clocks, and that the list
 * keeps the reader's place. Most tests fill one room with a numbered history, enter it as alice
 * and then disturb the client at a chosen moment. Calls are held, dropped or stalled before the
 * step that makes them, and released once the situation under test has come about. Results are
 * read from the list on screen, and from the workspace's records to see what was really stored.
 */
import type { Page } from '@playwright/test';
import { historyId, longHistory } from '../workspace/records/large';
import { change } from '../workspace/records/posting';
import type { RoomSeed } from '../workspace/records/seeding';
import type { Workspace } from '../workspace/startWorkspace';
import { inClient, openClient, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const RID = 'room0000000000001';

/**
 * Bob writes the whole history, so whatever alice has sent can be told apart by its author. The
 * texts begin with their number: after open(3) the last one starts with '3: '. Whatever is in more
 * overrides the defaults, as it is spread last.
 */
async function open(count: number, more: Partial<RoomSeed> = {}): Promise<Workspace> {
	const messages = longHistory(count, ['bob']);
	return openWorkspace({ rooms: [{ _id: RID, name: 'garden', members: ['alice', 'bob'], messages, ...more }] });
}

async function enter(page: Page, workspace: Workspace): Promise<void> {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
}

const list = (page: Page) => page.getByTestId('room-view-messages').filter({ visible: true });
const composer = (page: Page) => page.getByTestId('message-composer-input');
const rowCount = (page: Page) => list(page).locator('[data-row]').count();

/**
 * Sets the parameter on the client's own navigation, so a test can jump to any message without a
 * link or a search result to press.
 */
const jumpTo = (page: Page, id: string) =>
	inClient(page, ({ navigation }, jumpToMessageId) => navigation.setParams({ jumpToMessageId }), id);

async function send(page: Page, text: string): Promise<void> {
	await composer(page).fill(text);
	await page.getByRole('button', { name: 'Send message' }).click();
}

/**
 * Alice's texts in the order of the records. Comparing the whole array shows a lost message, a
 * doubled one and a wrong order alike.
 */
const sent = ({ records }: Workspace) =>
	records.messages
		.of(RID)
		.filter(({ u }) => u.username === 'alice')
		.map(({ msg }) => msg);

test('what is typed or sent right before a reload is not lost', async ({ client: page }) => {
	const workspace = await open(3);
	await enter(page, workspace);
	await expect(list(page).getByText(/^3: /)).toBeVisible();
	// Held before anything is sent, so 'One' is still unanswered when the page reloads. Releasing
	// it only afterwards makes the client deal with a message whose fate it didn't learn.
	const release = workspace.traffic.holdNext('chat.sendMessage');
	await send(page, 'One');
	await send(page, 'Two');
	await composer(page).fill('Not yet');
	await page.reload();
	release();

	await roomRow(page, 'garden').click();
	await expect(composer(page)).toHaveValue('Not yet');
	await expect(list(page).getByText('Two', { exact: true })).toBeVisible();
	await expect.poll(() => sent(workspace)).toEqual(['One', 'Two']);
});

test('what is done to messages right before a reload, and before the login after it, is done', async ({
	client: page
}) => {
	// The text serves as the id too, so the keys of the stars can be compared with readable names
	// below.
	const own = ['Tee?', 'Wrong room', 'Here too', 'Remember this'].map(text => ({ _id: text, from: 'alice', text }));
	const workspace = await openWorkspace({
		rooms: [{ _id: RID, name: 'garden', members: ['alice', 'bob'], messages: own }]
	});
	await enter(page, workspace);
	const choose = async (text: string, action: string) => {
		await list(page).getByText(text, { exact: true }).click({ button: 'right' });
		await page.getByTestId(`message-actions-${action}`).click();
	};
	const deletion = async (text: string) => {
		await choose(text, 'delete');
		await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
	};
	// A handler that neither continues nor answers leaves the request hanging. These three kinds
	// of call never reach the workspace before the reload, so the client has to remember them
	// itself.
	await page.route(/chat\.(update|delete|starMessage)/, () => {});
	await choose('Tee?', 'star');
	await choose('Tee?', 'edit');
	// The old text must have arrived in the composer first. Filled in too early, the new text
	// could be overwritten, or be sent as a new message.
	await expect(composer(page)).toHaveValue('Tee?');
	await send(page, 'Tea?');
	await deletion('Wrong room');
	// Set before the reload, so that the page comes back with its login unanswered. The next star
	// and deletion are made in that state.
	const login = workspace.traffic.holdNext('login');
	await page.reload();
	// From here on the calls go through again, the remembered ones as well as the new ones.
	await page.unroute(/chat\.(update|delete|starMessage)/);

	await roomRow(page, 'garden').click();
	await choose('Remember this', 'star');
	await deletion('Here too');
	// Time for anything sent too early, before the login, to go wrong.
	await page.waitForTimeout(500);
	login();
	// Of the four messages 'Tee?' was edited, and 'Wrong room' and 'Here too' were deleted, one on
	// each side of the reload. Two are left.
	await expect.poll(() => sent(workspace)).toEqual(['Tea?', 'Remember this']);
	// Sorted, because the keys of a map stand in the order in which the stars arrived.
	await expect.poll(() => [...workspace.records.messages.stars.keys()].sort()).toEqual(['Remember this', 'Tee?']);
	await expect(page.getByRole('alertdialog')).toBeHidden();
});

test('what the browser asks twice, as a connection has broken, is done once', async ({ client: page }) => {
	const rooms = [{ _id: RID, name: 'garden', members: ['alice'], messages: [{ from: 'alice', text: 'Wrong room' }] }];
	const workspace = await openWorkspace({ rooms });
	await enter(page, workspace);
	const { traffic } = workspace;
	const calls = ['commands.run', 'chat.delete', 'rooms.mediaConfirm', 'groups.create'];
	// One broken connection for each kind of call. The steps below make them one after another: a
	// deletion, a command, a file and a new room.
	for (const call of calls) traffic.hangUpOnNext(call);

	await list(page).getByText('Wrong room', { exact: true }).click({ button: 'right' });
	await page.getByTestId('message-actions-delete').click();
	await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
	await send(page, '/me waves');
	// The command is stored as '_waves_'. That it stands alone also shows that 'Wrong room' is
	// gone.
	await expect.poll(() => sent(workspace)).toEqual(['_waves_']);
	// Listening starts before the click, as the event could otherwise pass before anybody waits
	// for it.
	const choosing = page.waitForEvent('filechooser');
	await page.getByTestId('message-composer-actions').click();
	await page.getByText('Choose file').click();
	await (await choosing).setFiles({ name: 'seeds.txt', mimeType: 'text/plain', buffer: Buffer.from('seeds') });
	await send(page, 'Look');
	await expect.poll(() => sent(workspace)).toEqual(['_waves_', 'Look']);
	// Asks for the room by dispatching to the client's store, without going through the form.
	await inClient(page, ({ store }) => {
		const flags = { readOnly: false, broadcast: false, encrypted: false, isTeam: false };
		store.dispatch({ type: 'CREATE_CHANNEL_REQUEST', data: { name: 'greenhouse', users: [], type: true, ...flags } });
	});
	await expect(page.getByTestId('room-view-title-greenhouse')).toBeVisible();
	await expect(page.getByRole('alertdialog')).toBeHidden();
	const heard = (call: string) => traffic.calls.filter(({ name }) => name.startsWith(call)).length;
	// Only on a connection that it has used before: on a busy machine it may have opened another one.
	expect(calls.map(heard)).toContain(2);
	// The repetition has left no second message behind.
	expect(sent(workspace)).toEqual(['_waves_', 'Look']);
});

// Takes the bare page and opens the client itself, because the clock has to be wrong before the
// client starts.
test('a message stands under its day, however far ahead the clock of this device is', async ({ page }) => {
	const workspace = await open(3);
	await page.clock.install({ time: Date.now() + 365 * 24 * 3_600_000 });
	await openClient(page);
	await enter(page, workspace);
	await expect(list(page).getByText(/^3: /)).toBeVisible();
	// Looks for a date that ends in next year. The year comes from the clock of the test process,
	// which the installed clock of the page doesn't touch.
	const wrongDay = list(page).getByText(new RegExp(`, ${new Date().getFullYear() + 1}$`));
	// While the call is held, the message has only the time of the device, so it stands under the
	// wrong day. The answer brings the workspace's time and must move it.
	const release = workspace.traffic.holdNext('chat.sendMessage');
	await send(page, 'Today');
	await expect(wrongDay).toBeVisible();
	release();
	await expect(wrongDay).toBeHidden();
});

test('whoever writes sees what they wrote, whatever part of the room they were reading', async ({ client: page }) => {
	const workspace = await open(1000);
	await enter(page, workspace);
	await expect(list(page).getByText(/^1000: /)).toBeInViewport();
	// Far from the end: with 1000 messages, some 700 lie below number 300.
	await jumpTo(page, historyId(300));
	await expect(list(page).getByText(/^300: /)).toBeInViewport();
	await send(page, 'Back here');
	await expect(list(page).getByText('Back here')).toBeInViewport();
	// Seeing the new message isn't enough; the list must also count as being at its end again.
	await expect(page.getByTestId('nav-jump-to-bottom')).toBeHidden();
});

test('whoever answers before the unread messages have come stays where they are', async ({ client: page }) => {
	const workspace = await open(200, { unread: { alice: 40 } });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').waitFor();
	// Set between the row's appearance and the click, so that the history held back is the one
	// asked for on opening the room.
	const release = workspace.traffic.holdNext('channels.history');
	await roomRow(page, 'garden').click();
	await send(page, 'Here I am');
	await expect(list(page).getByText('Here I am')).toBeInViewport();
	release();
	await expect(list(page).getByText(/^199: /)).toBeInViewport();
	// With 40 of 200 unread, the first unread message is number 161. A late jump up to it would
	// carry the reader away from the answer, and would show within this time.
	await page.waitForTimeout(500);
	await expect(list(page).getByText('Here I am')).toBeInViewport();
});

test('what is being read stays in its place while a thread lies above it', async ({ client: page }) => {
	const workspace = await open(300);
	const head = workspace.say('bob', RID, 'Count with me');
	await enter(page, workspace);
	await expect(list(page).getByText('Count with me')).toBeInViewport();
	await jumpTo(page, historyId(270));
	const row = list(page).getByText(/^270: /);
	await expect(row).toBeInViewport();
	// The list has to come to rest first, since this one measurement is what both rounds below are
	// compared with.
	await page.waitForTimeout(1000);
	const place = await row.boundingBox();

	// Two things happen behind the open thread: its first message grows to ten lines, then twenty
	// messages are added at the end. Both lie below number 270, so its row must not move by a
	// single pixel.
	for (const happens of [
		() => change(workspace.records, head, { msg: 'Count with me\n'.repeat(10) }),
		() => {
			for (let number = 1; number <= 20; number++) workspace.say('bob', RID, `${number}`);
		}
	]) {
		await inClient(page, ({ navigation }, jumpToThreadId) => navigation.setParams({ jumpToThreadId }), head._id);
		const thread = page.getByTestId('message-composer-input-thread');
		await expect(thread).toBeVisible();
		happens();
		await page.waitForTimeout(1000);
		await page.goBack();
		await expect(thread).toBeHidden();
		await expect.poll(() => row.boundingBox()).toEqual(place);
	}
});

test('a jump finds a reply far back in its thread', async ({ client: page }) => {
	const workspace = await open(3);
	const head = workspace.say('bob', RID, 'Count with me');
	// The texts count from 0, so replies[7] reads '7'. With 1992 replies after it, it is far from
	// the newest ones, hence the long timeout below.
	const replies = Array.from({ length: 2000 }, (_, index) => workspace.say('bob', RID, `${index}`, { tmid: head._id }));
	await enter(page, workspace);
	await expect(list(page).getByText('Count with me')).toBeVisible();
	await jumpTo(page, replies[7]?._id ?? '');
	await expect(list(page).getByText('7', { exact: true })).toBeInViewport({ timeout: 20_000 });
});

test('a lost connection leaves the list as long as it was, and a background page reads nothing and goes on where it was left', async ({
	client: page
}) => {
	// Triples the time allowed, as the three breaks and their reconnections take long.
	test.slow();
	const workspace = await open(300);
	await enter(page, workspace);
	await expect(list(page).getByText(/^300: /)).toBeInViewport();
	const counts: number[] = [];
	for (let time = 0; time < 3; time++) {
		await workspace.pause();
		await page.waitForTimeout(500);
		await workspace.resume();
		// Said only after the workspace is back, so seeing it proves that the client has
		// reconnected by itself.
		workspace.say('bob', RID, `Back ${time}`);
		await expect(list(page).getByText(`Back ${time}`)).toBeVisible({ timeout: 20_000 });
		counts.push(await rowCount(page));
	}
	// The first pages may still have been coming at first; from then on only the new message is added.
	expect((counts[2] ?? 0) - (counts[1] ?? 0)).toBeLessThanOrEqual(1);

	const look = (state: string) =>
		page.evaluate(value => {
			// Covers the browser's own property on this one document. It has to be configurable,
			// or the next call couldn't define it again. The event is sent by hand, because
			// changing the value doesn't raise it.
			Object.defineProperty(document, 'visibilityState', { value, configurable: true });
			document.dispatchEvent(new Event('visibilitychange'));
		}, state);
	const subscription = () => {
		const alice = workspace.records.people.named('alice');
		return alice && workspace.records.rooms.subscription(alice, RID);
	};
	const unread = () => subscription()?.userMentions;
	// What the workspace hears late of the reading so far would count for what is said next.
	await expect.poll(() => subscription()?.alert).toBe(false);
	await look('hidden');
	// What has been read by then is told in this moment.
	await page.waitForTimeout(500);
	workspace.say('bob', RID, '@alice are you there?');
	// Attached and not visible: the message must reach the page even in the background, while the
	// mention stays unread until the page is shown again.
	await expect(list(page).getByText('are you there?')).toBeAttached();
	await page.waitForTimeout(1000);
	expect(unread()).toBe(1);
	await look('visible');
	await expect.poll(unread).toBe(0);

	await look('hidden');
	for (let line = 0; line < 40; line++) workspace.say('bob', RID, `Meanwhile ${line}`);
	await expect(list(page).getByText('Meanwhile 39')).toBeAttached();
	await look('visible');
	// Forty messages came while nobody looked. The reader must find the first of them, number 0,
	// and not be taken to number 39.
	await expect(list(page).getByText('Meanwhile 0', { exact: true })).toBeInViewport();
});
