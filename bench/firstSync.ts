/*
 * Times how long 2,000 rooms take to get from the workspace to alice's screen, in the client and
 * in the bare page. One workspace serves all runs, but each measurement opens and closes a profile
 * of its own, so nothing stored carries over. The client's time is read from the page's own
 * resource entries, while the bare page's is whatever syncRooms returns.
 */
import type { Page } from '@playwright/test';
import { signInTo } from '../e2e/client';
import { manyRooms } from '../workspace/records/large';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import { inBare, type Lab } from './pages';
import type { SideBySide } from './report';
import { signIn } from './session';

const COUNT = 2000;

/** Each run starts with a new browser profile, the client's and the bare page's in turn. */
export async function measureFirstSync(lab: Lab, runs: number): Promise<SideBySide> {
	const workspace = await startWorkspace({ report: () => {}, rooms: manyRooms(COUNT, ['alice', 'bob']) });
	const client: number[] = [];
	const bare: number[] = [];
	for (let run = 0; run < runs; run++) {
		client.push(await syncClient(lab, workspace));
		bare.push(await syncBare(lab, workspace));
	}
	await workspace.close();
	return { client, bare };
}

async function syncClient(lab: Lab, workspace: Workspace): Promise<number> {
	const profile = await lab.newProfile();
	const page = await lab.openClient(profile);
	// Started before signing in and awaited after it, so that the page is already looking in each
	// frame when the row appears.
	const shown = timeOfFirstRoom(page);
	await signInTo(page, workspace, 'alice');
	const time = await shown;
	await profile.close();
	return time;
}

/**
 * Counts from the start of the first subscriptions.get request, so the signing in before it stays
 * out. The timer lets the frame in which the row was found finish before the clock is read.
 */
const timeOfFirstRoom = (page: Page): Promise<number> =>
	page.evaluate(`new Promise(resolve => {
		const look = () => {
			if (!document.querySelector('[data-testid="rooms-list-view-item-project-0001"]')) return requestAnimationFrame(look);
			setTimeout(() => {
				const [request] = performance.getEntriesByType('resource').filter(({ name }) => name.includes('subscriptions.get'));
				resolve(performance.now() - request.startTime);
			});
		};
		look();
	})`);

async function syncBare(lab: Lab, workspace: Workspace): Promise<number> {
	const profile = await lab.newProfile();
	const page = await lab.openBare(profile);
	const time = await inBare(page, (bare, session) => bare.syncRooms(session), await signIn(workspace, 'alice'));
	await profile.close();
	return time;
}
