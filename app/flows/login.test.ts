/*
 * Drives the login flow through the store against test workspaces and looks at the state, the
 * stored session and the calls that reached the server. It covers refused, cancelled and repeated
 * logins, accounts without a user name, the screen lock, and switches of workspace at awkward
 * moments. Calls are held back or refused through the traffic of a workspace, which fixes the
 * order in which answers and actions meet. The list of dispatched types shows steps that leave no
 * trace in the state.
 */
import { waitFor } from '@testing-library/react';
import database from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import UserPreferences from '@/database/userPreferences';
import EventEmitter from '@/lib/signals/EventEmitter';
import * as alerts from '@/platform/window/alert';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { Sdk } from '@/server/service';
import {
	digestPasscode,
	LocalAuthConstants,
	type LockRequest,
	type PasscodeRequest
} from '@/services/session/localAuthentication';
import { findRegisteredFields, keepRegisteredFields } from '@/services/session/registeredFields';
import { isSignedInTo } from '@/services/session/storedSession';
import { appStart } from '@/store/actions/app';
import { foreground } from '@/store/actions/appState';
import { inviteLinksSetToken } from '@/store/actions/inviteLinks';
import { loginCancel, loginRequest, logout } from '@/store/actions/login';
import { selectServerRequest, serverInitAdd, serverRequest } from '@/store/actions/server';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import { Refusal } from '../../workspace/server/refusal';
import { add, dispatched, endFlows, isIn, openWorkspace, shorten, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

const alice = { user: 'alice', password: 'alice-demo' };

test('a wrong password is told, and the next try may succeed', async () => {
	const workspace = await openWorkspace();
	await add(workspace);
	store.dispatch(loginRequest({ ...alice, password: 'wrong' }));
	// Nobody is signed in yet, so the 401 ends as a login failure. With a user in the store the
	// same status would log that user out.
	await until(({ login }) => login.failure);
	expect(store.getState()).toMatchObject({
		login: { isFetching: false, isAuthenticated: false, error: { status: 401, data: { error: 'user-not-found' } } },
		app: { root: 'outside' }
	});
	expect(isSignedInTo(workspace.url)).toBe(false);

	// The invitation is stored before the login and requested once the login has succeeded.
	store.dispatch(inviteLinksSetToken('invited', workspace.url));
	store.dispatch(loginRequest(alice, { team: 'blue' }));
	await until(isIn(workspace));
	await until(() => dispatched.includes('INVITE_LINKS_REQUEST'));
	// The name is remembered before the success is dispatched, so the entry exists by now.
	const [remembered] = await database.servers.get('servers_history').query().fetch();
	expect(remembered).toMatchObject({ username: 'alice' });
	expect(workspace.traffic.named('users.updateOwnBasicInfo')).toMatchObject([
		{ given: { data: {}, customFields: { team: 'blue' } } }
	]);
});

test('what a newcomer wrote into the own fields of the workspace is saved by the next login if this one fails to', async () => {
	const workspace = await openWorkspace();
	keepRegisteredFields(workspace.url, 'alice@example.com', { team: 'red' });
	// Refused calls count too, so the first of the two is the one that fails.
	const saved = () => workspace.traffic.named('users.updateOwnBasicInfo');
	workspace.traffic.refuseNext('users.updateOwnBasicInfo', new Refusal('proxy', 'Not ready', 503));
	await signInTo(workspace);
	await waitFor(() => expect(saved()).toHaveLength(1));
	// A new connection logs in with the stored session. This time no fields come with the request,
	// so they are taken from those that were kept.
	await currentWorkspace()?.client.ddp.reopenNow();
	await waitFor(() => expect(saved()).toHaveLength(2));
	expect(saved()[1]).toMatchObject({ given: { customFields: { team: 'red' } } });
	// The fields are forgotten after a successful reply, not when they are sent, which is why the
	// refusal above did not lose them.
	await waitFor(() => expect(findRegisteredFields(workspace.url, store.getState().login.user)).toBeUndefined());
});

test('an account without a user name has to choose one or leave, and is not stored before that', async () => {
	const other = await openWorkspace();
	await signInTo(other);
	const workspace = await openWorkspace({ people: [{ email: 'new@example.com', password: 'new' }] });
	await add(workspace);
	store.dispatch(loginRequest({ user: 'new@example.com', password: 'new' }));
	await until(({ app }) => app.root === 'setUsername');
	expect(store.getState().login.user.token).toBe(currentWorkspace()?.client.currentLogin?.authToken);
	// The one success belongs to the first workspace. Without a user name the flow sets the user
	// and asks for a name, but skips the steps that enter the workspace.
	expect([dispatched.filter(type => type === 'LOGIN_SUCCESS').length, isSignedInTo(workspace.url)]).toEqual([1, false]);
	// Read before the logout, to find the session on the server afterwards.
	const { token = '' } = store.getState().login.user;
	store.dispatch(logout());
	await until(isIn(other));
	expect(workspace.records.sessions.find(token)).toBeNull();
});

test('who is asked for a user name may go on adding another workspace', async () => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	// The account loses its name on the server, so the login after the reconnect has to ask for
	// one.
	Object.assign(workspace.records.people.named('alice') ?? {}, { username: undefined });
	await currentWorkspace()?.client.ddp.reopenNow();
	await until(({ app }) => app.root === 'setUsername');
	store.dispatch(serverInitAdd(workspace.url));
	store.dispatch(appStart({ root: RootEnum.ROOT_OUTSIDE }));
	const count = () => dispatched.filter(type => type === 'LOGIN_REQUEST').length;
	// Counted before the reconnect, so that the wait below ends with a new login and not with an
	// earlier one.
	const before = count();
	await currentWorkspace()?.client.ddp.reopenNow();
	await until(({ login }) => count() > before && login.user.id);
	// Time for the flow to lead back to the question, which it must not do while another workspace
	// is being added.
	await new Promise(resolve => setTimeout(resolve, 100));
	expect(store.getState()).toMatchObject({ app: { root: 'outside' }, server: { previousServer: workspace.url } });
});

test('a session that ends while its connection stays open is noticed with the next call', async () => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	jest.spyOn(alerts, 'alert').mockImplementation();
	// The sessions end on the server alone. The app learns of it from the refusal of the next
	// call, whose own error is of no interest here.
	workspace.records.sessions.expireAll(store.getState().login.user.id ?? '');
	await Sdk.get('users.getPreferences').catch(() => {});
	await until(({ app }) => app.root === 'outside');
	expect(isSignedInTo(workspace.url)).toBe(false);
});

test('a login that hangs leads nobody away who has gone back', async () => {
	const workspace = await openWorkspace();
	await add(workspace);
	const answer = workspace.traffic.holdNext('login');
	store.dispatch(loginRequest(alice));
	await until(() => workspace.traffic.named('login').length);
	// The cancellation ends the waiting login and frees the form at once, before any answer has
	// come.
	store.dispatch(loginCancel());
	expect(store.getState().login.isFetching).toBe(false);
	answer();
	await new Promise(resolve => setTimeout(resolve, 100));
	expect(store.getState()).toMatchObject({ app: { root: 'outside' }, login: { isAuthenticated: false } });
});

test('a reconnect locks nobody out who is using the app', async () => {
	const workspace = await openWorkspace({ settings: { Force_Screen_Lock: true, Force_Screen_Lock_After: 60 } });
	UserPreferences.setString(LocalAuthConstants.PASSCODE_KEY, digestPasscode('123456'));
	// Submits at once, so that an unwanted lock would fail the expectation below instead of
	// leaving the login waiting.
	const lock = jest.fn(({ submit }: LockRequest) => submit());
	EventEmitter.addEventListener(LocalAuthConstants.LOCAL_AUTHENTICATE_EMITTER, lock);
	await signInTo(workspace);
	const server = await database.servers.get('servers').find(workspace.url);
	// With a last unlock in 1970 and a limit of 60 the lock is long overdue. It stays away because
	// a login to a workspace with a stored session skips the local authentication.
	const unlockedLongAgo = { autoLock: true, lastLocalAuthenticatedSession: new Date(0) };
	await database.servers.write(() => server.update(() => Object.assign(server, unlockedLongAgo)));
	await currentWorkspace()?.client.ddp.reopenNow();
	await until(isIn(workspace));
	expect(lock).not.toHaveBeenCalled();
	// The emitter is shared, and a listener left behind would answer the locks of later tests.
	EventEmitter.removeListener(LocalAuthConstants.LOCAL_AUTHENTICATE_EMITTER, lock);
});

test('a forced lock that becomes known only after the login holds from then on', async () => {
	const workspace = await openWorkspace({ settings: { Force_Screen_Lock: true, Force_Screen_Lock_After: 60 } });
	const creation = new Promise<PasscodeRequest>(resolve => EventEmitter.addEventListener('CHANGE_PASSCODE', resolve));
	const lock = new Promise<LockRequest>(resolve => EventEmitter.addEventListener('LOCAL_AUTHENTICATE', resolve));
	// Those of the login screen come in time.
	workspace.traffic.holdNext('settings.public')();
	// The hold before this one is released at once and lets the first request pass, so this one
	// catches the request that follows the login.
	const answer = workspace.traffic.holdNext('settings.public');
	await signInTo(workspace);
	const server = await database.servers.get('servers').find(workspace.url);
	// The login is through while the settings are still held, so the forced lock is not known yet.
	expect(server.autoLock).toBeFalsy();

	answer();
	const { force, submit } = await creation;
	expect(force).toBe(true);
	submit('123456');
	await waitFor(() => expect(server.lastLocalAuthenticatedSession).toBeTruthy());
	expect(server).toMatchObject({ autoLock: true, autoLockTime: 60 });

	// Puts the last unlock far beyond the limit of 60, so that coming to the foreground has to ask
	// for the passcode just chosen.
	const longAgo = { lastLocalAuthenticatedSession: new Date(1) };
	await database.servers.write(() => server.update(() => copyFields(server, longAgo)));
	store.dispatch(foreground());
	expect(await lock).toMatchObject({ force: false });
});

test('who turns to another workspace before the login is answered is not led into the first one', async () => {
	const slow = await openWorkspace();
	const next = await openWorkspace();
	await add(slow);
	const answer = slow.traffic.holdNext('login');
	store.dispatch(loginRequest(alice));
	await until(() => slow.traffic.named('login').length);
	// Keeps the next workspace from connecting, so the login is answered in the middle of the
	// change.
	const info = next.traffic.holdNext('/api/info');
	store.dispatch(serverRequest(next.url));
	answer();
	await new Promise(resolve => setTimeout(resolve, 100));
	expect(dispatched).not.toContain('LOGIN_SUCCESS');
	info();
	await until(({ server }) => server.server === next.url && server.connected);
});

test('the stored login is tried again until the workspace, or the proxy before it, lets it through', async () => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	// The pauses between attempts start at 5000 ms and end at 60000 ms. Each of these steps is cut
	// to 200 ms.
	shorten({ 5000: 200, 10000: 200, 20000: 200, 40000: 200, 60000: 200 });
	for (const status of [503, 400, 404, 405])
		workspace.traffic.refuseNext('login', new Refusal('proxy', 'Not ready', status));
	await currentWorkspace()?.client.ddp.reopenNow();
	// The workspace was already entered before the reconnect. Waiting for a failure first keeps
	// the next wait from ending on that old state.
	await until(({ login }) => login.failure);
	await until(isIn(workspace));
	expect(workspace.traffic.named('login').length).toBeGreaterThan(4);
});

// A login counts as settled after 2000 ms, which is replaced here. With 10000 the switch comes
// before that and cancels what follows the login; with 30 the pause of 50 ms below has outlasted
// it, and the switch no longer cancels that work.
test.each([
	['soon', 10_000],
	['later', 30]
])('who switches %s after a login stays in the other workspace', async (_, settlesAfter) => {
	const other = await openWorkspace();
	const left = await openWorkspace();
	await signInTo(other, 'bob');
	await add(left);
	shorten({ 2000: settlesAfter });
	// Stops the work that follows the login halfway, so that its remainder runs after the switch.
	const answer = left.traffic.holdNext('permissions.listAll');
	store.dispatch(loginRequest(alice));
	await until(() => left.traffic.named('permissions.listAll').length);
	await new Promise(resolve => setTimeout(resolve, 50));

	store.dispatch(selectServerRequest(other.url, '8.4.0', true, true));
	answer();
	await until(isIn(other));
	await new Promise(resolve => setTimeout(resolve, 150));
	expect(isIn(other)(store.getState())).toBe(true);
	expect(store.getState().login.user).toMatchObject({ username: 'bob' });
	expect(UserPreferences.getString('currentServer')).toBe(other.url);
	// The held answer came too late for the session to be stored, in both cases.
	expect(isSignedInTo(left.url)).toBe(false);
});
