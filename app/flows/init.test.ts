/*
 * Dispatches the launch actions to the store and waits for the root they lead to: outside without
 * a usable session, inside once the lock has been answered. Whatever an earlier run would have
 * left behind goes into storage, the preferences or the server's record before the dispatch,
 * because the launch reads it from there.
 */
import database from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import UserPreferences from '@/database/userPreferences';
import EventEmitter from '@/lib/signals/EventEmitter';
import { setItem } from '@/platform/storage/plainKeyValue';
import type { LockRequest } from '@/services/session/localAuthentication';
import { appInit, appInitLocalSettings } from '@/store/actions/app';
import { DisplayMode, RootEnum, SortBy } from '@/store/enums';
import { store } from '@/store/holder';
import { dispatched, endFlows, openWorkspace, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

test('a launch without a session leads outside, whatever else is left over', async () => {
	// Parsing this fails after the root and `ready` have been set, so the launch still counts as
	// done. The entry is removed before it is parsed and can't spoil the next launch.
	await setItem('pushNotification', 'no JSON');
	store.dispatch(appInit());
	await until(({ app }) => app.ready);
	expect(store.getState().app.root).toBe(RootEnum.ROOT_OUTSIDE);

	await setItem('pushNotification', '{"host":"https://a.example"}');
	store.dispatch(appInit());
	await until(() => dispatched.includes('DEEP_LINKING_OPEN_VIDEO_CONF'));
	expect(store.getState().app).toMatchObject({ root: RootEnum.ROOT_OUTSIDE, ready: true });
});

test.each(['the last workspace', 'another one'])('a launch opens %s only behind its lock', async which => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	const server = await database.servers.get('servers').find(workspace.url);
	// Away since the seventies.
	const lock = { autoLock: true, autoLockTime: 60, lastLocalAuthenticatedSession: new Date(1) };
	await database.servers.write(() => server.update(() => copyFields(server, lock)));
	UserPreferences.setString('kPasscode', 'digest');
	// Nobody has signed in to this address, so the launch has to fall back on the workspace that
	// does have a session.
	if (which === 'another one') UserPreferences.setString('currentServer', 'https://left.example');

	await startFlows();
	// Listens before the dispatch, or the request for the lock could go by unheard.
	const locked = new Promise<LockRequest>(resolve => EventEmitter.addEventListener('LOCAL_AUTHENTICATE', resolve));
	store.dispatch(appInit());
	const { submit } = await locked;
	// While the lock is open no root is set and no workspace selected; both wait for `submit`.
	expect([store.getState().app.root, dispatched.includes('SERVER_SELECT_REQUEST')]).toEqual([undefined, false]);
	submit();
	await until(({ app }) => app.root === 'inside' && app.ready);
});

test('a workspace that is known no more leads outside', async () => {
	UserPreferences.setString('currentServer', 'https://gone.example');
	// The preferences still speak of a session here, but the database has no record of the
	// workspace.
	UserPreferences.setString('logintoken-https://gone.example', 'someone');
	store.dispatch(appInit());
	await until(({ app }) => app.ready);
	expect(store.getState().app.root).toBe(RootEnum.ROOT_OUTSIDE);
});

test('the preferences of this device are laid over the usual ones', () => {
	const usual = store.getState().sortPreferences;
	store.dispatch(appInitLocalSettings());
	expect(store.getState().sortPreferences).toEqual(usual);

	// Just one preference is stored: `sortBy` changes, while `displayMode` keeps its usual value.
	UserPreferences.setMap('VQ_SORT_PREFS_KEY', { sortBy: SortBy.Alphabetical });
	store.dispatch(appInitLocalSettings());
	expect(store.getState().sortPreferences).toMatchObject({
		sortBy: SortBy.Alphabetical,
		displayMode: DisplayMode.Expanded
	});
});
