/*
 * Times the opening of the emoji picker in a room that is already open, with the client and the
 * bare page taking turns. The client opens its picker once beforehand, which warms it up and
 * yields the very emoji that the bare page then draws. After each timing the picker is closed
 * again, so that the next one starts from the same state.
 */
import type { RoomToOpen } from './openRoom';
import { inBare, type Lab } from './pages';
import type { SideBySide } from './report';
import { takeTurns, timeUntilPainted } from './untilPainted';

const EMOJI = '[data-testid^="emoji-"][role="button"]';

/** Milliseconds from the tap on the composer's emoji button until the emoji are painted, once they have been before. */
export async function measureOpenPicker(
	lab: Lab,
	{ workspace, rid, profile, row, newest }: RoomToOpen,
	runs: number
): Promise<SideBySide> {
	const client = await lab.openClient(profile);
	const bare = await lab.openBare(profile);
	await client.locator(row).click();
	await client.locator(newest).waitFor();
	await client.getByTestId('message-composer-input').tap();
	await client.getByTestId('message-composer-open-emoji').tap();
	await client.locator(EMOJI).last().waitFor();
	// Kept as JSON, because it is pasted into source that runs in the bare page.
	const emojis = JSON.stringify(await client.locator(EMOJI).allTextContents());
	await client.getByTestId('message-composer-close-emoji').tap();

	// Clicks from within the page, so that no simulated tap adds to the time.
	const open = `document.querySelector('[data-testid="message-composer-open-emoji"]').click()`;
	// The client draws the next picker in advance, unseen.
	const isShown = `document.querySelector('${EMOJI}')?.checkVisibility({ visibilityProperty: true })`;
	const openInClient = async (phase: number) => {
		const time = await timeUntilPainted(client, open, isShown, phase);
		await client.waitForTimeout(300);
		await client.getByTestId('message-composer-close-emoji').tap();
		await client.waitForTimeout(300);
		return time;
	};
	const room = { url: workspace.url, rid };
	// An empty list of emoji takes the picker away. The first call also brings up the room itself,
	// whose newest message is awaited next.
	const hideInBare = () => inBare(bare, ({ showEmojis }, to) => showEmojis(to, []), room);
	await hideInBare();
	await bare.locator(newest).waitFor();
	// Looks for the first emoji anywhere in the page's text, with the pasted array indexed by [0].
	// It must therefore be hidden again before the next turn, or that would be over at once.
	const openInBare = async (phase: number) => {
		const show = `appForTests.offered.bare.showEmojis(${JSON.stringify(room)}, ${emojis})`;
		const time = await timeUntilPainted(bare, show, `document.body.textContent.includes(${emojis}[0])`, phase);
		await bare.waitForTimeout(300);
		await hideInBare();
		await bare.waitForTimeout(300);
		return time;
	};
	const times = await takeTurns([client, openInClient], [bare, openInBare], runs);
	// Only the pages are closed. The profile belongs to the caller, who goes on to measure redraws
	// with it.
	await client.close();
	await bare.close();
	return times;
}
