import { signInTo } from '../e2e/client';
import { historyId, longHistory } from '../workspace/records/large';
import { startWorkspace } from '../workspace/startWorkspace';
import type { RoomToOpen } from './openRoom';
import { inBare, type Lab, leave } from './pages';
import { signIn } from './session';

const RID = 'room0000000000001';
const COUNT = 10_000;

/** Selects the row of a room in the rooms list, and that of its newest message. */
export const GARDEN = '[data-testid="rooms-list-view-item-garden"]';
const newestId = historyId(COUNT);
export const NEWEST = `:is([data-row="${newestId}"], [data-testid="${newestId}"])`;

/** A browser profile in which alice is signed in and all 10,000 messages of a room are stored. */
export async function openGarden(lab: Lab): Promise<RoomToOpen> {
	const messages = longHistory(COUNT, ['alice', 'bob']);
	const workspace = await startWorkspace({
		report: () => {},
		rooms: [{ _id: RID, name: 'garden', members: ['alice', 'bob'], messages }]
	});
	const profile = await lab.newProfile();
	const client = await lab.openClient(profile);
	await signInTo(client, workspace, 'alice');
	await client.locator(GARDEN).click();
	await client.locator(NEWEST).waitFor();
	await leave(client);

	const bare = await lab.openBare(profile);
	const session = await signIn(workspace, 'alice');
	await inBare(bare, ({ storeHistory }, room) => storeHistory(room), { session, rid: RID });
	await leave(bare);
	const isShown = `document.querySelector('${NEWEST}')?.textContent`;
	return { workspace, rid: RID, profile, row: GARDEN, newest: NEWEST, isShown };
}
