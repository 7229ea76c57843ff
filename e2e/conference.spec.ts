/*
 * Two people, each in a browser context of their own, call each other through the app, and the
 * tests watch both sides. A call goes from the header's button to a ring on the other page, and
 * from there into a meeting inside a frame, where each participant is one `figure`. Counting those
 * figures tells who is there. Endings come from either person, from a timeout or from the
 * workspace's records, and both pages have to follow. The last test needs only one person, with an
 * older workspace.
 */
import type { Browser, FrameLocator, Page } from '@playwright/test';
import { logout } from '../app/store/actions/login';
import type { Workspace } from '../workspace/startWorkspace';
import { followLink, inClient, openClient, openDialog, pressTwice, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

/**
 * The passwords follow the pattern that `signInTo` builds from a username. With others nobody
 * could sign in.
 */
const people = ['alice', 'bob'].map(username => ({ username, password: `${username}-demo` }));
/**
 * The direct room has no name of its own, so alice finds it in her list as "bob".
 */
const rooms = [
	{ _id: 'talk', type: 'd' as const, members: ['alice', 'bob'] },
	{ _id: 'garden', name: 'garden', members: ['bob', 'alice'] }
];
/** Where people may place voice calls, the room's header offers these. */
const permissions = { 'allow-internal-voice-calls': [], 'allow-external-voice-calls': [] };

/** Each in a browser of their own. */
async function openBoth(browser: Browser, workspace: Workspace): Promise<{ alice: Page; bob: Page }> {
	// A separate context has its own storage, so the two sign-ins don't replace each other.
	const open = async (user: string) => {
		const page = await (await browser.newContext({ baseURL: process.env.CLIENT_URL })).newPage();
		await openClient(page);
		await signInTo(page, workspace, user);
		return page;
	};
	const [alice, bob] = await Promise.all([open('alice'), open('bob')]);
	return { alice, bob };
}

const start = (page: Page) => page.getByTestId('start-a-call-button');
const cancel = (page: Page) => page.getByTestId('start-a-call-cancel');
const ring = (page: Page) => page.getByTestId('incoming-conference');
const meeting = (page: Page): FrameLocator => page.frameLocator('[data-testid=jitsi-web-view]');
/**
 * The participant's own figure comes first and the other person's second, on which `receive`
 * relies.
 */
const those = (page: Page) => meeting(page).locator('figure');

/**
 * The header's button only brings up the choices. The call goes out with the second press.
 */
async function call(page: Page): Promise<void> {
	await page.getByTestId('room-view-header-call').click();
	await start(page).click();
}

/**
 * This leaves from inside the meeting, where no question is asked, and returns once the screen is
 * gone on this side.
 */
async function leave(page: Page): Promise<void> {
	await meeting(page).getByRole('button', { name: 'Leave' }).click();
	await expect(page.getByTestId('jitsi-meet-view')).toBeHidden();
}

/** What arrives from the other one: the width of their picture, and how loud they are. */
const receive = (page: Page) =>
	those(page)
		.nth(1)
		.locator('video')
		.evaluate(async (video: HTMLVideoElement) => {
			const context = new AudioContext();
			const analyser = context.createAnalyser();
			context.createMediaStreamSource(video.srcObject as MediaStream).connect(analyser);
			// The loudest sample of about a second and a half counts, not the one of a single
			// moment, as sound may have pauses. A silent stream stays at 0 and so below the limit
			// of 0.01.
			const samples = new Float32Array(analyser.fftSize);
			let loudness = 0;
			for (const end = Date.now() + 1500; Date.now() < end; await new Promise(requestAnimationFrame)) {
				analyser.getFloatTimeDomainData(samples);
				loudness = Math.max(loudness, ...samples);
			}
			// `receive` is polled, and each try makes a new audio context, so each has to be
			// closed again.
			await context.close();
			return { hears: loudness > 0.01, sees: video.videoWidth > 2 };
		});

test('two people ring each other up, see and hear each other as they have chosen, and go back', async ({ browser }) => {
	const workspace = await openWorkspace({ people, rooms, permissions });
	const { alice, bob } = await openBoth(browser, workspace);
	await roomRow(alice, 'bob').click();
	await alice.getByTestId('room-view-header-call').click();
	// Alice switches her camera and leaves the microphone as it is, and bob later does the
	// opposite. Bob then both hears and sees her, while she gets neither from him: the microphone
	// starts switched on and the camera off.
	await alice.getByTestId('call-header-camera').click();
	// "Cancel" comes up in the place of "Call".
	await pressTwice(alice, start(alice));
	await ring(bob).getByTestId('call-header-microphone').click();
	await ring(bob).getByTestId('incoming-conference-accept').click();
	for (const page of [alice, bob]) await expect(those(page)).toHaveCount(2);
	await expect(ring(bob)).toBeHidden();
	await expect.poll(() => receive(bob)).toEqual({ hears: true, sees: true });
	expect(await receive(alice)).toEqual({ hears: false, sees: false });
	// A change during the call has to reach the other side too. Bob's camera stays off, so only
	// `hears` turns true.
	await meeting(bob).getByRole('button', { name: 'Microphone' }).click();
	await expect.poll(() => receive(alice)).toEqual({ hears: true, sees: false });

	// Back asks first, and so does a link: the other one is still there.
	const question = alice.getByRole('alertdialog');
	// Three ways out bring up the same question. After "Cancel" both figures must still be there,
	// so neither the question nor the link may have ended the call.
	for (const leaveScreen of [
		() => alice.keyboard.press('Escape'),
		() => followLink(alice, 'shareextension?text=Look'),
		() => followLink(alice, `room?${new URLSearchParams({ host: workspace.url, path: 'channel/garden' })}`)
	]) {
		await leaveScreen();
		await question.getByRole('button', { name: 'Cancel' }).click();
		await expect(those(alice)).toHaveCount(2);
	}
	await leave(bob);
	// Alice stays in the meeting alone when bob goes, and Back still asks her.
	await expect(those(alice)).toHaveCount(1);
	await alice.keyboard.press('Escape');
	await question.getByRole('button', { name: 'End call' }).click();
	await expect(alice.getByTestId('jitsi-meet-view')).toBeHidden();
	await expect(alice.getByTestId('room-view-messages').getByText('Call ended')).toBeVisible();

	await call(alice);
	await expect(ring(bob)).toBeVisible();
	// Her page closes without hanging up, so the ring on bob's side has to end without any word
	// from her.
	await alice.close();
	await expect(ring(bob)).toBeHidden();
});

test('a call that is refused, taken back, missed or left behind is over on both sides', async ({ browser }) => {
	const workspace = await openWorkspace({ people, rooms, permissions });
	const { alice, bob } = await openBoth(browser, workspace);
	await roomRow(alice, 'bob').click();
	// A modal dialog makes the rest of its page unreachable. It stays open during this whole test,
	// so each ring has to come up above it to be pressed.
	await openDialog(bob);

	await call(alice);
	await ring(bob).getByTestId('incoming-conference-decline').click();
	await expect(alice.getByText('Call rejected')).toBeVisible();
	await expect(cancel(alice)).toBeHidden();
	// After a refusal the choices close altogether: not even "Call" is left, and the next call
	// starts from the header again.
	await expect(start(alice)).toBeHidden();

	await call(alice);
	await expect(ring(bob)).toBeVisible();
	await cancel(alice).click();
	await expect(ring(bob)).toBeHidden();

	// Taking a call back leaves the choices open, so `start` is pressed directly here, without the
	// header's button.
	await start(alice).click();
	await ring(bob).getByTestId('incoming-conference-dismiss').click();
	await expect(ring(bob)).toBeHidden();
	// Dismissing only silences bob's own ring. Alice's side goes on calling until time runs out,
	// hence the long wait.
	await expect(cancel(alice)).toBeHidden({ timeout: 40_000 });
	await expect(start(alice)).toBeHidden();
	// One message for each call so far: the refused one, the one taken back and the missed one.
	await expect(alice.getByTestId('room-view-messages').getByText('Call was not answered')).toHaveCount(3);

	await call(alice);
	await expect(ring(bob)).toBeVisible();
	// The sign-out goes straight to the store, so no screen has to be left first and the ring is
	// still on when it happens.
	await inClient(alice, ({ store }, action) => store.dispatch(action), logout());
	await expect(ring(bob)).toBeHidden();
});

test('a call comes to whoever adds another workspace, and goes on until they want to leave it', async ({ browser }) => {
	const workspace = await openWorkspace({ people, rooms, permissions });
	const { alice, bob } = await openBoth(browser, workspace);
	await bob.getByTestId('rooms-list-header-servers-list-button').click();
	await bob.getByTestId('rooms-list-header-server-add').click();
	const address = bob.getByTestId('new-server-view-input');
	// The unfinished text shows later whether the screen below the conference was kept. If it had
	// been built anew, the field would be empty.
	await address.fill('half an address');
	await roomRow(alice, 'bob').click();
	await call(alice);
	await ring(bob).getByTestId('incoming-conference-accept').click();
	await expect(those(bob)).toHaveCount(2);
	await leave(bob);
	await expect(address).toHaveValue('half an address');
	await leave(alice);

	// The room that lies below the conference has nothing to do with it.
	await bob.getByTestId('new-server-view-close').click();
	// Bob looks at "garden" while the call comes from the direct room, so the open room and the
	// room of the call differ.
	await roomRow(bob, 'garden').click();
	await call(alice);
	await ring(bob).getByTestId('incoming-conference-accept').click();
	await expect(those(bob)).toHaveCount(2);
	const { rooms: places, people: members } = workspace.records;
	const [garden, member] = [places.find('garden'), members.named('bob')];
	// Bob is removed in the records while he is in the meeting. Were either lookup empty, nothing
	// would happen, and the wait for the notice below would fail.
	if (garden && member) places.leave(garden, member);
	const dialog = bob.getByRole('alertdialog');
	await expect(dialog).toContainText('You were removed from garden');
	await dialog.getByRole('button', { name: 'OK' }).click();
	// The notice closes the room below, yet the meeting still holds both.
	await expect(those(bob)).toHaveCount(2);

	await followLink(bob, 'shareextension?text=Look');
	// This time the question is answered with "End call", and the link then has to lead on to its
	// own screen instead of being lost.
	await dialog.getByRole('button', { name: 'End call' }).click();
	await expect(bob.getByTestId('jitsi-meet-view')).toBeHidden();
	await expect(bob.getByTestId('share-list-view')).toBeVisible();
});

test('a room meets, and whoever comes later joins by its message', async ({ browser }) => {
	const workspace = await openWorkspace({ people, rooms, permissions });
	const { alice, bob } = await openBoth(browser, workspace);
	await Promise.all([alice, bob].map(page => roomRow(page, 'garden').click()));
	await call(alice);
	// In a room the caller is in the meeting at once, without waiting for anybody to accept.
	await expect(those(alice)).toHaveCount(1);
	await bob.getByTestId('video-conference-join').click();
	for (const page of [alice, bob]) await expect(those(page)).toHaveCount(2);
	await expect.poll(() => receive(alice)).toMatchObject({ hears: true });
	// The workspace ends it for everybody.
	const { conferences, messages } = workspace.records;
	// "garden" starts without messages, so its first one is that of the call, and its first block
	// carries the call's id.
	const [block] = (messages.of('garden')[0]?.blocks ?? []) as { callId: string }[];
	conferences.end(conferences.find(block?.callId ?? ''));
	// Nobody pressed anything here: both screens have to close on the word of the workspace, and
	// without a question.
	for (const page of [alice, bob]) {
		await expect(page.getByTestId('jitsi-meet-view')).toBeHidden();
		await expect(page.getByTestId('room-view-messages').getByText('Call ended')).toBeVisible();
	}
});

test('a workspace before 5.0.0 leaves the conference to the app, and its message leads there while it goes on', async ({
	client
}) => {
	const settings = { Jitsi_Enabled: true, Jitsi_Enable_Channels: true, Jitsi_SSL: false, Jitsi_URL_Room_Hash: false };
	const workspace = await openWorkspace({ people, rooms, permissions, settings, version: '4.8.0' });
	// The domain contains the workspace's port, which is known only once it runs, so this setting
	// can't be given with the others above.
	workspace.records.settings.change('Jitsi_Domain', `127.0.0.1:${workspace.port}/pages`);
	const screen = client.getByTestId('jitsi-meet-view');
	const end = async () => {
		await client.keyboard.press('Escape');
		await client.getByRole('alertdialog').getByRole('button', { name: 'End call' }).click();
		await expect(screen).toBeHidden();
	};
	await signInTo(client, workspace, 'alice');
	await roomRow(client, 'garden').click();
	await call(client);
	// With the hash setting off, the address carries the plain "garden", followed by the part
	// behind "#".
	await expect(client.getByTestId('jitsi-web-view')).toHaveAttribute('src', /\/pages\/garden#/);
	await end();
	// Alice has left, but the conference still counts as going on, so its message leads back in.
	await client.getByText('Click to join!').click();
	await expect(screen).toBeVisible();
	await end();
	const garden = workspace.records.rooms.find('garden');
	// A timeout at the epoch lies long past, so the conference counts as over. The announcement
	// goes out in the same update and can be seen: once it shows, the client has the new timeout
	// as well, and only then is the message pressed.
	if (garden) workspace.records.rooms.update(garden, { jitsiTimeout: new Date(0), announcement: 'It is over' });
	await expect(client.getByText('It is over')).toBeVisible();
	await client.getByText('Click to join!').click();
	await expect(client.getByRole('alertdialog')).toContainText('Call already ended!');
});
