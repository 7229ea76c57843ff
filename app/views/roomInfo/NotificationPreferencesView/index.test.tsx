/*
 * Tests the notification preferences of a room against a test workspace: that a choice shows
 * before it is saved, that a refused one is put back, and that quick choices are saved in order.
 * Each test starts with a fresh workspace and a changed room row. The helpers read the state from
 * the screen and the saved values from the recorded traffic. changeRow stands in for updates that
 * reach the stored room from elsewhere.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { alert } from '@/platform/window/alert';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { showScreen } from '@/views/testScreen';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { NotificationPreferencesView } from '.';

// The window is mocked, so that the tests can count the alerts and read their words.
jest.mock('@/platform/window/alert');

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom();
	// The second value is not among the choices the app offers, which is why the email row is
	// expected to read only 'Alert', with no label after the title.
	await changeRow({ desktopNotifications: 'mentions', emailNotifications: 'of another version' });
	await showScreen('NotificationPrefView', NotificationPreferencesView, { rid: RID, room: { rid: RID } });
});
afterEach(() => endSession(workspace));

const changeRow = async (fields: object) => {
	const row = await roomRow();
	await act(() => activeDatabase().write(() => row.update(() => copyFields(row, fields))));
};
const toggle = (name: string) => fireEvent.click(screen.getByText(name));
/**
 * Also false when there is no such switch on the screen, so it tells on from everything else.
 */
const isOn = (name: string) => !!screen.queryByRole('switch', { name: `${name} Enabled`, checked: true });
const row = (name: string) => screen.getByTestId(`notification-preference-view-${name}`);
/**
 * What each save request contained, in the order of sending. One entry per choice shows that the
 * choices are not bundled.
 */
const saved = () =>
	workspace.traffic
		.named('rooms.saveNotification')
		.map(({ given }) => (given as { notifications: object }).notifications);

test('each choice shows at once and is saved by itself', async () => {
	expect(['alert', 'sound', 'email-alert'].map(name => row(name).textContent)).toEqual([
		'AlertMentions',
		'SoundNone',
		'Alert'
	]);
	toggle('Receive notification');
	fireEvent.click(row('sound'));
	fireEvent.click(await screen.findByText('Beep'));
	await waitFor(() =>
		expect(saved()).toEqual([{ disableNotifications: '1' }, { audioNotificationValue: 'beep Beep' }])
	);
	expect(isOn('Receive notification')).toBe(false);
	expect(row('sound').textContent).toBe('SoundBeep');
	// The stored row now says the same as the choice. The next change of the row must then win
	// over the choice made here.
	await changeRow({ disableNotifications: true });
	expect(isOn('Receive notification')).toBe(false);
	// On another device.
	await changeRow({ disableNotifications: false });
	expect(isOn('Receive notification')).toBe(true);

	// The badge switch exists only while the room hides its unread status. The stored flag is the
	// reverse of what the switch says: hideUnreadStatus true shows as off.
	expect(screen.queryByText('Show badge for mentions')).toBeNull();
	await changeRow({ hideUnreadStatus: true });
	expect(isOn('Mark as unread')).toBe(false);
	expect(isOn('Show badge for mentions')).toBe(true);
});

test('what the workspace refuses is put back, and said', async () => {
	workspace.traffic.refuseNext('rooms.saveNotification', new Refusal('error-not-allowed', 'Not allowed'));
	toggle('Receive group mentions');
	// Checked at once, before the refusal has come, to show that the switch does not wait for the
	// workspace.
	expect(isOn('Receive group mentions')).toBe(false);
	await waitFor(() => expect(isOn('Receive group mentions')).toBe(true));
	expect(alert).toHaveBeenCalledWith('Oops!', 'Not allowed', expect.anything(), expect.anything());

	// Two quick toggles, off and on again, are both refused. With the alert from above that makes
	// three, and the switch ends where it began, at on.
	for (const _ of 'ab') {
		workspace.traffic.refuseNext('rooms.saveNotification', new Refusal('error-not-allowed', 'Not allowed'));
		toggle('Receive notification');
	}
	await waitFor(() => expect(alert).toHaveBeenCalledTimes(3));
	expect(isOn('Receive notification')).toBe(true);
});

test('the last of quick choices counts and stays in sight, however late the first one gets through', async () => {
	// Both requests are held, so the test decides when each one gets through.
	const releases = [...'ab'].map(() => workspace.traffic.holdNext('rooms.saveNotification'));
	for (const _ of 'ab') toggle('Receive notification');
	// After two toggles only one request is out; the second waits until the first has been
	// answered.
	await waitFor(() => expect(saved()).toHaveLength(1));
	releases[0]?.();
	await waitFor(() => expect(saved()).toEqual([{ disableNotifications: '1' }, { disableNotifications: '0' }]));
	// The row takes on the first choice while the second is still under way. The switch has to
	// keep showing the second, or it would flicker to off.
	await changeRow({ disableNotifications: true });
	expect(isOn('Receive notification')).toBe(true);
	releases[1]?.();
	await changeRow({ disableNotifications: false });
	expect(isOn('Receive notification')).toBe(true);
});
