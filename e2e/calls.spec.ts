import type { Browser, Page } from '@playwright/test';
import type { Workspace } from '../workspace/startWorkspace';
import { inClient, openClient, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const permissions = { 'allow-internal-voice-calls': ['user'] };

/** A client that can be called, in a browser of its own. */
async function openPhone(browser: Browser, workspace: Workspace, user: string): Promise<Page> {
	const context = await browser.newContext({ baseURL: process.env.CLIENT_URL });
	const page = await context.newPage();
	// The test looks at the connections and the microphones that the client opens.
	await context.addInitScript(() => {
		const opened = { peers: [] as RTCPeerConnection[], tracks: [] as MediaStreamTrack[] };
		Object.assign(window, { opened });
		window.RTCPeerConnection = class extends RTCPeerConnection {
			constructor(configuration?: RTCConfiguration) {
				super(configuration);
				opened.peers.push(this);
			}
		};
		const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
		navigator.mediaDevices.getUserMedia = async constraints => {
			const stream = await open(constraints);
			opened.tracks.push(...stream.getTracks());
			return stream;
		};
	});
	await openClient(page);
	await inClient(page, ({ calls }) => calls.callScreen.offer(() => {}));
	await signInTo(page, workspace, user);
	await expect.poll(() => inClient(page, ({ calls }) => calls.mediaSessionInstance.isStarted())).toBe(true);
	return page;
}

/** How much sound has arrived within a second. */
const listen = (page: Page) =>
	page.evaluate(async () => {
		const { peers } = (window as unknown as { opened: { peers: RTCPeerConnection[] } }).opened;
		const energy = async () => {
			const stats = (await peers.at(-1)?.getStats()) ?? new Map();
			return [...stats.values()].find(({ type }) => type === 'inbound-rtp')?.totalAudioEnergy ?? 0;
		};
		const before = await energy();
		await new Promise(resolve => setTimeout(resolve, 1500));
		return (await energy()) - before;
	});

const state = (page: Page) => inClient(page, ({ calls }) => calls.useCallStore.getState().callState);

test('two people hear each other, silence is silence, and nothing stays open', async ({ browser }) => {
	const workspace = await openWorkspace({ permissions });
	const [alice, bob] = await Promise.all(['alice', 'bob'].map(user => openPhone(browser, workspace, user)));
	if (!alice || !bob) throw new Error('There are two');
	const bobId = workspace.records.people.named('bob')?._id ?? '';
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
	expect(Math.min(...(await sound()))).toBeGreaterThan(0);

	await inClient(alice, ({ calls }) => calls.useCallStore.getState().toggleMute());
	await expect.poll(() => inClient(bob, ({ calls }) => calls.useCallStore.getState().remoteMute)).toBe(true);
	// What was said before is still on its way.
	await expect.poll(() => listen(bob)).toBeLessThan(1e-6);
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
				const { tracks } = (window as unknown as { opened: { tracks: MediaStreamTrack[] } }).opened;
				return tracks.filter(({ readyState }) => readyState === 'live').length;
			});
		await expect.poll(open).toBe(0);
	}

	await call();
	await bob.close({ runBeforeUnload: true });
	await expect.poll(() => state(alice)).toBe('none');
});
