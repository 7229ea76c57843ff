/*
 * Drives four settings screens through presses and checks what reaches the store, the device's
 * storage and the analytics reporter. Each test starts with a new store and emptied preferences,
 * so it sees the defaults first and then the effect of its own presses. Where other code reads a
 * setting, the test asks that reader too, such as `fetchAutoDownloadEnabled`.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { createStore } from 'redux';
import { initializeStorage } from '@/database/userPreferences';
import { toggleAnalyticsEventsReport } from '@/lib/log';
import { recordEvent, setReporter } from '@/platform/analytics';
import { getItem } from '@/platform/storage/plainKeyValue';
import { fetchAutoDownloadEnabled } from '@/services/media/autoDownload';
import { getSortPreferences } from '@/services/rooms/sortPreferences';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { showScreen } from '@/views/testScreen';
import { AccessibilityAndAppearanceView } from './AccessibilityAndAppearanceView';
import { DisplayPrefsView } from './DisplayPrefsView';
import { MediaAutoDownload } from './MediaAutoDownload';
import { SecurityPrivacyView } from './SecurityPrivacyView';

beforeEach(() => {
	// Store and storage are shared by the whole module, so without this a press in one test would
	// change the defaults of the next.
	initStore(createStore(rootReducer));
	initializeStorage.clearAll();
});

/**
 * The async `act` lets the updates that follow a press settle before the test goes on.
 */
const press = (testID: string) => act(async () => void fireEvent.click(screen.getByTestId(testID)));

test('the rooms list follows each press, and the device remembers only what was changed', async () => {
	await showScreen('DisplayPrefsView', DisplayPrefsView, undefined);
	expect(getSortPreferences()).toBeNull();
	// Both 'name' and 'activity' are pressed, and the later one wins as `sortBy`. The press on
	// 'avatars' turns them off.
	for (const row of ['condensed', 'name', 'activity', 'unread', 'avatars']) await press(`display-pref-view-${row}`);
	const changes = { displayMode: 'condensed', sortBy: 'activity', showUnread: true, showAvatar: false };
	expect(store.getState().sortPreferences).toEqual({ showFavorites: false, groupByType: false, ...changes });
	// `showFavorites` and `groupByType` were never pressed, so they are in the store but not on
	// the device.
	expect(getSortPreferences()).toEqual(changes);
	expect(screen.getByRole('radio', { name: 'Condensed Enabled', checked: true })).toBeTruthy();
	expect(screen.getByRole('switch', { name: 'Avatars Disabled', checked: false })).toBeTruthy();
});

test('media are fetched by the rule that was picked for their kind', async () => {
	await showScreen('MediaAutoDownloadView', MediaAutoDownload, undefined);
	// Nothing is stored yet, so this is the default, and the `false` below comes from the choice
	// 'never'.
	expect(fetchAutoDownloadEnabled('imagePreferenceDownload')).toBe(true);
	await press('media-auto-download-image');
	await press('media-auto-download-image-never');
	expect(initializeStorage.getString('imagePreferenceDownload')).toBe('never');
	expect(fetchAutoDownloadEnabled('imagePreferenceDownload')).toBe(false);
	expect(screen.getByRole('button', { name: 'Image Off' })).toBeTruthy();
});

test('choices for reading are kept as the readers expect them', async () => {
	await showScreen('AccessibilityAndAppearanceView', AccessibilityAndAppearanceView, undefined);
	await press('accessibility-autoplay-gifs-switch');
	await press('accessibility-mentions-with-at-symbol-switch');
	// Opens the choice by its present value, 'Toasts', so that 'Dialogs' can be picked as the one
	// still unchecked.
	await act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Show alerts as. Toasts' })));
	await act(async () => void fireEvent.click(screen.getByRole('button', { name: /^Dialogs.*Unchecked$/ })));
	const stored = ['AUTOPLAY_GIFS', 'USER_MENTIONS', 'ROOM_MENTIONS', 'ALERT_DISPLAY_TYPE'].map(name =>
		initializeStorage.getString(`VQ_${name}_PREFERENCES_KEY`)
	);
	// Switches are kept as the strings 'false' and 'true'. The switch for room mentions wasn't
	// pressed, so nothing is stored for it.
	expect(stored).toEqual(['false', 'true', undefined, 'DIALOG']);
});

test('whoever stops the reports is heard a last time', async () => {
	const heard = jest.fn();
	setReporter({ recordEvent: heard, recordScreenView() {} });
	toggleAnalyticsEventsReport(true);
	await showScreen('SecurityPrivacyView', SecurityPrivacyView, undefined);
	await press('security-privacy-view-analytics-events');
	// Sent after the reports were turned off, so it must not reach the reporter. The event of the
	// switch itself still does.
	recordEvent('later');
	expect(heard.mock.calls.map(([name]) => name)).toEqual(['sp_toggle_analytics_events']);
	expect(await getItem('VQ_ANALYTICS_EVENTS_KEY')).toBe('false');
	// Takes the mock out again, so it doesn't stay set as the reporter after this test.
	setReporter(null);
});
