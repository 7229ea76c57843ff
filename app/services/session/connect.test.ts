/*
 * Checks how news from a workspace reaches the app's store and database, and when a session counts
 * as ready. The first group changes the records of a workspace that is started anew for each test,
 * then waits until the app shows the effect. Its set-up connects, signs bob in and subscribes, in
 * that order. The last test does without that connection and dispatches the store's actions
 * itself.
 */
import { waitFor } from '@testing-library/react';
import database, { getDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import UserPreferences from '@/database/userPreferences';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { isLoginReady, waitForLoginReady } from '@/server/loginReady';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import { permissionEvents } from '@/services/workspace/permissions';
import { subscribeUsersPresence } from '@/services/workspace/presence';
import { getSettings, subscribeSettings } from '@/services/workspace/publicSettings';
import { connectSuccess } from '@/store/actions/connect';
import { loginSuccess, setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import type { LoginUser } from '@/store/types';
import type { Workspace } from '../../../workspace/startWorkspace';
import { connect } from './connect';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession();
});
afterEach(() => endSession(workspace));

/**
 * The condition has to be synchronous: a promise is truthy at once, so the wait would end before
 * anything has happened. One that throws is tried again like a false one.
 */
const until = (condition: () => unknown) => waitFor(() => expect(condition()).toBeTruthy());

describe('the events of the workspace', () => {
	beforeEach(async () => {
		connect({ server: workspace.url });
		await signIn('bob');
		pretendVersion(workspace, '4.0.0');
		subscribeUsersPresence(connectedWorkspace());
		await Promise.all([subscribeSettings(connectedWorkspace()), connectedWorkspace().follow(permissionEvents)]);
		// A change that is made before the subscriptions stand might reach nobody, and the test
		// would wait in vain.
		await currentWorkspace()?.client.ddp.whenSubscribed();
	});

	const table = <Name extends 'settings' | 'permissions' | 'users'>(name: Name) => getDatabase(workspace.url).get(name);
	const person = (name: string) => {
		const found = workspace.records.people.named(name);
		if (!found) throw new Error(`There is no ${name}`);
		return found;
	};

	test('a changed setting reaches the store and the database as a fetched one does', async () => {
		await getSettings();
		const { settings } = workspace.records;
		settings.change('Hide_System_Messages', ['uj', 'mute_unmute']);
		// The store ends up with three entries for the two that are sent, while the row keeps the
		// two as they came.
		await until(() => store.getState().settings.Hide_System_Messages?.length === 3);
		expect((await table('settings').find('Hide_System_Messages')).valueAsArray).toEqual(['uj', 'mute_unmute']);

		// Taken after the first change, so the comparison below covers only what follows.
		const { settings: before } = store.getState();
		const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
		settings.change('Unheard_Of', true);
		// Without its row, the change of this setting has nothing to update, and the store must
		// keep the old value too.
		await table('settings').database.write(async () =>
			(await table('settings').find('API_Embed')).destroyPermanently()
		);
		settings.change('API_Embed', !before.API_Embed);
		// Sent last, as the sign to look for: the two changes before it leave nothing to wait for.
		settings.change('Presence_broadcast_disabled', true);
		await until(() => store.getState().app.notificationPresenceCap);
		expect(store.getState().settings).toEqual({ ...before, Presence_broadcast_disabled: true });
		expect(warn).toHaveBeenCalledWith("Setting with _id 'Unheard_Of' is not present in defaultSettings.");
		UserPreferences.clearAll();
	});

	test('a screen lock that the workspace forces holds at once', async () => {
		await getSettings();
		const { servers } = database;
		const record = await servers.write(() =>
			servers.get('servers').create(created => {
				// The database would make up an id, but the record has to be found by the
				// workspace's address.
				created._raw.id = workspace.url;
			})
		);
		workspace.records.settings.change('Force_Screen_Lock_After', 120);
		workspace.records.settings.change('Force_Screen_Lock', true);
		await until(() => record.autoLock && record.autoLockTime === 120);
	});

	test('people change their status, picture and name', async () => {
		const { _id, username, name } = person('alice');
		await storeRecords(table('users'), { records: [{ _id, username, name }], idOf: () => _id });
		workspace.records.presence.choose(person('bob'), 'busy', 'Writing');
		await until(() => store.getState().login.user.status === 'busy');

		// Alice has no entry until her presence is asked for, so 'offline' proves that an answer
		// came; a missing entry would give undefined.
		await connectedWorkspace().client.subscribeRaw('stream-user-presence', ['', { added: [_id] }]);
		await until(() => store.getState().activeUsers[_id]?.status === 'offline');

		const { streams } = workspace.records;
		// One event names the person by username, the other by id, and both have to change the
		// same row.
		streams.publish('stream-notify-logged', 'updateAvatar', { username, etag: 'new' });
		streams.publish('stream-notify-logged', 'Users:NameChanged', { _id, username, name: 'Alicia', collection: 'x' });
		const row = await table('users').find(_id);
		await until(() => row.name === 'Alicia' && row.avatarETag === 'new');
		expect(row.username).toBe(username);
	});

	test('a permission that is known changes, in the store after the database', async () => {
		await storeRecords(table('permissions'), { records: [{ roles: ['admin'] }], idOf: () => 'create-c' });
		// Has no row and goes first, so it would show up in the final comparison if it were let
		// through.
		workspace.records.streams.publish('stream-notify-logged', 'permissions-changed', 'updated', {
			_id: 'unknown',
			roles: ['user']
		});
		workspace.records.streams.publish('stream-notify-logged', 'permissions-changed', 'updated', {
			_id: 'create-c',
			roles: ['user']
		});
		// The store comes second, so from here on the row can be read without another wait.
		await until(() => store.getState().permissions['create-c']);
		expect((await table('permissions').find('create-c')).roles).toEqual(['user']);
		expect(store.getState().permissions).toEqual({ 'create-c': ['user'] });
	});

	test('frames without sense change nothing and stop nothing', async () => {
		const [connection] = workspace.records.streams.connections;
		for (const stream of [
			'users',
			'stream-notify-all',
			'stream-roles',
			'stream-user-presence',
			'stream-notify-logged'
		]) {
			// In turn: no fields at all, a number where a list belongs, and an event without
			// arguments.
			connection?.send({ msg: 'changed', collection: stream });
			connection?.send({ msg: 'changed', collection: stream, fields: { eventName: 'user-status', args: [7] } });
			connection?.send({ msg: 'changed', collection: stream, fields: { eventName: 'public-settings-changed' } });
		}
		// A sound change afterwards shows that the listeners have survived.
		workspace.records.presence.choose(person('bob'), 'away', '');
		await until(() => store.getState().login.user.status === 'away');
	});
});

test('a session is ready with a login on a live connection, and who waits can give up', async () => {
	const controller = new AbortController();
	const { signal } = controller;
	expect(await waitForLoginReady(10)).toBe(false);
	const ready = waitForLoginReady(1000);
	const givenUp = waitForLoginReady(1000, signal);
	controller.abort();
	store.dispatch(connectSuccess());
	// A connection and a user's id don't suffice; only the login below makes the session ready.
	store.dispatch(setUser({ id: 'bob' }));
	expect(isLoginReady()).toBe(false);
	store.dispatch(loginSuccess({ id: 'bob' } as LoginUser));
	expect(await Promise.all([ready, waitForLoginReady(0)])).toEqual([true, true]);
	// Giving up outweighs readiness: with an aborted signal the answer is false, though the
	// session is ready by now.
	expect(await Promise.all([givenUp, waitForLoginReady(0, signal)])).toEqual([false, false]);
});
