/*
 * Tests the screen lock settings against the servers table and the app's reducer. Before each test
 * the preferences are cleared and a new store with a selected server is set up; show then writes
 * that server's record and renders the screen. Requests for a passcode land in a list, where the
 * tests answer them by submit or cancel.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { createStore } from 'redux';
import { getServerById } from '@/database/lookups/servers';
import database from '@/database/manager';
import UserPreferences from '@/database/userPreferences';
import EventEmitter from '@/lib/signals/EventEmitter';
import { TOKEN_KEY } from '@/lib/storageKeys';
import { LocalAuthConstants, type PasscodeRequest } from '@/services/session/localAuthentication';
import { selectServerSuccess } from '@/store/actions/server';
import { addSettings } from '@/store/actions/settings';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { showScreen } from '@/views/testScreen';
import { ScreenLockConfigView } from '.';

const server = 'https://chat.example';
let asked: PasscodeRequest[];
// Registered once for all tests. It reads the variable when a request comes, so it fills the new
// array that beforeEach assigns.
EventEmitter.addEventListener(LocalAuthConstants.CHANGE_PASSCODE_EMITTER, request => asked.push(request));

async function show(lock: { autoLock: boolean; autoLockTime?: number }, settings = {}): Promise<void> {
	await database.servers.write(async () => {
		await database.servers.unsafeResetDatabase();
		await database.servers.get('servers').create(record => {
			// The id is set on the raw record, as WatermelonDB would otherwise generate one and
			// getServerById wouldn't find the record by its address.
			record._raw.id = server;
			Object.assign(record, lock);
		});
	});
	store.dispatch(addSettings(settings));
	await showScreen('ScreenLockConfigView', ScreenLockConfigView, undefined);
}

beforeEach(() => {
	asked = [];
	UserPreferences.clearAll();
	UserPreferences.setString(`${TOKEN_KEY}-${server}`, 'alice');
	initStore(createStore(rootReducer));
	store.dispatch(selectServerSuccess({ server, version: '8.0.0', name: null }));
});

const lockSwitch = () => screen.getByRole('switch', { name: /^Unlock with passcode/ });
/**
 * The query gives an empty list when there are no rows, which is what a lock that is off should
 * show. Each label ends in its state, as in "After 5 minutes Unchecked".
 */
const times = () => screen.queryAllByRole('radio').map(row => row.getAttribute('aria-label'));
const press = (element: HTMLElement) => act(async () => void fireEvent.click(element));
/**
 * Reads the record from the database again, so the checks see what was saved and not just what is
 * on screen.
 */
const stored = async () => {
	const record = await getServerById(server);
	return [record?.autoLock, record?.autoLockTime];
};

test('there is no lock without a passcode', async () => {
	await show({ autoLock: false, autoLockTime: 60 });
	await press(lockSwitch());
	await act(async () => asked[0]?.cancel());
	// A cancelled request leaves both fields as they were, including the 60 seconds.
	expect(await stored()).toEqual([false, 60]);

	await press(lockSwitch());
	// The cancelled request is still at index 0, so the second press adds index 1.
	await act(async () => asked[1]?.submit('123456'));
	// Turning the lock on replaces the earlier 60 with 1800 seconds, which is 30 minutes.
	await waitFor(async () => expect(await stored()).toEqual([true, 1800]));
	await waitFor(async () => expect((await getServerById(server))?.lastLocalAuthenticatedSession).toBeTruthy());
	await press(await screen.findByRole('radio', { name: 'After 5 minutes Unchecked' }));
	await waitFor(async () => expect(await stored()).toEqual([true, 300]));
	await press(lockSwitch());
	// Turning it off also puts the time back, from the chosen 300 to 1800.
	await waitFor(async () => expect(await stored()).toEqual([false, 1800]));
	expect(times()).toEqual([]);
});

const usual = ['After 1 minute', 'After 5 minutes', 'After 15 minutes', 'After 30 minutes', 'After 1 hour'];

// Each row gives the two settings, the stored time in seconds and the labels expected. A forced
// time of 0 leaves the usual choices, with 900 checked as 15 minutes. A stored 120 that is no
// longer forced adds a sixth row to the five usual ones.
test.each([
	['forces 120 seconds', true, 120, 120, ['After 120 seconds (set by admin) Checked']],
	['forces no time', true, 0, 900, usual.map(time => `${time} ${time.includes('15') ? 'C' : 'Unc'}hecked`)],
	[
		'once forced 120 seconds',
		false,
		120,
		120,
		[...usual.map(time => `${time} Unchecked`), 'After 120 seconds (set by admin) Checked']
	]
])('a workspace that %s', async (_, Force_Screen_Lock, Force_Screen_Lock_After, autoLockTime, offered) => {
	await show({ autoLock: true, autoLockTime }, { Force_Screen_Lock, Force_Screen_Lock_After });
	await waitFor(() => expect(times()).toEqual(offered));
	expect(lockSwitch().getAttribute('aria-disabled')).toBe(Force_Screen_Lock ? 'true' : null);
	// A time that can't be chosen takes no press, and one that was left can be chosen again.
	await press(screen.getAllByRole('radio')[0] as HTMLElement);
	// In the last case the row for 120 seconds must remain after another time is chosen, so the
	// count stays at six.
	await waitFor(() => expect(times()).toHaveLength(offered.length));
	// With several rows the first is "After 1 minute", so 60 is stored. The single forced row is
	// disabled, and 120 stays.
	await waitFor(async () => expect((await stored())[1]).toBe(offered.length > 1 ? 60 : 120));
});
