/*
 * Drives the encryption screens against a test workspace, through what the user sees and presses.
 * Outcomes are read from four places: the screen, the toasts gathered by a listener, the mocked
 * alert, and the store or database. Questions never appear as real dialogs, so a test replies by
 * calling the handler of a button that was passed to the alert. Every test starts with its own
 * session and an empty list of toasts.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { Text } from 'react-native';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import UserPreferences from '@/database/userPreferences';
import { Encryption } from '@/encryption/Encryption';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LISTENER } from '@/lib/signals/toast';
import { alert } from '@/platform/window/alert';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { encryptionDecodeKeyFailure, encryptionSet } from '@/store/actions/encryption';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { showScreen } from '@/views/testScreen';
import { Refusal } from '../../../workspace/server/refusal';
import type { Workspace } from '../../../workspace/startWorkspace';
import { E2EEncryptionSecurityView } from './E2EEncryptionSecurityView';
import { validateE2EPassword } from './E2EEncryptionSecurityView/passwordPolicies';
import { E2EEnterYourPasswordView } from './E2EEnterYourPasswordView';
import { E2EEToggleRoomView } from './E2EEToggleRoomView';
import { E2ESaveYourPasswordView } from './E2ESaveYourPasswordView';

jest.mock('@/platform/window/alert');

let workspace: Workspace;
let toasts: string[];
/**
 * Keeps only the text, in the order of arrival, so that tests can compare the whole list and
 * notice a toast too many.
 */
const listen = ({ message }: { readonly message: string }) => void toasts.push(message);

beforeEach(async () => {
	toasts = [];
	EventEmitter.addEventListener(LISTENER, listen);
	// Calls of an earlier test would otherwise count in the checks of how often something was
	// asked.
	jest.mocked(alert).mockClear();
	workspace = await startInRoom();
	store.dispatch(updateSettings('E2E_Enable', true));
});
afterEach(async () => {
	EventEmitter.removeListener(LISTENER, listen);
	jest.restoreAllMocks();
	await endSession(workspace);
});

const part = (testID: string) => screen.getByTestId(testID);
const press = (testID: string) => fireEvent.click(part(testID));
/**
 * Wrapped in act, so that the effects which follow a change of the store have run before the next
 * expectation.
 */
const dispatch = (action: Parameters<typeof store.dispatch>[0]) => act(() => void store.dispatch(action));

/** Presses a button of the question that was asked last. */
async function answer(button: string): Promise<void> {
	// The buttons are the alert's third argument. If nothing was asked, or no button has that
	// text, nothing is pressed and the expectation after it has to fail.
	const [, , buttons = []] = jest.mocked(alert).mock.lastCall ?? [];
	await act(async () => buttons.find(({ text }) => text === button)?.onPress?.());
}

/**
 * A screen to return to: both encryption screens end with goBack, which needs something below
 * them.
 */
function Rooms() {
	const navigation = useAppNavigation();
	const open = (name: 'E2ESaveYourPasswordView' | 'E2EEnterYourPasswordView') => () => navigation.navigate(name);
	return (
		<>
			<Text onPress={open('E2ESaveYourPasswordView')}>Save</Text>
			<Text onPress={open('E2EEnterYourPasswordView')}>Enter</Text>
		</>
	);
}

/** The screens that are left for the one below. */
async function openAboveRooms(button: 'Save' | 'Enter'): Promise<void> {
	await showScreen('RoomsListView', Rooms, undefined, { E2ESaveYourPasswordView, E2EEnterYourPasswordView });
	fireEvent.click(screen.getByText(button));
}

test('the password of this device is offered until the user has saved it', async () => {
	// The key is spelt out instead of imported, so renaming the stored entry, which would lose
	// passwords already kept, fails here.
	const key = `${workspace.url}-VQ_E2E_RANDOM_PASSWORD_KEY`;
	UserPreferences.setString(key, 'green wheel in the rain');
	dispatch(encryptionSet(true, 'SAVE_PASSWORD'));
	await openAboveRooms('Save');
	expect(screen.getByText('green wheel in the rain')).toBeTruthy();
	press('e2e-save-password-view-saved-password');
	expect(UserPreferences.getString(key)).toBeNull();
	// Confirming clears the banner but must not turn encryption off.
	expect(store.getState().encryption).toMatchObject({ enabled: true, banner: '' });
	await waitFor(() => expect(screen.queryByTestId('e2e-save-password-view')).toBeNull());
});

describe('the password on a further device', () => {
	const complaint = () => within(part('e2e-enter-your-password-view')).queryByText('Incorrect password');
	// Typing clears the last complaint and pressing dispatches the attempt. The outcome is left to
	// the test, which dispatches it itself.
	const submit = (password: string) => {
		fireEvent.change(part('e2e-enter-your-password-view-password'), { target: { value: password } });
		press('e2e-enter-your-password-view-confirm');
	};
	beforeEach(async () => {
		// An earlier attempt is no news.
		dispatch(encryptionDecodeKeyFailure());
		await openAboveRooms('Enter');
	});

	test('each wrong one is told, the right one closes the screen once', async () => {
		// The failure dispatched before the screen was opened has not been told.
		expect(alert).not.toHaveBeenCalled();
		// Two rounds show that a repeated failure is told again: the alert count goes to 1, then
		// 2. The complaint is gone after each submit, and returns only with the failure.
		for (const attempt of [1, 2]) {
			submit(`wrong ${attempt}`);
			expect(complaint()).toBeNull();
			dispatch(encryptionDecodeKeyFailure());
			expect(complaint()).toBeTruthy();
			expect(alert).toHaveBeenCalledTimes(attempt);
		}
		submit('right');
		dispatch(encryptionSet(true));
		await waitFor(() => expect(screen.queryByTestId('e2e-enter-your-password-view')).toBeNull());
		// The screen below is still there, so goBack ran once and not twice. The single toast also
		// shows that closing after success isn't taken for declining.
		expect(screen.getByText('Enter')).toBeTruthy();
		expect(toasts).toEqual(['End-to-end encryption is enabled']);
	});

	test.each([
		[false, ['End-to-end encryption is disabled']],
		[true, []]
	])('who leaves after an attempt (%s) hears %j', async (hasTried, heard) => {
		// One attempt is enough to silence the toast, although encryption was never enabled in
		// either row.
		if (hasTried) submit('wrong');
		press('e2e-enter-your-password-view-do-it-later');
		await waitFor(() => expect(screen.queryByTestId('e2e-enter-your-password-view')).toBeNull());
		expect(toasts).toEqual(heard);
	});
});

describe('the encryption of a room', () => {
	const control = () => screen.getByRole('switch', { name: /^Encrypt/ });
	const isOn = () => control().getAttribute('aria-checked') === 'true';
	// Reads the database and not the switch, as the two differ while a question is open.
	const stored = async () => !!(await roomRow()).encrypted;
	beforeEach(async () => {
		const room = workspace.records.rooms.find(RID);
		if (room) workspace.records.rooms.update(room, { t: 'p' });
		await showScreen('E2EEToggleRoomView', E2EEToggleRoomView, { rid: RID });
		// The switch appears only after the room has been loaded, so the tests must wait for it.
		await screen.findByRole('switch', { name: /^Encrypt/ });
	});

	test('changes once the workspace has agreed, and not before', async () => {
		fireEvent.click(control());
		// The switch moves at once, before the question is answered, while the stored room stays
		// as it was. Cancelling moves it back.
		expect(isOn()).toBe(true);
		expect(await stored()).toBe(false);
		await answer('Cancel');
		expect(isOn()).toBe(false);

		// The refusal has to be set up before the tap, as it applies to the next call of that name
		// only. The third tap below therefore goes through.
		workspace.traffic.refuseNext('saveRoomSettings', new Refusal('error-not-allowed', 'No'));
		fireEvent.click(control());
		await answer('Enable');
		await waitFor(() => expect(isOn()).toBe(false));
		expect(await stored()).toBe(false);

		fireEvent.click(control());
		await answer('Enable');
		await waitFor(async () => expect(await stored()).toBe(true));
		expect(isOn()).toBe(true);
		fireEvent.click(control());
		// With encryption on, the same switch asks the opposite question.
		expect(jest.mocked(alert).mock.lastCall?.[0]).toBe('Disable encryption');
	});

	test('new keys are offered only where the key is missing, and a failure is told', async () => {
		const row = await roomRow();
		const change = (fields: object) =>
			act(() => activeDatabase().write(() => row.update(() => copyFields(row, fields))));
		// An encrypted room without a key isn't enough: the button also needs the user's own
		// encryption to be enabled, which the next dispatch does.
		await change({ encrypted: true });
		expect(screen.queryByTestId('e2ee-toggle-room-reset-key')).toBeNull();
		dispatch(encryptionSet(true));
		// The first reset fails and the second succeeds, which gives the two toasts in that order.
		const resetRoomKey = jest.fn().mockRejectedValueOnce(new Error('No')).mockResolvedValueOnce({});
		jest.spyOn(Encryption, 'getRoomInstance').mockResolvedValue({ resetRoomKey } as never);
		for (const _ of [1, 2]) {
			press('e2ee-toggle-room-reset-key');
			await answer('Reset');
		}
		expect(toasts).toEqual(['Encryption keys reset failed', 'Encryption keys reset']);
		await change({ E2EKey: 'key' });
		expect(screen.queryByTestId('e2ee-toggle-room-reset-key')).toBeNull();

		// After a change the new one is a moment late.
		jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });
		// The clock is already faked here, so the delay that this change starts runs on it. The
		// button stays away at first and is there once 5000 ms have been advanced.
		await change({ E2EKey: null });
		expect(screen.queryByTestId('e2ee-toggle-room-reset-key')).toBeNull();
		act(() => void jest.advanceTimersByTime(5000));
		expect(screen.getByTestId('e2ee-toggle-room-reset-key')).toBeTruthy();
		// The real clock has to be back before the session is ended after the test.
		jest.useRealTimers();
	});
});

describe("the user's own keys", () => {
	// The first two rows differ only in length. The next three lack a space, a capital letter and
	// a digit in turn, and the last one contains a line break.
	test.each([
		['Aa1 aaaaaaaaaaaaaaaaaaaaaaaaaaa', true],
		['Aa1 aaaaaaaaaaaaaaaaaaaaaaaaa', false],
		['Aa1aaaaaaaaaaaaaaaaaaaaaaaaaaaaa', false],
		['aa1 aaaaaaaaaaaaaaaaaaaaaaaaaaaaa', false],
		['Aaa aaaaaaaaaaaaaaaaaaaaaaaaaaaaa', false],
		['Aa1 aaaaaaaaaaaaaa\naaaaaaaaaaaaaa', false]
	])('a password like %j is long and mixed enough: %s', (password, isValid) => {
		expect(validateE2EPassword(password)).toBe(isValid);
	});

	test('get a new password that was made for the user, or stay as they are', async () => {
		dispatch(encryptionSet(true));
		// The test DOM does no layout and would report a height of 0. With 90 the field's growth
		// can be checked.
		jest.spyOn(Element.prototype, 'scrollHeight', 'get').mockReturnValue(90);
		await showScreen('E2EEncryptionSecurityView', E2EEncryptionSecurityView, undefined);
		const changePassword = jest.spyOn(Encryption, 'changePassword').mockRejectedValueOnce(new Error('No'));
		changePassword.mockResolvedValueOnce();
		const field = () => part('e2e-encryption-security-view-password') as HTMLInputElement;
		const save = () => fireEvent.click(screen.getByText('Save changes'));
		// The field is still empty and so not valid; no question may be asked.
		save();
		expect(alert).not.toHaveBeenCalled();
		fireEvent.click(screen.getByText('Generate new password'));
		// More than nine parts between spaces means a passphrase of at least ten words.
		await waitFor(() => expect(field().value.split(' ').length).toBeGreaterThan(9));
		const password = field().value;
		// All of it shows.
		expect(field().style.height).toBe('90px');
		save();
		await answer('Yes, change it');
		expect(jest.mocked(alert).mock.lastCall?.[1]).toBe('Error while changing E2E key password!');
		// After the failed change the same password is still there, so the second save can send it
		// unchanged. Only the success empties the field.
		expect(field().value).toBe(password);
		save();
		await answer('Yes, change it');
		expect(changePassword).toHaveBeenLastCalledWith(expect.anything(), password);
		expect(field().value).toBe('');
	});

	test('are given up only when the workspace has forgotten them', async () => {
		const dispatched = jest.spyOn(store, 'dispatch');
		await showScreen('E2EEncryptionSecurityView', E2EEncryptionSecurityView, undefined);
		// Encryption isn't enabled in this test, so the part for changing the password is absent,
		// while the reset is still offered.
		expect(screen.queryByText('Save changes')).toBeNull();
		const signsOut = () => dispatched.mock.calls.some(([{ type }]) => type === 'LOGOUT');
		workspace.traffic.refuseNext('users.resetE2EKey', new Refusal('error-internal', 'No'));
		press('e2e-encryption-security-view-reset-key');
		await answer('Yes, reset it');
		await waitFor(() => expect(jest.mocked(alert).mock.lastCall?.[1]).toBe('Error while resetting E2E key!'));
		// A refused reset must leave the user signed in; only the accepted one below dispatches
		// the logout.
		expect(signsOut()).toBe(false);
		press('e2e-encryption-security-view-reset-key');
		await answer('Yes, reset it');
		await waitFor(() => expect(signsOut()).toBe(true));
	});
});
