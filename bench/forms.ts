/*
 * Prepares a profile in which a room full of forms is stored for both the client and the bare
 * page, so that measureOpenRoom can open it again and again. The client visits the room first,
 * then the bare page stores the history. Workspace and profile stay open, since the caller
 * measures with them and closes them afterwards.
 */
import { signInTo } from '../e2e/client';
import { historyId, longHistory } from '../workspace/records/large';
import { workshopQuestions } from '../workspace/records/workshop';
import { startWorkspace } from '../workspace/startWorkspace';
import type { RoomToOpen } from './openRoom';
import { inBare, type Lab, leave } from './pages';
import { signIn } from './session';

const RID = 'room0000000000003';
const COUNT = 100;

/** A room of a hundred messages in which an app asks with fields and buttons. */
export async function openForms(lab: Lab): Promise<RoomToOpen> {
	const messages = longHistory(COUNT, ['alice', 'bob']).map(message => ({ ...message, blocks: workshopQuestions }));
	const workspace = await startWorkspace({
		report: () => {},
		rooms: [{ _id: RID, name: 'forms', members: ['alice', 'bob'], messages }]
	});
	const profile = await lab.newProfile();
	const row = '[data-testid="rooms-list-view-item-forms"]';
	const id = historyId(COUNT);
	const newest = `:is([data-row="${id}"], [data-testid="${id}"])`;
	// Gives undefined while the row is missing, so the waiting goes on. The row alone isn't
	// enough: the text must stand in it too.
	const isShown = `document.querySelector('${newest}')?.textContent.includes('Book a repair')`;

	const client = await lab.openClient(profile);
	await signInTo(client, workspace, 'alice');
	await client.locator(row).click();
	await client.waitForFunction(isShown);
	// Comes before the bare page opens, because leaving is what has the client save the databases
	// that both pages share.
	await leave(client);

	const bare = await lab.openBare(profile);
	const session = await signIn(workspace, 'alice');
	await inBare(bare, ({ storeHistory }, room) => storeHistory(room), { session, rid: RID });
	await leave(bare);
	return { workspace, rid: RID, profile, row, newest, isShown };
}
