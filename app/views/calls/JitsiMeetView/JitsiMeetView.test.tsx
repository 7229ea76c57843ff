/*
 * Mounts the conference screen above a plain room in a real stack navigator and plays both sides
 * of it: the conference's page, by messages sent as if from the iframe, and the user, by clicks.
 * One workspace session and one store serve all the tests, while the app that may take a
 * conference over is set by the test that needs it and removed after each. Leaving is checked by
 * the screen's test id going away.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { useCallStore } from '@/media-signaling/callStore';
import { openUrl } from '@/platform/links';
import { setTestDouble } from '@/platform/testDoubles';
import { endSession, startSession } from '@/server/testSession';
import { store } from '@/store/holder';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import type { ConferenceParams } from '../params';
import { JitsiMeetView } from '.';

jest.mock('@/platform/links', () => ({ openUrl: jest.fn(async () => {}) }));

const SITE = 'https://meet.example';
const url = `${SITE}/room?jwt=secret`;
const shareText = jest.fn(async () => {});

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startSession();
	setTestDouble('shareSheet', { shareText });
});
afterAll(() => endSession(workspace));
// Clearing the mocks drops their recorded calls but keeps what they do, so `shareText` still
// resolves in the next test. Without a conference app, the next test gets the web page again.
afterEach(() => {
	jest.clearAllMocks();
	setTestDouble('conferenceApp', undefined);
});

const Stack = createNativeStackNavigator();
const Room = () => 'The room';

async function open(params: Partial<ConferenceParams> = {}): Promise<void> {
	// The room lies below so that going back has a screen to show. `videoConf` keeps the
	// conference timer out of it.
	const routes = [{ name: 'RoomView' }, { name: 'JitsiMeetView', params: { url, videoConf: true, ...params } }];
	render(
		<Provider store={store}>
			<NavigationContainer initialState={{ routes }}>
				<Stack.Navigator>
					<Stack.Screen name='RoomView' component={Room} />
					<Stack.Screen name='JitsiMeetView' component={JitsiMeetView} />
				</Stack.Navigator>
			</NavigationContainer>
		</Provider>
	);
	// Lets the answer about the conference app arrive, since until then the screen shows only its
	// spinner.
	await act(async () => {});
}

const isOpen = () => screen.queryByTestId('jitsi-meet-view') !== null;
const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })));

/** What the conference's page tells the app. */
const say = (data: object) =>
	act(async () => {
		// An event made by hand has no source and an empty origin unless they are given, so both
		// are set to those of the real frame.
		const source = document.querySelector('iframe')?.contentWindow;
		window.dispatchEvent(new MessageEvent('message', { data, origin: SITE, source }));
	});

test('the page may use camera and microphone for its own site alone, and ends with the conversation', async () => {
	await open();
	expect(document.querySelector('iframe')?.getAttribute('allow')).toContain(`camera ${SITE}; microphone ${SITE}`);
	await say({ hideFab: true });
	expect(screen.queryByTestId('jitsi-share')).toBeNull();
	await say({ hideFab: false });
	expect(screen.queryByTestId('jitsi-share')).not.toBeNull();
	// Both addresses mean the end: the first has `close` left over beside the room's name, the
	// second no longer names the room. Leaving is asked for twice, which must do no more than
	// asking once.
	await say({ pageAddress: `${SITE}/room/close` });
	await say({ pageAddress: `${SITE}/` });
	await waitFor(() => expect(isOpen()).toBe(false));
	expect(screen.getByText('The room')).toBeTruthy();
});

test('a server that wants a login gets it in a browser', async () => {
	await open();
	await say({ pageAddress: `${SITE}/static/auth-static.html?room=room` });
	await press('Cancel');
	expect(isOpen()).toBe(true);
	// Cancelling only closes the question, so the same address has to raise it again.
	await say({ pageAddress: `${SITE}/static/auth-static.html?room=room` });
	await press('Continue');
	// It is the user's own login, so the `jwt` stays in the address here, and the page's options
	// follow the `#`.
	expect(openUrl).toHaveBeenCalledWith(expect.stringMatching(/^https:\/\/meet\.example\/room\?jwt=secret#/));
	await waitFor(() => expect(isOpen()).toBe(false));
});

test('the app of its makers takes the conference over, and guests can be asked in', async () => {
	setTestDouble('conferenceApp', { open: async () => true });
	await open({ callId: 'call' });
	expect(document.querySelector('iframe')).toBeNull();
	const shared = () => shareText.mock.lastCall as unknown[] | undefined;

	// The workspace makes no such links.
	workspace.traffic.refuseNext('video-conference.guestLink', new Refusal('', 'Not found', 404));
	// The 404 makes the app build the link itself, without the `jwt` and with the camera option at
	// its end.
	await press('Audio only');
	await waitFor(() => expect(shared()?.[0]).toMatch(/^https:\/\/meet\.example\/room#.*startWithVideoMuted=true$/));
	workspace.traffic.refuseNext('video-conference.guestLink', new Refusal('', 'error-guest-link-call-ended'));
	await press('With video');
	expect(await screen.findByText('The call has already ended')).toBeTruthy();
	await press('OK');
	// Still the one from the audio link: a refusal with a reason of its own is shown, and no
	// homemade link is shared instead.
	expect(shareText).toHaveBeenCalledTimes(1);
	await press('Back to chat');
	await waitFor(() => expect(isOpen()).toBe(false));
});

test('nobody is in a conference and in a voice call at once', async () => {
	await open();
	act(() => useCallStore.getState().setNativeAcceptedCallId('voice'));
	// Checked without waiting, because the page has to go in the very render that learns of the
	// voice call, before the navigation is done.
	expect(document.querySelector('iframe')).toBeNull();
	await waitFor(() => expect(isOpen()).toBe(false));
	// The call store outlives the rendered screen, so the accepted call is taken out by hand.
	act(() => useCallStore.getState().resetNativeCallId());
});
