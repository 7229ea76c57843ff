/*
 * Places, answers, mutes, holds and ends calls between clients that each run in a browser context
 * of their own, and measures the sound that arrives. openPhone() first wraps the browser's
 * connections and microphones, so that a page keeps a list of them in window.opened; listen() and
 * notes() read the newest connection from it, and one test counts the tracks still live. Calls are
 * driven through the screen, or past it through the client's stores with inClient(). A change on
 * one side takes time to reach the other, so checks that wait for one are polled.
 */
import type { Browser, Page } from '@playwright/test';
import type { Workspace } from '../workspace/startWorkspace';
import { openNetwork } from '../workspace/testing/network';
import { followLink, inClient, openClient, openDialog, pressTwice, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const permissions = { 'allow-internal-voice-calls': ['user'] };

/** A client that can be called, in a browser of its own. */
async function openPhone(browser: Browser, workspace: Workspace, user: string): Promise<Page> {
	const context = await browser.newContext({ baseURL: process.env.CLIENT_URL });
	const page = await context.newPage();
	// The test looks at the connections and the microphones that the client opens.
	await context.addInitScript(() => {
		// Init scripts run before the page's own at each load, so this has to be registered before
		// openClient(): the list is there before the client can open anything, and a reload starts
		// it empty.
		const opened = { peers: [] as RTCPeerConnection[], tracks: [] as MediaStreamTrack[] };
		Object.assign(window, { opened });
		// `extends` is evaluated before the assignment, so the parent is still the browser's own
		// class.
		window.RTCPeerConnection = class extends RTCPeerConnection {
			constructor(configuration?: RTCConfiguration) {
				super(configuration);
				opened.peers.push(this);
			}
		};
		// Kept before it is replaced, or the wrapper would call itself, and bound, because it
		// fails without its mediaDevices.
		const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
		navigator.mediaDevices.getUserMedia = async constraints => {
			const stream = await open(constraints);
			opened.tracks.push(...stream.getTracks());
			return stream;
		};
	});
	await openClient(page);
	await signInTo(page, workspace, user);
	await expect.poll(() => inClient(page, ({ calls }) => calls.mediaSessionInstance.isStarted())).toBe(true);
	return page;
}

/** How much sound has arrived within a second. */
const listen = (page: Page) =>
	page.evaluate(async () => {
		const { peers } = (window as unknown as { opened: { peers: RTCPeerConnection[] } }).opened;
		const energy = async () => {
			// totalAudioEnergy adds up from the start of the stream, so only the difference of two
			// readings tells of the present: 0.40 and then 0.52 is 0.12 of sound, while silence
			// adds next to nothing. Without a connection both readings are 0, and a check for
			// sound goes on waiting.
			const stats = (await peers.at(-1)?.getStats()) ?? new Map();
			return [...stats.values()].find(({ type }) => type === 'inbound-rtp')?.totalAudioEnergy ?? 0;
		};
		const before = await energy();
		await new Promise(resolve => setTimeout(resolve, 1500));
		return (await energy()) - before;
	});

/** The two strongest notes in what arrives within a second, in hertz. */
const notes = (page: Page) =>
	page.evaluate(async () => {
		const { peers } = (window as unknown as { opened: { peers: RTCPeerConnection[] } }).opened;
		const track = peers.at(-1)?.getReceivers()[0]?.track;
		const context = new AudioContext();
		// 4096 samples give 2048 bins, at 48 kHz about 11.7 Hz wide each. Without smoothing a
		// reading holds nothing of the ones before it.
		const analyser = new AnalyserNode(context, { fftSize: 4096, smoothingTimeConstant: 0 });
		context.createMediaStreamSource(new MediaStream(track ? [track] : [])).connect(analyser);
		// Starts far below the -60 that a peak needs, so a second of silence yields no notes at
		// all.
		const loudest = new Float32Array(analyser.frequencyBinCount).fill(-200);
		const now = new Float32Array(analyser.frequencyBinCount);
		// A reading about every 20 ms, of which the one with the highest peak stays, catches a
		// tone that is much shorter than the second.
		for (const end = Date.now() + 1000; Date.now() < end; await new Promise(resolve => setTimeout(resolve, 20))) {
			analyser.getFloatFrequencyData(now);
			if (Math.max(...now) > Math.max(...loudest)) loudest.set(now);
		}
		await context.close();
		// Of two equal neighbours only the right one counts, because of >= on one side and > on
		// the other. The outermost bins compare with 0, which a level below 0 dB can't reach, so
		// they drop out.
		const isPeak = (level: number, bin: number) =>
			level >= (loudest[bin - 1] ?? 0) && level > (loudest[bin + 1] ?? 0) && level > -60;
		// Ordered by strength to choose two, then by pitch, so that callers get the lower one
		// first. At 48 kHz bin 66 is 66 × 48000 / 4096, about 773 Hz, and bin 114 about 1336 Hz.
		return [...loudest.keys()]
			.filter(bin => isPeak(loudest[bin] ?? 0, bin))
			.sort((one, other) => (loudest[other] ?? 0) - (loudest[one] ?? 0))
			.slice(0, 2)
			.map(bin => (bin * context.sampleRate) / analyser.fftSize)
			.sort((one, other) => one - other);
	});

const state = (page: Page) => inClient(page, ({ calls }) => calls.useCallStore.getState().callState);

test('a call begins in a room and stays above every screen while people write on', async ({ browser }) => {
	const workspace = await openWorkspace({ permissions });
	const [alice, bob] = await Promise.all(['alice', 'bob'].map(user => openPhone(browser, workspace, user)));
	if (!alice || !bob) throw new Error('There are two');
	await roomRow(alice, 'bob').click();
	await alice.getByTestId('room-view-header-call').click();
	await alice.getByTestId('new-media-call-button').click();
	await expect(alice.getByTestId('call-view-header-subtitle')).toHaveText('Calling...');
	await expect(alice.getByTestId('call-view-end')).toHaveAccessibleName('Cancel');
	// "End" comes up in the place of "Accept".
	await pressTwice(bob, bob.getByTestId('incoming-call-accept'));
	for (const page of [alice, bob]) {
		await expect(page.getByTestId('call-view-end')).toHaveAccessibleName('End');
		await expect.poll(() => listen(page)).toBeGreaterThan(0);
	}

	await alice.getByTestId('call-view-mute').click();
	await expect(bob.getByTestId('call-view-header-subtitle')).toHaveText('Muted');
	await alice.getByTestId('call-view-dialpad').click();
	for (const key of ['1', '#']) await alice.getByTestId(`dialpad-button-${key}`).click();
	await expect(alice.getByTestId('dialpad-input')).toHaveValue('1#');
	// The keys have to reach the workspace as tones, not just the input on the screen.
	await expect.poll(() => workspace.records.voiceCalls.all()[0]?.tones).toBe('1#');
	await alice.keyboard.press('Escape');

	// From the call to the conversation and back, and on in another room.
	await alice.getByTestId('call-view-message').click();
	await expect(alice.getByTestId('call-view-container')).toBeHidden();
	await alice.getByTestId('media-call-header-collapse').click();
	await expect(alice.getByTestId('call-view-container')).toBeVisible();
	// The button works both ways; collapsed again, the call leaves the conversation in view for
	// the checks at the end.
	await alice.getByTestId('media-call-header-collapse').click();
	await bob.getByTestId('media-call-header-collapse').click();
	await roomRow(bob, 'general').click();
	const composer = bob.getByTestId('message-composer-input').filter({ visible: true });
	await composer.fill('As I was saying');
	await expect(bob.getByTestId('call-view-header-title')).toContainText(/Alice.* - 00:/);

	await alice.getByTestId('media-call-header-end').click();
	for (const page of [alice, bob]) await expect(page.getByTestId('media-call-header')).toBeHidden();
	await expect(composer).toHaveValue('As I was saying');
	await expect(alice.getByTestId('message-composer-input').filter({ visible: true })).toBeVisible();
});

test('the way into another workspace or another tab asks before it ends a call', async ({ browser }) => {
	const [workspace, other] = await Promise.all([openWorkspace({ permissions }), openWorkspace()]);
	const [alice, bob] = await Promise.all(['alice', 'bob'].map(user => openPhone(browser, workspace, user)));
	if (!alice || !bob) throw new Error('There are two');
	await roomRow(alice, 'bob').click();
	await alice.getByTestId('room-view-header-call').click();
	// Whoever rings doesn't wait until it is closed, nor for one that opens meanwhile.
	await openDialog(bob);
	await alice.getByTestId('new-media-call-button').click();
	await expect(bob.getByTestId('incoming-call')).toBeVisible();
	await openDialog(bob);
	await bob.getByTestId('incoming-call-accept').click();
	await expect.poll(() => state(alice)).toBe('active');

	const lead = ({ url }: Workspace) =>
		followLink(alice, `room?${new URLSearchParams({ host: url, path: 'channel/general' })}`);
	await lead(workspace);
	await expect(alice.getByTestId('room-view-title-general').filter({ visible: true })).toBeVisible();
	const question = alice.getByRole('alertdialog', { name: 'End call' });
	await lead(other);
	await question.getByRole('button', { name: 'Cancel' }).click();
	await expect(question).toBeHidden();
	// Asked of Bob, whose side would learn of an end that Alice's screen might not show.
	expect(await state(bob)).toBe('active');

	const tab = await alice.context().newPage();
	await tab.goto('/');
	await tab.getByTestId('other-tab-view-use-here').click();
	await tab.getByRole('alertdialog', { name: 'End call' }).getByRole('button', { name: 'Cancel' }).click();
	expect(await state(bob)).toBe('active');
	await tab.close();
	// dispatchEvent() returns false when a listener has called preventDefault(), which is how a
	// page asks to be kept open. So false is expected during a call and true after it.
	const mayClose = () => alice.evaluate(() => window.dispatchEvent(new Event('beforeunload', { cancelable: true })));
	expect(await mayClose()).toBe(false);

	await lead(other);
	await question.getByRole('button', { name: 'End call' }).click();
	await expect(alice.getByTestId('workspace-view-login')).toBeVisible();
	await expect.poll(() => state(bob)).toBe('none');
	expect(await mayClose()).toBe(true);
});

test('people are called from wherever their names stand, by those who may', async ({ browser }, { project }) => {
	const workspace = await openWorkspace({ permissions });
	const alice = await openPhone(browser, workspace, 'alice');
	const sheet = alice.getByTestId('new-media-call-button');
	const chosen = alice.getByTestId('new-media-call-clear-selected-peer');
	const closeSheet = async () => {
		await alice.keyboard.press('Escape');
		await expect(sheet).toBeHidden();
	};

	await alice.getByTestId('rooms-list-view-create-channel').click();
	await alice.getByTestId('new-message-view-item-bob-call').click();
	await expect(chosen).toBeVisible();
	await closeSheet();
	await alice.getByTestId('new-message-view-close').click();

	if (project.name === 'phone') {
		await alice.getByTestId('rooms-list-view-sidebar').click();
		await alice.getByTestId('sidebar-media-call').click();
		await expect(sheet).toBeDisabled();
		const search = alice.getByTestId('new-media-call-search-input');
		// The sheet is smaller without the list.
		await search.fill('a');
		await pressTwice(alice, alice.getByRole('button', { name: 'a', exact: true }));
		await chosen.click();
		await search.fill('lindq');
		await alice.getByRole('button', { name: 'Bob Lindqvist' }).click();
		await expect(sheet).toBeEnabled();
		await closeSheet();
		// One Escape closes the sheet alone; the sidebar below it needs a second.
		await expect(alice.getByTestId('sidebar-media-call')).toBeInViewport();
		await alice.keyboard.press('Escape');
		await expect(alice.getByTestId('sidebar-media-call')).not.toBeInViewport();
	}

	await roomRow(alice, 'bob').click();
	await alice.getByTestId('room-header').click();
	await alice.getByTestId('room-actions-info').click();
	await alice.getByTestId('room-info-view-phone').click();
	await expect(chosen).toBeVisible();

	// The browser says no.
	await alice.evaluate(() => {
		// Every query is answered with "denied", whichever permission it asks about, until the
		// page loads again.
		navigator.permissions.query = async () => ({ state: 'denied' }) as PermissionStatus;
	});
	await sheet.click();
	await expect(alice.getByText('Microphone access needed to record audio')).toBeVisible();
	await alice.getByRole('button', { name: 'OK' }).click();
	await expect(sheet).toBeHidden();

	for (const callees of ['internal', 'external']) {
		workspace.records.permissions.change(`allow-${callees}-voice-calls`, []);
	}
	await expect(alice.getByTestId('room-info-view-phone')).toBeHidden();
});

test('two people hear each other, silence is silence, and nothing stays open', async ({ browser }) => {
	const workspace = await openWorkspace({ permissions });
	const [alice, bob] = await Promise.all(['alice', 'bob'].map(user => openPhone(browser, workspace, user)));
	if (!alice || !bob) throw new Error('There are two');
	const bobId = workspace.records.people.named('bob')?._id ?? '';
	// Goes past the screens, since sound is what is tested. The function runs in the page and
	// can't see bobId, which is why it is handed over as an argument. Answering waits for exactly
	// one ringing call, whose id it takes.
	const call = async () => {
		await inClient(alice, ({ calls }, id) => calls.mediaSessionInstance.startCall(id, 'user'), bobId);
		await expect.poll(() => inClient(bob, ({ calls }) => calls.useRingingCalls.getState().calls.length)).toBe(1);
		await inClient(bob, ({ calls }) =>
			calls.mediaSessionInstance.answerCall(calls.useRingingCalls.getState().calls[0]?.callId ?? '')
		);
		for (const page of [alice, bob]) await expect.poll(() => state(page)).toBe('active');
	};
	await call();
	const sound = () => Promise.all([listen(alice), listen(bob)]);
	// For sound the smaller of the two has to be above 0, for silence the larger has to be near 0;
	// so either check covers both directions.
	expect(Math.min(...(await sound()))).toBeGreaterThan(0);

	await inClient(alice, ({ calls }) => calls.useCallStore.getState().toggleMute());
	await expect.poll(() => inClient(bob, ({ calls }) => calls.useCallStore.getState().remoteMute)).toBe(true);
	// What was said before is still on its way.
	await expect.poll(() => listen(bob)).toBeLessThan(1e-6);
	// Muting works one way: Alice still hears Bob, whereas the hold below silences both.
	expect(await listen(alice)).toBeGreaterThan(0);

	await inClient(alice, ({ calls }) => calls.useCallStore.getState().toggleMute());
	await inClient(bob, ({ calls }) => calls.useCallStore.getState().toggleHold());
	await expect.poll(() => inClient(alice, ({ calls }) => calls.useCallStore.getState().remoteHeld)).toBe(true);
	await expect.poll(async () => Math.max(...(await sound()))).toBeLessThan(1e-6);
	await inClient(bob, ({ calls }) => calls.useCallStore.getState().toggleHold());
	await expect.poll(async () => Math.min(...(await sound()))).toBeGreaterThan(0);

	await inClient(alice, ({ calls }) => calls.useCallStore.getState().endCall());
	for (const page of [alice, bob]) {
		await expect.poll(() => state(page)).toBe('none');
		const open = () =>
			page.evaluate(() => {
				// A stopped track is "ended"; one that is still "live" would keep the microphone
				// in use after the call.
				const { tracks } = (window as unknown as { opened: { tracks: MediaStreamTrack[] } }).opened;
				return tracks.filter(({ readyState }) => readyState === 'live').length;
			});
		await expect.poll(open).toBe(0);
	}

	await call();
	// Runs the page's beforeunload handlers, which close() otherwise skips, and doesn't wait for
	// the page to be gone.
	await bob.close({ runBeforeUnload: true });
	await expect.poll(() => state(alice)).toBe('none');
});

test('a telephone number is dialled like a colleague, and hears the keypad', async ({ browser }) => {
	const workspace = await openWorkspace();
	const alice = await openPhone(browser, workspace, 'alice');
	await roomRow(alice, 'bob').click();
	await alice.getByTestId('room-view-header-call').click();
	await alice.getByTestId('new-media-call-clear-selected-peer').click();
	await alice.getByTestId('new-media-call-search-input').fill('+49 30 1234');
	await alice.getByRole('button', { name: '+49 30 1234' }).click();
	await alice.getByTestId('new-media-call-button').click();
	await expect(alice.getByTestId('caller-info-name')).toHaveText('+49 30 1234');
	await expect(alice.getByTestId('call-view-end')).toHaveAccessibleName('End');
	await expect.poll(() => listen(alice)).toBeGreaterThan(0);

	// What arrives goes silent with her own microphone, so the far end sends back what it gets.
	// Muted, the line carries nothing but the keypad when its notes are measured.
	await alice.getByTestId('call-view-mute').click();
	await expect.poll(() => listen(alice)).toBeLessThan(1e-6);
	await alice.getByTestId('call-view-dialpad').click();
	// Not awaited until the key is pressed: the second of listening has to be running when the
	// tone sounds.
	const heard = notes(alice);
	await alice.getByTestId('dialpad-button-5').click();
	const [low = 0, high = 0] = await heard;
	// Key 5 is the pair of 770 and 1336 Hz. Notes are measured in whole bins, 773 for 770 for
	// example, so less than 15 Hz of play is allowed; a missing note counts as 0 and fails.
	expect([Math.abs(low - 770) < 15, Math.abs(high - 1336) < 15]).toEqual([true, true]);
	await alice.keyboard.press('Escape');

	// Unmuted first, so that the silence below comes from the hold.
	await alice.getByTestId('call-view-mute').click();
	await alice.getByTestId('call-view-hold').click();
	await expect.poll(() => listen(alice)).toBeLessThan(1e-6);
	await alice.getByTestId('call-view-hold').click();
	await expect.poll(() => listen(alice)).toBeGreaterThan(0);
	await alice.getByTestId('call-view-end').click();
	await expect(alice.getByTestId('media-call-header')).toBeHidden();
	expect(workspace.records.voiceCalls.all()).toEqual([]);
});

test('a call goes on over lost connections, whatever happens meanwhile, and however many devices ring', async ({
	browser
}) => {
	const workspace = await openWorkspace({ permissions });
	// Each network has an address of its own to the same workspace, so one device can be cut off
	// alone.
	const [near, far, aside] = await Promise.all([1, 2, 3].map(() => openNetwork(workspace)));
	if (!near || !far || !aside) throw new Error('There are three');
	const open = (user: string, { url }: typeof near) => openPhone(browser, { ...workspace, url }, user);
	const [alice, bob, tablet] = await Promise.all([open('alice', near), open('bob', far), open('bob', aside)]);
	const ringing = (page: Page) => inClient(page, ({ calls }) => calls.useRingingCalls.getState().calls.length);
	// This toggles, so the calls below alternate: on, off, on, off. Leaving one out would turn the
	// rest round.
	const hold = (page: Page) => inClient(page, ({ calls }) => calls.useCallStore.getState().toggleHold());
	const isConnected = (page: Page) => inClient(page, ({ store }) => store.getState().meteor.connected);
	const lose = async ({ cut }: typeof near, page: Page) => {
		cut();
		// The client connects again by itself, and the gap can be short; looking every 20 ms keeps
		// it from being missed.
		await expect.poll(() => isConnected(page), { intervals: [20] }).toBe(false);
	};
	const hearEachOther = async () => {
		for (const page of [alice, bob]) await expect.poll(() => listen(page)).toBeGreaterThan(0);
	};

	const bobId = workspace.records.people.named('bob')?._id ?? '';
	await inClient(alice, ({ calls }, id) => calls.mediaSessionInstance.startCall(id, 'user'), bobId);
	for (const page of [bob, tablet]) await expect.poll(() => ringing(page)).toBe(1);
	// Cut off while it rings, the tablet may not have heard that Bob answered elsewhere; its late
	// refusal mustn't end the call.
	await lose(aside, tablet);
	await bob.getByTestId('incoming-call-accept').click();
	// What it says reaches the workspace late.
	await tablet.getByTestId('incoming-call-decline').click();
	await hearEachOther();
	await expect.poll(() => isConnected(tablet)).toBe(true);

	await hold(alice);
	await expect.poll(() => listen(bob)).toBeLessThan(1e-6);
	await lose(near, alice);
	// Taken off hold with the connection just lost; the sound must come back all the same.
	await hold(alice);
	await hearEachOther();

	await lose(far, bob);
	// Now the one who is to be silenced is cut off, and must learn of the hold on return.
	await hold(alice);
	await expect.poll(() => isConnected(bob)).toBe(true);
	await expect.poll(() => listen(bob)).toBeLessThan(1e-6);
	await hold(alice);
	await hearEachOther();

	for (const [network, page] of [
		[far, bob],
		[aside, tablet]
	] as const)
		await lose(network, page);
	// Ends just after both of Bob's devices were cut off, so they have to learn of it once they
	// are back.
	await alice.getByTestId('call-view-end').click();
	await expect.poll(() => state(bob)).toBe('none');
	// It can place a call again.
	await expect.poll(() => isConnected(tablet)).toBe(true);
	await roomRow(tablet, 'alice').click();
	await tablet.getByTestId('room-view-header-call').click();
	await tablet.getByTestId('new-media-call-button').click();
	await expect.poll(() => ringing(alice)).toBe(1);
	for (const network of [near, far, aside]) network.close();
});
