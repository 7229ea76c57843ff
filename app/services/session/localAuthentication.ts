/**
 * The screen lock: a workspace may lie behind a passcode, one for the whole app, and behind the device's biometric
 * check. This decides when the lock shows; the modals that answer its requests are `ScreenLockedView` and
 * `ChangePasscodeView`.
 */

import { create } from 'zustand';
import { changeServer } from '@/database/changeRow';
import { getServerById } from '@/database/lookups/servers';
import type { Server } from '@/database/models/servers/Server';
import UserPreferences from '@/database/userPreferences';
import i18n from '@/i18n';
import { dateLib } from '@/i18n/dateLib';
import { digestOf } from '@/lib/digest';
import EventEmitter from '@/lib/signals/EventEmitter';
import { authenticate, type BiometryType, getBiometryType } from '@/platform/biometry';
import { removeItems } from '@/platform/storage/plainKeyValue';
import { holdAlerts } from '@/platform/window/alert';
import { hideBootSplash } from '@/platform/window/bootSplash';
import { showInRecentApps } from '@/platform/window/recentApps';
import { isWithinReach } from '@/server/timeSync';
import { setLocalAuthenticated } from '@/store/actions/login';
import { store } from '@/store/holder';
import { audioManager } from '../media/audioManager';
import { knownServerTime, measureServerTimeOffset } from './serverClock';
import { signedInAddresses } from './storedSession';

export const LocalAuthConstants = {
	/** In the encrypted store: the digest of the passcode. */
	PASSCODE_KEY: 'kPasscode',
	/** In the encrypted store: whether biometry may unlock. */
	BIOMETRY_ENABLED_KEY: 'kBiometryEnabled',
	/** In the plain store: the wrong entries so far, which a restart must not forget. */
	ATTEMPTS_KEY: 'kAttempts',
	/** In the plain store: when the last lockout began. */
	LOCKED_OUT_TIMER_KEY: 'kLockedOutTimer',
	LOCAL_AUTHENTICATE_EMITTER: 'LOCAL_AUTHENTICATE',
	CHANGE_PASSCODE_EMITTER: 'CHANGE_PASSCODE',
	PASSCODE_LENGTH: 6,
	MAX_ATTEMPTS: 6,
	/** The length of a lockout, in milliseconds. */
	TIME_TO_LOCK: 30_000
} as const;

export interface LockRequest {
	readonly hasBiometry: boolean;
	/** A step in the settings asks, which the user may leave undone: the lock can be closed. */
	readonly force: boolean;
	submit(): void;
	cancel(): void;
}

export interface PasscodeRequest {
	/** There has to be a passcode: the modal can't be closed. */
	readonly force: boolean;
	submit(passcode: string): void;
	cancel(): void;
}

declare module '@/lib/signals/EventEmitter' {
	interface AppEvents {
		LOCAL_AUTHENTICATE: [LockRequest];
		CHANGE_PASSCODE: [PasscodeRequest];
		/** Nobody is signed in any more, so there is nothing to unlock, and nobody to choose a passcode. */
		PASSCODE_FORGOTTEN: [];
	}
}

/** Seconds by which the device's clock may be ahead of the server's without anybody noticing. */
const CLOCK_TOLERANCE = 60;

/** Calls that have yet to find out whether the user may come in. */
let undecided = 0;
const lockStore = create(() => ({ isLocked: false }));

/** When the user was last in each workspace, since the app has started. */
const lastSeen = new Map<string, { readonly time: number; readonly uptime: number }>();

/** Nobody is being asked for the passcode, or may be in a moment. */
export const isLockOpen = (): boolean => undecided === 0;

/** For what goes on on a screen behind the lock. */
export const useIsLocked = (): boolean => lockStore(({ isLocked }) => isLocked);

/** Resolves once the user may see the workspace. Rejects without a reason when it isn't known. */
export async function localAuthenticate(address: string): Promise<void> {
	undecided += 1;
	try {
		const server = await getServerById(address);
		if (!server) return Promise.reject();
		showInRecentApps(!server.autoLock);
		if (!server.autoLock) return;

		const knownTime = knownServerTime(address);
		const clockDifference = measureServerTimeOffset(address);
		const { newPasscode } = (await checkHasPasscode({})) ?? {};
		if (!newPasscode && (lockStore.getState().isLocked || (await isDue(server, knownTime, clockDifference))))
			await lock();
		else if (newPasscode) await resetAttempts();
		await clockDifference;
		await writeSession(address);
	} finally {
		undecided -= 1;
	}
}

/**
 * For a lock that begins while the user is inside. They choose the passcode, and not whoever takes up the device next; and
 * it is noted that they were here, should the app end without hearing that they leave.
 */
export async function beginLock(address: string): Promise<void> {
	undecided += 1;
	showInRecentApps(false);
	try {
		await checkHasPasscode({});
	} finally {
		undecided -= 1;
	}
	const server = await getServerById(address);
	if (!server?.lastLocalAuthenticatedSession) await saveLastLocalAuthenticationSession(address);
}

/**
 * Whether the user was away for too long. Without a connection they were. A workspace that answers but keeps its time to
 * itself, as it may in a browser, has to do with the device's.
 */
async function isDue(
	server: Server,
	knownTime: number | null,
	clockDifference: Promise<number | null>
): Promise<boolean> {
	const { autoLockTime, lastLocalAuthenticatedSession } = server;
	if (!autoLockTime || !lastLocalAuthenticatedSession) return (await clockDifference) === null;

	const secondsAway = (time: number) => dateLib(time).diff(lastLocalAuthenticatedSession, 'second');
	// A user who comes back has the rooms on the screen. A slow server must not keep them there.
	if (knownTime !== null && secondsAway(knownTime) >= autoLockTime) return true;
	const difference = await clockDifference;
	if (difference === null) return !(await isWithinReach(server.id)) || secondsSinceSeen(server.id) >= autoLockTime;
	const seconds = secondsAway(Date.now() + difference);
	// A clock that was set ahead when the user left must not keep the app open until then.
	return seconds >= autoLockTime || seconds < -CLOCK_TOLERANCE;
}

/** Whether the way into a workspace that isn't in front leads past the passcode just now, as far as is known here. */
export async function isBehindLock(address: string): Promise<boolean> {
	const server = await getServerById(address);
	if (!server?.autoLock || !UserPreferences.getString(LocalAuthConstants.PASSCODE_KEY)) return false;
	const { autoLockTime, lastLocalAuthenticatedSession: last } = server;
	const time = knownServerTime(address) ?? Date.now();
	return Boolean(autoLockTime && last) && dateLib(time).diff(last, 'second') >= Number(autoLockTime);
}

/** By the device's own clocks. One can be set, and the other may stand still while the device sleeps. */
function secondsSinceSeen(address: string): number {
	const last = lastSeen.get(address);
	if (!last) return Number.POSITIVE_INFINITY;
	return Math.max(Date.now() - last.time, performance.now() - last.uptime) / 1000;
}

async function lock(): Promise<void> {
	lockStore.setState({ isLocked: true });
	// Whoever has the device now isn't to hear it.
	audioManager.pauseAudio();
	hideBootSplash({ fade: true });
	store.dispatch(setLocalAuthenticated(false));
	// They may name people and rooms.
	const release = holdAlerts();
	try {
		await handleLocalAuthentication();
	} finally {
		lockStore.setState({ isLocked: false });
		release();
	}
	store.dispatch(setLocalAuthenticated(true));
}

/** Asks for the passcode or the biometric check. Only with `force` can the user close the lock, which rejects. */
export async function handleLocalAuthentication(force = false): Promise<void> {
	const isAllowed = UserPreferences.getBool(LocalAuthConstants.BIOMETRY_ENABLED_KEY) ?? false;
	const hasBiometry = isAllowed && (await findBiometryType()) !== null;
	await openModal(hasBiometry, force);
	await resetAttempts();
}

function openModal(hasBiometry: boolean, force: boolean): Promise<void> {
	// The session may have ended meanwhile, and no entry would be the right one.
	if (!UserPreferences.getString(LocalAuthConstants.PASSCODE_KEY)) return Promise.resolve();
	return new Promise((resolve, reject) => {
		const request: LockRequest = { hasBiometry, force, submit: resolve, cancel: () => reject() };
		EventEmitter.emit(LocalAuthConstants.LOCAL_AUTHENTICATE_EMITTER, request);
	});
}

/** Has a passcode chosen if there is none. Without `force` the user may refuse, which rejects. */
export async function checkHasPasscode({ force = true }): Promise<{ newPasscode: true } | undefined> {
	if (UserPreferences.getString(LocalAuthConstants.PASSCODE_KEY)) return undefined;
	await changePasscode({ force });
	await checkBiometry();
	return { newPasscode: true };
}

/** Rejects as well when the user who would like one has been signed out. */
export async function changePasscode({ force = false }): Promise<void> {
	// One that a workspace requires is chosen before the first login is stored.
	if (!force && !signedInAddresses().length) return Promise.reject();
	const passcode = await openChangePasscodeModal({ force });
	UserPreferences.setString(LocalAuthConstants.PASSCODE_KEY, digestPasscode(passcode));
}

/** For when nobody is signed in any more. */
export async function forgetPasscode(): Promise<void> {
	UserPreferences.removeItem(LocalAuthConstants.PASSCODE_KEY);
	UserPreferences.removeItem(LocalAuthConstants.BIOMETRY_ENABLED_KEY);
	EventEmitter.emit('PASSCODE_FORGOTTEN');
	await resetAttempts();
}

function openChangePasscodeModal({ force }: { force: boolean }): Promise<string> {
	return new Promise((resolve, reject) => {
		const request: PasscodeRequest = { force, submit: resolve, cancel: () => reject() };
		EventEmitter.emit(LocalAuthConstants.CHANGE_PASSCODE_EMITTER, request);
	});
}

/** What is stored in place of the passcode. */
export const digestPasscode = digestOf;

/** A first passcode comes with the offer to unlock by biometry from now on. */
async function checkBiometry(): Promise<boolean> {
	const { success } = await biometryAuth(true);
	UserPreferences.setBool(LocalAuthConstants.BIOMETRY_ENABLED_KEY, success);
	return success;
}

/** The device's own prompt. It fails when the user can't be recognised or would rather not. */
export async function biometryAuth(offerToEnable = false): Promise<{ success: boolean }> {
	const cancelLabel = offerToEnable ? 'Dont_activate' : 'Local_authentication_biometry_fallback';
	const prompt = { title: i18n.t('Local_authentication_biometry_title'), cancelLabel: i18n.t(cancelLabel) };
	return { success: await authenticate(prompt).catch(() => false) };
}

/** What the user would unlock with, as a part of a sentence; null without biometry. */
export async function supportedBiometryLabel(): Promise<string | null> {
	const type = await findBiometryType();
	if (!type) return null;
	return i18n.t(type === 'face' ? 'Local_authentication_facial_recognition' : 'Local_authentication_fingerprint');
}

/** A device that can't even answer must not keep the lock from showing. */
function findBiometryType(): Promise<BiometryType | null> {
	return getBiometryType().catch(() => null);
}

/** Forgets wrong entries and a lockout. */
export function resetAttempts(): Promise<void> {
	return removeItems([LocalAuthConstants.LOCKED_OUT_TIMER_KEY, LocalAuthConstants.ATTEMPTS_KEY]);
}

/**
 * Notes that the user was in the workspace until now. A user who leaves the app while it is locked was not: otherwise
 * leaving and coming back would get past the lock.
 */
export async function saveLastLocalAuthenticationSession(address: string): Promise<void> {
	if (undecided === 0) await writeSession(address);
}

async function writeSession(address: string): Promise<void> {
	lastSeen.set(address, { time: Date.now(), uptime: performance.now() });
	try {
		const seen = { lastLocalAuthenticatedSession: new Date(knownServerTime(address) ?? Date.now()) };
		await changeServer(address, seen);
	} catch {
		// The workspace may be gone by now. If it isn't, the lock only comes earlier than it should.
	}
}
