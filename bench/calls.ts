/** Voice calls: how soon people hear each other, and what a running call has the client draw. */
import type { BrowserContext, Page } from '@playwright/test';
import { inClient, signInTo } from '../e2e/client';
import { startWorkspace } from '../workspace/startWorkspace';
import { type Lab, leave } from './pages';
import { redrawTool, settled } from './redraws';
import type { Figure, SideBySide } from './report';

interface Ears {
	/** Milliseconds from now until sound arrives at the latest connection. */
	untilHeard(): Promise<number>;
}

/** Runs in the page before anything else does. */
function growEars(): void {
	const peers: RTCPeerConnection[] = [];
	// Every connection that the page makes from now on is recorded, with its behaviour unchanged.
	// The `extends` clause is evaluated before the assignment, so it still means the browser's own
	// class.
	window.RTCPeerConnection = class extends RTCPeerConnection {
		constructor(configuration?: RTCConfiguration) {
			super(configuration);
			peers.push(this);
		}
	};
	const ears: Ears = {
		async untilHeard() {
			const start = performance.now();
			// Looks up the latest connection afresh at each poll. No connection, no receiver and
			// no source yet all count as silence, so this waits for as long as nothing arrives.
			const hears = () => peers.at(-1)?.getReceivers()[0]?.getSynchronizationSources().length;
			while (!hears()) await new Promise(resolve => setTimeout(resolve, 1));
			return performance.now() - start;
		}
	};
	Object.assign(globalThis, { ears });
}

/**
 * For the type checker only: callbacks given to `evaluate` run in the page, where `growEars` has
 * put the real one.
 */
declare const ears: Ears;

const CLOCK = 'call-view-header-title';

/** Milliseconds from the press on "Answer" until the first sound arrives there. */
export async function measureAnswering(lab: Lab, runs: number): Promise<SideBySide & { readonly redraws: Figure }> {
	const workspace = await startWorkspace({ report: () => {} });
	const profiles: BrowserContext[] = [];
	const openClient = async (user: string) => {
		const profile = await lab.newProfile();
		profiles.push(profile);
		await profile.grantPermissions(['microphone']);
		// The helper that keeps the names of inner functions, where a script has compiled them.
		await profile.addInitScript('globalThis.__name = it => it');
		await profile.addInitScript(growEars);
		await profile.addInitScript(redrawTool('data-testid'));
		const page = await lab.openClient(profile);
		await signInTo(page, workspace, user);
		await page.getByTestId('rooms-list-view-item-general').waitFor();
		return page;
	};
	const alice = await openClient('alice');
	const bob = await openClient('bob');
	const bobId = workspace.records.people.named('bob')?._id ?? '';
	// The clients were opened one after the other, so this is alice's profile. Both bare pages
	// share it: a BroadcastChannel reaches only pages of the same profile and origin, and they
	// need its microphone permission and its ears.
	const context = profiles[0];
	if (!context) throw new Error('There are two');
	const bare = [await lab.openBare(context), await lab.openBare(context)] as const;

	const ring = async () => {
		await inClient(alice, ({ calls }, id) => calls.mediaSessionInstance.startCall(id, 'user'), bobId);
		await bob.getByTestId('incoming-call-accept').waitFor();
		// The caller's microphone is open by now, as it is when a person answers.
		await bob.waitForTimeout(500);
	};
	// Click and clock share one `evaluate`, so no round trip between the test and the page is
	// counted.
	const answer = () =>
		bob.evaluate(() => {
			document.querySelector<HTMLElement>('[data-testid="incoming-call-accept"]')?.click();
			return ears.untilHeard();
		});
	// Waits until bob's side has closed too, so that the next ring doesn't meet the old call.
	const hangUp = async () => {
		await inClient(alice, ({ calls }) => calls.useCallStore.getState().endCall());
		await bob.getByTestId('media-call-header').waitFor({ state: 'hidden' });
		await bob.waitForTimeout(500);
	};

	const times: { client: number[]; bare: number[] } = { client: [], bare: [] };
	// The first of each loads and compiles what the others find.
	for (let run = 0; run <= runs; run++) {
		await ring();
		const client = await answer();
		await hangUp();
		const least = await connectBare(...bare);
		// With five runs there are six rounds, and the figures of round 0 are dropped.
		if (run === 0) continue;
		times.client.push(client);
		times.bare.push(least);
	}

	await ring();
	await answer();
	await bob.getByTestId('media-call-header-collapse').click();
	// This result is dropped on purpose: what collapsing the call redrew should not be counted as
	// the work of a running call.
	await settled(bob);
	await bob.waitForTimeout(2000);
	const drawn = await settled(bob);
	await Promise.all(bare.map(leave));
	await Promise.all(profiles.map(profile => profile.close()));
	await workspace.close();
	// The clock is expected to be redrawn, so it alone gives a ratio of 0. The clock and two other
	// places give 2, and nothing at all gives 1, because a clock that stands still is a failure as
	// well.
	const others = drawn.filter(place => place !== CLOCK);
	const redraws = {
		what: 'Redrawn by a running call',
		client: drawn.join(' ') || 'nothing',
		bare: CLOCK,
		ratio: others.length + (drawn.includes(CLOCK) ? 0 : 1),
		limit: 0
	};
	return { ...times, redraws };
}

/** Two connections that hand each other their descriptions directly. The caller's microphone is on before. */
async function connectBare(caller: Page, callee: Page): Promise<number> {
	// Not awaited here: it resolves only when the callee says "over", which happens further down,
	// so waiting now would never end.
	const called = caller.evaluate(async () => {
		const line = new BroadcastChannel('line');
		const peer = new RTCPeerConnection();
		const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
		for (const track of stream.getTracks()) peer.addTrack(track, stream);
		await new Promise<void>(resolve => {
			// Three kinds of message arrive: "over" ends the call, "answered" asks for the offer,
			// and anything else is the callee's description.
			line.onmessage = async ({ data }) => {
				if (data === 'over') {
					for (const track of stream.getTracks()) track.stop();
					peer.close();
					line.close();
					resolve();
				} else if (data === 'answered') {
					await peer.setLocalDescription();
					// Candidates are not sent one by one, so the description must wait until it
					// contains them all.
					while (peer.iceGatheringState !== 'complete') await new Promise(done => setTimeout(done, 1));
					// A description object can't be cloned into a message, but its plain JSON form
					// can.
					line.postMessage(peer.localDescription?.toJSON());
				} else {
					await peer.setRemoteDescription(data);
				}
			};
		});
	});
	// Gives the caller time to open its microphone and listen on the channel. A BroadcastChannel
	// keeps nothing for late listeners, so an early "answered" would be lost and both sides would
	// wait forever.
	await callee.waitForTimeout(500);
	const time = await callee.evaluate(async () => {
		const line = new BroadcastChannel('line');
		const peer = new RTCPeerConnection();
		// Requested without waiting, so the microphone opens while the caller prepares its offer.
		const microphone = navigator.mediaDevices.getUserMedia({ audio: true });
		line.onmessage = async ({ data }) => {
			const stream = await microphone;
			for (const track of stream.getTracks()) peer.addTrack(track, stream);
			await peer.setRemoteDescription(data);
			// Without an argument this creates what the state calls for: an answer here, after the
			// remote offer, and an offer on the caller's side.
			await peer.setLocalDescription();
			while (peer.iceGatheringState !== 'complete') await new Promise(done => setTimeout(done, 1));
			line.postMessage(peer.localDescription?.toJSON());
		};
		peer.ontrack = ({ track }) => {
			const sound = new Audio();
			sound.srcObject = new MediaStream([track]);
			void sound.play();
		};
		line.postMessage('answered');
		const heard = await ears.untilHeard();
		line.postMessage('over');
		for (const track of (await microphone).getTracks()) track.stop();
		peer.close();
		line.close();
		return heard;
	});
	// The caller has closed its connection by then, so nothing of it runs into the next round.
	await called;
	return time;
}
