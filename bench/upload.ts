/*
 * Compares sending a large file through the client with a plain request for the same file from the
 * bare page. Both pages are made ready once and then take turns in every run. The client's time
 * ends when the message appears in the workspace's records, which this process reads directly. The
 * bare page's time ends when its call returns.
 */
import { rmSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Page } from '@playwright/test';
import { roomRow, signInTo } from '../e2e/client';
import { projectFolder } from '../scripts/project';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import { inBare, type Lab } from './pages';
import type { SideBySide } from './report';
import { signIn } from './session';

const RID = 'room0000000000001';
/**
 * In bytes: a hundred million, filled below by repeating a short text.
 */
const SIZE = 100_000_000;
const path = resolve(projectFolder, 'dist/bench/large.bin');

/** Milliseconds from the press of "Send" until the file stands in the room, beside a request with the same file. */
export async function measureUpload(lab: Lab, runs: number): Promise<SideBySide> {
	const workspace = await startWorkspace({
		report: () => {},
		rooms: [{ _id: RID, name: 'garden', members: ['alice', 'bob'] }]
	});
	writeFileSync(path, Buffer.alloc(SIZE, 'light '));
	const client = await lab.openClient(await lab.newProfile());
	await signInTo(client, workspace, 'alice');
	await roomRow(client, 'garden').click();
	const bare = await lab.openBare(await lab.newProfile());
	await inBare(bare, ({ showFileInput }) => showFileInput(), null);
	const session = await signIn(workspace, 'alice');

	const times: SideBySide = { client: [], bare: [] };
	// The first of each warms up.
	for (let run = 0; run <= runs; run++) {
		// Each page comes to the front before its turn, because a page behind another gets hardly
		// any frames.
		await client.bringToFront();
		const withClient = await timeInClient(client, workspace);
		await bare.bringToFront();
		// The file is chosen before the clock starts, so handing it to the page doesn't count.
		await bare.locator('input').setInputFiles(path);
		const start = performance.now();
		await inBare(bare, ({ sendChosenFile }, to) => sendChosenFile(to), { session, rid: RID });
		// Run 0 is measured but not kept: with runs = 5 the loop goes round six times and keeps
		// five pairs.
		if (run) {
			times.client.push(withClient);
			times.bare.push(performance.now() - start);
		}
	}
	await client.close();
	await bare.close();
	await workspace.close();
	rmSync(path);
	return times;
}

async function timeInClient(page: Page, { records }: Workspace): Promise<number> {
	// The wait must begin before the taps, or the event could pass unheard.
	const choosing = page.waitForEvent('filechooser');
	await page.getByTestId('message-composer-actions').tap();
	await page.getByText('Choose file').tap();
	await (await choosing).setFiles(path);
	const button = page.getByTestId('message-composer-send');
	await button.waitFor();
	// Taken before the click, as the loop below waits for any change from this count.
	const before = records.messages.of(RID).length;
	const start = performance.now();
	// A click from within the page skips the checks that Playwright's own tap makes first, which
	// would count as upload time.
	await button.evaluate((element: HTMLElement) => element.click());
	while (records.messages.of(RID).length === before) await new Promise(resume => setTimeout(resume, 1));
	const time = performance.now() - start;
	// Only the time counts; so many files would fill the memory.
	for (const { file } of records.messages.of(RID)) if (file) records.files.remove(file._id);
	return time;
}
