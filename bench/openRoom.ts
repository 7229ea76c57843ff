import type { BrowserContext, Page } from '@playwright/test';
import type { Workspace } from '../workspace/startWorkspace';
import type { Session } from './bare/workspace';
import { inBare, type Lab } from './pages';
import type { SideBySide } from './report';

export interface RoomToOpen {
	readonly workspace: Workspace;
	readonly rid: string;
	/** A browser profile in which alice is signed in and the room's messages are stored. */
	readonly profile: BrowserContext;
	/** Selects the room in the rooms list. */
	readonly row: string;
	/** Selects the room's newest message, in the client and in the bare page. */
	readonly newest: string;
	/** Source that tells whether that message stands there, with all that belongs to it. */
	readonly isShown: string;
	/** For pictures, which the bare page loads from the workspace. */
	readonly session?: Session;
}

/** The pages take turns, because the machine's speed drifts. */
const ROUNDS = 3;
const WARM_UP = 2;

/** Milliseconds from the tap on a room until its newest messages are painted, again and again in the same page. */
export async function measureOpenRoom(
	lab: Lab,
	{ workspace, rid, profile, row, newest, isShown, session }: RoomToOpen,
	runs: number
): Promise<SideBySide> {
	const client = await lab.openClient(profile);
	const bare = await lab.openBare(profile);
	const room = JSON.stringify({ url: workspace.url, rid, session });
	const openInClient = async (phase: number) => {
		await client.locator(row).waitFor();
		const time = await timeUntilPainted(client, `document.querySelector('${row}').click()`, isShown, phase);
		await client.waitForTimeout(500);
		await client.getByTestId('custom-header-back').tap();
		await client.locator(newest).waitFor({ state: 'detached' });
		await client.waitForTimeout(300);
		return time;
	};
	const openInBare = async (phase: number) => {
		const time = await timeUntilPainted(bare, `appForTests.offered.bare.showRoom(${room})`, isShown, phase);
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
const timeUntilPainted = (page: Page, act: string, isShown: string, phase: number): Promise<number> =>
	page.evaluate(`new Promise(resolve => {
		const begin = () => {
			const start = performance.now();
			const look = () => {
				if (!(${isShown})) return requestAnimationFrame(look);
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
