/*
 * Drives the lock screen through real requests and checks how each of them ends. Every test starts
 * with fake timers, empty storage and a known passcode, and most then ask for a lock and enter
 * digits by button or key. Time moves only when a test advances it, which lets delays and lockouts
 * pass at once.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import UserPreferences from '@/database/userPreferences';
import { setTestDouble } from '@/platform/testDoubles';
import {
	digestPasscode,
	forgetPasscode,
	handleLocalAuthentication,
	LocalAuthConstants
} from '@/services/session/localAuthentication';
import { ResponsiveLayoutProvider } from '@/theme/responsiveLayout';
import { ScreenLockedView } from '.';

const PASSCODE = '123456';

beforeEach(() => {
	// Comes before rendering, so that timers started by the screen are fake ones too.
	jest.useFakeTimers();
	localStorage.clear();
	UserPreferences.clearAll();
	UserPreferences.setString(LocalAuthConstants.PASSCODE_KEY, digestPasscode(PASSCODE));
	startApp();
});
afterEach(() => jest.useRealTimers());

const startApp = () => render(<ScreenLockedView />, { wrapper: ResponsiveLayoutProvider });

const wait = (milliseconds: number) => act(() => jest.advanceTimersByTimeAsync(milliseconds));

/** What has become of a request. */
async function lock(force = false): Promise<{ outcome: string }> {
	// The same object is changed when the request settles, so a test can keep it and look at the
	// outcome later.
	const request = { outcome: 'waiting' };
	await act(async () => {
		handleLocalAuthentication(force).then(
			() => Object.assign(request, { outcome: 'unlocked' }),
			() => Object.assign(request, { outcome: 'closed' })
		);
	});
	await wait(300);
	return request;
}

function press(keys: string): void {
	for (const key of keys) fireEvent.click(screen.getByTestId(`passcode-button-${key}`));
}

/** By the keyboard, and until the screen has reacted. */
async function type(keys: string): Promise<void> {
	// The event starts at the button labelled 1 whatever is typed; only its key tells the digit.
	for (const key of keys) fireEvent.keyDown(screen.getByText('1'), { key });
	await wait(250);
}

test('opens by the passcode', async () => {
	const request = await lock();
	expect(screen.queryByTestId('passcode-close')).toBeNull();
	// Three backspaces turn 12999 into 12, and 3456 completes the passcode with six digits.
	press('12999');
	for (let i = 0; i < 3; i++) fireEvent.click(screen.getByTestId('passcode-button-backspace'));
	press('3456');
	expect(screen.getByRole('progressbar', { hidden: true }).getAttribute('aria-valuenow')).toBe('6');
	await wait(250);
	expect(request.outcome).toBe('unlocked');
	expect(screen.queryByText('Enter your passcode')).toBeNull();
});

test('counts wrong entries across restarts, and the lockout too', async () => {
	await lock();
	for (let i = 0; i < 3; i++) await type('000000');
	// Unmounting leaves the storage alone, so the three wrong entries still count. Two more make
	// five, which is still open, and the sixth locks.
	cleanup();
	startApp();
	const request = await lock();
	for (let i = 0; i < 2; i++) await type('000000');
	screen.getByText('Enter your passcode');
	await type('000000');
	screen.getByText('App locked');
	expect(screen.queryByText(/Try again/)).toBeNull();
	await wait(10_000);
	screen.getByText(/Try again in (19|20) seconds/);

	// Together with the ten seconds before, 31 have passed, just beyond the lockout. The count
	// then starts afresh: five wrong entries don't lock, and the right one opens.
	await wait(21_000);
	for (let i = 0; i < 5; i++) await type('000000');
	await type(PASSCODE);
	await wait(300);
	expect(request.outcome).toBe('unlocked');
});

test('a changed entry within the delay is no further try', async () => {
	const request = await lock();
	// Six zeros are complete, but the backspace comes before they are judged. The entry becomes
	// 000001 and then 000002, and only the last one stands long enough to count.
	for (const key of ['0', '0', '0', '0', '0', '0', 'Backspace', '1', 'Backspace', '2'])
		fireEvent.keyDown(screen.getByText('1'), { key });
	await wait(250);
	expect(localStorage.getItem(LocalAuthConstants.ATTEMPTS_KEY)).toBe('1');
	expect(request.outcome).toBe('waiting');
});

test('a lockout lasts no longer when the clock is set back meanwhile', async () => {
	// A start one hour ahead is what a clock set back by an hour leaves behind.
	const began = new Date(Date.now() + 3_600_000).toISOString();
	localStorage.setItem(LocalAuthConstants.LOCKED_OUT_TIMER_KEY, began);
	await lock();
	screen.getByText('App locked');
	await wait(30_000);
	screen.getByText('Enter your passcode');
});

test('opens by itself when the user behind it is signed out, which confirms no step in the settings', async () => {
	// Both requests wait behind one screen. Its withdrawal submits the one without force and
	// cancels the forced one.
	const [fromComeback, fromSettings] = [await lock(), await lock(true)];
	await act(forgetPasscode);
	await wait(300);
	expect([fromComeback.outcome, fromSettings.outcome]).toEqual(['unlocked', 'closed']);
});

test('opens by biometry', async () => {
	// The first attempt, made without a press, fails and leaves the screen open for the button.
	const authenticate = jest.fn(async () => false);
	setTestDouble('biometry', { getBiometryType: async () => 'fingerprint', authenticate });
	UserPreferences.setBool(LocalAuthConstants.BIOMETRY_ENABLED_KEY, true);
	const request = await lock();
	expect(authenticate).toHaveBeenCalledWith({ title: 'Authenticate', cancelLabel: 'Use passcode' });
	authenticate.mockResolvedValue(true);
	fireEvent.click(screen.getByTestId('biometry-button'));
	await wait(300);
	expect(request.outcome).toBe('unlocked');
	setTestDouble('biometry', undefined);
});

test('a lock asked for by the settings can be closed, but not once another one has come up', async () => {
	const abandoned = await lock(true);
	fireEvent.click(screen.getByTestId('passcode-close'));
	// The answer is given only after the modal has closed, not at the press.
	expect(abandoned.outcome).toBe('waiting');
	await wait(300);
	expect(abandoned.outcome).toBe('closed');

	const fromSettings = await lock(true);
	const fromComeback = await lock();
	// One request without force is enough to take the close button away, and a single passcode
	// then answers both.
	expect(screen.queryByTestId('passcode-close')).toBeNull();
	await type(PASSCODE);
	await wait(300);
	expect([fromSettings.outcome, fromComeback.outcome]).toEqual(['unlocked', 'unlocked']);
});
