/*
 * Tests voice messages from recording to playback, and that the client lets go of the microphone,
 * sounds and file addresses when it should. watchDevice wraps the browser's own functions and
 * keeps a tally in the page, which inUse later reads as plain numbers. That only works if
 * watchDevice runs before openClient. The tests then compare the tally with what the buttons show,
 * after sending, changing rooms or locking the screen.
 */
import type { Page } from '@playwright/test';
import { inClient, openClient, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const members = ['alice', 'bob'];

const open = () =>
	openWorkspace({
		rooms: [
			{
				name: 'garden',
				members,
				messages: [
					{ from: 'bob', text: '', file: 'voice.mp3', minutesAgo: 20 },
					{ from: 'bob', text: '', file: 'voice.mp3', minutesAgo: 10 }
				]
			},
			{ name: 'tea', members }
		]
	});

/** What the page holds of the device: the microphone, sounds, and addresses of files in memory. */
interface Held {
	/**
	 * Tracks are never taken out again; inUse counts only those that are still live.
	 */
	microphones: MediaStreamTrack[];
	/**
	 * Gets an entry for each call of play, so an element that is started twice stands here twice.
	 */
	sounds: HTMLMediaElement[];
	addresses: Set<string>;
}

/** Notes it from now on. To be called before the page opens. */
async function watchDevice(page: Page): Promise<void> {
	// The function runs in every new document ahead of the page's own scripts. It is sent there as
	// text, so it can't use variables of this module; the type Held is gone by then and does no
	// harm.
	await page.addInitScript(() => {
		const held: Held = { microphones: [], sounds: [], addresses: new Set() };
		Object.assign(globalThis, { held });
		const { getUserMedia } = MediaDevices.prototype;
		MediaDevices.prototype.getUserMedia = async function (constraints) {
			const stream = await getUserMedia.call(this, constraints);
			// Reached only when the request was granted. A refusal is thrown on to the page and
			// adds nothing.
			held.microphones.push(...stream.getTracks());
			return stream;
		};
		const { play } = HTMLMediaElement.prototype;
		HTMLMediaElement.prototype.play = function () {
			held.sounds.push(this);
			return play.call(this);
		};
		const { createObjectURL, revokeObjectURL } = URL;
		URL.createObjectURL = file => {
			const address = createObjectURL(file);
			held.addresses.add(address);
			return address;
		};
		URL.revokeObjectURL = address => {
			held.addresses.delete(address);
			revokeObjectURL(address);
		};
	});
}

const inUse = (page: Page) =>
	page.evaluate(() => {
		// Tracks and media elements can't leave the page, so they are boiled down to counts and
		// playback rates here.
		const { microphones, sounds, addresses } = (globalThis as unknown as { held: Held }).held;
		return {
			microphones: microphones.filter(({ readyState }) => readyState === 'live').length,
			speeds: sounds.filter(({ paused }) => !paused).map(({ playbackRate }) => playbackRate),
			addresses: addresses.size
		};
	});

/**
 * Limited to the list of messages, so that the button for hearing one's own recording in the
 * composer isn't counted.
 */
const players = (page: Page) => page.getByTestId('room-view-messages').getByTestId('play-button');
const recorder = (page: Page, name: string) => page.getByTestId('message-composer').getByRole('button', { name });

test('a voice message is recorded, heard, sent, and played by the other at twice the speed', async ({
	page: alice,
	browser
}) => {
	const workspace = await open();
	// A context of its own gives Bob separate storage, so that the two sign-ins don't mix.
	const bob = await (await browser.newContext()).newPage();
	for (const page of [alice, bob]) {
		await watchDevice(page);
		await openClient(page);
	}
	await Promise.all([signInTo(alice, workspace, 'alice'), signInTo(bob, workspace, 'bob')]);
	await Promise.all([roomRow(alice, 'garden').click(), roomRow(bob, 'garden').click()]);

	await recorder(alice, 'Record audio message').click();
	// Long enough to be seen playing on a busy machine.
	await expect(alice.getByTestId('message-composer')).toContainText('00:06');
	expect(await inUse(alice)).toMatchObject({ microphones: 1 });
	await recorder(alice, 'Review message').click();
	await recorder(alice, 'Play').click();
	await expect(recorder(alice, 'Pause')).toBeVisible();
	// Reviewing has ended the recording, so the microphone is free while the one sound plays at
	// normal speed. An array has to match in full even here: `[1]` allows no second sound.
	expect(await inUse(alice)).toMatchObject({ microphones: 0, speeds: [1] });
	// A press so soon after that on "Review message", in the same place, would count as its second one.
	await alice.waitForTimeout(500);
	await recorder(alice, 'Send audio message').click();
	await expect(players(alice)).toHaveCount(3);
	expect(await inUse(alice)).toMatchObject({ speeds: [] });
	// Looks at what the workspace itself has stored, not at what Alice's page shows.
	const message = workspace.records.messages.of(workspace.records.rooms.named('garden')?._id ?? '').at(-1);
	expect(message?.file).toMatchObject({ name: expect.stringMatching(/^\d+\.m4a$/), type: 'audio/mp4' });

	const player = players(bob).last();
	// A locator is looked up anew at each use. Until the third message has arrived, the last
	// player would be an older one.
	await expect(players(bob)).toHaveCount(3);
	await expect(player).toHaveAccessibleName('Play');
	await player.click();
	await expect(player).toHaveAccessibleName('Pause');
	// The button is named after the current speed, and each press moves on: from 1 to 1.5, then
	// from 1.5 to 2, which is the rate checked next.
	for (const speed of ['1 x', '1.5 x']) await bob.getByRole('button', { name: `${speed} playback speed` }).click();
	expect(await inUse(bob)).toMatchObject({ speeds: [2] });
	// A busy machine plays more slowly.
	await expect(player).toHaveAccessibleName('Play', { timeout: 30_000 });
});

test('a player obeys the keyboard, the next sound follows, and a closed room leaves nothing behind', async ({
	page
}) => {
	const workspace = await open();
	await watchDevice(page);
	await openClient(page);
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	await expect(players(page)).toHaveCount(2);
	const [first, second] = [players(page).first(), players(page).last()];
	await expect(first).toHaveAccessibleName('Play');
	await first.press('Enter');
	await expect(first).toHaveAccessibleName('Pause');
	const position = page.getByRole('slider').first();
	await position.press('ArrowRight');
	// One step leads about five seconds on; the range leaves room for what has played meanwhile.
	await expect(position).toHaveAttribute('aria-valuetext', /00:0[5-7]/);
	await position.press('ArrowRight');
	// After another step the first sound comes to its end, and the second starts without being
	// pressed.
	await expect(second).toHaveAccessibleName('Pause');
	await expect(first).toHaveAccessibleName('Play');

	await recorder(page, 'Record audio message').click();
	await expect(page.getByTestId('message-composer')).toContainText('00:01');
	// Starting to record has stopped the sound. The press that follows shows that one may still be
	// started during a recording.
	await expect(second).toHaveAccessibleName('Play');
	await second.click();
	await expect.poll(() => inUse(page)).toMatchObject({ microphones: 1, speeds: [1] });
	// On a narrow screen the open room hides the list of rooms, so the way to the other room leads
	// back first. A wide one shows both.
	if (!(await roomRow(page, 'tea').isVisible())) await page.goBack();
	await roomRow(page, 'tea').click();
	// Compares all three fields, unlike the checks above: each address that was made for a file
	// has to be revoked as well. Polled, because letting go may take a moment.
	await expect.poll(() => inUse(page)).toEqual({ microphones: 0, speeds: [], addresses: 0 });
});

test('behind the screen lock nothing plays, and no microphone listens', async ({ page }) => {
	await watchDevice(page);
	await openClient(page);
	const settings = { Force_Screen_Lock: true, Force_Screen_Lock_After: 1 };
	const messages = [{ from: 'bob', text: '', file: 'voice.mp3' }];
	const workspace = await openWorkspace({ rooms: [{ name: 'garden', members, messages }], settings });
	await signInTo(page, workspace, 'alice');
	const typePasscode = async (title: string) => {
		// The digits go to the page and not to a certain field, so the screen that takes them has
		// to be there first.
		await expect(page.getByText(title)).toBeVisible();
		await page.keyboard.type('123456');
		await page.waitForTimeout(300);
	};
	await typePasscode('Passcode required by admin');
	await typePasscode('Confirm your new passcode');
	await roomRow(page, 'garden').click();

	const leaveAndReturn = async () => {
		await inClient(page, ({ store }) => store.dispatch({ type: 'APP_STATE_BACKGROUND' }));
		// Stays away long enough for the limit of 1 in the settings to run out, so that the return
		// meets the lock.
		await page.waitForTimeout(1500);
		await inClient(page, ({ store }) => store.dispatch({ type: 'APP_STATE_FOREGROUND' }));
	};
	await expect(players(page)).toHaveAccessibleName('Play');
	await players(page).click();
	await expect.poll(async () => (await inUse(page)).speeds).toEqual([1]);
	await leaveAndReturn();
	await expect(page.getByText('Enter your passcode')).toBeVisible();
	await expect.poll(async () => (await inUse(page)).speeds).toEqual([]);
	await typePasscode('Enter your passcode');

	await recorder(page, 'Record audio message').click();
	await expect.poll(async () => (await inUse(page)).microphones).toBe(1);
	await leaveAndReturn();
	await expect(page.getByText('Enter your passcode')).toBeVisible();
	await expect.poll(async () => (await inUse(page)).microphones).toBe(0);
	await typePasscode('Enter your passcode');
	// The lock has ended the listening but not thrown the recording away: after the passcode it
	// can still be sent.
	await expect(recorder(page, 'Send audio message')).toBeVisible();
});
