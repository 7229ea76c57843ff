import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { ActionSheetProvider, hideActionSheetRef } from '@/containers/ActionSheet';
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { startTone } from '@/platform/sound/tones';
import { alert } from '@/platform/window/alert';
import { endSession } from '@/server/testSession';
import { startInRoom } from '@/services/messages/testRoom';
import { setUser } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { cancelCall, initVideoCall, setCalling } from '@/store/actions/videoConf';
import { store } from '@/store/holder';
import { ResponsiveLayoutProvider } from '@/theme/responsiveLayout';
import type { Workspace } from '../../../workspace/startWorkspace';
import { useVideoConf } from './useVideoConf';

jest.mock('@/platform/window/alert');
jest.mock('@/platform/sound/tones');

const initialMetrics = {
	frame: { x: 0, y: 0, width: 390, height: 844 },
	insets: { top: 0, right: 0, bottom: 0, left: 0 }
};

let workspace: Workspace;
let bobId: string;
beforeEach(async () => {
	workspace = await startInRoom();
	const { records } = workspace;
	bobId = records.people.named('bob')?._id ?? '';
	const room = { _id: 'dm', rid: 'dm', t: 'd', name: 'bob', uids: [store.getState().login.user.id, bobId] };
	await storeRecords(activeDatabase().get('subscriptions'), { records: [room], idOf: ({ rid }) => rid });
	store.dispatch(setPermissions({ 'call-management': ['user'] }));
	store.dispatch(setUser({ roles: ['user'] }));
	render(
		<Provider store={store}>
			<SafeAreaProvider initialMetrics={initialMetrics}>
				<ResponsiveLayoutProvider>
					<ActionSheetProvider>
						<Caller />
					</ActionSheetProvider>
				</ResponsiveLayoutProvider>
			</SafeAreaProvider>
		</Provider>
	);
	await screen.findByText('true');
});
afterEach(() => endSession(workspace));

function Caller() {
	const { callEnabled, showInitCallActionSheet } = useVideoConf('dm');
	return (
		<button type='button' onClick={showInitCallActionSheet}>
			{String(callEnabled)}
		</button>
	);
}

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const sheet = () => screen.queryByTestId('start-a-call-button');

test.each([
	['video-conf-provider-not-configured', 'user', 'Conference call not enabled', 'A workspace admin needs'],
	['no-videoconf-provider-app', 'user', 'Conference call not available', 'Conference call apps can be installed'],
	['no-videoconf-provider-app', 'admin', 'Conference call not enabled', 'Conference call apps are available']
] as const)('without a provider (%s) a %s hears why', async (code, role, title, text) => {
	store.dispatch(setUser({ roles: [role] }));
	workspace.records.conferences.noProvider = code;
	press('true');
	await waitFor(() =>
		expect(alert).toHaveBeenLastCalledWith(title, expect.stringContaining(text), expect.anything(), expect.anything())
	);
	expect(sheet()).toBeNull();
});

test('without a connection nobody is told of a missing provider', async () => {
	await workspace.pause();
	press('true');
	await waitFor(() =>
		expect(alert).toHaveBeenLastCalledWith(
			'Oops!',
			expect.stringMatching(/fetch/),
			expect.anything(),
			expect.anything()
		)
	);
	await workspace.resume();
});

test('a call begins with the devices that are on, and whoever puts the sheet away ends the ringing', async () => {
	const stopTone = jest.fn();
	jest.mocked(startTone).mockReturnValue(stopTone);
	press('true');
	await screen.findByText('Start a call');
	await screen.findByText('bob');
	press('Turn mic off');
	press('Turn camera on');
	await screen.findByText(/^The camera can't be used/);
	const dispatch = jest.spyOn(store, 'dispatch');
	press('Call');
	const start = initVideoCall({ cam: true, mic: false, direct: true, rid: 'dm', uid: bobId });
	expect(dispatch).toHaveBeenLastCalledWith(start);

	act(() => void store.dispatch(setCalling(true)));
	expect(screen.getByText('Calling...')).toBeTruthy();
	expect(startTone).toHaveBeenCalledTimes(1);
	expect(screen.getByRole('button', { name: 'Turn mic on' }).hasAttribute('disabled')).toBe(true);
	press('Cancel');
	expect(dispatch).toHaveBeenLastCalledWith(cancelCall({}));
	dispatch.mockClear();
	act(hideActionSheetRef);
	await waitFor(() => expect(dispatch).toHaveBeenCalledWith(cancelCall({})));
	expect(stopTone).toHaveBeenCalledTimes(1);
});
