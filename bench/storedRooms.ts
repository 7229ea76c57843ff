/** Rooms for measurements, all of whose messages alice's browser has stored. */
import { signInTo } from '../e2e/client';
import { historyId, longHistory } from '../workspace/records/large';
import type { MessageSeed } from '../workspace/records/seeding';
import { workshopQuestions } from '../workspace/records/workshop';
import { startWorkspace } from '../workspace/startWorkspace';
import type { RoomToOpen } from './openRoom';
import { inBare, type Lab, leave } from './pages';
import { signIn } from './session';

const RID = 'room0000000000001';
/**
 * Given out in turn by index % 4, so the message at index 5 gets the picture at index 1.
 */
const SAMPLES = ['night-ride.jpg', 'bracket-drafts.png', 'poster.jpg', 'wheel.gif'];

/**
 * Ten thousand messages. The condition is source for the page: while the newest message is
 * missing, `?.` gives undefined and the wait goes on.
 */
export const openGarden = (lab: Lab) =>
	openStoredRoom(
		lab,
		'garden',
		longHistory(10_000, ['alice', 'bob']),
		newest => `document.querySelector('${newest}')?.textContent`
	);

/** Two hundred pictures. */
export const openGallery = (lab: Lab) =>
	openStoredRoom(
		lab,
		'gallery',
		longHistory(200, ['alice', 'bob']).map((message, index) => ({ ...message, file: SAMPLES[index % SAMPLES.length] })),
		// Its author's picture is small.
		newest => `[...document.querySelectorAll('${newest} img')].some(one => one.complete && one.naturalWidth > 100)`
	);

/** A hundred messages in which an app asks with fields and buttons. */
export const openForms = (lab: Lab) =>
	openStoredRoom(
		lab,
		'forms',
		longHistory(100, ['alice', 'bob']).map(message => ({ ...message, blocks: workshopQuestions })),
		newest => `document.querySelector('${newest}')?.textContent.includes('Book a repair')`
	);

/**
 * Prepares a room in two steps within one profile: the client signs in and opens it, then the bare
 * page stores its history. Workspace and profile stay open, because the caller gets both for the
 * measurements.
 */
async function openStoredRoom(
	lab: Lab,
	name: string,
	messages: MessageSeed[],
	untilShown: (newest: string) => string
): Promise<RoomToOpen> {
	const workspace = await startWorkspace({
		report: () => {},
		rooms: [{ _id: RID, name, members: ['alice', 'bob'], messages }]
	});
	const profile = await lab.newProfile();
	const row = `[data-testid="rooms-list-view-item-${name}"]`;
	const id = historyId(messages.length);
	// Accepts the message's id in either of two attributes, so that one selector finds the newest
	// message whichever of them a page puts on it.
	const newest = `:is([data-row="${id}"], [data-testid="${id}"])`;
	const isShown = untilShown(newest);

	const client = await lab.openClient(profile);
	await signInTo(client, workspace, 'alice');
	await client.locator(row).click();
	// Leaving earlier could cut the client off before the newest message is drawn.
	await client.waitForFunction(isShown);
	await leave(client);

	// It has to be the same profile, since what a page stores in the browser belongs to its
	// profile. The bare page has no sign-in of its own and gets the session handed over.
	const bare = await lab.openBare(profile);
	const session = await signIn(workspace, 'alice');
	await inBare(bare, ({ storeHistory }, room) => storeHistory(room), { session, rid: RID });
	await leave(bare);
	return { workspace, rid: RID, profile, row, newest, isShown, session };
}
