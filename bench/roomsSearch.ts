import { signInTo } from '../e2e/client';
import { manyRooms } from '../workspace/records/large';
import { startWorkspace } from '../workspace/startWorkspace';
import { inBare, type Lab } from './pages';
import type { SideBySide } from './report';
import { takeTurns, timeUntilPainted } from './untilPainted';

const ROOMS = 2000;

/** The client waits so many milliseconds for the next letter. That is no work, and doesn't count. */
const PAUSE = 500;

/** Milliseconds from the end of the user's typing until the rooms that fit are painted. */
export async function measureRoomsSearch(lab: Lab, runs: number): Promise<SideBySide> {
	const workspace = await startWorkspace({ report: () => {}, rooms: manyRooms(ROOMS, ['alice', 'bob']) });
	const profile = await lab.newProfile();
	const client = await lab.openClient(profile);
	await signInTo(client, workspace, 'alice');
	await client.getByTestId('rooms-list-view-item-project-0001').waitFor();
	// The latest rooms are there first. By then all are stored, and the bare page finds them.
	await client.waitForTimeout(4000);
	const bare = await lab.openBare(profile);
	await client.getByTestId('rooms-list-view-search').tap();
	await client.getByTestId('rooms-list-view-item-project-0001').waitFor();

	let number = 0;
	/** Hundred rooms have this in their names, each time other ones. */
	const nextText = () => `project-${String((number++ % 9) + 1).padStart(2, '0')}`;
	const isFirst = (row: string, text: string) =>
		`document.querySelector('[data-testid^="${row}"]')?.dataset.testid === '${row}${text}00'`;

	const searchInClient = async (phase: number) => {
		const text = nextText();
		const type = `{
			const field = document.querySelector('[data-testid="rooms-list-view-search-input"]');
			field.select();
			document.execCommand('insertText', false, '${text}');
		}`;
		const time = await timeUntilPainted(client, type, isFirst('rooms-list-view-item-', text), phase);
		// The workspace's answer, and the rows out of sight.
		await client.waitForTimeout(500);
		return time - PAUSE;
	};
	const searchInBare = async (phase: number) => {
		const text = nextText();
		const search = JSON.stringify({ url: workspace.url, text });
		const show = `appForTests.offered.bare.showFoundRooms(${search})`;
		const time = await timeUntilPainted(bare, show, isFirst('room-', text), phase);
		await bare.waitForTimeout(500);
		return time;
	};
	await inBare(bare, ({ showFoundRooms }, search) => showFoundRooms(search), { url: workspace.url, text: '' });
	const times = await takeTurns([client, searchInClient], [bare, searchInBare], runs);
	await profile.close();
	await workspace.close();
	return times;
}
