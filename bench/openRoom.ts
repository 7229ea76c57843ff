import type { Page } from '@playwright/test';
import { GARDEN, type Garden, NEWEST } from './garden';
import { inBare, type Lab } from './pages';
import type { SideBySide } from './report';

/** The pages take turns, because the machine's speed drifts. */
const ROUNDS = 3;
const WARM_UP = 2;

/** Milliseconds from the tap on a room until its newest messages are painted, again and again in the same page. */
export async function measureOpenRoom(
	lab: Lab,
	{ workspace, rid, profile }: Garden,
	runs: number
): Promise<SideBySide> {
	const client = await lab.openClient(profile);
	const bare = await lab.openBare(profile);
	const room = JSON.stringify({ url: workspace.url, rid });
	const openInClient = async (phase: number) => {
		await client.locator(GARDEN).waitFor();
		const time = await timeUntilPainted(client, `document.querySelector('${GARDEN}').click()`, phase);
		await client.waitForTimeout(500);
		await client.getByTestId('custom-header-back').tap();
		await client.locator(NEWEST).waitFor({ state: 'detached' });
		await client.waitForTimeout(300);
		return time;
	};
	const openInBare = async (phase: number) => {
		const time = await timeUntilPainted(bare, `appForTests.offered.bare.showRoom(${room})`, phase);
		await bare.waitForTimeout(500);
		await inBare(bare, ({ leaveRoom }) => leaveRoom(), null);
		await bare.waitForTimeout(300);
		return time;
	};
	const times: SideBySide = { client: [], bare: [] };
	for (let round = 0; round < ROUNDS; round++) {
		times.client.push(...(await inFront(client, openInClient, runs)));
		times.bare.push(...(await inFront(bare, openInBare, runs)));
	}
	await client.close();
	await bare.close();
	return times;
}

/** A page behind another one gets hardly any frames, and is slow at first when it comes back: that is the warm-up. */
async function inFront(page: Page, open: (phase: number) => Promise<number>, runs: number): Promise<number[]> {
	await page.bringToFront();
	for (let run = 0; run < WARM_UP; run++) await open(0);
	const times: number[] = [];
	for (let run = 0; run < runs; run++) times.push(await open(run / runs));
	return times;
}

const FRAME = 1000 / 60;

/**
 * From an act, given as source, until the frame that shows the newest message is painted. The screen takes a new picture at
 * fixed times only, so the runs start at different moments between two of them, as taps do.
 */
const timeUntilPainted = (page: Page, act: string, phase: number): Promise<number> =>
	page.evaluate(`new Promise(resolve => {
		const begin = () => {
			const start = performance.now();
			const look = () => {
				if (!document.querySelector('${NEWEST}')?.textContent) return requestAnimationFrame(look);
				// The frame is painted when this callback has ended, and the message comes after that.
				const { port1, port2 } = new MessageChannel();
				port1.onmessage = () => resolve(performance.now() - start);
				port2.postMessage(null);
			};
			requestAnimationFrame(look);
			${act};
		};
		requestAnimationFrame(() => setTimeout(begin, ${phase * FRAME}));
	})`);
