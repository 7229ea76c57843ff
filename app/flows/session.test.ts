/*
 * Plays whole sessions against workspaces that the tests open themselves, and judges them by the
 * store, the databases, the stored preferences and the traffic that a workspace has recorded. A
 * test signs in, disturbs something (the network, the version, the stored login, the choice of
 * workspace) and then waits with `until` for the state that has to follow. Calling `startFlows`
 * again within a test stands for a new start of the app: databases and preferences are expected to
 * outlive it, and `appInit` then launches from them. What has to be in place before a launch, such
 * as a paused workspace or a listener, therefore comes before that dispatch.
 */
import { isDeepStrictEqual } from 'node:util';
import database, { activeDatabase, getDatabase } from '@/database/manager';
import UserPreferences from '@/database/userPreferences';
import EventEmitter from '@/lib/signals/EventEmitter';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { LocalAuthConstants, type LockRequest } from '@/services/session/localAuthentication';
import { removeServer } from '@/services/session/logout';
import { recoverWorkspaces } from '@/services/session/recoverWorkspaces';
import { getStoredUser } from '@/services/session/storedSession';
import { setActiveUsers } from '@/store/actions/activeUsers';
import { appInit } from '@/store/actions/app';
import { setCustomEmojis } from '@/store/actions/customEmojis';
import { setLoginServices } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { setRoles } from '@/store/actions/roles';
import { selectServerRequest, serverRequest } from '@/store/actions/server';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../workspace/startWorkspace';
import { add, dispatched, endFlows, isIn, openWorkspace, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

/** The tokens that have reached the workspace, other than by typing a password. */
function tokensSeenBy({ traffic }: Workspace): unknown[] {
	// A token can travel in a header or as `resume` in what a login is given, which is either a
	// list with the object first or the object itself. A login by password has no `resume` and
	// drops out with the other empty values. The set keeps the order of first appearance, so a
	// header 'T' followed by `[{ resume: 'T' }]` gives `['T']`, and a second entry means a second
	// session.
	const tokens = traffic.calls.flatMap(({ headers, given }) => [
		headers['x-auth-token'],
		(Array.isArray(given) ? given[0] : given)?.resume
	]);
	return [...new Set(tokens.filter(Boolean))];
}

/**
 * Counts the logins made as a method call and leaves out requests of another kind that have the
 * same name.
 */
const realtimeLogins = ({ traffic }: Workspace) => traffic.named('login').filter(({ kind }) => kind === 'method');

test('a launch shows the last session from the database, and then takes it up', async () => {
	const workspace = await openWorkspace({ settings: { Site_Name: 'Ours' } });
	await signInTo(workspace);
	const { token } = store.getState().login.user;
	await until(() => dispatched.includes('TROUBLESHOOTING_NOTIFICATION_INIT'));
	const [user] = await database.servers.get('users').query().fetch();
	// The row in the database has no token, so the one that the store shows after the restart must
	// have been kept elsewhere.
	expect(user?._raw).toMatchObject({ username: 'alice', token: null });

	await startFlows();
	// With the workspace out of reach before the launch, whatever shows next can come from the
	// device alone. The check for `isAuthenticated: false` below makes sure that no login has
	// slipped in.
	await workspace.pause();
	store.dispatch(appInit());
	await until(({ app }) => app.root === 'inside' && app.ready);
	expect(store.getState()).toMatchObject({ settings: { Site_Name: 'Ours' }, login: { isAuthenticated: false } });

	await workspace.resume();
	await currentWorkspace()?.client.ddp.reopenNow();
	await until(isIn(workspace));
	expect(store.getState().login.user).toMatchObject({ username: 'alice', token });
	// The same single token before and after the restart: the session was resumed, not replaced by
	// a new one.
	expect(tokensSeenBy(workspace)).toEqual([token]);
});

test('a login that was stored by user id goes on', async () => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	await until(() => dispatched.includes('TROUBLESHOOTING_NOTIFICATION_INIT'));
	const { id, token = '' } = store.getState().login.user;
	// Moves the token from the key by workspace to the key by user id. `recoverWorkspaces` has to
	// run before `appInit`, which would otherwise find no login under the workspace's own key; the
	// old key must be gone afterwards.
	UserPreferences.removeItem(`sessiontoken-${workspace.url}`);
	UserPreferences.setString(`logintoken-${id}`, token);
	await startFlows();
	await recoverWorkspaces();
	store.dispatch(appInit());
	await until(isIn(workspace));
	expect(await database.servers.get('servers').query().fetchIds()).toEqual([workspace.url]);
	expect(UserPreferences.contains(`logintoken-${id}`)).toBe(false);
});

test('a lost connection shows and comes back, with one login and nothing heard twice', async () => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	for (let round = 0; round < 2; round++) {
		// Taken anew in each round, as the logins add up: with one so far, the first round has to
		// end at two and the second at three.
		const before = realtimeLogins(workspace).length;
		await workspace.pause();
		// Node's own client has to hear of it, too, or would take up connections that are closed by now.
		for (let round = 0; round < 3; round++) await new Promise(resolve => setTimeout(resolve, 1));
		// The store must have noticed the loss before the workspace is back. Otherwise the wait
		// for `isIn` could be met by the state from before the loss.
		await until(({ meteor }) => !meteor.connected);
		await workspace.resume();
		await currentWorkspace()?.client.checkAndReopen();
		await until(isIn(workspace));
		expect(realtimeLogins(workspace)).toHaveLength(before + 1);
	}
	await until(() => dispatched.filter(type => type === 'TROUBLESHOOTING_NOTIFICATION_INIT').length > 0);
	const [connection] = workspace.records.streams.connections;
	const streams = [...(connection?.subscriptions.values() ?? [])].map(({ stream, key }) => `${stream} ${key}`);
	// A stream that was subscribed to again without giving up the first subscription would stand
	// in the list twice and make it longer than its own set.
	expect(streams).toEqual([...new Set(streams)]);
});

test('a workspace that comes back on another version is asked anew, by the new rules', async () => {
	const workspace = await openWorkspace({ version: '6.5.0', settings: { Site_Name: 'Old' } });
	await signInTo(workspace);
	await until(({ settings }) => settings.Site_Name === 'Old');
	const comeBack = async (version: string, name: string) => {
		await workspace.pause();
		// Node's own client has to hear of it, too, or would take up connections that are closed by now.
		for (let round = 0; round < 3; round++) await new Promise(resolve => setTimeout(resolve, 1));
		await until(({ meteor }) => !meteor.connected);
		workspace.records.version = version;
		// The name changes while the app is cut off, so it can't hear of the change as it happens.
		// Seeing the new name means that the settings were asked for again.
		workspace.records.settings.change('Site_Name', name);
		await workspace.resume();
	};
	await comeBack('8.4.0', 'New');
	await currentWorkspace()?.client.checkAndReopen();
	// `handleLostConnection` stores the version first and asks for the settings after that, so the
	// wait has to cover both.
	await until(({ server, settings }) => server.version === '8.4.0' && settings.Site_Name === 'New');

	// The app isn't running meanwhile.
	await startFlows();
	// The record says 8.4.0 since the return above. A step down to an older version must be
	// noticed just as a step up, this time by a launch instead of a reconnection.
	await comeBack('6.5.0', 'Old again');
	store.dispatch(appInit());
	await until(({ server, settings }) => server.version === '6.5.0' && settings.Site_Name === 'Old again');
});

test('fifty switches in a row end in the workspace chosen last, and the two never mix', async () => {
	const settings = { UI_Use_Real_Name: true };
	// Unequal delays let the answers of the two workspaces cross each other.
	const first = await openWorkspace({ settings: { ...settings, Site_Name: 'First' }, latency: 3 });
	const second = await openWorkspace({ settings: { Site_Name: 'Second', Message_GroupingPeriod: 9 }, latency: 5 });
	await signInTo(first, 'alice');
	await signInTo(second, 'bob');
	// Odd counts choose the first workspace, so the last one, 49, ends there. The pauses run from
	// 0 upwards in steps of 7 and wrap at 60: 0, 7, 14, up to 56, then 3.
	for (let count = 0; count < 50; count++) {
		const { url } = count % 2 ? first : second;
		// The last flag is false for the counts 0, 3, 6 and so on, where the selection doesn't
		// wait for the login. As the workspace changes with every count, six rounds bring both
		// workspaces with both values.
		store.dispatch(selectServerRequest(url, '8.4.0', true, count % 3 > 0));
		// Some are cut short at once, others in the middle of loading, and a few get through.
		await new Promise(resolve => setTimeout(resolve, (count * 7) % 60));
	}
	await until(isIn(first));
	await until(({ settings }) => settings.Site_Name === 'First');

	// The connection, the active database and the user in the store are switched by separate
	// steps, so each is checked for belonging to the first workspace.
	expect(currentWorkspace()?.client.client.host).toBe(first.url);
	expect(activeDatabase()).toBe(getDatabase(first.url));
	expect(store.getState().login.user).toMatchObject({ username: 'alice' });
	// Only what notifications and calls need is heard there.
	const heard = () =>
		[...second.records.streams.connections].map(({ subscriptions }) =>
			[...subscriptions.values()].map(({ key }) => key)
		);
	// The store holds alice by now, so bob's id has to come from his stored session.
	const { id } = (await getStoredUser(second.url)) ?? {};
	const streams = ['notification', 'subscriptions-changed', 'media-signal'].map(name => `${id}/${name}`);
	// One inner list stands for one connection. The comparison therefore asks for a single
	// connection left to the second workspace, with just these three subscriptions in this order.
	await until(() => isDeepStrictEqual(heard(), [streams]));
	for (const [{ url }, name, username] of [
		[first, 'First', 'alice'],
		[second, 'Second', 'bob']
	] as const) {
		// Looks into both databases, as an answer that arrived after a switch could have been
		// written to the wrong one without the store showing it.
		const setting = await getDatabase(url).get('settings').find('Site_Name');
		const server = await database.servers.get('servers').find(url);
		expect([setting.valueAsString, server.name]).toEqual([name, name]);
		expect(await getStoredUser(url)).toMatchObject({ username });
	}
	// However often the switches were cut short, alice's workspace has seen one token, and that
	// one has not reached bob's.
	const [firstToken, ...others] = tokensSeenBy(first);
	expect([others, tokensSeenBy(second).includes(firstToken)]).toEqual([[], false]);
});

test('a switch on a dead network shows what the database knows', async () => {
	const near = await openWorkspace({ settings: { Site_Name: 'Near' } });
	const far = await openWorkspace({ settings: { Site_Name: 'Far' } });
	await signInTo(far);
	await until(({ settings }) => settings.Site_Name === 'Far');
	await signInTo(near);
	// `near` was signed in to last and is in use, so `far` can go away before the switch without a
	// lost connection in the current workspace.
	await far.pause();
	// With `changeServer` the flow waits for the login, but `waitForLogin` gives up when the
	// connection fails or `CONNECTION_LIMIT` has passed, and the rooms show after that.
	store.dispatch(selectServerRequest(far.url, '8.4.0', true, true));
	await until(({ app, server, settings }) => {
		// The root alone proves nothing, since it was `inside` for `near` already.
		return app.root === 'inside' && server.server === far.url && settings.Site_Name === 'Far';
	});
});

test('who turns back from adding a workspace is in the old one, with its settings', async () => {
	const known = await openWorkspace({ settings: { Site_Name: 'Known' } });
	const other = await openWorkspace({ settings: { Site_Name: 'Other' }, latency: 20 });
	await signInTo(known);
	await until(({ settings }) => settings.Site_Name === 'Known');
	store.dispatch(serverRequest(other.url));
	// Turning back is worth testing once the other workspace has been asked for its settings and
	// its slower answer is still to come.
	await until(() => other.traffic.named('settings.public').length);
	// The user is still logged in to this workspace, so the selection takes the short way through
	// `stayConnected`: the settings are cleared and read from the database, and the connection
	// stays.
	store.dispatch(selectServerRequest(known.url, '8.4.0'));
	await until(isIn(known));
	await until(({ settings }) => settings.Site_Name === 'Known');
	// The answers that were still on their way.
	await new Promise(resolve => setTimeout(resolve, 60));
	expect(store.getState().settings.Site_Url).toBeUndefined();
	expect(isIn(known)(store.getState())).toBe(true);
	// A second login would mean that the connection had been built up anew.
	expect(realtimeLogins(known)).toHaveLength(1);
});

test.each([
	['its list of workspaces was not stored yet, or is damaged', undefined],
	['the lost list hides which workspaces are locked', 'a digest']
])('a session is taken up although %s', async (_, passcode) => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	await until(isIn(workspace));
	if (passcode) UserPreferences.setString(LocalAuthConstants.PASSCODE_KEY, passcode);
	// Empties the database that lists the workspaces. The preferences, with the stored login, are
	// left as they are.
	await database.servers.write(() => database.servers.unsafeResetDatabase());

	await startFlows();
	// The listener has to be there before `appInit`, or the request could pass unheard. Without a
	// passcode the promise is not awaited.
	const asked = new Promise<LockRequest>(resolve => {
		EventEmitter.addEventListener(LocalAuthConstants.LOCAL_AUTHENTICATE_EMITTER, resolve);
	});
	await recoverWorkspaces();
	store.dispatch(appInit());
	if (passcode) {
		// Nothing may show until the lock has been answered.
		expect(store.getState().app.root).toBeUndefined();
		(await asked).submit();
	}
	await until(isIn(workspace));
	expect(store.getState().login.user.username).toBe('alice');
	expect(store.getState().server.version).not.toBe('');
});

test('who signs in after a login that has vanished finds their own rooms, and none of the last user', async () => {
	const people = ['alice', 'bob'].map(username => ({ username, password: `${username}-demo` }));
	// Each room has a single member, so the names in the database tell whose rooms it holds.
	const rooms = people.map(({ username }) => ({ name: `${username}-alone`, type: 'p' as const, members: [username] }));
	const workspace = await openWorkspace({ people, rooms });
	const stored = () => getDatabase(workspace.url).get('subscriptions').query().fetch();
	const namesOnceSynced = async (): Promise<(string | null | undefined)[]> => {
		await until(() => dispatched.includes('ROOMS_SUCCESS'));
		return (await stored()).map(({ name }) => name);
	};
	await signInTo(workspace, 'alice');
	expect(await namesOnceSynced()).toEqual(['alice-alone']);

	// Takes away the stored login but leaves the workspace's database, so bob signs in over rooms
	// that were stored for alice.
	UserPreferences.clearAll();
	await startFlows();
	await signInTo(workspace, 'bob');
	expect(await namesOnceSynced()).toEqual(['bob-alone']);

	// Who comes back is kept.
	const [room] = await stored();
	// The draft is written to the database alone. If the room were dropped and fetched again for
	// the same user, it would come back without it.
	await room?.database.write(() =>
		room.update(() => {
			room.draftMessage = 'unsent';
		})
	);
	UserPreferences.clearAll();
	await startFlows();
	await signInTo(workspace, 'bob');
	await namesOnceSynced();
	expect((await stored())[0]?.draftMessage).toBe('unsent');
});

test('at no moment of a switch does the store hold anything of the workspace before', async () => {
	const first = await openWorkspace();
	const second = await openWorkspace({ latency: 20 });
	await signInTo(second);
	await signInTo(first);
	// Marks five parts of the store with one word, so that a single search through their text
	// finds what is left of any of them.
	store.dispatch(setPermissions({ 'create-c': ['leftover'] }));
	store.dispatch(setRoles({ leftover: 'A role' }));
	store.dispatch(setCustomEmojis({ leftover: { name: 'leftover', extension: 'png' } }));
	store.dispatch(setActiveUsers({ leftover: { status: 'online' } }));
	store.dispatch(updateSettings('Site_Name', 'leftover'));

	const mixed: unknown[] = [];
	// A listener sees the state after every dispatch, also one that is too short for `until` to
	// catch.
	const stopListening = store.subscribe(() => {
		const { permissions, roles, customEmojis, activeUsers, settings } = store.getState();
		const held = JSON.stringify({ permissions, roles, customEmojis, activeUsers, settings });
		// Leftovers are in order as long as the old connection is the current one. From the moment
		// it is the second workspace's, they must be gone, which is why the flow clears the store
		// before it calls `connect`.
		if (currentWorkspace()?.client.client.host === second.url && held.includes('leftover')) mixed.push(held);
	});
	store.dispatch(selectServerRequest(second.url, '8.4.0', true, true));
	await until(isIn(second));
	stopListening();
	expect(mixed).toEqual([]);
});

test('a workspace whose list of login services is slow never offers those of another one', async () => {
	const known = await openWorkspace();
	const slow = await openWorkspace();
	await add(known);
	store.dispatch(setLoginServices({ github: { service: 'github', name: 'github', authType: 'oauth' } }));
	// Holds the list back, so the empty services below can't be an answer of the slow workspace:
	// they must have been cleared before it.
	slow.traffic.holdNext('settings.oauth');
	store.dispatch(serverRequest(slow.url));
	await until(() => slow.traffic.named('settings.oauth').length);
	expect(store.getState().login.services).toEqual({});
});

test('two workspaces that know their user by the same id keep a login each, and see no other token', async () => {
	// Id, name and password are the same in both, which leaves the address as the one thing that
	// tells the two logins apart.
	const honest = await openWorkspace({ people: [{ _id: 'same', username: 'alice', password: 'alice-demo' }] });
	const greedy = await openWorkspace({ people: [{ _id: 'same', username: 'alice', password: 'alice-demo' }] });
	await signInTo(greedy);
	await signInTo(honest);
	// Going back sends a stored token. Had it been kept by user id, it would be that of the later
	// login, which belongs to the other workspace.
	store.dispatch(selectServerRequest(greedy.url, '8.4.0'));
	await until(isIn(greedy));
	const [own] = tokensSeenBy(honest);
	expect(tokensSeenBy(greedy)).not.toContain(own);

	// Removing one workspace must not take along the login of the other, although both have the
	// same user id.
	await removeServer({ server: honest.url });
	expect(await getStoredUser(greedy.url)).toMatchObject({ id: 'same', username: 'alice' });
});
