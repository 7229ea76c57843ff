import type { BrowserContext } from '@playwright/test';
import type { Workspace } from '../workspace/startWorkspace';
import type { Session } from './bare/workspace';
import { inBare, type Lab } from './pages';
import type { SideBySide } from './report';
import { takeTurns, timeUntilPainted } from './untilPainted';

export interface RoomToOpen {
	readonly workspace: Workspace;
	readonly rid: string;
	/** A browser profile in which alice is signed in and the room's messages are stored. */
	readonly profile: BrowserContext;
	/** Selects the room in the rooms list. */
	readonly row: string;
	/** Selects the room's newest message, in the client and in the bare page. */
	readonly newest: string;
	/** Source that tells whether that message stands there, with all that belongs to it. */
	readonly isShown: string;
	/** For pictures, which the bare page loads from the workspace. */
	readonly session: Session;
}

/** Milliseconds from the tap on a room until its newest messages are painted, again and again in the same page. */
export async function measureOpenRoom(
	lab: Lab,
	{ workspace, rid, profile, row, newest, isShown, session }: RoomToOpen,
	runs: number
): Promise<SideBySide> {
	const client = await lab.openClient(profile);
	const bare = await lab.openBare(profile);
	const room = JSON.stringify({ url: workspace.url, rid, session });
	const openInClient = async (phase: number) => {
		await client.locator(row).waitFor();
		const time = await timeUntilPainted(client, `document.querySelector('${row}').click()`, isShown, phase);
		await client.waitForTimeout(500);
		await client.getByTestId('header-back').tap();
		await client.locator(newest).waitFor({ state: 'detached' });
		await client.waitForTimeout(300);
		return time;
	};
	const openInBare = async (phase: number) => {
		const time = await timeUntilPainted(bare, `appForTests.offered.bare.showRoom(${room})`, isShown, phase);
		await bare.waitForTimeout(500);
		await inBare(bare, ({ leaveRoom }) => leaveRoom(), null);
		await bare.waitForTimeout(300);
		return time;
	};
	const times = await takeTurns([client, openInClient], [bare, openInBare], runs);
	await client.close();
	await bare.close();
	return times;
}
