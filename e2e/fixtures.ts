import { test as base, type Page } from '@playwright/test';
import { startWorkspace, type Workspace, type WorkspaceOptions } from '../workspace/startWorkspace';
import { openClient } from './client';

export { expect } from '@playwright/test';

interface Fixtures {
	closesWorkspaces: undefined;
	/** The demo workspace as `npm start` has it. */
	workspace: Workspace;
	/** The client, started in this page. */
	client: Page;
}

const workspaces: Workspace[] = [];

/** Starts a workspace of the test's own, on a free port. It closes when the test ends. */
export async function openWorkspace(options?: WorkspaceOptions): Promise<Workspace> {
	const workspace = await startWorkspace(options);
	workspaces.push(workspace);
	return workspace;
}

export const test = base.extend<Fixtures>({
	baseURL: ({ browserName: _ }, use) => use(process.env.CLIENT_URL),
	closesWorkspaces: [
		async ({ browserName: _ }, use) => {
			await use(undefined);
			await Promise.all(workspaces.splice(0).map(workspace => workspace.close()));
		},
		{ auto: true }
	],
	workspace: async ({ browserName: _ }, use) => use(await openWorkspace()),
	client: async ({ page }, use) => {
		await openClient(page);
		await use(page);
	}
});
