/*
 * Signs demo users in to workspaces started for the test, ends their sessions in different ways
 * and compares what the device and the workspace still hold. Most checks rest on tracesOf, which
 * searches the preferences, the list of servers and users and the workspace's own database, so
 * that an empty list means nothing was found. The user's id and token have to be read from the
 * store before the logout, which empties them there. The flows work on one shared store, started
 * before and ended after each test.
 */
import { waitFor } from '@testing-library/react';
import database, { getDatabase } from '@/database/manager';
import UserPreferences from '@/database/userPreferences';
import { onNewServerRequest } from '@/lib/signals/newServerRequest';
import { E2E_RANDOM_PASSWORD_KEY, FAREWELLS_KEY, TOKEN_KEY } from '@/lib/storageKeys';
import { setTestDouble } from '@/platform/testDoubles';
import * as alerts from '@/platform/window/alert';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { setBasicAuth } from '@/server/httpIdentity';
import { begunAt, forgetBegun, namesOfBegun } from '@/services/messages/sending/begun';
import { loadDraftMessage, noteCommand, saveDraftMessage } from '@/services/messages/sending/drafts';
import { changedMessages } from '@/services/messages/sending/outbox';
import { sendMessage } from '@/services/messages/sending/sendMessage';
import { unsentRows, unsentTexts } from '@/services/messages/sending/unsent';
import { startAfresh } from '@/services/session/clearCache';
import { claimDatabase } from '@/services/session/databaseOwner';
import { repeatFarewells } from '@/services/session/farewells';
import { finishLeaving, removeServer } from '@/services/session/logout';
import { removeEverything } from '@/services/session/removeWorkspace';
import { askBeforeLoss } from '@/services/session/unsentWork';
import { createUploadRecord } from '@/services/uploads/uploadRows';
import { getSlashCommands } from '@/services/workspace/slashCommands';
import { deleteAccount, loginRequest, logout } from '@/store/actions/login';
import { selectServerRequest } from '@/store/actions/server';
import { store } from '@/store/holder';
import { Refusal } from '../../workspace/server/refusal';
import type { Workspace } from '../../workspace/startWorkspace';
import { add, dispatched, endFlows, isIn, openWorkspace, shorten, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

/**
 * Has the shape that until expects, a question about the state, and is also asked directly of the
 * present state.
 */
const isOutside = ({ app }: ReturnType<typeof store.getState>) => app.root === 'outside';

/** Everything that the device still knows of the workspace, apart from its address among those used before. */
async function tracesOf({ url }: Workspace, userId = '', token = ''): Promise<unknown[]> {
	const keys = UserPreferences.getAllKeys();
	// Key and value are joined into one text, so an address, id or token counts as a trace
	// wherever it stands in the entry. An id or token that the caller does not give is not
	// searched for.
	const entries = keys.map(key => `${key} ${UserPreferences.getString(key)}`);
	const { servers } = database;
	// The rows of the workspace's own database are not filtered: whatever is still in one of its
	// tables is a trace.
	const tables = Object.values(getDatabase(url).collections.map);
	const rows = await Promise.all(tables.map(table => table.query().fetch()));
	return [
		...entries.filter(entry => [url, userId, token].some(secret => secret && entry.includes(secret))),
		...(await servers.get('servers').query().fetch()).filter(({ id }) => id === url),
		...(await servers.get('users').query().fetch()).filter(({ id }) => id === userId),
		...rows.flat().map(({ table, id }) => `${table}: ${id}`)
	];
}

test.each(['answers', 'answers late', 'is down'])(
	'nothing of a workspace stays after a logout: it %s',
	async condition => {
		const workspace = await openWorkspace();
		let silenced: readonly string[] = [];
		setTestDouble('pushService', { getDeviceToken: () => 'device' });
		setTestDouble('PushNotificationModule', {
			async silenceWorkspaces(servers: readonly string[]) {
				// Holds the latest list only, which lets the test see a workspace enter it and
				// drop out again.
				silenced = servers;
			}
		});
		await signInTo(workspace);
		// The login does not wait for the push token to be registered. Without this wait the
		// logout could come first, and the check for zero tokens at the end would prove nothing.
		await until(() => workspace.records.pushTokens.size);
		setBasicAuth(workspace.url, 'dTpw');
		const { id, token } = store.getState().login.user;
		// Shows that tracesOf finds something while the user is signed in, otherwise the empty
		// list later would mean little.
		expect(await tracesOf(workspace, id, token)).not.toEqual([]);

		if (condition === 'is down') {
			shorten({ 10000: 200, 20000: 200 });
			await workspace.pause();
		}
		if (condition === 'answers late') {
			// The wait of 5000 becomes 20 while an answer takes 50, so the logout has stopped
			// waiting before the workspace replies.
			shorten({ 5000: 20 });
			workspace.traffic.latency = 50;
		}
		// Deliberately not awaited: its answer may come in after the logout and must not leave
		// rows behind in the emptied database.
		void getSlashCommands(connectedWorkspace());
		store.dispatch(logout());
		await until(isOutside);
		// What was under way when the user left.
		await new Promise(resolve => setTimeout(resolve, 150));
		if (condition === 'is down') {
			// Only what it takes to end the session there, too.
			expect(await tracesOf(workspace, id, token)).toEqual([expect.stringMatching(/^farewells /)]);
			// As long as the session there has not ended, the device could still get pushes from
			// this workspace, so it has to be on the list.
			expect(silenced).toEqual([workspace.url]);
			await workspace.resume();
			// The test itself does nothing but bring the workspace back; the stored farewell has
			// to reach it by repeated attempts.
			await until(() => !workspace.records.sessions.find(token ?? ''));
			await waitFor(() => expect(silenced).toEqual([]));
		}
		// A farewell that the workspace hears late is forgotten a moment after the user has left.
		await waitFor(async () => expect(await tracesOf(workspace, id, token)).toEqual([]));
		// The store has to forget the user too, and no new connection may be in the making.
		expect(store.getState()).toMatchObject({ login: { user: {} }, meteor: { connected: false, connecting: false } });
		expect(currentWorkspace()).toBeNull();
		expect(workspace.records.sessions.find(token ?? '')).toBeNull();
		expect(workspace.records.pushTokens.size).toBe(0);
		for (const name of ['pushService', 'PushNotificationModule']) setTestDouble(name, undefined);
	}
);

test('the next launch finishes a logout that the page did not live to see', async () => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	const { id, token } = store.getState().login.user;
	// The release function is ignored, so this logout stays stuck like one whose page was closed
	// in the middle.
	workspace.traffic.holdNext('logout');
	store.dispatch(logout());
	await until(({ app }) => app.text === 'Logging out.');
	// While the workspace has not answered, the removal has not been completed, and there is
	// something left for the next launch.
	expect(await tracesOf(workspace, id, token)).not.toEqual([]);

	// Starting the flows again stands for the new launch. What the device has stored is still
	// there, and finishLeaving has to pick up the logout from that alone.
	await startFlows();
	await finishLeaving();
	await until(() => !workspace.records.sessions.find(token ?? ''));
	await waitFor(async () => expect(await tracesOf(workspace, id, token)).toEqual([]));
});

test('a late farewell ends no session that the user has come back to by its token', async () => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	const { token = '' } = store.getState().login.user;
	// With the workspace out of reach the farewell cannot be delivered and stays stored, together
	// with the token that it is to end.
	await workspace.pause();
	store.dispatch(logout());
	await until(isOutside);
	await workspace.resume();
	await add(workspace);
	// Signs in with the very token that the waiting farewell names. Carrying it out now would end
	// the session in use.
	store.dispatch(loginRequest({ resume: token }));
	await until(isIn(workspace));
	repeatFarewells();
	// The farewell must be dropped, not merely held back, or a later repetition would still end
	// the session.
	await waitFor(() => expect(UserPreferences.contains(FAREWELLS_KEY)).toBe(false));
	expect(workspace.records.sessions.find(token)).not.toBeNull();
});

test('a user who leaves in the middle of signing in leaves nothing either', async () => {
	// The latency stretches each exchange, so that the logout falls between the steps of the
	// login.
	const workspace = await openWorkspace({ latency: 15 });
	await signInTo(workspace);
	const { id, token } = store.getState().login.user;
	// Forces a reconnect and thereby a second login, whose follow-up work may still be running
	// when the logout comes.
	await currentWorkspace()?.client.ddp.reopenNow();
	await until(({ login }) => login.isAuthenticated);
	store.dispatch(logout());
	await until(isOutside);
	// Time for stragglers: a late write would show among the traces, a late appStart in the root.
	await new Promise(resolve => setTimeout(resolve, 150));
	expect(await tracesOf(workspace, id, token)).toEqual([]);
	expect(isOutside(store.getState())).toBe(true);
});

test('who is led into another workspace while leaving this one stays there', async () => {
	// The order matters: the last one signed in to is the one in use, so the logout concerns left,
	// while the other two remain as places to go on to.
	const [next, chosen, left] = [await openWorkspace(), await openWorkspace(), await openWorkspace()];
	for (const workspace of [next, chosen, left]) await signInTo(workspace);
	const answer = left.traffic.holdNext('logout');
	store.dispatch(logout());
	// The text that leave puts on the loading screen, which shows that the logout has begun and is
	// now waiting for the held answer.
	await until(({ app }) => app.text === 'Logging out.');
	store.dispatch(selectServerRequest(chosen.url, '8.4.0'));
	await until(isIn(chosen));
	// Only now can the logout go on to its last step, looking for a next workspace. It must not
	// pull the user away from the chosen one.
	answer();
	await new Promise(resolve => setTimeout(resolve, 100));
	expect(isIn(chosen)(store.getState())).toBe(true);
	// The stored choice counts as well as the one in the store, since the next launch starts from
	// it.
	expect(UserPreferences.getString('currentServer')).toBe(chosen.url);
	expect(await tracesOf(left)).toEqual([]);
});

// The third value is the name kept in the history of servers. After a logout it stays, to be
// offered at the next login; after a deletion handleDeleteAccount calls rememberUser without a
// name, which leaves null.
test.each([
	['leaves', logout, 'alice'],
	['deletes the account', deleteAccount, null]
])('who %s goes on in the next workspace, then outside', async (_, leave, rememberedName) => {
	const first = await openWorkspace({ rooms: [{ _id: 'tea', name: 'tea', members: ['alice', 'bob'] }] });
	const second = await openWorkspace();
	await signInTo(first);
	await signInTo(second);
	// The passcode belongs to the app and not to one workspace: it stays while the first workspace
	// is still signed in and goes with the last one.
	UserPreferences.setString('kPasscode', 'digest');
	store.dispatch(leave());
	await until(isIn(first));
	expect(await tracesOf(second)).toEqual([]);
	const remembered = await database.servers.get('servers_history').query().fetch();
	expect(remembered).toContainEqual(expect.objectContaining({ url: second.url, username: rememberedName }));
	expect(UserPreferences.contains('kPasscode')).toBe(true);

	await until(({ rooms }) => !rooms.isFetching);
	first.say('bob', 'tea', 'Stay!');
	// Long enough for the message to arrive, short enough that storing it may still be pending
	// when the user leaves.
	await new Promise(resolve => setTimeout(resolve, 50));
	store.dispatch(leave());
	await until(isOutside);
	expect(store.getState().login.user).toEqual({});
	expect(UserPreferences.contains('kPasscode')).toBe(false);
	// What had come in by then would have been stored by now.
	await new Promise(resolve => setTimeout(resolve, 700));
	expect(await getDatabase(first.url).get('subscriptions').query().fetchCount()).toBe(0);
});

test.each([
	['an administrator', /logged out by the workspace/, (workspace: Workspace) => workspace.forceLogout('alice')],
	[
		'an expiry',
		/Your session has expired/,
		({ records, ...workspace }: Workspace) => {
			records.sessions.expireAll(records.people.named('alice')?._id ?? '');
			// Cutting the connection makes the app sign in again, and at that login it learns that
			// its session has expired.
			return workspace.pause().then(workspace.resume);
		}
	]
])('after a logout by %s the way leads back to the same login, and to the next workspace', async (_, message, end) => {
	const next = await openWorkspace();
	await signInTo(next);
	const workspace = await openWorkspace();
	await signInTo(workspace);
	setBasicAuth(workspace.url, 'dTpw');
	// Listens before the session is ended, as the signal could otherwise pass unheard. The
	// listener removes itself at the first server it is given.
	const added = new Promise(resolve => {
		const stop = onNewServerRequest(server => {
			stop();
			resolve(server);
		});
	});
	const told = jest.spyOn(alerts, 'alert').mockImplementation();
	await end(workspace);
	await until(({ meteor }) => !meteor.connected);
	// Reconnects at once instead of waiting for the next attempt.
	await currentWorkspace()?.client.ddp.reopenNow();
	expect(await added).toBe(workspace.url);
	// The user lands outside, beside the login, with the other workspace as the way back:
	// handleLogout has looked it up and passed it to serverInitAdd.
	expect(store.getState()).toMatchObject({ app: { root: 'outside' }, server: { previousServer: next.url } });
	expect(told.mock.calls.flat().join()).toMatch(message);
	told.mockRestore();
	// The logout removes these credentials with everything else. handleLogout reads them
	// beforehand and sets them again, because the login page may lie behind them.
	expect(UserPreferences.getString(`BASIC_AUTH_KEY-${workspace.url}`)).toBe('dTpw');
});

describe('what was written and not yet sent', () => {
	let workspace: Workspace;
	beforeEach(async () => {
		workspace = await openWorkspace({ rooms: [{ _id: 'tea', name: 'tea', members: ['alice', 'bob'] }] });
		await signInTo(workspace);
		await until(({ rooms }) => !rooms.isFetching);
		// The refusal keeps 'Milk?' from being sent, so it remains as an unsent message beside the
		// draft and the upload.
		workspace.traffic.refuseNext('chat.sendMessage', new Refusal('error-not-allowed', 'Not now'));
		const database = getDatabase(workspace.url);
		await sendMessage('tea', 'Milk?', null, store.getState().login.user, undefined, connectedWorkspace());
		await saveDraftMessage('tea', undefined, 'Two hours of careful writing', database);
		const file = { path: 'file:///cache/voice.m4a', name: 'voice.m4a', msg: 'Listen' };
		await createUploadRecord('tea', file, undefined, false, database);
	});

	async function unsent(): Promise<string[]> {
		const database = getDatabase(workspace.url);
		const { uploads } = await unsentRows(database);
		const draft = await loadDraftMessage('tea', undefined, database);
		// The order is that of the list below: texts of messages and uploads, then file names,
		// then the draft. An empty draft or name is dropped.
		return [...(await unsentTexts(database)), ...uploads.map(({ name }) => name ?? ''), draft].filter(Boolean);
	}
	const all = ['Milk?', 'Listen', 'voice.m4a', 'Two hours of careful writing'];

	// The same user gets everything back. Somebody else who signs in to the same workspace must
	// see none of it.
	test.each([
		['alice', [...all, '/shrug Tea']],
		['bob', []]
	])('is there after the workspace has ended the session and %s signs in', async (user, texts) => {
		// Notes a command as under way. It is forgotten only after the logout, so it has to be
		// kept along with the draft.
		const forgetCommand = noteCommand('/shrug Tea', 'tea', undefined, getDatabase(workspace.url));
		const begun = begunAt(workspace.url, 'tea');
		const { addAttachments, keepCorrection } = begun.getState().actions;
		addAttachments([{ path: 'file:///cache/leaves.jpg', filename: 'leaves.jpg' }]);
		keepCorrection({ messageId: 'm', text: 'Half a correction' });
		// Forced, which makes handleLogout call keepForNextLogin before it removes the workspace.
		store.dispatch(logout(true, 'Token_expired'));
		await until(isOutside);
		forgetCommand();
		expect([...(await unsent()), ...namesOfBegun(workspace.url)]).toEqual([]);
		await signInTo(workspace, user);
		// The kept command comes back as a further line of the draft, hence the split before
		// comparing.
		expect((await unsent()).flatMap(text => text.split('\n'))).toEqual(texts);
		expect(namesOfBegun(workspace.url)).toEqual(user === 'alice' ? ['Half a correction', 'leaves.jpg'] : []);
		// What bob must not see is ended for good, so a view that still holds this object can
		// tell.
		expect(begun.getState().hasEnded).toBe(user === 'bob');
		// The copy kept for the next login is used up in both cases and does not wait for yet
		// another user.
		expect(UserPreferences.getAllKeys().filter(key => key.startsWith('unsentWork'))).toEqual([]);
	});

	test('is there again where two addresses of the workspace lead to two accounts', async () => {
		const { id = '' } = store.getState().login.user;
		// Both addresses lead to one and the same database, which can belong to only one account
		// at a time.
		const other = workspace.url.replace('http:', 'https:');
		UserPreferences.setString(`${TOKEN_KEY}-${other}`, 'bob');
		UserPreferences.setString(`${workspace.url}-${E2E_RANDOM_PASSWORD_KEY}`, 'never saved');
		await claimDatabase(other, 'bob');
		// Put aside for alice and not deleted: her claim below brings all of it back in the same
		// order.
		expect(await unsent()).toEqual([]);
		await claimDatabase(workspace.url, id);
		expect(await unsent()).toEqual(all);
		expect(UserPreferences.getString(`${workspace.url}-${E2E_RANDOM_PASSWORD_KEY}`)).toBe('never saved');
	});

	test('outlasts an emptied cache', async () => {
		await startAfresh({ server: workspace.url, version: '8.4.0' });
		await until(isIn(workspace));
		expect(await unsent()).toEqual(all);
	});

	test('is named to whoever signs out', async () => {
		const asked = jest.spyOn(alerts, 'alert').mockImplementation();
		begunAt(workspace.url, 'tea')
			.getState()
			.actions.addAttachments([{ path: 'file:///cache/leaves.jpg', filename: 'leaves.jpg' }]);
		await askBeforeLoss(workspace.url, { confirmationText: 'Logout', onPress: () => {} });
		// The second argument of the alert is its text, which has to name each piece of work that
		// would be lost.
		for (const text of [...all, 'leaves.jpg']) expect(asked.mock.calls[0]?.[1]).toContain(text);
		forgetBegun(workspace.url);
		const edit = { _id: 'm', rid: 'tea', msg: 'Half an edit', ts: 1, u: { _id: 'alice' } };
		// A correction that has been made but not confirmed is lost by a logout as well, so the
		// second question has to name it too.
		changedMessages.note(getDatabase(workspace.url), edit);
		await askBeforeLoss(workspace.url, { confirmationText: 'Logout', onPress: () => {} });
		expect(asked.mock.calls[1]?.[1]).toContain('Half an edit');
	});
});

test('a workspace that is not in use can be removed, while the one in use goes on', async () => {
	const other = await openWorkspace();
	const current = await openWorkspace();
	await signInTo(other);
	// Read here, because signing in to the second workspace replaces the user in the store.
	const { id, token } = store.getState().login.user;
	await signInTo(current);
	const before = dispatched.length;
	await removeServer({ server: other.url });
	expect(await tracesOf(other, id, token)).toEqual([]);
	expect(await database.servers.get('servers_history').query().fetch()).toMatchObject([{ url: current.url }]);
	expect(other.records.sessions.find(token ?? '')).toBeNull();
	expect(isIn(current)(store.getState())).toBe(true);
	// The removal must work beside the running session: no action about connection, login or
	// logout may pass through the store from this point on.
	expect(dispatched.slice(before).filter(type => /^(METEOR|LOGIN|LOGOUT)/.test(type))).toEqual([]);
});

test('an old address of a workspace can be removed while another one is in use', async () => {
	const workspace = await openWorkspace({ rooms: [{ _id: 'tea', name: 'tea', members: ['alice'] }] });
	await signInTo(workspace);
	const { id = '' } = store.getState().login.user;
	const rooms = () => getDatabase(workspace.url).get('subscriptions').query().fetchCount();
	await waitFor(async () => expect(await rooms()).toBe(1));
	const moved = workspace.url.replace('http:', 'https:');
	// The same user id under the second address means that the database is still in use there, so
	// removing the first address must leave its rows alone.
	UserPreferences.setString(`${TOKEN_KEY}-${moved}`, id);
	await removeEverything({ server: workspace.url });
	expect(await rooms()).toBe(1);

	// Nothing is left for somebody else.
	UserPreferences.setString(`${TOKEN_KEY}-${moved}`, `not ${id}`);
	await removeEverything({ server: workspace.url });
	expect(await rooms()).toBe(0);
});
