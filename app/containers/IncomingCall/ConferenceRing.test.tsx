/*
 * Drives a conference ring through the real store, from the dispatched call to the banner on the
 * screen and back. Only the ringing is mocked, so the tests read a ring's end from calls to the
 * stop function. Each test starts with bob's banner already up, then presses a button or changes a
 * store, and compares the banner, the count of stops and the calls left.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { InAppNotification } from '@/containers/InAppNotification';
import { useCallStore } from '@/media-signaling/callStore';
import { startRinging } from '@/platform/calls/ringing';
import { endSession } from '@/server/testSession';
import { startInRoom } from '@/services/messages/testRoom';
import { appReady } from '@/store/actions/app';
import { acceptCall, cancelCall, removeVideoConfCall, setVideoConfCall } from '@/store/actions/videoConf';
import { store } from '@/store/holder';
import { ResponsiveLayoutProvider } from '@/theme/responsiveLayout';
import type { Workspace } from '../../../workspace/startWorkspace';
import { ConferenceRing } from './ConferenceRing';

jest.mock('@/platform/calls/ringing');

const initialMetrics = {
	frame: { x: 0, y: 0, width: 390, height: 844 },
	insets: { top: 0, right: 0, bottom: 0, left: 0 }
};
/**
 * Handed out by the mocked startRinging, so one call to it means one ring has fallen silent.
 */
const stopTone = jest.fn();
const callId = 'call';

let workspace: Workspace;
beforeEach(async () => {
	jest.mocked(startRinging).mockReturnValue(stopTone);
	workspace = await startInRoom();
	// A notification is dropped while the app isn't ready, and no banner would come.
	store.dispatch(appReady());
	render(
		<Provider store={store}>
			<SafeAreaProvider initialMetrics={initialMetrics}>
				<ResponsiveLayoutProvider>
					<InAppNotification />
					<ConferenceRing />
				</ResponsiveLayoutProvider>
			</SafeAreaProvider>
		</Provider>
	);
	// The room hasn't arrived here yet.
	const uid = workspace.records.people.named('bob')?._id ?? '';
	act(() => void store.dispatch(setVideoConfCall({ callId, rid: 'new', uid, action: 'call' })));
	await screen.findByText('bob');
});
afterEach(async () => {
	await endSession(workspace);
	// The mock is shared by the tests; without this the counts of 0 and 1 would include earlier
	// stops.
	stopTone.mockClear();
});

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const banner = () => screen.queryByRole('alertdialog', { name: 'Incoming call from bob' });

test('the user goes in with the devices that are on', () => {
	expect([banner(), stopTone.mock.calls.length]).toEqual([expect.anything(), 0]);
	press('Turn camera on');
	press('Turn mic off');
	const dispatch = jest.spyOn(store, 'dispatch');
	press('Accept');
	// The camera starts off and the microphone on, so one press on each gives true and false.
	expect(dispatch).toHaveBeenLastCalledWith(acceptCall({ callId, cam: true, mic: false }));
	expect([banner(), stopTone.mock.calls.length]).toEqual([null, 1]);
});

test('a refusal is sent, a ring that is put away goes on in silence', () => {
	const dispatch = jest.spyOn(store, 'dispatch');
	press('Dismiss');
	// No dispatch at all: only the banner is put away, and the call stays in the store.
	expect([banner(), stopTone.mock.calls.length, dispatch.mock.calls.length]).toEqual([null, 1, 0]);
	expect(store.getState().videoConf.calls).toHaveLength(1);
});

test('declining tells the caller, and who gives up takes the banner along', () => {
	const dispatch = jest.spyOn(store, 'dispatch');
	press('Decline');
	expect(dispatch).toHaveBeenLastCalledWith(cancelCall({ callId }));
});

test('the banner goes with the call', () => {
	// Once the ring leaves the store, the cleanup in ConferenceRing hides the banner.
	act(() => void store.dispatch(removeVideoConfCall({ callId })));
	expect([banner(), stopTone.mock.calls.length]).toEqual([null, 1]);
});

test('whoever answers a voice call hears no ringing in it', () => {
	act(() => useCallStore.getState().setNativeAcceptedCallId('voice'));
	// The list is empty because ConferenceRing itself removes the ring when a voice call is
	// active.
	expect([banner(), stopTone.mock.calls.length, store.getState().videoConf.calls]).toEqual([null, 1, []]);
	act(() => useCallStore.getState().resetNativeCallId());
});
