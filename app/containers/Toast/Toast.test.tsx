/*
 * Checks how long a message shows, which of several hosts shows it, and what happens for people
 * who prefer dialogs. Fake timers stand in for waiting, and `act` lets React finish its updates
 * before each check.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { initializeStorage } from '@/database/userPreferences';
import { showToast } from '@/lib/signals/toast';
import { ALERT_DISPLAY_TYPE_PREFERENCES_KEY } from '@/lib/storageKeys';
import { Toast } from '.';

const show = (message: string) => act(() => showToast(message));

beforeEach(() => jest.useFakeTimers());
// The preference lives in storage and outlasts the components, so it would otherwise carry over
// into the next test.
afterEach(() => {
	jest.useRealTimers();
	initializeStorage.remove(ALERT_DISPLAY_TYPE_PREFERENCES_KEY);
});

// After 900 and another 900 ms the first message would be long gone, but the second is only 900
// old. The last 100 complete its second.
test('a message shows for a second, counted from the latest one', () => {
	render(<Toast />);
	show('Saved');
	act(() => jest.advanceTimersByTime(900));
	show('Saved');
	act(() => jest.advanceTimersByTime(900));
	expect(screen.queryByText('Saved')).not.toBeNull();
	act(() => jest.advanceTimersByTime(100));
	expect(screen.queryByText('Saved')).toBeNull();
});

// A changed preference makes both hosts subscribe anew. Their rank must come from the order of
// mounting and not from that of the subscriptions.
test('the host mounted last shows every message, also after the preference has changed', () => {
	const app = render(<Toast />);
	const modal = render(<Toast />);
	act(() => initializeStorage.set(ALERT_DISPLAY_TYPE_PREFERENCES_KEY, 'DIALOG'));
	act(() => initializeStorage.set(ALERT_DISPLAY_TYPE_PREFERENCES_KEY, 'TOAST'));
	show('Sent');
	expect([app, modal].map(({ container }) => container.textContent)).toEqual(['', 'Sent']);
	modal.unmount();
	show('Sent again');
	expect(app.container.textContent).toBe('Sent again');
});

test('people who prefer dialogs get one that stays until they close it', () => {
	const { container } = render(<Toast />);
	act(() => initializeStorage.set(ALERT_DISPLAY_TYPE_PREFERENCES_KEY, 'DIALOG'));
	show('Saved');
	// Ten times as long as a toast lasts, to show that no timer closes the dialog.
	act(() => jest.advanceTimersByTime(10_000));
	expect(screen.getAllByRole('alertdialog', { name: 'Saved' })).toHaveLength(1);
	expect(container.textContent).toBe('');
	fireEvent.click(screen.getByRole('button', { name: 'OK' }));
	expect(screen.queryByRole('alertdialog')).toBeNull();
});
