import type { Page } from '@playwright/test';
import { GARDEN, type Garden, NEWEST } from './garden';
import { inBare, type Lab } from './pages';
import type { SideBySide } from './report';

/** Milliseconds from the tap on a room until its newest messages are painted, again and again in the same page. */
export async function measureOpenRoom(
	lab: Lab,
	{ workspace, rid, profile }: Garden,
	runs: number
): Promise<SideBySide> {
	const client = await lab.openClient(profile);
	const bare = await lab.openBare(profile);
	const room = JSON.stringify({ url: workspace.url, rid });
	const times: SideBySide = { client: [], bare: [] };
	// The first of each is the warm-up.
	for (let run = 0; run <= runs; run++) {
		await comeToFront(client);
		await client.locator(GARDEN).waitFor();
		const phase = run / runs;
		times.client.push(await timeUntilPainted(client, `document.querySelector('${GARDEN}').click()`, phase));
		await client.waitForTimeout(500);
		await client.getByTestId('custom-header-back').click();
		await client.locator(NEWEST).waitFor({ state: 'detached' });

		await comeToFront(bare);
		times.bare.push(await timeUntilPainted(bare, `appForTests.offered.bare.showRoom(${room})`, phase));
		await bare.waitForTimeout(500);
		await inBare(bare, ({ leaveRoom }) => leaveRoom(), null);
	}
	await client.close();
	await bare.close();
	return { client: times.client.slice(1), bare: times.bare.slice(1) };
}

/** A page behind another one gets hardly any frames. */
async function comeToFront(page: Page): Promise<void> {
	await page.bringToFront();
	await page.waitForTimeout(300);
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
