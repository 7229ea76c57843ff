/*
 * Runs the two preference screens against a test workspace and checks three places: the screen,
 * the store and the person's record in the workspace. `startAccount` has to come before a screen
 * is shown, as it supplies the workspace and person that the helpers and checks use. Refusals are
 * queued before the press they are meant for, and the alert that follows marks the moment the
 * refusal has been dealt with.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { login } from '@/services/session/login';
import { store } from '@/store/holder';
import { Nothing, showScreen } from '@/views/testScreen';
import type { Person } from '../../../workspace/records/people';
import { Refusal } from '../../../workspace/server/refusal';
import type { Workspace } from '../../../workspace/startWorkspace';
import { startAccount } from './testAccount';
import { UserNotificationPreferencesView } from './UserNotificationPreferencesView';
import { UserPreferencesView } from './UserPreferencesView';

let workspace: Workspace;
let person: Person;
// Reads the variable when a test has ended, so each test must have assigned its own workspace by
// then.
afterEach(() => endSession(workspace));

const press = (testID: string) => fireEvent.click(screen.getByTestId(testID));
const stored = () => store.getState().login.user.settings?.preferences;
/**
 * Covers one request per call, so a test that needs two refusals calls it twice.
 */
const refuseNext = () => workspace.traffic.refuseNext('users.setPreferences', new Refusal('error-no', 'No'));
/**
 * Waits for the alert to appear, so what follows it runs after the refusal has reached the app.
 */
const closeAlert = async () => fireEvent.click(await screen.findByRole('button', { name: 'OK' }));

async function showPreferences(version: string): Promise<void> {
	({ workspace, person } = await startAccount({ version }));
	await showScreen('UserPreferencesView', UserPreferencesView, undefined, { UserNotificationPrefView: Nothing });
}

test('two quick switches are both kept, and a refused one goes back', async () => {
	await showPreferences('6.10.0');
	press('preferences-view-convert-ascii-to-emoji');
	// Pressed without waiting for the first answer, so neither change may overwrite the other.
	press('preferences-view-enable-mobile-ringing');
	const both = { convertAsciiEmoji: true, enableMobileRinging: true };
	await waitFor(() => expect(person.preferences).toMatchObject(both));
	expect(stored()).toMatchObject(both);
	// The next login brings them along.
	const { settings } = await login({ resume: String(store.getState().login.user.token) }, connectedWorkspace());
	expect(settings?.preferences).toMatchObject(both);

	refuseNext();
	press('preferences-view-convert-ascii-to-emoji');
	// Checked without waiting: the store changes at the press, before the refusal arrives.
	expect(stored()?.convertAsciiEmoji).toBe(false);
	await closeAlert();
	expect(stored()).toMatchObject(both);

	// There and back, and neither is taken.
	refuseNext();
	refuseNext();
	press('preferences-view-convert-ascii-to-emoji');
	// The switch goes from on to off to on. The first refusal finds it on, not at the refused off,
	// and leaves it alone. The second finds it at the refused on and sets it to what the workspace
	// last took, which is on as well.
	press('preferences-view-convert-ascii-to-emoji');
	await closeAlert();
	await closeAlert();
	expect(stored()).toMatchObject(both);
});

test('where a reply in a thread goes is chosen, and a refused choice goes back', async () => {
	await showPreferences('5.0.0');
	const row = () => screen.getByTestId('preferences-view-send-to-channel').textContent;
	const choose = (value: string) => {
		press('preferences-view-send-to-channel');
		press(`preferences-view-send-to-channel-${value}`);
	};
	choose('always');
	await waitFor(() => expect(store.getState().login.user.alsoSendThreadToChannel).toBe('always'));
	refuseNext();
	choose('never');
	// The row shows the new choice at once, while the store still holds 'always'.
	expect(row()).toContain('Never');
	await closeAlert();
	await waitFor(() => expect(row()).toContain('Always'));
	expect(store.getState().login.user.alsoSendThreadToChannel).toBe('always');
});

test('only workspaces before 5.0.0 let the user choose how messages are read', async () => {
	await showPreferences('4.8.0');
	// 4.8.0 lies below both limits, so the parser switch is there and the two newer rows are not.
	screen.getByTestId('preferences-view-enable-message-parser');
	expect(screen.queryByTestId('preferences-view-send-to-channel')).toBeNull();
	expect(screen.queryByTestId('preferences-view-enable-mobile-ringing')).toBeNull();
});

describe('notifications', () => {
	const alertRow = (kind: string) => screen.findByTestId(`user-notification-preference-view-${kind}`);
	async function choose(kind: string, preference: string, value: string): Promise<void> {
		fireEvent.click(await alertRow(kind));
		press(`notification-preferences-${preference}-${value}`);
	}

	test('a refused choice takes back itself alone', async () => {
		({ workspace, person } = await startAccount());
		await showScreen('UserNotificationPrefView', UserNotificationPreferencesView, undefined);
		await choose('email-alert', 'emailNotificationMode', 'nothing');
		// Waits until this choice is in the person's record, so the hold and the refusal set up
		// next can't fall on its request.
		await waitFor(() => expect(person.preferences.emailNotificationMode).toBe('nothing'));
		// Holding the first request lets the second choice be made while the first is still
		// unanswered.
		const release = workspace.traffic.holdNext('users.setPreferences');
		refuseNext();
		await choose('alert', 'desktopNotifications', 'all');
		await choose('push-notification', 'pushNotifications', 'mentions');
		release();
		await closeAlert();
		// The refused alert falls back to 'Default', while the push choice made after it and the
		// e-mail choice made before it both stay.
		expect((await alertRow('alert')).textContent).toContain('Default');
		expect((await alertRow('push-notification')).textContent).toContain('Mentions');
		expect((await alertRow('email-alert')).textContent).toContain('Disabled');
	});

	test("what can't be had isn't shown as the user's choice, and can be asked for again", async () => {
		({ workspace, person } = await startAccount());
		workspace.traffic.refuseNext('users.getPreferences', new Refusal('error-no', 'No'));
		await showScreen('UserNotificationPrefView', UserNotificationPreferencesView, undefined);
		const retry = await screen.findByText('Try again');
		// Vibration needs no answer from the workspace, so its switch is there although the load
		// was refused.
		screen.getByTestId('user-notification-preference-view-in-app-vibration');
		expect(screen.queryByTestId('user-notification-preference-view-alert')).toBeNull();
		fireEvent.click(retry);
		// The refusal was for one request, so the second load succeeds and the picker appears.
		await alertRow('alert');
	});
});
