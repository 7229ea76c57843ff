/*
 * Tests the recorder through the composer's buttons, found by their accessible names, with sound
 * recording and playback mocked. The fake recorder notes the options it was started with, so a
 * test can count the starts, feed it durations and look at its signal. Its stop hands over a file
 * made before each test, and whether that file still exists tells if a recording was kept or
 * deleted. The tests share one session, so what was begun in the composer is forgotten after each.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { NavigationService } from '@/lib/navigation/navigationService';
import { timeToPause } from '@/lib/waits/writing';
import { getFileInfo } from '@/platform/files/files';
import { addFile } from '@/platform/files/files.web';
import { openSound } from '@/platform/sound/playback';
import { askForMicrophone, startRecording } from '@/platform/sound/recording';
import { RecorderNotCreated, type RecorderOptions } from '@/platform/sound/soundTypes';
import { endSession, signIn, startSession } from '@/server/testSession';
import { forgetBegun } from '@/services/messages/sending/begun';
import { setPermissions } from '@/store/actions/permissions';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { input, press, showComposer } from '../testComposer';

jest.mock('@/platform/sound/recording');
jest.mock('@/platform/sound/playback');

let workspace: Workspace;
/**
 * One entry for each start that reached the default fake; starts that a test overrides are not in
 * here.
 */
let recorders: RecorderOptions[];
let file: string;

beforeAll(async () => {
	workspace = await startSession();
	await signIn('alice');
});
// A recording outlives the composer that made it, so without this the next test would open on an
// old one.
afterEach(() => forgetBegun(workspace.url));
afterAll(() => endSession(workspace));

// Sets the defaults again each time, which also undoes what a test has left behind, such as a
// microphone that stays busy or a narrowed permission.
beforeEach(() => {
	recorders = [];
	file = addFile(new Blob(['voice']), 'voice.m4a');
	store.dispatch(setPermissions({}));
	store.dispatch(updateSettings('Message_AudioRecorderEnabled', true));
	jest.mocked(askForMicrophone).mockResolvedValue('granted');
	jest.mocked(openSound).mockRejectedValue(new Error('Nothing plays here'));
	jest.mocked(startRecording).mockImplementation(async options => {
		recorders.push(options);
		return { stop: async () => ({ uri: file, type: 'audio/mp4', extension: '.m4a' }) };
	});
});

test('a busy microphone is asked again; one that stays busy is told, and the composer comes back', async () => {
	// Fails the first start only. The retry 100 ms later reaches the default fake, hence one
	// recorder.
	jest.mocked(startRecording).mockRejectedValueOnce(new RecorderNotCreated());
	const { unmount } = showComposer();
	await press('Record audio message');
	await waitFor(() => expect(recorders).toHaveLength(1));
	const before = Date.now() - 1;
	expect(timeToPause(before)).toBe(0);
	// Seconds are rounded down: 61,900 ms is 61 whole seconds, shown as 01:01. The same call notes
	// writing, which lifts timeToPause above 0.
	act(() => recorders[0]?.onDuration(61_900));
	expect(timeToPause(before)).toBeGreaterThan(0);
	expect(await screen.findByText('01:01')).toBeTruthy();
	await press('Cancel and delete recording');
	unmount();
	// After a cancel nothing is being recorded any more, so the clean-up aborts the signal instead
	// of stopping the recorder to keep its sound.
	expect(recorders[0]?.signal.aborted).toBe(true);

	// The count starts anew here, so the 7 calls below are one first try and six retries.
	jest.mocked(startRecording).mockClear().mockRejectedValue(new RecorderNotCreated());
	showComposer();
	await press('Record audio message');
	await press('OK');
	expect(startRecording).toHaveBeenCalledTimes(7);
	expect(screen.getByRole('textbox')).toBeTruthy();
});

/**
 * Both presses get the same place, as two quick taps of one finger would.
 */
const coords = { pageX: 300, pageY: 800, clientX: 300, clientY: 800 };

test('what may not be sent is kept, and what is deleted leaves no file', async () => {
	showComposer();
	await press('Record audio message');
	// The button that sends comes into the place of the one that is pressed twice.
	const pressAt = async (name: string) =>
		userEvent.pointer({ target: await screen.findByRole('button', { name }), keys: '[MouseLeft]', coords });
	// However busy this machine is, the two presses come at once.
	const clock = jest.spyOn(performance, 'now').mockReturnValue(performance.now());
	await pressAt('Review message');
	await pressAt('Send audio message');
	clock.mockRestore();
	// This button belongs to the review, so its presence shows that the second press has sent
	// nothing.
	await screen.findByRole('button', { name: 'Delete recording' });
	// Without the permission sendAudio tells so and returns before it takes the recording out of
	// the store, which is why the file is still there afterwards.
	act(() => void store.dispatch(setPermissions({ 'mobile-upload-file': ['nobody'] })));
	await press('Send audio message');
	await press('OK');
	expect((await getFileInfo(file)).exists).toBe(true);
	await press('Delete recording');
	// The file is deleted without anybody waiting for it, so the test has to poll.
	await waitFor(async () => expect((await getFileInfo(file)).exists).toBe(false));
	expect(screen.getByRole('textbox')).toBeTruthy();
});

test('who has gone on to another screen before the microphone is allowed is not recorded', async () => {
	// Keeps the question for the microphone open until the test answers it, after the other screen
	// has come to the front.
	let allow = (_: 'granted') => {};
	jest.mocked(askForMicrophone).mockReturnValueOnce(new Promise(resolve => (allow = resolve)));
	showComposer();
	await press('Record audio message');
	await act(async () => NavigationService.push('RoomInfoView', { rid: 'GENERAL', t: 'c' }));
	await act(async () => allow('granted'));
	await act(async () => NavigationService.back());
	expect(await screen.findByRole('textbox')).toBeTruthy();
	expect(recorders).toEqual([]);
});

test('a recording left in its first moment has no failure to tell of', async () => {
	// Leaving the screen stops the recorder, and that stop fails. With no second counted and the
	// screen out of focus, the failure is logged but not shown.
	jest.mocked(startRecording).mockResolvedValueOnce({ stop: () => Promise.reject(new Error('No sound')) });
	showComposer();
	await press('Record audio message');
	await act(async () => NavigationService.push('RoomInfoView', { rid: 'GENERAL', t: 'c' }));
	expect(screen.queryByRole('alertdialog')).toBeNull();
	await act(async () => NavigationService.back());
	expect(await screen.findByRole('textbox')).toBeTruthy();
});

test("what has been said waits while the room can't be written in, or its user is elsewhere", async () => {
	const { hide, unmount } = showComposer();
	await press('Record audio message');
	await waitFor(() => expect(recorders).toHaveLength(1));
	// Hiding takes the recorder off the screen, and its clean-up stops and keeps the recording;
	// shown again, the composer opens in review.
	await act(async () => hide(true));
	expect(screen.queryByRole('button')).toBeNull();
	await act(async () => hide(false));
	await screen.findByRole('button', { name: 'Send audio message' });
	unmount();
	showComposer();
	await screen.findByRole('button', { name: 'Send audio message' });
	// A composer that finds a kept recording starts no recorder of its own.
	expect(recorders).toHaveLength(1);
	expect((await getFileInfo(file)).exists).toBe(true);
	// Forgetting what was begun has to delete the file too, or it would stay with nothing pointing
	// to it.
	act(() => forgetBegun(workspace.url));
	await waitFor(async () => expect((await getFileInfo(file)).exists).toBe(false));
});

test('recording stops when another screen comes to the front, and waits there to be listened to', async () => {
	showComposer();
	await press('Record audio message');
	await waitFor(() => expect(recorders).toHaveLength(1));
	await act(async () => NavigationService.push('RoomInfoView', { rid: 'GENERAL', t: 'c' }));
	await act(async () => NavigationService.back());
	expect(await screen.findByRole('button', { name: 'Delete recording' })).toBeTruthy();
	expect((await getFileInfo(file)).exists).toBe(true);
});

// Both screens show the same state, but the recorder that is out of focus returns before it starts
// the microphone.
test('of two screens of the same room only the one in front records', async () => {
	showComposer();
	await act(async () => NavigationService.push('RoomView', { rid: 'GENERAL' }));
	await press('Record audio message');
	await press('Review message');
	await press('Delete recording');
	expect(recorders).toHaveLength(1);
});

test('who works with the keyboard writes on as soon as a recording is deleted', async () => {
	showComposer();
	await press('Record audio message');
	await waitFor(() => expect(recorders).toHaveLength(1));
	await userEvent.tab();
	act(() => screen.getByRole('button', { name: 'Cancel and delete recording' }).focus());
	// No click comes between Enter and the letters, so they arrive only if the field has the focus
	// by then.
	await userEvent.keyboard('{Enter}At once');
	expect(input().value).toBe('At once');
});
