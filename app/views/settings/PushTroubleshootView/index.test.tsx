/*
 * Tests the push troubleshooting screen with a started account and the app's store. The helper
 * show starts the account, loads its permissions and sets the notification state before it
 * renders, so each test begins with a known state. The tests then press rows by their accessible
 * names and look for the alerts or notes that follow.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import * as push from '@/platform/push';
import { setTestDouble } from '@/platform/testDoubles';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { registerPushToken } from '@/services/session/push';
import { getPermissions } from '@/services/workspace/permissions';
import { setTroubleshootingNotification } from '@/store/actions/troubleshootingNotification';
import { store } from '@/store/holder';
import { showScreen } from '@/views/testScreen';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { startAccount } from '../testAccount';
import { PushTroubleshootView } from '.';

let workspace: Workspace;
afterEach(async () => {
	setTestDouble('pushService', undefined);
	jest.restoreAllMocks();
	await endSession(workspace);
});

async function show(state: Parameters<typeof setTroubleshootingNotification>[0], version = '8.0.0') {
	({ workspace } = await startAccount({ version }));
	// The test row is disabled without its permission, so this has to be loaded for the presses
	// below to count.
	await getPermissions(connectedWorkspace());
	store.dispatch(setTroubleshootingNotification(state));
	await showScreen('PushTroubleshootView', PushTroubleshootView, undefined);
}
/**
 * The async act lets the promises that a click starts go on before the next check.
 */
const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })));

test('a page asks for leave to notify, and tells where to give it after a refusal', async () => {
	const ask = jest.spyOn(push, 'askForNotifications').mockResolvedValueOnce(true);
	// This version is below 6.6.0, so the gateway section is absent.
	await show({ deviceNotificationEnabled: false }, '6.5.0');
	expect(screen.queryByText('Test push notification')).toBeNull();
	// Spied on only after the screen is up, so that the dispatch on focus isn't counted and the
	// single call is the one after the granted request.
	const dispatch = jest.spyOn(store, 'dispatch');
	await press('Allow push notifications for Sorvel');
	expect(dispatch).toHaveBeenCalledTimes(1);
	expect(screen.queryByText('Notifications disabled')).toBeNull();
	// The earlier answer held for one call; from here on each request is refused.
	ask.mockResolvedValue(false);
	await press('Allow push notifications for Sorvel');
	screen.getByText('Notifications disabled');
	await press('OK');
});

test('the way of a notification can be tried', async () => {
	await show({ deviceNotificationEnabled: true, pushGatewayEnabled: true, defaultPushGateway: true });
	screen.getByText('No further action is needed');
	await press('Test push notification');
	await waitFor(() => screen.getByText('There are no tokens for this user'));
	await press('OK');

	// Gives the device a token to register, so the next test reaches one device instead of ending
	// in the message about missing tokens.
	setTestDouble('pushService', { getDeviceToken: () => 'device' });
	await registerPushToken(connectedWorkspace());
	await press('Test push notification');
	await waitFor(() => screen.getByText('Your push was sent to 1 devices'));
	await press('OK');

	// Only one flag is named. The custom gateway's text also needs pushGatewayEnabled to be true
	// still, so this relies on the state being merged, not replaced.
	act(() => void store.dispatch(setTroubleshootingNotification({ defaultPushGateway: false })));
	screen.getByText(/uses a custom push notification gateway/);
	act(() => void store.dispatch(setTroubleshootingNotification({ pushGatewayEnabled: false })));
	screen.getByText(/not able to connect to the push gateway/);
	// Forgets the calls of the earlier presses, so that a push.test found below could only come
	// from the disabled row.
	workspace.traffic.calls.length = 0;
	await act(async () => void fireEvent.click(screen.getByText('Test push notification')));
	expect(workspace.traffic.named('push.test')).toEqual([]);
});
