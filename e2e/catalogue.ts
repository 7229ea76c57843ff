/** The catalogue of components, driven from outside. */
import type { Page } from '@playwright/test';
import type { Workspace } from '../workspace/startWorkspace';

/** What the catalogue's runtime leaves in its page. */
interface Runtime {
	view: { _storyIndex: { entries: Record<string, { importPath: string }> } };
	__STORYBOOK_ADDONS_CHANNEL__: { emit(event: string, content: object): void };
}

/** Where the stories expect their workspace, unless their build names another one. */
const USUAL_WORKSPACE = 'http://localhost:3000';

/** Opens the catalogue and gives the ids of its stories by their files, in the order of its tree. */
export async function openCatalogue(page: Page, url: string, workspace: Workspace): Promise<[string, string][]> {
	await page.route(`${USUAL_WORKSPACE}/**`, async route => {
		const address = route.request().url().replace(USUAL_WORKSPACE, workspace.url);
		await route.fulfill({ response: await route.fetch({ url: address }) }).catch(() => {});
	});
	await page.goto(url);
	await page.getByLabel('Enter fullscreen').or(page.getByLabel('Close sidebar')).first().waitFor();
	return page.evaluate(() => {
		const { entries } = (globalThis as unknown as Runtime).view._storyIndex;
		return Object.entries(entries).map(([id, { importPath }]): [string, string] => [id, importPath]);
	});
}

/**
 * Shows a story in a theme, and gives what can be read there once its pictures have come. Clocks go on, so numbers don't
 * count. Some texts come later, for which one waits more frames.
 */
export async function showStory(page: Page, storyId: string, theme: string, patience = 4): Promise<string> {
	return page.evaluate(
		async ([id, themeName, frames]) => {
			const channel = (globalThis as unknown as Runtime).__STORYBOOK_ADDONS_CHANNEL__;
			channel.emit('updateGlobals', { globals: { theme: themeName } });
			channel.emit('setCurrentStory', { storyId: id });
			const frame = () => new Promise(requestAnimationFrame);
			const find = () => document.querySelector<HTMLElement>(`[data-testid="${id}"]`);
			while (!find()) await frame();
			for (let passed = 0; passed < frames; passed++) await frame();
			while ([...document.images].some(image => !image.complete)) await frame();
			const broken = [...document.images].filter(image => image.src && !image.naturalWidth).map(image => image.src);
			for (const address of broken) console.error(`This picture is broken: ${address}`);
			return (find()?.textContent ?? '').replaceAll(/\d+/g, '0');
		},
		[storyId, theme, patience] as const
	);
}
