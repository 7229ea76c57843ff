import { test as base, type Page } from '@playwright/test';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';

export { expect } from '@playwright/test';

interface Fixtures {
	/** A demo workspace of the test's own, on a free port. */
	workspace: Workspace;
	/** The client, started in this page and open to tests (see app/platform/testDoubles.ts). */
	client: Page;
}

export const test = base.extend<Fixtures>({
	baseURL: ({ browserName: _ }, use) => use(process.env.CLIENT_URL),
	workspace: async ({ browserName: _ }, use) => {
		const workspace = await startWorkspace();
		await use(workspace);
		await workspace.close();
	},
	client: async ({ page, context }, use) => {
		await context.addInitScript(() => Object.assign(globalThis, { RUNNING_E2E_TESTS: 'true' }));
		await page.goto('/');
		await use(page);
	}
});
