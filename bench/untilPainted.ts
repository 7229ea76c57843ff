import type { Page } from '@playwright/test';
import type { SideBySide } from './report';

/** The pages take turns, because the machine's speed drifts. */
const ROUNDS = 3;
const WARM_UP = 2;

/** A page, and what is measured there: milliseconds of one run, which begins at this part of a frame. */
type Measured = readonly [page: Page, run: (phase: number) => Promise<number>];

export async function takeTurns(client: Measured, bare: Measured, runs: number): Promise<SideBySide> {
	const times: SideBySide = { client: [], bare: [] };
	for (let round = 0; round < ROUNDS; round++) {
		times.client.push(...(await inFront(client, runs)));
		times.bare.push(...(await inFront(bare, runs)));
	}
	return times;
}

/** A page behind another one gets hardly any frames, and is slow at first when it comes back: that is the warm-up. */
async function inFront([page, open]: Measured, runs: number): Promise<number[]> {
	await page.bringToFront();
	for (let run = 0; run < WARM_UP; run++) await open(0);
	const times: number[] = [];
	for (let run = 0; run < runs; run++) times.push(await open(run / runs));
	return times;
}

const FRAME = 1000 / 60;

/**
 * From an act, given as source, until the frame that shows its result is painted. The screen takes a new picture at
 * fixed times only, so the runs start at different moments between two of them, as taps do.
 */
export const timeUntilPainted = (page: Page, act: string, isShown: string, phase: number): Promise<number> =>
	page.evaluate(`new Promise(resolve => {
		const begin = () => {
			const start = performance.now();
			const look = () => {
				if (!(${isShown})) return requestAnimationFrame(look);
				// The frame is painted when this callback has ended, and the port's message comes after that.
				const { port1, port2 } = new MessageChannel();
				port1.onmessage = () => resolve(performance.now() - start);
				port2.postMessage(null);
			};
			requestAnimationFrame(look);
			${act};
		};
		requestAnimationFrame(() => setTimeout(begin, ${phase * FRAME}));
	})`);
