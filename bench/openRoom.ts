import { signInTo } from '../e2e/client';
import { longHistory } from '../workspace/records/large';
import { startWorkspace } from '../workspace/startWorkspace';
import { timeUntilPainted } from './clock';
import { inBare, type Lab } from './pages';

const RID = 'room0000000000001';
const COUNT = 10_000;
const NEWEST = [`[data-row="history${String(COUNT).padStart(10, '0')}"]`, `${COUNT}: `] as const;

export async function measureOpenRoom(lab: Lab, runs: number) {
	const workspace = await startWorkspace({
		report: () => {},
		rooms: [{ _id: RID, name: 'garden', members: ['alice', 'bob'], messages: longHistory(COUNT, ['alice', 'bob']) }]
	});
	const profile = await lab.newProfile();
	const first = await lab.openClient(profile);
	await signInTo(first, workspace, 'alice');
	await first.getByTestId('rooms-list-view-item-garden').click();
	await first.locator(NEWEST[0]).waitFor();
	await first.waitForTimeout(1500);
	await first.close();

	const room = { url: workspace.url, rid: RID };
	const seeder = await lab.openBare(profile);
	const messages = workspace.records.messages.of(RID);
	console.log(await inBare(seeder, (bare, { room, messages }) => bare.storeMessages(room, messages), { room, messages }));
	await seeder.waitForTimeout(2000);
	await seeder.close();

	const client: number[] = [];
	const bare: number[] = [];
	const page = await lab.openClient(profile);
	const plain = await lab.openBare(profile);
	await page.getByTestId('rooms-list-view-item-garden').waitFor();
	await page.waitForTimeout(1000);
	for (let run = 0; run < runs; run++) {
		await page.bringToFront();
		await page.waitForTimeout(200);
		client.push(await timeUntilPainted(page, `document.querySelector('[data-testid="rooms-list-view-item-garden"]').click()`, ...NEWEST));
		await page.waitForTimeout(500);
		await page.getByTestId('custom-header-back').click();
		await page.locator(NEWEST[0]).waitFor({ state: 'detached' });
		await plain.bringToFront();
		await plain.waitForTimeout(200);
		bare.push(await timeUntilPainted(plain, `appForTests.offered.bare.openRoom(${JSON.stringify(room)})`, ...NEWEST));
		await plain.waitForTimeout(300);
		await inBare(plain, bare => bare.leaveRoom(), null);
		await page.waitForTimeout(300);
	}
	console.log(client.map(Math.round), bare.map(Math.round));
	await profile.close();
	await workspace.close();
}
