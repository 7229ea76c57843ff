/*
 * Measures how long the client takes from the request for its page until the row of the room
 * "general" is there, in English and in each given language. Every language gets a profile that
 * has signed in once beforehand. The profiles then take turns, and the English times become the
 * baseline of each pair.
 */
import type { Page } from '@playwright/test';
import { roomRow, signInTo } from '../e2e/client';
import { startWorkspace } from '../workspace/startWorkspace';
import { type Lab, leave } from './pages';
import type { SideBySide } from './report';

/** Starts of the client by users of other languages, each beside one by a user who reads English. */
export async function measureStart(lab: Lab, languages: readonly string[], runs: number): Promise<SideBySide[]> {
	const workspace = await startWorkspace({ report: () => {} });
	const alice = workspace.records.people.named('alice');
	const profiles = [];
	for (const language of ['en', ...languages]) {
		// All profiles sign in as alice, so her record must hold this language before the sign-in
		// below.
		if (alice) alice.language = language;
		const profile = await lab.newProfile(language);
		const page = await lab.openClient(profile);
		await signInTo(page, workspace, 'alice');
		await roomRow(page, 'general').waitFor();
		await leave(page);
		profiles.push(profile);
	}
	const times: number[][] = profiles.map(() => []);
	for (let run = 0; run < runs; run++) {
		// Going through all languages within one run spreads a drift of the machine's speed over
		// them.
		for (const [index, profile] of profiles.entries()) {
			const page = await lab.openClient(profile);
			times[index]?.push(await timeOfRooms(page));
			await leave(page);
		}
	}
	for (const profile of profiles) await profile.close();
	await workspace.close();
	// "en" went in first, so the first list is the baseline. Two further languages give two pairs
	// that share this one English array.
	const [english = [], ...others] = times;
	return others.map(client => ({ client, bare: english }));
}

/** Since the page was asked for. */
const timeOfRooms = (page: Page): Promise<number> =>
	page.evaluate(`new Promise(resolve => {
		const look = () => {
			if (!document.querySelector('[data-testid="rooms-list-view-item-general"]')) return requestAnimationFrame(look);
			setTimeout(() => resolve(performance.now()));
		};
		look();
	})`);
