import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { ConsoleMessage } from '@playwright/test';
import { buildCatalogue } from '../scripts/build-web';
import { catalogueFolder, webFolder } from '../scripts/project';
import { serveWeb } from '../scripts/serve-web';
import { startCatalogueWorkspace } from '../workspace/startCatalogueWorkspace';
import { openCatalogue, showStory } from './catalogue';
import { expect, test } from './fixtures';

const EXPECTED = [
	// A story shows an avatar whose server doesn't answer.
	'https://no-workspace.example',
	// The database library, which clears a fresh database before it is used, and succeeds a moment later.
	"Deleting database failed because it's blocked",
	// Browsers have none, and React Native says so once.
	'`useNativeDriver` is not supported'
];

/** Under this name the catalogue's runtime stores the last story. */
const OF_THE_RUNTIME = 'lastOpenedStory';

/** On a phone there and back, so that each story comes after others than before. */
const ROUNDS = {
	phone: [
		{ theme: 'light', isBackwards: false },
		{ theme: 'black', isBackwards: true }
	],
	tablet: [{ theme: 'dark', isBackwards: false }]
};

test('the catalogue shows each story without a fault, and as before when one comes back to it', async ({
	page
}, info) => {
	test.setTimeout(600_000);
	await buildCatalogue();
	const [catalogue, workspace] = await Promise.all([serveWeb(0, catalogueFolder), startCatalogueWorkspace()]);

	const faults: string[] = [];
	let shown = 'at the start';
	const report = (text: string) => void faults.push(`${shown}: ${text}`);
	page.on('pageerror', error => report(error.stack ?? error.message));
	page.on('console', (message: ConsoleMessage) => {
		const text = `${message.text()} ${message.location().url}`;
		if (['error', 'warning'].includes(message.type()) && !EXPECTED.some(part => text.includes(part))) report(text);
	});

	const stories = await openCatalogue(page, catalogue.url, workspace);
	expect(stories.length).toBeGreaterThan(0);
	const texts = new Map<string, string>();
	const changed: string[] = [];
	for (const { theme, isBackwards } of ROUNDS[info.project.name as keyof typeof ROUNDS]) {
		for (const [id] of isBackwards ? stories.toReversed() : stories) {
			shown = `${id}, ${theme}`;
			const text = await showStory(page, id, theme);
			if (texts.has(id) && texts.get(id) !== text) changed.push(id);
			texts.set(id, text);
		}
	}
	// Some texts only come a little later. These are looked at once more, with patience: after all others, and as the first.
	const later = new Map<string, string>();
	for (const id of changed) later.set(id, await showStory(page, id, 'light', 60));
	for (const [id, text] of later) {
		shown = id;
		await openCatalogue(page, catalogue.url, workspace);
		const first = await showStory(page, id, 'light', 60);
		if (first !== text) report(`shows "${text}" after other stories, else "${first}"`);
	}
	expect(faults).toEqual([]);
	await Promise.all([catalogue.close(), workspace.close()]);
});

test('a build of the client holds none of it', async ({ browserName: _ }, info) => {
	test.skip(info.project.name !== 'phone', 'The build is the same for all.');
	test.setTimeout(600_000);
	await buildCatalogue();
	expect(codeOf(catalogueFolder)).toContain(OF_THE_RUNTIME);
	expect(codeOf(webFolder)).not.toContain(OF_THE_RUNTIME);
});

function codeOf(folder: string): string {
	const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(path => path.endsWith('.js'));
	return files.map(path => readFileSync(join(folder, path), 'utf8')).join('\n');
}
