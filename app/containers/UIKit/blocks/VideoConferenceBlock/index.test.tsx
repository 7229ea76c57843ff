/*
 * Tests the conference block against a test workspace that starts and ends with each test. A test
 * begins a conference in the workspace's records, renders the block, and compares the texts on the
 * screen, while events and held or cut requests play the part of the network. The last table
 * checks formatCallDuration by itself.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { useVideoConf } from '@/containers/calls/useVideoConf';
import EventEmitter from '@/lib/signals/EventEmitter';
import { endSession } from '@/server/testSession';
import { RID, startInRoom } from '@/services/messages/testRoom';
import { store } from '@/store/holder';
import { ResponsiveLayoutProvider } from '@/theme/responsiveLayout';
import type { Conference } from '../../../../../workspace/records/conferences';
import type { Workspace } from '../../../../../workspace/startWorkspace';
import { VideoConferenceBlock } from '.';
import { formatCallDuration } from './formatCallDuration';

// Whether a call may begin is decided here by canCall, not by the real hook.
jest.mock('@/containers/calls/useVideoConf', () => ({ useVideoConf: jest.fn() }));

const canCall = (callEnabled: boolean) =>
	jest
		.mocked(useVideoConf)
		.mockReturnValue({ callEnabled, disabledTooltip: false, showInitCallActionSheet: jest.fn() });

let workspace: Workspace;
// Calls are allowed again before each test, so a row that forbids them does not affect the next
// one.
beforeEach(async () => {
	canCall(true);
	workspace = await startInRoom();
});
afterEach(() => endSession(workspace));

/**
 * A missing room or caller throws here, where the cause is plain, and not later as a text that
 * never appears.
 */
function begin(caller: string, callee?: string): Conference {
	const { people, rooms, conferences } = workspace.records;
	const [room, person] = [rooms.find(RID), people.named(caller)];
	if (!room || !person) throw new Error('Somebody is missing');
	return conferences.start(room, person, callee ? people.named(callee) : undefined);
}

const show = ({ _id }: Conference) =>
	render(
		<Provider store={store}>
			<ResponsiveLayoutProvider>
				<VideoConferenceBlock callId={_id} />
			</ResponsiveLayoutProvider>
		</Provider>
	);

/** Pictures and icons are letters, too. */
const texts = () =>
	screen
		.getAllByText(/^(\+\d|[\w:.… ]{3,})$/)
		.map(({ textContent }) => textContent)
		.join(' | ');

const people = (count: number) =>
	Array.from({ length: count }, (_, index) => ({ _id: `${index}`, username: `p${index}` }));
const createdAt = new Date(0);
/**
 * 754 seconds after createdAt: 12 * 60 + 34, which the rows expect as 12:34.
 */
const endedAt = new Date(754_000);

// Each row has the expected texts, the caller, the fields laid over the new conference, and
// whether a call may begin. An endedAt of null counts as ended but gives no duration; 2 and 4 are
// the statuses of a call that nobody answered.
test.each<[string, string, object, boolean?]>([
	['Calling... | Waiting for answer', 'bob', { type: 'direct', status: 0 }],
	['Call ongoing | Join', 'bob', { type: 'direct', status: 1 }],
	['Call ongoing | Join | Joined', 'bob', { users: people(3) }],
	['Call ongoing | Join | +4 | Joined', 'bob', { users: people(4) }],
	['Call ongoing | Join | +9 | Joined', 'bob', { users: people(12) }],
	['Call ending…', 'bob', { ending: true }],
	['Call ended | Joined | Duration: 12:34', 'bob', { ending: true, status: 3, users: people(2), createdAt, endedAt }],
	['Call ended | Joined', 'bob', { status: 4, users: people(2), createdAt, endedAt }],
	['Call ended | Call was not answered', 'bob', { status: 4, createdAt, endedAt }],
	['Call ended | Call back | Call was not answered', 'bob', { type: 'direct', status: 2, createdAt, endedAt }],
	['Call ended | Call again | Duration: 12:34', 'alice', { type: 'direct', status: 3, createdAt, endedAt }],
	['Call ended | Call again', 'alice', { type: 'direct', status: 3, endedAt: null }],
	['Call ended | Duration: 12:34', 'bob', { type: 'direct', status: 3, createdAt, endedAt }, false]
])('%s', async (shown, caller, fields, mayCall = true) => {
	canCall(mayCall);
	// Object.assign changes the very object that begin returned, so the fields must be set before
	// the block asks for it.
	show(Object.assign(begin(caller), fields));
	// The placeholder has no text, so this waits until the answer has been drawn.
	await screen.findAllByText(/^Call/);
	expect(texts()).toBe(shown);
});

test('follows the conference, and an older answer takes nothing back', async () => {
	const conference = begin('bob', 'alice');
	show(conference);
	await screen.findByText('Waiting for answer');
	// Holds the answer to the next request, so that it can arrive after that of a later one.
	const release = workspace.traffic.holdNextAnswer('video-conference.info');
	const asked = () => workspace.traffic.named('video-conference.info').length;
	const change = () => act(() => EventEmitter.emit('CONFERENCE_CHANGED', conference._id));
	// An event for another conference must cause no request: the two that are counted are the
	// first load and the one for this conference.
	act(() => EventEmitter.emit('CONFERENCE_CHANGED', 'another'));
	change();
	await waitFor(() => expect(asked()).toBe(2));
	// The conference ends while the older answer is still held, and the next change fetches the
	// end.
	workspace.records.conferences.end(conference);
	change();
	await screen.findByText('Call ended');
	// Now the older answer arrives last, and it must not replace the end.
	release();
	// It shows the end a moment before it stops listening.
	await waitFor(async () => {
		// Each try sends one more change and gives it 100 ms. It passes when the end is still
		// shown and no request was added.
		const before = asked();
		change();
		await new Promise(resolve => setTimeout(resolve, 100));
		expect([screen.queryByText('Call ended'), asked()]).toEqual([expect.anything(), before]);
	});
});

test('says that it waits for the workspace, and asks again with the next connection', async () => {
	const conference = begin('bob');
	// Must come before the block is rendered, as its first request is the one to fail.
	workspace.traffic.cutOffNext('video-conference.info');
	show(conference);
	await screen.findByText('Waiting for server connection');
	act(() => EventEmitter.emit('connected'));
	await screen.findByText('Call ongoing');
});

// 37,230 seconds are 10 * 3600 + 20 * 60 + 30. An end before the start counts as zero.
test.each([
	[0, '00:00'],
	[65, '01:05'],
	[3600, '1:00:00'],
	[37_230, '10:20:30'],
	[360_000, '100:00:00'],
	[-5, '00:00']
])('%i seconds are %s', (seconds, text) => {
	// The start goes in as a number and the end as an ISO string, so both forms are covered.
	expect(formatCallDuration(0, new Date(seconds * 1000).toISOString())).toBe(text);
});
