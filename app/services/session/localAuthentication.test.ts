/*
 * Checks when the app lock asks for the passcode, against a workspace that is started for each
 * test. localAuthenticate either resolves by itself or emits a request and stays pending until
 * somebody calls the request's submit. Listeners collect these requests in two lists, one for
 * locks and one for choosing a new passcode, and the tests answer them in the user's place. So a
 * test that expects a lock must keep the promise, wait for the request and submit it before it
 * awaits the promise; the other way round it would wait forever.
 */
import { waitFor } from '@testing-library/react';
import database from '@/database/manager';
import UserPreferences from '@/database/userPreferences';
import EventEmitter from '@/lib/signals/EventEmitter';
import * as biometry from '@/platform/biometry';
import { getItem, setItem } from '@/platform/storage/plainKeyValue';
import { endSession, startSession } from '@/server/testSession';
import * as timeSync from '@/server/timeSync';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import {
	digestPasscode,
	forgetPasscode,
	LocalAuthConstants,
	type LockRequest,
	localAuthenticate,
	type PasscodeRequest,
	saveLastLocalAuthenticationSession
} from './localAuthentication';
import { measureServerTimeOffset } from './serverClock';

const { ATTEMPTS_KEY, BIOMETRY_ENABLED_KEY, CHANGE_PASSCODE_EMITTER, LOCAL_AUTHENTICATE_EMITTER, PASSCODE_KEY } =
	LocalAuthConstants;

let workspace: Workspace;
let locks: LockRequest[];
let creations: PasscodeRequest[];

// Each test begins with a passcode set and all other preferences gone, such as biometry that an
// earlier test has switched on.
beforeEach(async () => {
	workspace = await startSession();
	locks = [];
	creations = [];
	UserPreferences.clearAll();
	UserPreferences.setString(PASSCODE_KEY, digestPasscode('123456'));
});
afterEach(() => endSession(workspace));

// Registered once for all tests. The listeners read the variables at each request, so they fill
// the new lists that beforeEach assigns.
EventEmitter.addEventListener(LOCAL_AUTHENTICATE_EMITTER, request => locks.push(request));
EventEmitter.addEventListener(CHANGE_PASSCODE_EMITTER, request => creations.push(request));

const now = () => new Date();
/**
 * A negative number gives a time ahead: secondsAgo(-30) is half a minute from now.
 */
const secondsAgo = (seconds: number) => new Date(Date.now() - seconds * 1000);

/**
 * Stores the workspace's record with its address as the id, which is what localAuthenticate is
 * called with. Fields that are left out stay unset.
 */
function addServer(fields: { autoLock: boolean; autoLockTime?: number; lastLocalAuthenticatedSession?: Date }) {
	const servers = database.servers.get('servers');
	return database.servers.write(() =>
		servers.create(server => {
			server._raw.id = workspace.url;
			Object.assign(server, fields);
		})
	);
}

const waitUntil = (isTrue: () => boolean) => waitFor(() => expect(isTrue()).toBe(true));

// The times are worked out when the table is built, before the first test runs, so the time away
// has grown a little by then. 60 seconds are thus surely reached, and 50 leave ten seconds to
// spare. A time 30 seconds ahead is put up with; one 9999 seconds ahead locks, or a clock set
// forward would keep the app open for that long.
test.each([
	['away for as long as allowed', 60, secondsAgo(60), true],
	['away for a little less', 60, secondsAgo(50), false],
	['no time set', 0, secondsAgo(9999), false],
	['never noted before', 60, undefined, false],
	['left by a clock that was slightly ahead', 60, secondsAgo(-30), false],
	['left by a clock that was set far ahead', 60, secondsAgo(-9999), true]
])('locks by the time away: %s', async (_, autoLockTime, lastLocalAuthenticatedSession, isLocked) => {
	const server = await addServer({ autoLock: true, autoLockTime, lastLocalAuthenticatedSession });
	await setItem(ATTEMPTS_KEY, '3');
	const start = now();
	const passed = localAuthenticate(workspace.url);
	// The request has to be answered before passed is awaited below, as nothing else resolves it.
	if (isLocked) {
		await waitUntil(() => locks.length > 0);
		// While the lock shows, the store must not say that the user is authenticated.
		expect(store.getState().login.isLocalAuthenticated).toBe(false);
		expect(locks).toMatchObject([{ force: false, hasBiometry: false }]);
		locks[0]?.submit();
	}
	await passed;
	expect(locks).toHaveLength(isLocked ? 1 : 0);
	expect(store.getState().login.isLocalAuthenticated).toBe(true);
	// Wrong entries at another workspace still count when nobody was asked here.
	expect(await getItem(ATTEMPTS_KEY)).toBe(isLocked ? null : '3');
	// The time is noted by the server's clock as far as it is known, so it may lie a few
	// milliseconds before the start on this device.
	expect(Number(server.lastLocalAuthenticatedSession)).toBeGreaterThanOrEqual(Number(start) - 5);
});

test('a workspace without a lock lets everybody in, an unknown one nobody', async () => {
	const server = await addServer({ autoLock: false, autoLockTime: 60 });
	await localAuthenticate(workspace.url);
	// Without a lock no time is noted either.
	expect(server.lastLocalAuthenticatedSession).toBeNull();
	// The promise rejects without a value, so there is no error to compare with.
	await expect(localAuthenticate('https://unknown.example')).rejects.toBeUndefined();
});

test('leaving a locked app and coming back does not unlock it', async () => {
	const lastSession = secondsAgo(100);
	const server = await addServer({ autoLock: true, autoLockTime: 60, lastLocalAuthenticatedSession: lastSession });
	const passed: string[] = [];
	// Notes who has got through, so that the test can tell that nobody has while the lock is open.
	const start = localAuthenticate(workspace.url).then(() => passed.push('start'));
	// Already while the server is asked for the time.
	await saveLastLocalAuthenticationSession(workspace.url);
	await waitUntil(() => locks.length === 1);
	await saveLastLocalAuthenticationSession(workspace.url);
	// Neither time of leaving may be noted. If one were, the time away would begin anew and the
	// next return would find less than 60 seconds.
	expect(server.lastLocalAuthenticatedSession).toEqual(lastSession);

	// Another one that wouldn't lock by itself waits for the same user.
	await database.servers.write(() => server.update(() => Object.assign(server, { autoLockTime: 3600 })));
	// With 3600 seconds allowed and about 100 passed, this call wouldn't lock on its own account.
	// It has to ask all the same, since the first lock is still unanswered.
	const comeback = localAuthenticate(workspace.url).then(() => passed.push('comeback'));
	await waitUntil(() => locks.length === 2);
	expect(passed).toEqual([]);
	// Each call has a request of its own, and both need their answer.
	for (const { submit } of locks) submit();
	await Promise.all([start, comeback]);

	// Once unlocked, leaving is noted again. This shows that the calls above were held back by the
	// lock and not for good.
	await saveLastLocalAuthenticationSession(workspace.url);
	expect(Number(server.lastLocalAuthenticatedSession)).toBeGreaterThan(Number(lastSession));
});

test('a session that ends just before the lock shows leaves nobody before a keypad without a passcode', async () => {
	await addServer({ autoLock: true, autoLockTime: 60, lastLocalAuthenticatedSession: secondsAgo(100) });
	// With biometry enabled, its type is asked for after the decision to lock and before the
	// request goes out.
	UserPreferences.setBool(BIOMETRY_ENABLED_KEY, true);
	// Uses that gap: the passcode is gone by the time the type is known. The lock must then be
	// dropped and the user let through, because no entry could match.
	jest.spyOn(biometry, 'getBiometryType').mockImplementationOnce(async () => {
		await forgetPasscode();
		return null;
	});
	await localAuthenticate(workspace.url);
	expect([locks, store.getState().login.isLocalAuthenticated]).toEqual([[], true]);
});

test('a server that tells no time locks', async () => {
	// Noted just now, so by the time away alone it wouldn't lock. Only the missing answer of the
	// paused server makes the difference.
	await addServer({ autoLock: true, autoLockTime: 60, lastLocalAuthenticatedSession: now() });
	await workspace.pause();
	const passed = localAuthenticate(workspace.url);
	await waitUntil(() => locks.length === 1);
	locks[0]?.submit();
	await passed;
	await workspace.resume();
});

test('a workspace that answers, but keeps its time to itself, locks by the time away on this device', async () => {
	await addServer({ autoLock: true, autoLockTime: 60, lastLocalAuthenticatedSession: now() });
	// Null stands for a workspace that has answered without a time, unlike the paused one above.
	// Here the device's own clock is used instead of locking at once.
	const time = jest.spyOn(timeSync, 'getServerTimeSync').mockResolvedValue(null);
	await saveLastLocalAuthenticationSession(workspace.url);
	await localAuthenticate(workspace.url);
	expect(locks).toEqual([]);

	// The real function is kept aside, since the mock would otherwise call itself.
	const { now: clock } = Date;
	// Moves the clock on by 61 seconds, one more than allowed, without any waiting.
	jest.spyOn(Date, 'now').mockImplementation(() => clock() + 61_000);
	const passed = localAuthenticate(workspace.url);
	await waitUntil(() => locks.length === 1);
	locks[0]?.submit();
	await passed;
	// The mocked clock would go on into the tests that follow.
	jest.mocked(Date.now).mockRestore();
	time.mockRestore();
});

test('a device whose clock is an hour ahead locks by the time away all the same', async () => {
	// The server's time is an hour, 3,600,000 milliseconds, behind the device's.
	const time = jest.spyOn(timeSync, 'getServerTimeSync').mockImplementation(async () => Date.now() - 3_600_000);
	// 3610 seconds ago by the device is 10 seconds ago by the server, which is within the 60.
	// Compared with the device's own clock it would lock.
	const server = await addServer({ autoLock: true, autoLockTime: 60, lastLocalAuthenticatedSession: secondsAgo(3610) });
	await localAuthenticate(workspace.url);
	await saveLastLocalAuthenticationSession(workspace.url);
	// The time noted on leaving must be the server's, about an hour back. The bound leaves 100
	// seconds for the run of the test.
	expect(Number(server.lastLocalAuthenticatedSession)).toBeLessThan(Date.now() - 3_500_000);
	await localAuthenticate(workspace.url);
	expect(locks).toEqual([]);
	time.mockRestore();
});

test('a slow server does not keep the rooms on the screen', async () => {
	// The difference between the clocks is known from this first measurement, so the lock can be
	// decided while a later one is still on its way.
	await measureServerTimeOffset(workspace.url);
	await addServer({ autoLock: true, autoLockTime: 60, lastLocalAuthenticatedSession: secondsAgo(100) });
	// Keeps back the server's next answer about the time until answer is called.
	const answer = workspace.traffic.holdNext('/_timesync');
	const passed = localAuthenticate(workspace.url);
	const start = Date.now();
	await waitUntil(() => locks.length === 1);
	// The lock has to show while the answer is still held.
	expect(Date.now() - start).toBeLessThan(1900);
	answer();
	locks[0]?.submit();
	await passed;
});

test('has a first passcode chosen in place of the lock, and offers biometry', async () => {
	// Takes away the passcode that beforeEach has set, so there is none to ask for.
	UserPreferences.clearAll();
	const authenticate = jest.spyOn(biometry, 'authenticate').mockResolvedValue(true);
	jest.spyOn(biometry, 'getBiometryType').mockResolvedValue('face');
	await addServer({ autoLock: true, autoLockTime: 60, lastLocalAuthenticatedSession: secondsAgo(100) });
	const passed = localAuthenticate(workspace.url);
	await waitUntil(() => creations.length === 1);
	expect(creations[0]?.force).toBe(true);
	// Here submit carries the passcode that was chosen, whereas that of a lock takes nothing.
	creations[0]?.submit('654321');
	await passed;
	expect(locks).toEqual([]);
	// Only the digest is stored, so the comparison is with the digest of what was entered.
	expect(UserPreferences.getString(PASSCODE_KEY)).toBe(digestPasscode('654321'));
	// Follows from the mocked authenticate, which answers true to the offer.
	expect(UserPreferences.getBool(BIOMETRY_ENABLED_KEY)).toBe(true);
	expect(authenticate).toHaveBeenCalledWith({ title: 'Authenticate', cancelLabel: "Don't activate now" });
	jest.restoreAllMocks();
});
