import type { Page } from '@playwright/test';
import { signInTo } from '../e2e/client';
import { manyRooms } from '../workspace/records/large';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import type { Session } from './bare/syncRooms';
import { inBare, type Lab } from './pages';

const COUNT = 2000;

/** Each run starts with a new browser profile, the client's and the bare page's in turn. */
export async function measureFirstSync(lab: Lab, runs: number) {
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
	const shown = timeOfFirstRoom(page);
	await signInTo(page, workspace, 'alice');
	const time = await shown;
	await profile.close();
	return time;
}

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
	const time = await inBare(page, (bare, session) => bare.syncRooms(session), await signIn(workspace));
	await profile.close();
	return time;
}

async function signIn({ url }: Workspace): Promise<Session> {
	const reply = await fetch(`${url}/api/v1/login`, {
		method: 'POST',
		headers: { 'Content-Type': 'application/json' },
		body: JSON.stringify({ user: 'alice', password: 'alice-demo' })
	});
	const { data } = (await reply.json()) as { data: Omit<Session, 'url'> };
	return { url, ...data };
}
