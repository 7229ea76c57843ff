/*
 * Tests the passcode screen together with the service that asks for it: `changePasscode` gives a
 * promise, and what is pressed in the view settles it. The preferences are cleared before each
 * test, so `stored` is null until a choice is complete.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import UserPreferences from '@/database/userPreferences';
import { TOKEN_KEY } from '@/lib/storageKeys';
import {
	changePasscode,
	digestPasscode,
	forgetPasscode,
	LocalAuthConstants
} from '@/services/session/localAuthentication';
import { ResponsiveLayoutProvider } from '@/theme/responsiveLayout';
import { ChangePasscodeView } from '.';

const stored = () => UserPreferences.getString(LocalAuthConstants.PASSCODE_KEY);

beforeEach(() => {
	UserPreferences.clearAll();
	render(<ChangePasscodeView />, { wrapper: ResponsiveLayoutProvider });
});

function change(options: { force?: boolean }): Promise<void> {
	// The promise leaves `act` by this variable; returned from the callback, it would make `act`
	// wait for a choice nobody has made yet.
	let changed = Promise.resolve();
	act(() => {
		changed = changePasscode(options);
	});
	return changed;
}

function press(keys: string): void {
	for (const key of keys) fireEvent.click(screen.getByTestId(`passcode-button-${key}`));
}

test('has a required passcode typed twice, and starts again when the two differ', async () => {
	const changed = change({ force: true });
	await screen.findByText('Passcode required by admin');
	expect(screen.queryByTestId('passcode-close')).toBeNull();
	press('123456');
	await screen.findByText('Confirm your new passcode');
	// Differs in the last digit only, and the first entry is dropped too: the next six digits
	// count as a new first one.
	press('123457');
	await screen.findByText("Passcodes don't match. Try again.");
	press('654321');
	await screen.findByText('Confirm your new passcode');
	expect(stored()).toBeNull();
	press('654321');
	await changed;
	expect(stored()).toBe(digestPasscode('654321'));
	await waitFor(() => expect(screen.queryByRole('dialog', { hidden: true })).toBeNull());
});

test('nobody chooses a passcode for the next person: the choice ends with the session', async () => {
	const changed = change({ force: true });
	await screen.findByText('Passcode required by admin');
	// Attached before the session ends, so that the rejection already has a handler when it comes.
	const outcome = expect(changed).rejects.toBeUndefined();
	await act(forgetPasscode);
	await outcome;
	await waitFor(() => expect(screen.queryByRole('dialog', { hidden: true })).toBeNull());
});

test('the user may leave a passcode as it is, and without a user there is nothing to choose', async () => {
	// No token is stored yet, so the request is refused without opening the dialog.
	await expect(change({})).rejects.toBeUndefined();
	expect(screen.queryByRole('dialog', { hidden: true })).toBeNull();

	// A stored token is what makes somebody signed in here.
	UserPreferences.setString(`${TOKEN_KEY}-https://chat.example`, 'alice');
	const changed = change({});
	fireEvent.click(await screen.findByTestId('passcode-close'));
	await expect(changed).rejects.toBeUndefined();
	expect(stored()).toBeNull();
});
