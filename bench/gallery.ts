/*
 * Prepares a profile and a workspace for measuring how fast a room full of pictures opens. The
 * client shows the room once and is left, then the bare page stores the same history in the same
 * profile. Both stay open for the caller, who has to close them.
 */
import { signInTo } from '../e2e/client';
import { historyId, longHistory } from '../workspace/records/large';
import { startWorkspace } from '../workspace/startWorkspace';
import type { RoomToOpen } from './openRoom';
import { inBare, type Lab, leave } from './pages';
import { signIn } from './session';

const RID = 'room0000000000002';
const COUNT = 200;
const SAMPLES = ['night-ride.jpg', 'bracket-drafts.png', 'poster.jpg', 'wheel.gif'];

/** A room of two hundred pictures, all of which alice has seen before. */
export async function openGallery(lab: Lab): Promise<RoomToOpen> {
	// The samples go round: index 5 gives 5 % 4 = 1, which is bracket-drafts.png, so each of the
	// four is sent 50 times.
	const messages = longHistory(COUNT, ['alice', 'bob']).map((message, index) => ({
		...message,
		file: SAMPLES[index % SAMPLES.length]
	}));
	const workspace = await startWorkspace({
		report: () => {},
		rooms: [{ _id: RID, name: 'gallery', members: ['alice', 'bob'], messages }]
	});
	const profile = await lab.newProfile();
	const row = '[data-testid="rooms-list-view-item-gallery"]';
	const id = historyId(COUNT);
	const newest = `:is([data-row="${id}"], [data-testid="${id}"])`;
	// Its author's picture is small.
	const isShown = `[...document.querySelectorAll('${newest} img')].some(one => one.complete && one.naturalWidth > 100)`;

	const client = await lab.openClient(profile);
	await signInTo(client, workspace, 'alice');
	await client.locator(row).click();
	// An image that failed to load counts as complete too, but its naturalWidth is 0, so the check
	// on the width keeps it out as well.
	await client.waitForFunction(isShown);
	await leave(client);

	const bare = await lab.openBare(profile);
	// Used twice: to store the history here, and in the result, from which measureOpenRoom passes
	// it to showRoom.
	const session = await signIn(workspace, 'alice');
	await inBare(bare, ({ storeHistory }, room) => storeHistory(room), { session, rid: RID });
	await leave(bare);
	return { workspace, rid: RID, profile, row, newest, isShown, session };
}
