/*
 * Reads the screen lock of the current workspace from the database and returns it with the
 * functions that change it. A change to the lock goes out through saveLockSettings, and the values
 * shown move only when the observed record does, so no handler sets them itself. Biometry takes
 * another path: it lives in the user preferences, which are not observed here, so its state is set
 * by hand after each write.
 */
import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import database from '@/database/manager';
import { SERVERS_TABLE } from '@/database/tables';
import UserPreferences from '@/database/userPreferences';
import { tellFailure } from '@/helpers/alerts';
import { events, logEvent } from '@/lib/log';
import { showInRecentApps } from '@/platform/window/recentApps';
import {
	changePasscode,
	checkHasPasscode,
	handleLocalAuthentication,
	LocalAuthConstants,
	saveLastLocalAuthenticationSession
} from '@/services/session/localAuthentication';
import { DEFAULT_AUTO_LOCK, saveLockSettings } from '@/services/session/lockSettings';
import { useAppSelector } from '@/store/useAppSelector';

/** The lock as it is stored, and what the user may do with it. Every change is stored at once. */
export function useScreenLock() {
	const server = useAppSelector(state => state.server.server);
	const { autoLock, autoLockTime } = useStoredLock(server);
	const [biometry, setBiometry] = useState(mayBiometryUnlock);

	// Nobody waits for the write: callers go on at once, and a failure reaches the user through
	// tellFailure.
	const save = (settings: Parameters<typeof saveLockSettings>[1]) => {
		logEvent(events.SLC_SAVE_SCREEN_LOCK);
		saveLockSettings(server, settings).catch(tellFailure);
	};

	async function toggleAutoLock(): Promise<void> {
		logEvent(events.SLC_TOGGLE_AUTOLOCK);
		if (!autoLock) {
			const hasPasscode = await isDone(checkHasPasscode({ force: false }));
			// A first passcode comes with a question about biometry.
			setBiometry(mayBiometryUnlock());
			// Without a passcode nothing could open the lock, so closing the modal leaves the lock
			// off and nothing is saved.
			if (!hasPasscode) return;
		}
		// The time goes back to the default in both directions: a chosen 300 is gone once the lock
		// is switched off.
		save({ autoLock: !autoLock, autoLockTime: DEFAULT_AUTO_LOCK });
		// This is still the value from before the switch, so turning the lock on passes false.
		showInRecentApps(autoLock);
		// The app may end without hearing that the user leaves. Whoever starts it much later must find the lock.
		if (!autoLock) await saveLastLocalAuthenticationSession(server);
	}

	function toggleBiometry(): void {
		logEvent(events.SLC_TOGGLE_BIOMETRY);
		UserPreferences.setBool(LocalAuthConstants.BIOMETRY_ENABLED_KEY, !biometry);
		setBiometry(!biometry);
	}

	function changeAutoLockTime(time: number): void {
		logEvent(events.SLC_CHANGE_AUTOLOCK_TIME);
		save({ autoLockTime: time });
	}

	async function choosePasscode(): Promise<void> {
		// The lock has to be opened first; whoever closes it never gets to the new passcode.
		if (!(await isDone(handleLocalAuthentication(true)))) return;
		logEvent(events.SLC_CHANGE_PASSCODE);
		await isDone(changePasscode({ force: false }));
	}

	return {
		autoLock,
		autoLockTime,
		biometry,
		toggleAutoLock,
		toggleBiometry,
		changeAutoLockTime,
		changePasscode: choosePasscode
	};
}

function useStoredLock(server: string) {
	const [lock, setLock] = useState({ autoLock: false, autoLockTime: DEFAULT_AUTO_LOCK });
	useEffect(() => {
		const rows = database.servers.get(SERVERS_TABLE).query(Q.where('id', server));
		// A plain observe would tell only of rows that come or go, so the two columns are named.
		// With no row the record is undefined and the lock counts as off; a stored time of 0 also
		// becomes the default.
		const watch = rows.observeWithColumns(['auto_lock', 'auto_lock_time']).subscribe(([record]) => {
			setLock({
				autoLock: record?.autoLock ?? false,
				autoLockTime: record?.autoLockTime || DEFAULT_AUTO_LOCK
			});
		});
		return () => watch.unsubscribe();
	}, [server]);
	return lock;
}

const mayBiometryUnlock = (): boolean => UserPreferences.getBool(LocalAuthConstants.BIOMETRY_ENABLED_KEY) ?? false;

/** False when the user closes the modal instead. */
const isDone = (step: Promise<unknown>): Promise<boolean> =>
	step.then(
		() => true,
		() => false
	);
